// Searches for orders by criteria.
#include "orders/search/OrderSearch.h"
#include "controls/fields/JexComboControl.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/user/User.h"
#include "orders/orders.h"
#include "orders/search/OrderSearchAdvanced.h"
#include "orders/search/OrderSearchCriteria.h"
#include "orders/search/OrderSearchResults.h"
#include "platform/system/IniFile.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

namespace
{
class OrderSearch : public AgencyTest
{
protected:
    OrderSearch()
    {
        db1->ExecuteCommand("INSERT INTO OrderSearches (SearchKey, SearchDescription, UserKey) "
                            "VALUES ('S1', 'Mine', 'RUTH')");
    }
    static void Ask(int sequence, int column, int group, const char *condition, const QString &value)
    {
        db1->ExecuteCommand(Sql("INSERT INTO OrderSearchCriteria (SearchKey, Sequence, Column_ID, Criteria_Type, "
                                "Group_Number, Condition, DataValue) VALUES ('S1', ?, ?, ?, ?, ?, ?)",
                                sequence, column, column < 6 ? "Q" : "A", group, condition, value));
    }
    static void Choose(TJexCombo &list, const QString &item)
    {
        list.SelectItem(item);
        emit list.Box()->activated(list.GetItemIndex());
    }
    static QStringList Found()
    {
        return db1->GetOneColumn("SELECT OrderKey FROM OrderSearchResults WHERE SearchKey = 'S1' ORDER BY 1", 1);
    }
    static QStringList OrdersWith(const char *condition)
    {
        return db1->GetOneColumn(QString("SELECT Order_ID FROM OrderMaster WHERE %1 ORDER BY 1").arg(condition), 1);
    }
};

constexpr char AnyDay[] = "01/01/1990 00:00:00.000@12/31/2090 23:59:59";
} // namespace

TEST_F(OrderSearch, FindsWhatMeetsTheRequiredCriteriaAndOneOfEachGroup)
{
    const QString start = db1->ExecuteCommand(
        "SELECT TOP 1 CONVERT(varchar(10), Start_DateTime, 101) FROM OrderMaster WHERE Start_DateTime IS NOT NULL");
    const struct {
        std::function<void()> Criteria;
        QString Expected;
    } cases[] = {
        {[] {}, "1 = 1"},
        {[] { Ask(1, 2, 0, "IN", "('1','2')"); }, "Status IN ('1', '2')"},
        {[] { Ask(1, 3, 0, "=", "C"); }, "OrderType = 'C'"},
        {[] { Ask(21, 10, 0, "LIKE", "e'r"); }, "Position_Title LIKE '%e''r%'"},
        {[] { Ask(21, 17, 0, "BETWEEN", "2@3"); }, "quantity_needed BETWEEN 2 AND 3"},
        {[&] { Ask(21, 12, 0, "=", start); }, "CONVERT(varchar(10), Start_DateTime, 101) = '" + start + "'"},
        {[] {
             Ask(21, 17, 1, "=", "1");
             Ask(42, 17, 1, "=", "2");
             Ask(63, 3, 2, "=", "T");
             Ask(84, 10, 2, "LIKE", "no such title");
         },
         "quantity_needed IN (1, 2) AND OrderType = 'T'"},
        // What is stored is compared, never run.
        {[] { Ask(1, 2, 0, "IN", "('1') OR 1 = 1 --"); }, "Status = '1'"},
    };
    for (const auto &one : cases) {
        SCOPED_TRACE(one.Expected.toStdString());
        db1->ExecuteCommand("DELETE FROM OrderSearchCriteria WHERE SearchKey = 'S1'");
        Ask(0, 1, 0, "BETWEEN", AnyDay);
        one.Criteria();
        ASSERT_TRUE(FindOrders("S1", [](int) { return true; }));
        KeepFoundOrders("S1", [](int) {});
        EXPECT_EQ(Found(), OrdersWith(one.Expected.toUtf8().constData()));
    }
    const QStringList before = Found();
    EXPECT_FALSE(FindOrders("S1", [](int percent) { return percent < 100; }));
    EXPECT_EQ(Found(), before);
}

TEST_F(OrderSearch, TheScreenKeepsAndRunsTheCriteria)
{
    WhenModal([this](TForm &form) {
        auto &screen = dynamic_cast<TfrmOrderSearchCriteria &>(form);
        EXPECT_TRUE(screen.pdckActive->GetChecked());
        EXPECT_FALSE(screen.pdckClosed->GetChecked());
        WhenModal([](TForm &dialog) {
            auto &criterion = dynamic_cast<TfrmOrderSearchAdvancedCriteria &>(dialog);
            Choose(*criterion.Column.pdcbCategory, "Order");
            Choose(*criterion.Column.pdcbColumn, "EMPLOYEES NEEDED");
            Choose(*dynamic_cast<TJexCombo *>(Control(&criterion, "pdcbCondition1")), "BETWEEN - Values of");
            Type(&criterion, "pdneFrom1", "2");
            Type(&criterion, "pdneTo1", "5");
            criterion.Groups[1]->SetChecked(true);
            SavePicture(&criterion, "order-search-advanced");
            EXPECT_EQ(LayoutFaults(&criterion), "");
            criterion.bSaveClick();
        });
        screen.mnuMain->Click(screen.mnuMain->MenuItemByCaption("Add Criteria"));
        ASSERT_EQ(screen.viewGridSQL->GetRowCount(), 1);
        EXPECT_EQ(screen.viewGridSQL->CellText("Value"), "2 and 5");
        SavePicture(&screen, "order-search-criteria");
        EXPECT_EQ(LayoutFaults(&screen), "");
        screen.pddStart->SetDate({1990, 1, 1});
        screen.radTemp->SetChecked(true);
        Answer(mrYes); // the only criterion of its group becomes required
        screen.mnuMain->Click(screen.mnuMain->MenuItemByCaption("Save"));
    });
    EXPECT_EQ(OpenModalInQueue<TfrmOrderSearchCriteria>([](auto &screen) { screen.CreateID("S1"); }), mrOk);
    EXPECT_EQ(Found(), OrdersWith("Status IN ('1', '2') AND OrderType = 'T' AND quantity_needed BETWEEN 2 AND 5"));
    EXPECT_FALSE(Found().isEmpty());

    SetIniFileValue(CustomLabelINIFileName(), "CustomLabel", "Order_UD_1", "Dock"); // a field of the agency's own
    Ask(99, 26, 0, "LIKE", "7");
    WhenModal([](TForm &form) {
        EXPECT_TRUE(dynamic_cast<TfrmOrderSearchCriteria &>(form).viewGridSQL->SelectRow({"Label"}, {"Dock"}));
        form.SetModalResult(mrCancel);
    });
    OpenModalInQueue<TfrmOrderSearchCriteria>([](auto &screen) { screen.CreateID("S1"); });
}

TEST_F(OrderSearch, RemovesOrdersFromTheResult)
{
    db1->ExecuteCommand("INSERT INTO OrderSearchResults (SearchKey, OrderKey) SELECT TOP 6 'S1', Order_ID "
                        "FROM OrderMaster");
    const int place = LoadOrderSearchResults("S1", "Mine");
    Serve();
    auto *screen = dynamic_cast<TfrmOrderSearchResults *>(g_wq.Form(place));
    ASSERT_TRUE(screen);
    EXPECT_EQ(screen->Caption(), " 6 orders match this search - Mine");
    SavePicture(screen, "order-search-results");
    EXPECT_EQ(LayoutFaults(screen), "");
    EXPECT_EQ(LoadOrderSearchResults("S1", "Mine"), place);

    TJexGridSQL &grid = *screen->viewGridSQL;
    QStringList left;
    for (int row : {1, 5, 6})
        left << grid.CellText("Order ID", row);
    left.sort();
    grid.SetRow(4);
    screen->MarkBeginning();
    grid.SetRow(2);
    screen->RemoveRange(); // upwards
    EXPECT_EQ(Found(), left);
    EXPECT_EQ(grid.GetRow(), 2);
    screen->MarkBeginning();
    grid.RefreshSQL(); // perhaps in another order: the mark is gone
    screen->RemoveRange();
    EXPECT_EQ(Found(), left);
    screen->DeleteRange(3, 3);
    EXPECT_EQ(grid.GetRow(), 2); // the last row is gone
    screen->DeleteRange(1, 1);
    EXPECT_EQ(screen->Caption(), " 1 order matches this search - Mine");

    const auto refusal = [&]() -> QString {
        try {
            screen->SetCriteria();
        } catch (const Exception &refused) {
            return refused.Message();
        }
        return {};
    };
    {
        const auto colleague = Connect();
        const RecordLock lock(*colleague, "OrderSearch", "S1");
        EXPECT_TRUE(refusal().contains("is in use by"));
    }
    db1->ExecuteCommand("DELETE FROM OrderSearches"); // by her
    EXPECT_TRUE(refusal().contains("has since been deleted"));
}

// All orders are read by the customers' names, where each has a customer.
TEST_F(OrderSearch, ListsOrdersWithoutACustomerToo)
{
    db1->ExecuteCommand("INSERT INTO OrderSearchResults (SearchKey, OrderKey) SELECT 'S1', Order_ID FROM OrderMaster");
    const auto listed = [] { return db1->GetOneColumn("EXECUTE GRID_vwOrderSearchResults '1', 'S1'", 16); };
    const QStringList byName = listed();
    db1->ExecuteCommand(Sql("UPDATE OrderMaster SET Customer_ID = NULL WHERE Order_ID = ?", byName.last()));
    QStringList withoutOne = listed();
    EXPECT_EQ(withoutOne.takeFirst(), byName.last());
    EXPECT_EQ(withoutOne.size(), Found().size() - 1);
    EXPECT_EQ(QSet(byName.begin(), byName.end()).size(), Found().size());
}

TEST_F(OrderSearch, ANewSearchIsNamedFirst)
{
    WhenModal([](TForm &form) {
        auto &dialog = dynamic_cast<TfrmOrderSearchDescription &>(form);
        dialog.bSaveClick(); // refused without a name
        SavePicture(&dialog, "order-search-description");
        EXPECT_EQ(LayoutFaults(&dialog), "");
        Type(&dialog, "pdeDescription", "Night shifts");
        Press(Qt::Key_Return);
    });
    WhenModal([](TForm &criteria) { criteria.SetModalResult(mrCancel); }); // asked for at once
    OpenScreen(TLoader::LoadOrderSearchResults);
    Serve();
    EXPECT_EQ(TakeMessages(), "Please enter a description");
    const auto *screen = g_wq.FindForm<TfrmOrderSearchResults>();
    ASSERT_TRUE(screen);
    EXPECT_EQ(screen->Caption(), " 0 orders match this search - Night shifts");
    EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT UserKey FROM OrderSearches WHERE SearchKey = ?", screen->SearchKey())),
              "RUTH");
}

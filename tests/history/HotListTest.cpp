#include "history/HotList.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "history/history.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

namespace
{
constexpr char Employee[] = "00000004";

class HotListTest : public AgencyTest
{
protected:
    HotListTest() { OpenScreen(TLoader::RemoveEmployeeFromHotlist, {.Key = Employee}); }
    static QString Stored()
    {
        return db1->OKExecuteCommand(
            Sql("SELECT CONVERT(varchar(10), Hotdate, 101), HotComment FROM EmployeeMaster WHERE Employee_ID = ?",
                Employee),
            "|");
    }
    static QString HistoryCount()
    {
        return db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM History WHERE Employee_ID = ?", Employee));
    }
    void Add(std::function<void(TfrmHotList &dialog)> work)
    {
        WhenModal([work](TForm &form) { work(dynamic_cast<TfrmHotList &>(form)); });
        ASSERT_TRUE(OpenScreen(TLoader::LoadAddToHotList, {.Key = Employee}));
    }
};
} // namespace

TEST_F(HotListTest, AddingRefreshesTheOpenListAndCanBeKeptInTheHistory)
{
    LoadHotList();
    Serve();
    auto *list = g_wq.FindForm<TfrmViewHotList>();
    ASSERT_TRUE(list);
    EXPECT_FALSE(list->viewGridSQL->SelectRow({"Employee ID"}, {Employee}));

    const QString before = HistoryCount(), today = QDate::currentDate().toString("MM/dd/yyyy");
    Add([&](TfrmHotList &dialog) {
        EXPECT_EQ(TextOf(dialog.lasthot), "First time in Hot List");
        dialog.grpAddToHistory->setChecked(false);
        dialog.hotreason->SetEditText("Can't wait");
        Press(Qt::Key_F9);
    });
    EXPECT_EQ(Stored(), today + "|Can't wait|");
    EXPECT_EQ(HistoryCount(), before);
    EXPECT_TRUE(list->viewGridSQL->SelectRow({"Employee ID"}, {Employee}));
    SavePicture(list, "hot-list");
    EXPECT_EQ(LayoutFaults(list), "");

    Add([&](TfrmHotList &dialog) {
        EXPECT_EQ(TextOf(dialog.lasthot), "Last Hot Info: [" + today + "] - Can't wait");
        SavePicture(&dialog, "hot-list-add");
        EXPECT_EQ(LayoutFaults(&dialog), "");
        dialog.grpAddToHistory->setChecked(true);
        dialog.hotreason->SetEditText("Isn't placed");
        dialog.pdcbEvent->ClearItemIndex();
        Press(Qt::Key_F9);
        EXPECT_TRUE(TakeMessages().contains("is required"));
        EXPECT_EQ(Stored(), today + "|Can't wait|");
        dialog.pdcbEvent->SetItemIndex(0);
        dialog.pdcbMethod->SetItemIndex(0);
        Press(Qt::Key_F9);
    });
    EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT TOP 1 Comment FROM History WHERE Employee_ID = ? "
                                      "ORDER BY History_ID DESC",
                                      Employee)),
              '(' + today + ")-Isn't placed");

    OpenScreen(TLoader::RemoveEmployeeFromHotlist, {.Key = Employee});
    EXPECT_EQ(Stored(), "||");
    EXPECT_FALSE(list->viewGridSQL->SelectRow({"Employee ID"}, {Employee}));
}

TEST_F(HotListTest, InactiveEmployeesAreRefusedWhereTheAgencyWantsItSo)
{
    db1->ExecuteCommand(Sql("UPDATE EmployeeMaster SET Status = '2' WHERE Employee_ID = ?", Employee));
    for (const bool refused : {true, false}) {
        Configure("Korvel\\Employee\\HotListFilterInactive", refused ? "Yes" : "");
        Add([&](TfrmHotList &dialog) {
            EXPECT_EQ(dialog.lblEmployeeNotActive->isVisible(), refused);
            EXPECT_EQ(dialog.mnuMain->SaveMenu()->Enabled(), !refused);
            EXPECT_EQ(LayoutFaults(&dialog), "");
            SavePicture(&dialog, refused ? "hot-list-refused" : "hot-list-inactive");
            dialog.SetModalResult(mrCancel);
        });
    }
}

#include "history/ResumeStatus.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "history/history.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

namespace
{
constexpr char Employee[] = "00000004", Order[] = "00000091";

class ResumeStatusTest : public AgencyTest
{
protected:
    ResumeStatusTest()
    {
        db1->ExecuteCommand("DELETE FROM resumestatus");
        Send(Sql("?", Order), "SNT");
        Send("NULL", "REV");
    }
    static void Send(const QString &order, const char *status)
    {
        db1->ExecuteCommand("INSERT INTO resumestatus (EMPLOYEEKEY, orderkey, Status) VALUES (" + Sql("?", Employee) +
                            ", " + order + ", " + Sql("?", status) + ")");
    }
    static TfrmResumeStatus *Newest()
    {
        Serve();
        return dynamic_cast<TfrmResumeStatus *>(g_wq.NewestForm());
    }
    static QString HistoryOfOrder()
    {
        return db1->ExecuteCommand(Sql("SELECT TOP 1 Comment FROM History "
                                       "WHERE Event = 'GC' AND Employee_ID = ? AND Order_ID = ? "
                                       "AND Customer_ID IS NOT NULL",
                                       Employee, Order));
    }
    void Change(TfrmResumeStatus &list, const char *code, bool keep)
    {
        WhenModal([=, &list](TForm &form) {
            auto &dialog = dynamic_cast<TfrmChangeResumeStatus &>(form);
            if (keep)
                SavePicture(&dialog, "resume-status-change");
            EXPECT_EQ(LayoutFaults(&dialog), "");
            EXPECT_TRUE(dialog.pdcbNewStatus->GetEditText().endsWith(list.viewGridSQL->CellText("Status")));
            dialog.pdcbNewStatus->SelectCode(code);
            dialog.pdckAddToHistory->SetChecked(keep);
            Press(Qt::Key_F9);
        });
        list.mnuSelectClick();
    }
};
} // namespace

TEST_F(ResumeStatusTest, AChangedStatusIsKeptInTheHistoryWhenAsked)
{
    ShowOrderResumeStatus(Order);
    TfrmResumeStatus *list = Newest();
    ASSERT_TRUE(list);
    ASSERT_EQ(list->viewGridSQL->GetRowCount(), 1);
    EXPECT_EQ(LayoutFaults(list), "");

    Change(*list, "INT", false);
    EXPECT_EQ(list->viewGridSQL->CellText("Status"), "Interview");
    EXPECT_EQ(HistoryOfOrder(), "");
    Change(*list, "", true);
    EXPECT_EQ(list->viewGridSQL->CellText("Status"), "Interview");
    EXPECT_EQ(HistoryOfOrder(), "");
    Change(*list, "REJ", true);
    EXPECT_EQ(list->viewGridSQL->CellText("Status"), "Not a fit");
    EXPECT_EQ(HistoryOfOrder(), "Resume status updated to Not a fit");

    db1->ExecuteCommand("DELETE FROM resumestatus DELETE FROM History WHERE Event = 'GC'"); // by a colleague
    Change(*list, "INT", true);
    EXPECT_TRUE(TakeMessages().contains("is no longer there"));
    EXPECT_EQ(HistoryOfOrder(), "");
}

TEST_F(ResumeStatusTest, EachRecordHasOneListAndTheOrdersCommandsNeedAnOrder)
{
    ShowEmployeeResumeStatus(Employee);
    TfrmResumeStatus *list = Newest();
    ASSERT_EQ(list->viewGridSQL->GetRowCount(), 2);
    SavePicture(list, "resume-status");
    EXPECT_EQ(LayoutFaults(list), "");
    ShowOrderResumeStatus(Employee); // the same key, of an order
    ShowEmployeeResumeStatus(Employee);
    EXPECT_EQ(g_wq.Forms().size(), 2u);

    for (const char *order : {Order, ""}) {
        ASSERT_TRUE(list->viewGridSQL->SelectRow({"Order ID"}, {order}));
        list->viewGridSQL->OnJustBeforePopupMenu(1, list->viewGridSQL->GetRow());
        for (const char *command :
             {"Jump to Order", "Add Order History", "View Order History", "Add Order Calendar Item"})
            EXPECT_EQ(list->popResume->ItemByCaption(command)->isEnabled(), *order != 0) << command;
    }
    Answer(mrYes);
    list->popResume->ItemByCaption("Remove from List")->trigger();
    EXPECT_EQ(list->viewGridSQL->GetRowCount(), 1);
    EXPECT_EQ(list->viewGridSQL->CellText("Order ID"), Order);
}

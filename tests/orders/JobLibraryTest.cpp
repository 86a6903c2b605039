// New orders made of earlier ones.
#include "orders/master/JobLibrary.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "orders/career/OrderCareerMaster.h"
#include "orders/master/OrderMaster.h"
#include "orders/orders.h"
#include "support/AgencyTest.h"

namespace
{
class JobLibrary : public AgencyTest
{
protected:
    static void ChooseAny(TfrmAsapOrder &dialog, TJexRadioButton *kind)
    {
        dialog.radAll->SetChecked(true);
        kind->SetChecked(true);
        dialog.ckLibraryOnly->SetChecked(false);
        ASSERT_GT(dialog.viewGridSQL->GetRowCount(), 0);
        dialog.viewGridSQL->SetRow(1);
    }
};
} // namespace

TEST_F(JobLibrary, CopiesATemporaryOrderForAnotherDivision)
{
    db1->ExecuteCommand(
        "INSERT INTO WorksiteSupplement (Supplement_ID, Customer_ID) SELECT Customer_ID, Customer_ID FROM CustomerMaster "
        "UPDATE OrderMaster SET Processing_Comment = 'Send to the hospital', worksite_comment = 'Gate 3', "
        "StartComment = 'In at six', SupervisorComment = 'Ask for Bob', Supplement_ID = Customer_ID "
        "UPDATE CustomerBillingProfile SET PurchaseOrder = 'Of this year'");
    const QString division = db1->ExecuteCommand("SELECT MAX(Division_ID) FROM ContactMaster");
    const QString contact =
        db1->ExecuteCommand(Sql("SELECT MIN(Contact_ID) FROM ContactMaster WHERE Division_ID = ?", division));
    WhenModal([](TForm &form) {
        auto &dialog = dynamic_cast<TfrmAsapOrder &>(form);
        ChooseAny(dialog, dialog.radTemp);
        SavePicture(&dialog, "job-library");
        EXPECT_EQ(LayoutFaults(&dialog), "");
        EXPECT_TRUE(Visible(dialog.pdnePay));
        EXPECT_FALSE(Visible(dialog.pdcbReason));
        const auto create = [&] { dialog.mnuMain->Click(dialog.mnuMain->MenuItemByCaption("Create Order Only")); };
        create(); // refused without its dates
        EXPECT_TRUE(dialog.Showing());
        dialog.pdneQuantity->SetValue(7);
        dialog.pdnePay->SetValue(20);
        dialog.pdmeStart->SetDateTime("03/01/2027 08:00 AM");
        dialog.pddEndEstimate->SetDate({2027, 3, 26});
        create();
    });
    LoadJobLibrary(division, contact);
    Serve();
    const auto *order = g_wq.FindForm<TfrmOrderMaster>();
    ASSERT_TRUE(order);
    EXPECT_EQ(order->ID(), "");
    EXPECT_EQ(order->pdneQuantityNeeded->GetValue(), 7);
    EXPECT_EQ(order->Rates.Pay[1]->GetValue(), 30); // overtime follows
    EXPECT_EQ(order->pdmeEndEstimate->GetDate(), QDate(2027, 3, 26));
    EXPECT_EQ(order->pdeDivisionID->GetEditText(), division);
    EXPECT_EQ(order->pdeTakenContactKey->GetEditText(), contact);
    EXPECT_EQ(order->pdeSupervisorContactKey->GetEditText(), ""); // one of the old division
    for (const char *ofTheOldOne :
         {"pdeProcessingComment", "pdeWorksite", "pdeStartComment", "pdeSupervisorComment", "pdeSupplementID"})
        EXPECT_EQ(TextOf(order, ofTheOldOne), "") << ofTheOldOne;
    EXPECT_FALSE(TakeMessages().contains("billing profile")); // the new one has its own
}

TEST_F(JobLibrary, WhoMayOnlyReadOrdersCopiesNone)
{
    LogIn("OWEN", {{"OM01", stRead}});
    LoadOrderMasterForm("00000047");
    Serve();
    EXPECT_FALSE(g_wq.FindForm<TfrmOrderMaster>()->popCommands->ItemByCaption("Duplicate Order")->isEnabled());
    WhenModal([](TForm &form) {
        auto &dialog = dynamic_cast<TfrmAsapOrder &>(form);
        ChooseAny(dialog, dialog.radTemp);
        dialog.mnuMain->Click(dialog.mnuMain->MenuItemByCaption("Create Order Only"));
        dialog.SetModalResult(mrCancel);
    });
    LoadJobLibrary({}, {});
    EXPECT_EQ(TakeShown(), "You don't have permission to change this record.");
}

TEST_F(JobLibrary, CopiesACareerOrder)
{
    db1->ExecuteCommand("UPDATE CodeOrderType SET Description = 'Direct hire' WHERE Code = 'C'"); // the agency's word
    WhenModal([](TForm &form) {
        auto &dialog = dynamic_cast<TfrmAsapOrder &>(form);
        ChooseAny(dialog, dialog.radCareer);
        SavePicture(&dialog, "job-library-career");
        EXPECT_FALSE(Visible(dialog.pdnePay));
        dialog.pddAnticipated->SetDate({2027, 3, 1});
        dialog.pdcbReason->SelectCode("ADD");
        dialog.mnuMain->Click(dialog.mnuMain->MenuItemByCaption("Create Order Only"));
    });
    LoadJobLibrary();
    Serve();
    const auto *order = g_wq.FindForm<TfrmOrderCareerMaster>();
    ASSERT_TRUE(order);
    EXPECT_EQ(order->ID(), "");
    EXPECT_EQ(order->pdmeStart->GetDate(), QDate(2027, 3, 1));
    EXPECT_EQ(order->pdcbOrderReason->GetCDCode(), "ADD");
}

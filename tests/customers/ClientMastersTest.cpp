// The record masters of customers, divisions and contacts.
#include "controls/captions/CustomFields.h"
#include "customers/ContMaster.h"
#include "customers/CustMaster.h"
#include "customers/DivMaster.h"
#include "customers/NewCustomer.h"
#include "customers/customers.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "platform/forms/RichEdit.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

namespace
{
class ClientMasters : public AgencyTest
{
protected:
    template <class T> static T *Opened()
    {
        Serve();
        return g_wq.FindForm<T>();
    }
    static void Look(TForm *form, TPageControl *pages, const char *name)
    {
        for (int i = 0; i < (pages ? pages->PageCount() : 1); ++i) {
            if (pages)
                pages->SetActivePageIndex(i);
            Serve();
            SavePicture(form, QString(name) + QString::number(i + 1));
        }
        EXPECT_EQ(LayoutFaults(form), "") << name;
        if (pages)
            pages->SetActivePageIndex(0);
    }
};
} // namespace

TEST_F(ClientMasters, CustomerIsChangedAndSaved)
{
    LoadCustomerMasterForm("00000001");
    auto *form = Opened<TfrmCustMaster>();
    Look(form, form->pcCustomer, "customer-master");
    EXPECT_FALSE(form->lblIndustry->text().isEmpty());
    EXPECT_TRUE(form->Caption().endsWith(form->pdeCustomerName->GetEditText()));
    Type(form, "pdeLegalName", "O'Hara & Sons, Inc.");
    Press(Qt::Key_F9);
    Serve();
    EXPECT_TRUE(g_wq.Forms().empty());
    EXPECT_EQ(Stored("SELECT Legal_Name FROM CustomerMaster WHERE Customer_ID = '00000001'"), "O'Hara & Sons, Inc.");
}

TEST_F(ClientMasters, TheCalendarShowsWhenItsOrdersNeedPeople)
{
    const QString customer =
        Stored("SELECT TOP 1 O.Customer_ID FROM ORDER_SCHEDULE S JOIN OrderMaster O ON O.Order_ID = S.ORDER_ID "
               "ORDER BY S.Start_Date");
    LoadCustomerMasterForm(customer);
    auto *form = Opened<TfrmCustMaster>();
    const auto *month = form->Find<TMonthPlanner>("PlannerMonth");
    EXPECT_TRUE(month->Items().empty()); // until somebody looks
    form->pcCustomer->SetActivePage(form->tsCalendar);
    ASSERT_FALSE(month->Items().empty());
    EXPECT_EQ(month->Items().front().Start.Time(), QTime(8, 30));
    SavePicture(form, "customer-calendar");
}

TEST_F(ClientMasters, NewCustomerStaysOpenWithItsKey)
{
    SaveCustomField(*db1, {.ComponentID = "CM02000010", .Type = pctEdit, .Column = ColLeft});
    LoadCustomerMasterForm({});
    auto *form = Opened<TfrmCustMaster>();
    Press(Qt::Key_F9); // nothing without the required fields
    EXPECT_TRUE(form->ID().isEmpty());
    TakeMessages();

    Type(form, "pdeCustomerName", "Newcomer");
    form->Find<TJexxEdit>("CM02000010")
        ->SetEditText("by the door"); // stored under the key that the customer is about to get
    form->pdcbBusinessEntity->SetItemIndex(0);
    form->pdcbWorkforceSize->SetItemIndex(0);
    form->pdeIndustryCode->SetEditText(Stored("SELECT MAX(Code) FROM IO_IndustryCode"));
    Press(Qt::Key_F9);
    Serve();
    ASSERT_TRUE(form->Showing());
    EXPECT_TRUE(TakeMessages().contains("successfully added"));
    EXPECT_EQ(Stored(Sql("SELECT Customer_Name FROM CustomerMaster WHERE Customer_ID = ?", form->ID())), "Newcomer");
    EXPECT_FALSE(form->ChangesMade());
    EXPECT_EQ(Stored(Sql("SELECT Value FROM JexCustomFieldValues WHERE ComponentKey = ?", form->ID())), "by the door");

    // What is typed after the first save isn't lost by the next Escape.
    Type(form, "pdeLegalName", "Newcomer, Inc.");
    Press(Qt::Key_Tab); // in the field itself it would be taken back
    Answer(mrCancel);
    Press(Qt::Key_Escape);
    Serve();
    EXPECT_TRUE(TakeMessages().contains("Changes have not been saved"));
    ASSERT_TRUE(form->Showing());

    Answer(mrYes);
    form->bDeleteClick();
    Serve();
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM CustomerMaster WHERE Customer_Name = 'Newcomer'"), "0");
    EXPECT_TRUE(g_wq.Forms().empty());
}

TEST_F(ClientMasters, ANoteInACustomFieldAloneIsSaved)
{
    SaveCustomField(*db1, {.ComponentID = "CM02000010", .Type = pctRTF, .Width = 250, .Column = ColLeft});
    LoadCustomerMasterForm("00000004");
    auto *form = Opened<TfrmCustMaster>();
    EXPECT_FALSE(form->ChangesMade());
    auto *pages = form->All<TPageControl>().front();
    pages->SetActivePage(pages->PageByCaption("Custom Fields"));
    Type(form, "CM02000010", "By the door");
    EXPECT_TRUE(form->ChangesMade());
    EXPECT_TRUE(form->SaveRecord());
    EXPECT_TRUE(
        Stored("SELECT Value FROM JexCustomFieldValues WHERE ComponentKey = '00000004'").contains("By the door"));
    EXPECT_FALSE(form->ChangesMade());

    LogIn("OWEN", {{"CM02", stRead}});
    form->bRefreshClick();
    EXPECT_TRUE(form->Find<TRichEdit>("CM02000010")->isReadOnly());
}

TEST_F(ClientMasters, DivisionKeepsItsPlaceAndItsStage)
{
    LoadDivisionMasterForm("00000001");
    auto *form = Opened<TfrmDivMaster>();
    Look(form, form->pcDivision, "division-master");
    EXPECT_FALSE(form->lblCityState->text().isEmpty());
    EXPECT_FALSE(form->lblProfile->text().isEmpty());
    Type(form, "pdeProbability", "99");
    form->pdcbStage->SelectCode("NEW");
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeShown().contains("outside the"));
    EXPECT_TRUE(form->Showing());
}

TEST_F(ClientMasters, WhoHidesADivisionLearnsWhatIsLeftThere)
{
    LoadDivisionMasterForm("00000053");
    auto *form = Opened<TfrmDivMaster>();
    form->Find<TJexCheckbox>("pdckHidden")->SetChecked(true);
    Answer(mrNo);
    const QString told = Save();
    EXPECT_TRUE(told.startsWith("This division still has 3 open orders, 3 planned calls.")) << told.toStdString();
    EXPECT_EQ(Stored("DivisionMaster.is_hidden", "00000053"), "0");
}

TEST_F(ClientMasters, NewDivisionTakesAfterItsCustomer)
{
    LoadDivisionMasterForm({}, "00000002");
    auto *form = Opened<TfrmDivMaster>();
    LoadDivisionMasterForm({}, "00000002"); // comes back to it
    EXPECT_EQ(g_wq.Forms().size(), 1u);
    EXPECT_EQ(form->pdeIndustry->GetEditText(),
              Stored("SELECT Industry_Code FROM CustomerMaster WHERE Customer_ID = '00000002'"));
    Type(form, "pdeName", "Second Street");
    form->pdePostalCode->SetFocus();
    Type(form, "pdePostalCode", "62701");
    form->pdcbStateTax->SelectCode("IL");
    form->pdeProfile->SetEditText(
        Stored("SELECT MIN(BillingProfileKey) FROM CustomerBillingProfile WHERE CustomerKey <> '00000002'"));
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().startsWith("This Customer Billing Profile identifier is not valid."));
    form->pdeProfile->SetEditText(
        Stored("SELECT MIN(BillingProfileKey) FROM CustomerBillingProfile WHERE CustomerKey = '00000002'"));
    Press(Qt::Key_F9);
    Serve();
    EXPECT_TRUE(TakeMessages().contains("successfully added"));
    EXPECT_EQ(Stored(Sql("SELECT City FROM DivisionMaster WHERE Division_ID = ?", form->ID())), "Springfield");
}

TEST_F(ClientMasters, ContactTakesTheAddressOfItsDivision)
{
    LoadContactMasterForm("00000001");
    auto *form = Opened<TfrmContMaster>();
    Look(form, form->pcContact, "contact-master");
    Type(form, "pdeLastName", "Changed");
    form->pdeBirthday->SetEditText("13/45");
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("birthday"));
    form->pdeBirthday->SetEditText("02/29");
    form->pdeAlternateApprover->SetEditText("00000009"); // of another customer
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().startsWith("This Contact identifier is not valid."));
    form->pdeAlternateApprover->SetEditText({});
    EXPECT_FALSE(form->lblDivision->text().isEmpty());
    Press(Qt::Key_F9);
    Serve();
    EXPECT_TRUE(g_wq.Forms().empty());
    EXPECT_EQ(Stored("SELECT Birthday FROM ContactMaster WHERE Contact_ID = '00000001'"), "0229"); // for the dossier

    LoadContactMasterForm({}, "00000003", "00000007");
    form = Opened<TfrmContMaster>();
    EXPECT_EQ(form->pdeAddress1->GetEditText(),
              Stored("SELECT Address1 FROM DivisionMaster WHERE Division_ID = '00000003'"));
    EXPECT_EQ(form->pdeLastName->GetEditText(),
              Stored("SELECT Last_Name FROM EmployeeMaster WHERE Employee_ID = '00000007'"));
    Press(Qt::Key_F9);
    Serve();
    EXPECT_TRUE(TakeMessages().contains("successfully added"));
    EXPECT_EQ(Stored("SELECT PERSON_ID FROM EmployeeMaster WHERE Employee_ID = '00000007'"), form->ID());
    EXPECT_FALSE(form->ChangesMade());
}

TEST_F(ClientMasters, OpenTasksMoveWithContactDivisionAndOrder)
{
    db1->ExecuteCommand("INSERT Planner (PlannerKey, ContactKey, DivisionKey, CustomerKey) "
                        "VALUES ('99999991', '00000001', '00000001', '00000001') "
                        "UPDATE ContactMaster SET Division_ID = '00000003' WHERE Contact_ID = '00000001' "
                        "UPDATE DivisionMaster SET Customer_ID = '00000005' WHERE Division_ID = '00000003'");
    EXPECT_EQ(Stored("SELECT DivisionKey + CustomerKey FROM Planner WHERE PlannerKey = '99999991'"),
              "0000000300000005");
    db1->ExecuteCommand("INSERT Planner (PlannerKey, OrderKey, DivisionKey, CustomerKey, ContactKey) "
                        "SELECT '99999992', Order_ID, Division_ID, Customer_ID, TakenContactKey FROM OrderMaster "
                        "WHERE Order_ID = '00000047' "
                        "UPDATE OrderMaster SET Division_ID = '00000001' WHERE Order_ID = '00000047'");
    const auto called = [] { return Stored("SELECT ContactKey FROM Planner WHERE PlannerKey = '99999992'"); };
    EXPECT_EQ(Stored("SELECT DivisionKey + CustomerKey FROM Planner WHERE PlannerKey = '99999992'"),
              "0000000100000001");
    EXPECT_EQ(called(), "") << "the former customer's";
    db1->ExecuteCommand(
        "UPDATE ContactMaster SET Division_ID = '00000001' WHERE Contact_ID IN ('00000001', '00000002') "
        "UPDATE OrderMaster SET TakenContactKey = '00000001', StartContactKey = '00000002' "
        "WHERE Order_ID = '00000047' "
        "UPDATE Planner SET ContactKey = '00000001' WHERE PlannerKey = '99999992' "
        "UPDATE ContactMaster SET Division_ID = '00000006' WHERE Contact_ID = '00000001'");
    EXPECT_EQ(called(), "00000002");
}

TEST_F(ClientMasters, OpenOrdersOfADivisionThatMovesAreBilledAndTaxedByItsNewProfile)
{
    db1->ExecuteCommand(
        "UPDATE OrderMaster SET Division_ID = '00000003', Status = '1', PurchaseOrder = 'FORMER' "
        "WHERE Order_ID = '00000047' "
        "UPDATE OrderAssignment SET PurchaseOrder = 'FORMER', InvoiceField02Data = 'FORMER' WHERE Order_ID = '00000047' "
        "UPDATE AIM_Timecard SET PONumber = 'FORMER' WHERE BatchKey = 7 AND OrderKey = '00000047' "
        "UPDATE CustomerBillingProfile SET TaxSchedule = 'IL', PurchaseOrder = '4711', "
        "InvoiceField02Data = 'B' WHERE BillingProfileKey = '00000005' "
        "UPDATE DivisionMaster SET Customer_ID = '00000005', BillingProfileKey = '00000005' "
        "WHERE Division_ID = '00000003'");
    EXPECT_EQ(Stored("SELECT Customer_ID + BillingProfileKey + TaxSchedule FROM OrderMaster "
                     "WHERE Order_ID = '00000047'"),
              "0000000500000005IL");
    EXPECT_EQ(
        Stored("SELECT MIN(O.PurchaseOrder) + MIN(A.PurchaseOrder) + MAX(A.PurchaseOrder) + MIN(O.InvoiceField02Data) "
               "+ MAX(A.InvoiceField02Data) FROM OrderMaster O "
               "JOIN OrderAssignment A ON A.Order_ID = O.Order_ID WHERE O.Order_ID = '00000047'"),
        "471147114711BB");
    EXPECT_EQ(Stored("SELECT DISTINCT PONumber FROM AIM_Timecard WHERE BatchKey = 7 AND OrderKey = '00000047'"),
              "4711");
}

TEST_F(ClientMasters, ADeletedContactLeavesTheTasksOfOthersAndTheWeb)
{
    db1->ExecuteCommand("INSERT ContactMaster (Contact_ID, Last_Name, Division_ID, WebAccount) "
                        "VALUES ('GOING', 'Going', '00000001', 'C00000002')");
    db1->ExecuteCommand("INSERT Planner (PlannerKey, ContactKey, EmployeeKey) VALUES ('BOTH', 'GOING', '00000001')");
    db1->ExecuteCommand("INSERT Planner (PlannerKey, ContactKey) VALUES ('ALONE', 'GOING')");
    db1->ExecuteCommand("UPDATE EmployeeMaster SET PERSON_ID = 'GOING' WHERE Employee_ID = '00000005'");
    LoadContactMasterForm("GOING");
    Answer(mrYes);
    Opened<TfrmContMaster>()->bDeleteClick();
    EXPECT_EQ(Stored("SELECT contact_is_enabled FROM portal_accounts WHERE account_id = 'C00000002'"), "0");
    EXPECT_EQ(Stored("EmployeeMaster.PERSON_ID", "00000005"), "");
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM ContactMaster WHERE Contact_ID = 'GOING'"), "0");
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM Planner WHERE PlannerKey = 'BOTH' AND ContactKey IS NULL"), "1");
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM Planner WHERE PlannerKey = 'ALONE'"), "0");
}

TEST_F(ClientMasters, AContactWhoIsBackMayUseTheWebAgain)
{
    const QString contact = Stored("SELECT MIN(Contact_ID) FROM ContactMaster WHERE WebAccount = 'C00000002'");
    for (const bool hidden : {true, false}) {
        LoadContactMasterForm(contact);
        Opened<TfrmContMaster>()->pdckHidden->SetChecked(hidden);
        if (!hidden)
            Answer(mrYes);
        Save();
        EXPECT_EQ(Stored("SELECT contact_is_enabled FROM portal_accounts WHERE account_id = 'C00000002'"),
                  hidden ? "0" : "1");
    }
}

TEST_F(ClientMasters, NewClientInOneStep)
{
    const auto counts = [] {
        return db1->OKExecuteCommand("SELECT (SELECT COUNT(*) FROM CustomerMaster), "
                                     "(SELECT COUNT(*) FROM DivisionMaster), (SELECT COUNT(*) FROM ContactMaster), "
                                     "(SELECT COUNT(*) FROM CustomerBillingProfile)");
    };
    const QString before = counts();
    ASSERT_TRUE(OpenScreen(TLoader::LoadASAPCustomerForm));
    auto *form = Opened<TfrmASAPCustomer>();
    Look(form, nullptr, "new-customer");
    Type(form, "pdeCustomerName", "O'Malley's");
    Press(Qt::Key_F9);
    EXPECT_EQ(TakeMessages(), "Field  \"Industry Code\"  is required"); // the first that Tab comes to
    form->pdeIndustryCode->SetEditText(Stored("SELECT MAX(Code) FROM IO_IndustryCode"));
    Type(form, "pdeDivisionName", "Kitchen");
    Type(form, "pdePostalCode", "62701");
    Type(form, "pdeFirstName", "Nora");
    Type(form, "pdeLastName", "O'Malley");

    // A failure leaves nothing behind, and nothing typed is lost.
    db1->ExecuteCommand("ALTER TABLE ContactMaster ADD CONSTRAINT CK_Test CHECK (First_Name <> 'Nora')");
    Press(Qt::Key_F9);
    EXPECT_TRUE(form->Showing());
    EXPECT_EQ(counts(), before);
    TakeShown();

    Type(form, "pdeFirstName", "Norah");
    WhenModal([this](TForm &next) {
        SavePicture(&next, "new-customer-added");
        EXPECT_EQ(LayoutFaults(&next), "");
        Press(Qt::Key_Escape);
    });
    Press(Qt::Key_F9);
    Serve();
    auto *master = g_wq.FindForm<TfrmCustMaster>();
    ASSERT_TRUE(master);
    EXPECT_EQ(master->pdeCustomerName->GetEditText(), "O'Malley's");
    EXPECT_FALSE(g_wq.FindForm<TfrmASAPCustomer>());
    EXPECT_EQ(Stored(Sql("SELECT D.City + ' ' + C.Last_Name + ' ' + P.ProfileDescription FROM DivisionMaster D "
                         "JOIN ContactMaster C ON C.Division_ID = D.Division_ID "
                         "JOIN CustomerBillingProfile P ON P.BillingProfileKey = D.BillingProfileKey "
                         "WHERE D.Customer_ID = ?",
                         master->ID())),
              "Springfield O'Malley O'Malley's - Kitchen");

    // Whom nobody wants to serve any more isn't entered anew by mistake.
    db1->ExecuteCommand(Sql("UPDATE CustomerMaster SET DoNotService = 1 WHERE Customer_ID = ?", master->ID()));
    OpenScreen(TLoader::LoadASAPCustomerForm);
    form = Opened<TfrmASAPCustomer>();
    Type(form, "pdeCustomerName", "O'Malley's");
    form->pdeIndustryCode->SetEditText(Stored("SELECT MAX(Code) FROM IO_IndustryCode"));
    Type(form, "pdeDivisionName", "Bar");
    Type(form, "pdePostalCode", "62701");
    form->pdcbAddContactInformation->SetChecked(false);
    const QString all = counts();
    Answer(mrNo);
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("on file already, and designated \"Do Not Service\""));
    EXPECT_EQ(counts(), all);
}

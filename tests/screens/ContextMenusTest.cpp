#include "screens/register/ContextMenus.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/database/SqlText.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/RecordNames.h"
#include "support/AgencyTest.h"
#include "support/Printers.h"

#include <QAction>
#include <QLabel>

class ContextMenus : public AgencyTest
{
protected:
    // A screen that only remembers how it was opened.
    void Catch(TLoader loader)
    {
        RegisterScreen({.Loader = loader, .Open = [this, loader](const TOpenRequest &request) {
                            FOpened = loader;
                            FRequest = request;
                        }});
    }
    TLoader FOpened = TLoader::None;
    TOpenRequest FRequest;
};

TEST_F(ContextMenus, OpenTheRecordsAround)
{
    for (TLoader loader :
         {TLoader::LoadOrderMasterForm, TLoader::LoadOrderCareerMasterForm, TLoader::LoadWorkSiteMasterForm,
          TLoader::LoadHistoryView, TLoader::LoadCustBillingProfileSummaryForm})
        Catch(loader);
    const QStringList order =
        db1->GetArrayString("SELECT TOP 1 ORDER_ID, Division_ID, Customer_ID FROM OrderMaster "
                            "WHERE ORDER_ID NOT IN (SELECT ORDER_ID FROM OrderCareer) ORDER BY 1");
    EXPECT_TRUE(DoOrderPopup("T" + order[0], 0, true, "Skills"));
    EXPECT_EQ(FOpened, TLoader::LoadOrderMasterForm);
    EXPECT_EQ(FRequest.Key, order[0]);
    EXPECT_EQ(FRequest.Context, "Skills");
    EXPECT_TRUE(DoOrderPopup("C" + order[0], 0, true)); // its letter decides
    EXPECT_EQ(FOpened, TLoader::LoadOrderCareerMasterForm);
    EXPECT_TRUE(DoOrderPopup(order[0], 11));
    EXPECT_EQ(FRequest.Key, order[1]);

    EXPECT_TRUE(DoDivisionPopup(order[1], 18));
    EXPECT_EQ(FOpened, TLoader::LoadHistoryView);
    EXPECT_EQ(FRequest.Context, "DV");
    EXPECT_EQ(FRequest.More.value(1), order[2]);
    EXPECT_TRUE(DoCustomerPopup(order[2], 10)); // reserved
    EXPECT_TRUE(DoOrderPopup("", 0));           // nothing known: a new order
    EXPECT_TRUE(DoAssignmentPopup("", 0));
    EXPECT_FALSE(DoAssignmentPopup("A", 12));
    EXPECT_FALSE(DoCustomerPopup(order[2], 50));
}

TEST_F(ContextMenus, OfferWhatIsBuilt)
{
    Catch(TLoader::LoadCustomerMasterForm);
    TJexPopupMenu menu;
    int chosen = -1;
    AddCommands(RecordKind::Customer, menu, [&](int tag) { chosen = tag; });
    menu.ItemByCaption("&Master")->trigger(); // as it is written
    EXPECT_EQ(chosen, 0);
    EXPECT_EQ(menu.ItemByCaption("Billing Profiles")->isEnabled(),
              FindScreen(TLoader::LoadCustomerBillingProfileList) != nullptr);
}

TEST_F(ContextMenus, NameRecords)
{
    const QStringList division = db1->GetArrayString(
        "SELECT TOP 1 DM.DIVISION_ID, DM.Division_Name, CM.Customer_Name, CM.CUSTOMER_ID FROM DivisionMaster DM "
        "JOIN CustomerMaster CM ON CM.CUSTOMER_ID = DM.Customer_ID ORDER BY 1");
    QLabel label;
    GetDivisionNAP(division[0], label);
    EXPECT_FALSE(label.text().isEmpty());
    GetCustomerCustName(division[3], label);
    EXPECT_TRUE(label.text().contains(division[2])) << label.text().toStdString();
    const QStringList employee =
        db1->GetArrayString("SELECT TOP 1 EMPLOYEE_ID, First_Name, Last_Name FROM EmployeeMaster ORDER BY 1");
    EXPECT_TRUE(GetEmployeeFullName(employee[0]).contains(employee[2]));
    EXPECT_EQ(GetEmployeeFirstLastName(employee[0]).first, employee[1]);
    for (const auto &fill : {GetEmployeeNAP, GetDivisionCDN, GetCustomerCustAndBillName, GetOrderCareerSupplement,
                             GetOrderQuillonSummary, GetOrderAssignSummary, GetVendorNAP})
        EXPECT_FALSE(Raises([&] { fill("NOBODY", label); })) << TakeShown().toStdString();
}

#include "controls/Page.h"
#include "employees/EmpMaster.h"
#include "foundation/Database.h"
#include "foundation/SqlText.h"
#include "platform/forms/Cursor.h"
#include "screens/ScreenRegister.h"

// The account that an employee has at the agency's web portal, or the code to register for one.

void TfrmEmpMaster::DesignPortal(Page &group)
{
    group.Add(lblRegistrationCode);
    group.Add(lblWebAccount);
    group.Add(pdcmbWrenlowSiteID, "Wrenlow Site").Codes("portal_site").NotSaved();
    group.Add(btnSendWelcomeLetter, "Send &Welcome Letter").OnClick([this] { SendWelcomeLetter(); });
    group.Beside(btnManageSettings, "&Manage Settings").OnClick([this] {
        OpenScreen("LoadManageWrenlowForm", {.Key = FEmployeeID, .Context = "EM", .Modal = true});
    });
    group.Beside(lblResetWebAccount, "Reset Web Account").OnClick([this] { ResetWebAccount(); });
    group.Unseen(pdeWebAccount, "WebAccount").NotSaved();
}

void TfrmEmpMaster::ShowPortalState()
{
    const QString account = pdeWebAccount->GetEditText();
    lblWebAccount->setText("Web Account:  " + account);
    lblRegistrationCode->setText("Registration Code:  " + pdeWebRegistrationCode->GetEditText());
    for (QWidget *control : std::initializer_list<QWidget *>{lblWebAccount, btnManageSettings, lblResetWebAccount})
        SetVisible(control, !account.isEmpty());
    for (QWidget *control :
         std::initializer_list<QWidget *>{lblRegistrationCode, btnSendWelcomeLetter, pdcmbWrenlowSiteID})
        SetVisible(control, account.isEmpty());
    SetEnabled(btnSendWelcomeLetter, !WizardMode() && !FWasNew && FindScreen("SendEmployeeWelcomeLetter"));
    SetEnabled(btnManageSettings, FindScreen("LoadManageWrenlowForm"));

    SetEnabled(pdcmbWrenlowSiteID, pdcmbWrenlowSiteID->Count() > 1);
    pdcmbWrenlowSiteID->SelectCode(db1->ConfigSysReadString("Wrenlow\\site_id").trimmed());
    if (pdcmbWrenlowSiteID->GetItemIndex() < 0)
        pdcmbWrenlowSiteID->SetItemIndex(0);
    pdcmbWrenlowSiteID->ClearChange();
}

void TfrmEmpMaster::ResetWebAccount()
{
    const WaitCursor wait;
    db1->ExecuteCommand(Sql("EXECUTE WRENLOW_RESET_ACCOUNT 'E', ?", FEmployeeID));
    pdeWebAccount->setLEditText({});
    ShowPortalState();
}

void TfrmEmpMaster::SendWelcomeLetter()
{
    WrenlowSiteID = pdcmbWrenlowSiteID->GetCDCode();
    if (!WrenlowSiteID.isEmpty()) {
        const bool ownerIsActive =
            db1->ExecuteCommand(Sql("SELECT U.Active FROM EmployeeMaster E JOIN CFG_UserProfile U ON U.User_ID = "
                                    "E.UserOwner WHERE E.Employee_ID = ?",
                                    FEmployeeID)) == u"1";
        if (!ownerIsActive) {
            ShowMessageBox({.Text = "Please choose an active user for the employee and save changes before sending a "
                                    "welcome letter.",
                            .Type = TMsgType::Error});
            pcEmployeeMaster->SetActivePage(GeneralInfoTabSheet);
            return pdcbUserOwner->SetFocus();
        }
        if (email->GetDataValueChanged()) {
            ShowMessageBox({.Text = QString("The %1 field has changed.  Please save your changes before sending a "
                                            "welcome letter.")
                                        .arg(email->GetLabel())});
            return;
        }
    }
    // Raises an error, or ends silently after telling why, when the letter isn't sent.
    if (OpenScreen("SendEmployeeWelcomeLetter", {.Key = FEmployeeID, .More = {WrenlowSiteID, email->GetEditText()}}))
        ShowMessageBox({.Text = "Welcome letter sent"});
}

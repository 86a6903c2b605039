#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/PutFields.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QLabel>

// What somebody may see and do at the agency's web portal. Employees are only let in or not.
class TfrmPortalSettings : public TBaseOKCancelForm
{
public:
    TfrmPortalSettings(const QString &id, bool isContact) : FIsContact(isContact)
    {
        SetScreenID("EC01");
        SetTitle("Manage Wrenlow Settings");
        const TNamedRow person = db1->Row(Sql("SELECT WebAccount, WebRegistrationCode FROM ? WHERE ? = ?",
                                              SqlName(isContact ? "ContactMaster" : "EmployeeMaster"),
                                              SqlName(isContact ? "Contact_ID" : "Employee_ID"), id));
        FAccount = person.Text("WebAccount");
        FRegistrationCode = person.Text("WebRegistrationCode");
    }

    void Design() override
    {
        Page page(Content(), "portal_accounts");
        page.Add(lblAccount, "Web Account: " + FAccount);
        page.Add(lblRegistrationCode, "Registration Code: " + FRegistrationCode);
        page.Add(pdckEnabled, "Account Enabled", FIsContact ? "contact_is_enabled" : "employee_is_enabled");
        if (!FIsContact)
            return;
        page.New<TJexCheckbox>("pdckBillRates", "Bill Rates Visible", "contact_visible_bill_rate");
        page.New<TJexCombo>("pdcbOrderAccess", "Order Access", "contact_order_access")
            .Codes("portal_contact_order_access")
            .Width(260)
            .Null();
        page.New<TJexCombo>("pdcbARAccess", "Accounting Access", "contact_ar_access")
            .Codes("portal_contact_ar_access")
            .Width(260)
            .Null();
    }

    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        if (GetFields(JexPanelFieldNames(this, "portal_accounts", Sql("account_id = ?", FAccount), true), {}, this))
            mnuMain->SaveMenu()->SetEnabled(false); // there is no account yet
        pdckEnabled->SetFocus();
    }

protected:
    bool Save() override { return PutFields(false, {{"account_id", FAccount}}, *this); }

private:
    const bool FIsContact;
    QString FAccount, FRegistrationCode;
    QLabel *lblAccount = Own<QLabel>("lblAccount"), *lblRegistrationCode = Own<QLabel>("lblRegistrationCode");
    TJexCheckbox *pdckEnabled = Own<TJexCheckbox>("pdckEnabled");
};

// The context tells whose settings they are: "CT" a contact's, else an employee's.
static const ScreenEntered Entered{{.Loader = TLoader::LoadManageWrenlowForm,
                                    .ScreenID = "EC01",
                                    .Open =
                                        [](const TOpenRequest &request) {
                                            OpenModalInQueue<TfrmPortalSettings>([](auto &) {}, request.Key,
                                                                                 request.Context == u"CT");
                                        },
                                    .Sample = {.Key = "00000002", .Context = "CT"},
                                    .Of = KeyOfContext}};

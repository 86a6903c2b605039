#include "screens/shared/PortalAccount.h"

#include "controls/fields/JexLinkEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Onboarding.h"
#include "foundation/user/Security.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "screens/lookups/PickLists.h"
#include "screens/register/ScreenRegister.h"

// What employees and contacts don't share.
struct TPortalPerson {
    const char *Letter, *Context, *Name, *Colon;
    const char *Table, *Key;
    TLoader WelcomeLetter;
};

static const TPortalPerson Persons[] = {
    {"E", "EM", "employee", ":  ", "EmployeeMaster", "Employee_ID", TLoader::SendEmployeeWelcomeLetter},
    {"C", "CT", "contact", " : ", "ContactMaster", "Contact_ID", TLoader::SendContactWelcomeLetter}};

TPortalAccount::TPortalAccount(TForm &screen, Person person, TJexLinkEdit &email, TJexCombo &owner)
    : lblRegistrationCode(screen.Own<QLabel>("lblRegistrationCode")),
      lblWebAccount(screen.Own<QLabel>("lblWebAccount")),
      pdcmbWrenlowSiteID(screen.Own<TJexCombo>("pdcmbWrenlowSiteID")),
      btnSendWelcomeLetter(screen.Own<TJexButton>("btnSendWelcomeLetter")),
      btnManageSettings(screen.Own<TJexButton>("btnManageSettings")),
      lblResetWebAccount(screen.Own<TJexHoverLabel>("lblResetWebAccount")), FPerson(Persons[person]), FEmail(email),
      FOwner(owner)
{
}

void TPortalAccount::Design(Page &group)
{
    group.Add(lblRegistrationCode, "Registration Code");
    group.Add(lblWebAccount, "Web Account");
    group.Add(pdcmbWrenlowSiteID, "Wrenlow Site").Codes("portal_site").NotSaved();
    group.Add(btnSendWelcomeLetter, "Send &Welcome Letter").OnClick([this] { SendWelcomeLetter(); });
    group.Beside(btnManageSettings, "&Manage Settings").OnClick([this] {
        OpenScreen(TLoader::LoadManageWrenlowForm, {.Key = FID, .Context = FPerson.Context, .Modal = true});
    });
    group.Beside(lblResetWebAccount, "Reset Web Account").OnClick([this] { Reset(); });
}

void TPortalAccount::Show(const QString &id)
{
    FID = id;
    const TNamedRow portal = FShown.Read(*db1, Sql("SELECT WebAccount, WebRegistrationCode FROM ? WHERE ? = ?",
                                                   SqlName(FPerson.Table), SqlName(FPerson.Key), id));
    const bool hasAccount = !portal.Text("WebAccount").isEmpty();
    lblWebAccount->setText(QString("Web Account") + FPerson.Colon + portal.Text("WebAccount"));
    lblRegistrationCode->setText(QString("Registration Code") + FPerson.Colon + portal.Text("WebRegistrationCode"));
    for (QWidget *control : std::initializer_list<QWidget *>{lblWebAccount, btnManageSettings, lblResetWebAccount})
        SetVisible(control, hasAccount);
    for (QWidget *control :
         std::initializer_list<QWidget *>{lblRegistrationCode, btnSendWelcomeLetter, pdcmbWrenlowSiteID})
        SetVisible(control, !hasAccount);
    SetEnabled(btnSendWelcomeLetter, !id.isEmpty() && MayOpen(FPerson.WelcomeLetter));
    SetEnabled(btnManageSettings, MayOpen(TLoader::LoadManageWrenlowForm));
    SelectWrenlowSite(*pdcmbWrenlowSiteID);
}

void TPortalAccount::Reset()
{
    if (!MayChange(&FPerson == &Persons[Employee] ? "EM01" : "CT03") ||
        !Confirmed("Reset this web account?\n\nThe person will have to register again.", mbNo))
        return;
    const WaitCursor wait;
    Guarded([this] {
        StoreInTransaction(*db1, [this](Transaction &) {
            FShown.Expect(*db1, SeeItNow); // the person may have registered anew
            db1->ExecuteCommand(Sql("EXECUTE WRENLOW_RESET_ACCOUNT ?, ?", FPerson.Letter, FID));
            return true;
        });
    });
    Show(FID);
}

void TPortalAccount::Welcome(Person person, const QString &id, const QString &site)
{
    const TPortalPerson &kind = Persons[person];
    const TNamedRow row = db1->Row(
        Sql("SELECT InternetSMTPEmail, WebAccount FROM ? WHERE ? = ?", SqlName(kind.Table), SqlName(kind.Key), id));
    if (!row.Text("WebAccount").isEmpty()) // who applied over the portal is registered
        return;
    CreateWrenlowRegistrationCode(person == Employee, id);
    OpenScreen(kind.WelcomeLetter, {.Key = id, .Context = "NEW", .More = {site, row.Text("InternetSMTPEmail")}});
}

void TPortalAccount::SendWelcomeLetter()
{
    const auto refuse = [](const QString &reason) { ShowMessageBox({.Text = reason, .Type = TMsgType::Error}); };
    const QString owner = db1->ExecuteCommand(
        Sql("SELECT U.Active FROM ? R JOIN CFG_UserProfile U ON U.User_ID = R.UserOwner WHERE R.? = ?",
            SqlName(FPerson.Table), SqlName(FPerson.Key), FID));
    if (!Site().isEmpty() && owner != u"1") {
        refuse(QString("Please choose an active user for the %1 and save changes before sending a welcome letter.")
                   .arg(FPerson.Name));
        return SetControlFocus(&FOwner);
    }
    if (!Site().isEmpty() && FEmail.GetDataValueChanged())
        return refuse(QString("The %1 field has changed.  Please save your changes before sending a welcome letter.")
                          .arg(FEmail.GetLabel()));
    OpenScreen(FPerson.WelcomeLetter, {.Key = FID, .More = {Site(), FEmail.GetEditText()}}); // tells how it went
}

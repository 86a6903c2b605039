// Who logs in, and the two connections.
#include "controls/fields/JexxEdit.h"
#include "controls/services/LogStatus.h"
#include "desktop/login/AdminPassword.h"
#include "desktop/login/LoginForm.h"
#include "desktop/login/TrustedLogin.h"
#include "desktop/window/DeskTop.h"
#include "desktop/window/MainWindow.h"
#include "foundation/Globals.h"
#include "foundation/database/DataSources.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/user/CommandLine.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/User.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"

#include <QTimer>

namespace
{
const QString TrustedPassword = "(TRUSTED)";

// The user check failed: the box then says that, whatever the login mode.
class EUnknownUser : public Exception
{
    using Exception::Exception;
};
struct ENoRights : Exception {
    using Exception::Exception;
};
} // namespace

void TDeskTop::Status(const QString &text)
{
    TheStatus->SetStatus(text);
}

int TDeskTop::relog(bool changeOfDatabase, bool newLogin)
{
    FSynchronize = false;
    Credentials login{CLOptions.username.trimmed(), CLOptions.password.trimmed(), CLOptions.dsn.trimmed()};
    if (newLogin) {
        ResetSAPassword();
        if (!FSAPasswordParameter.isEmpty())
            SetSAPassword(FSAPasswordParameter);
    }
    if (!FFirstLogin)
        FMain.FLoginForm->FocusUser();
    for (;;) {
        if (newLogin && !AskCredentials(changeOfDatabase, login)) {
            TheStatus->Hide();
            return 1;
        }
        try {
            const WaitCursor hourglass;
            Connect(login, newLogin);
            break;
        } catch (const Exception &failure) {
            TheStatus->Hide();
            ReportFailure(login, failure);
        }
        // A password that was kept for the next start may have been changed elsewhere since.
        const bool wasKept = FFirstLogin && !CLOptions.AutoLoginFileName.isEmpty(),
                   asksAgain = (newLogin || wasKept) && !Trusted.FActive;
        FMain.RestartDBs();
        if (!asksAgain)
            return 1;
        newLogin = true;
        CLOptions.password.clear();
        FMain.FLoginForm->FocusPassword();
    }
    FMain.FLoginForm->SetPassword({}); // whoever logs in next at this desk types their own
    const WaitCursor hourglass;
    bool ready = false; // what fails here is told, and nobody works half logged in
    Guarded([&] {
        ready = SetUpSession(login, changeOfDatabase);
        if (ready)
            TakeOverDesk(login);
    });
    if (!ready)
        TheStatus->Hide();
    return ready ? 0 : 1;
}

// The automatic login of somebody who has left goes to the next one, but not to an administrator who sees to the desk.
void TDeskTop::TakeOverDesk(const Credentials &login)
{
    QString &owner = CLOptions.AutoLoginUser;
    if (owner.isEmpty() || (!User.IsAdministrator && !IsActiveUser(owner)))
        owner = login.User;
}

// ---- Credentials

bool TDeskTop::AskCredentials(bool changeOfDatabase, Credentials &login)
{
    if (FMain.DoTrusted || (Trusted.FActive && changeOfDatabase))
        return ChooseLoginGroup(login);
    if (Trusted.FActive)
        return true;

    TLoginForm &dialog = *FMain.FLoginForm;
    dialog.FLoginDatabase = db1;
    dialog.SetEncryptPasswords(EncryptedPasswords);
    if (!CLOptions.username.isEmpty())
        dialog.SetUser(CLOptions.username);
    if (!CLOptions.password.isEmpty() && dialog.GetPassword().isEmpty())
        dialog.SetPassword(CLOptions.password);
    if (!CLOptions.dsn.isEmpty())
        dialog.SetDSN(CLOptions.dsn);
    if (dialog.ShowModal() != mrOk)
        return false;
    login = {dialog.GetUser(), dialog.GetPassword(), dialog.GetDSN()};
    CLOptions.username.clear(); // the next question starts with what was typed
    CLOptions.password.clear();
    CLOptions.dsn.clear();
    FSynchronize = dialog.GetSynchronize();
    EncryptedPasswords = dialog.GetEncryptPasswords();
    return true;
}

bool TDeskTop::ChooseLoginGroup(Credentials &login)
{
    login = {};
    FMain.DoTrusted = false;
    Trusted.SetActive(false);
    FSynchronize = true;

    const auto groups = MakeDialog<TfrmTrustedLogin>();
    if (groups->GetGroups())
        groups->GetGroupAndClear();
    else
        groups->ShowModal();
    Trusted.ParseParameters(groups->FNewGroup);
    if (!Trusted.ValidData()) {
        ShowMessageBox(
            {.Text =
                 QString(
                     "Unable to connect with trusted login.\n\nServer:  \"%1\"\nDatabase:  \"%2\"\nRole:  \"%3\"\nwere read from the group information data:\n\"%4\"\n\nUser: \"%5\"")
                     .arg(Trusted.FServer, Trusted.FDatabase, Trusted.FRole, groups->FNewGroup, groups->FUserName),
             .Type = TMsgType::Error});
        return false;
    }
    Trusted.SetActive(true);
    login = {groups->FUserName, TrustedPassword, Trusted.DSN()};
    return true;
}

// ---- Connections

void TDeskTop::Connect(Credentials &login, bool newLogin)
{
    Status("Logging in to database");
    QTimer patience;
    QObject::connect(&patience, &QTimer::timeout,
                     [this] { Status("Waiting for the database: another program may be saving"); });
    patience.start(5000);
    if (login.IsAdministrator() && !Trusted.FActive)
        SetSAPassword(login.Password);
    db1->FAppName = "Korvel Workstation:" + gKorvelBuild;
    const QuietErrors quiet(*db1);
    if (Trusted.FActive) {
        ConnectTrusted(login);
    } else {
        if (EncryptedPasswords && newLogin && !login.IsAdministrator())
            login.Password = EncryptPassword(login.Password);
        db1->DSNConnect(login.DSN, login.User, login.Password);
    }
    db1->GetHostID();
    CheckLoginMode(login);
    LocalPath = db1->ReadWritePathConfigUserDSN();
    if (!login.IsAdministrator())
        CheckUser(login);
    db1->FNoHandleBlocking = CLOptions.NoHandleBlocking;
    db1->FNoTransactions = CLOptions.NoTransactions;
    ConnectSecond(login);
    if (!CLOptions.ForcedPath.isEmpty())
        SetForcedPath(CLOptions.ForcedPath);
}

void TDeskTop::ConnectTrusted(Credentials &login)
{
    db1->ConnectTrusted(Trusted.FServer, db1->FAppName, Trusted.FDatabase);
    login.User = db1->ExecuteCommand(" SELECT UPPER(SUBSTRING(SYSTEM_USER, CHARINDEX('\\', SYSTEM_USER) + 1, 36))");
    db1->FUserName = login.User;
    db1->FPassword = TrustedPassword;
    adddsn("Korvel-PRINT", Trusted.FServer, Trusted.FDatabase, true); // dossiers are printed through it
    db1->FDataSource = "Korvel-PRINT";
}

void TDeskTop::CheckLoginMode(const Credentials &login) const
{
    const QString value = db1->ConfigSysReadString(Setting::LoginMode).toUpper();
    const TEnumLoginMode mode = StringToLoginMode(value);
    if (mode == lmUnknown)
        throw Exception(QString("Invalid Security\\LoginMode config key [%1] - Login not allowed.").arg(value));
    if ((mode == lmSQL && Trusted.FActive) || (mode == lmTrusted && !Trusted.FActive && !login.IsAdministrator()))
        throw Exception(
            QString("Invalid login mode for Security\\LoginMode config key [%1] - Login not allowed.").arg(value));
    if (mode == lmEncrypted) {
        if (!login.IsAdministrator() && !EncryptedPasswords)
            throw Exception("This database requires encrypted passwords");
        EncryptedPasswords = true;
    }
}

// Whoever comes in, by a password or by the system's login, has an active profile.
void TDeskTop::CheckUser(const Credentials &login) const
{
    const QString known =
        db1->ExecuteCommand(Sql(" SELECT user_id FROM CFG_UserProfile WHERE USER_ID = ? and active = 1", login.User));
    if (known.trimmed().compare(login.User, Qt::CaseInsensitive) != 0)
        throw EUnknownUser("Trusted user names are not allowed");
    if (!Trusted.FActive &&
        !db1->DoesTableRowExist("CFG_UserProfile", Sql("User_ID = ? AND IsAdministrator = 1", login.User)) &&
        !db1->DoesTableRowExist("SECURITY_GROUP_MEMBER", Sql("UserKey = ?", login.User)))
        throw ENoRights("This user is in no security group");
}

void TDeskTop::ConnectSecond(const Credentials &login)
{
    TJexDatabase &second = *FMain.UnLockDB;
    const QuietErrors quiet(second);
    second.FAppName = "UL:Korvel Workstation:" + gKorvelBuild;
    if (Trusted.FActive) {
        second.ConnectTrusted(Trusted.FServer, second.FAppName, Trusted.FDatabase);
    } else {
        second.DSNConnect(login.DSN, login.User, login.Password);
    }
    second.FNoHandleBlocking = second.FNoTransactions = true;
}

void TDeskTop::ReportFailure(const Credentials &login, const Exception &failure) const
{
    QString text = "Unable to login to the database.\n\n";
    bool onlyTrusted = false;
    if (db1->Active() && !Trusted.FActive && !login.IsAdministrator())
        try {
            onlyTrusted = db1->LoginMode() == lmTrusted;
        } catch (const Exception &) {
            // The connection itself has failed.
        }
    if (Trusted.FActive)
        text += "This username is not active in this database. \n\n"
                "Please contact your system administrator to correct \nthis domain login problem.";
    else if (dynamic_cast<const EUnknownUser *>(&failure))
        text += "This Korvel username is either inactive or does not exist in this database \n"
                "or you are attempting to connect as a trusted user, which is not permitted.";
    else if (dynamic_cast<const ENoRights *>(&failure))
        text += "This user ID is in no security group and has no access to this database.\n\n"
                "Please contact your System Administrator.";
    else if (onlyTrusted)
        text += "This database allows trusted logins only via Windows Active Directory.\n\n"
                "Please contact your system administrator for assistance.";
    else {
        text += "Please check your username, password, and database connection\nto make sure that they are correct.";
        if (EncryptedPasswords)
            text += "\n\nThe login password is being encrypted. If your agency doesn't encrypt its passwords, "
                    "clear \"Encrypt\" and try again.";
        else if (!login.IsAdministrator())
            text += "\n\nIf your agency encrypts its passwords, check \"Encrypt\" and try again.";
    }
    ShowMessageBox({.Text = text + "\n\nError:  " + failure.Message() + "\n\nInformational Message 5011"});
}

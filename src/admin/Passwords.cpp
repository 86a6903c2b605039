// Passwords: that of one's own login, that of the server's administrator, and the one in front of branch security.
#include "admin/admin.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "desktop/login/AdminPassword.h"
#include "desktop/window/MainWindow.h"
#include "foundation/database/DataSources.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/CommandLine.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/Logins.h"
#include "foundation/user/User.h"
#include "platform/system/Secret.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/RoundedForm.h"
#include "screens/register/ScreenRegister.h"

#include <QLayout>
#include <QWindow>

namespace
{
// ---- "Administration Password Entry"

class TfrmSvrMgrPass : public TRoundedForm
{
public:
    explicit TfrmSvrMgrPass(const QString &caption) : FCaption(caption) {}
    void Design() override
    {
        SetCaption("Administration Password Entry");
        resize(Scaled(400, this), Scaled(98, this));
        Page page(this);
        page.Add(pdedPassword, FCaption)
            .Length(30)
            .Password()
            .NotSaved()
            .Width(180)
            .Hint(FCaption.startsWith("Admin") ? "The password of the database user sa" : "");
        Page &buttons = page.Buttons();
        buttons.Add(btnOK, "&OK").OnClick([this] { SetModalResult(mrOk); });
        buttons.Add(btnCancel, "&Cancel").OnClick([this] { SetModalResult(mrCancel); });
        layout()->setContentsMargins(Scaled(20, this), Scaled(22, this), Scaled(20, this), Scaled(14, this));
        btnOK->setDefault(true);
        SetCancelButton(btnCancel);
        SetActiveControl(pdedPassword);
    }
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override
    {
        if (IsEnter(key) && !btnCancel->hasFocus()) { // the field would move on
            key = 0;
            return SetModalResult(mrOk);
        }
        TRoundedForm::FormKeyDown(key, shift);
    }
    void mousePressEvent(QMouseEvent *) override { windowHandle()->startSystemMove(); } // it has no title to drag it by
    TJexxEdit *pdedPassword = Own<TJexxEdit>("pdedPassword");
    TJexButton *btnOK = Own<TJexButton>("btnOK"), *btnCancel = Own<TJexButton>("btnCancel");

private:
    const QString FCaption;
};

// ---- "Change Password"

QString Stored(const QString &password)
{
    return EncryptedPasswords ? EncryptPassword(password) : password;
}

// Who has a new password goes on with it, and comes back from the administration with it: its tools have db1 meanwhile.
void GoOnWith(const QString &stored)
{
    TJexDatabase &own = dbadmin ? *dbadmin : *db1;
    own.FPassword = User.Password = CLOptions.password = stored; // of further connections
    if (zOrez2 && zOrez2->UnLockDB)
        zOrez2->UnLockDB->GetLoginInfo(own);
}

// Of one's own login.
class TfrmChangePassword : public TBaseOKCancelForm
{
public:
    explicit TfrmChangePassword(const QString &note = {}) : FNote(note)
    {
        SetScreenID(note.isEmpty() ? "PW01" : ForEverybody); // whoever has to may
        SetTitle("Change Password");
        SetPosition(TPosition::ScreenCenter); // at the first login there is no other screen yet
        mnuMain->SaveMenu()->SetCaption("OK");
        mnuMain->CloseMenu()->SetCaption("Cancel");
    }
    void Design() override
    {
        resize(Scaled(460, this), Scaled(200, this));
        Page page(Content());
        if (!FNote.isEmpty())
            page.New<QLabel>("lblNote", FNote);
        page.Add(pdeOld, "Old Password").Length(30).Password().NotSaved();
        page.Add(pdeNew, "New Password").Length(30).Password().NotSaved();
        page.Add(pdeConfirm, "Confirm Password").Length(30).Password().NotSaved();
        pdeOld->SetRequired(!MayBeEmpty());
        pdeNew->SetRequired(!MayBeEmpty());
        pdeConfirm->SetRequired(!MayBeEmpty());
    }

    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override
    {
        if (IsEnter(key))
            key = Qt::Key_F9;
        TBaseOKCancelForm::FormKeyDown(key, shift);
    }

protected:
    // The server changes no password within a transaction, so it is done before there is one.
    bool MayBeSaved() override
    {
        const QString old = pdeOld->GetEditText(), password = pdeNew->GetEditText();
        if (password.isEmpty() && !MayBeEmpty())
            return Refuse("The new password must be at least 1 character long", pdeNew);
        if (password != pdeConfirm->GetEditText())
            return Refuse("The New and Confirm passwords are not the same", pdeNew);
        if (!EveryDriverTakes(Stored(password)))
            return Refuse("A password with \"}\" can't contain \";\" or begin with \"{\" or a blank.", pdeNew);
        if (!FNote.isEmpty() && password == old)
            return Refuse("Please choose a new password, not the one you were given.", pdeNew);
        return Change(old, password);
    }
    virtual bool MayBeEmpty() const { return false; }
    virtual bool Change(const QString &old, const QString &password)
    {
        db1->ExecuteCommand(Sql("EXEC sp_Password ?, ?", Stored(old), Stored(password)));
        db1->ExecuteCommand("EXECUTE SECURITY_PASSWORD_CHANGED");
        GoOnWith(Stored(password));
        return true;
    }

private:
    const QString FNote;
    TJexxEdit *pdeOld = Own<TJexxEdit>("pdeOldPassword"), *pdeNew = Own<TJexxEdit>("pdeNewPassword"),
              *pdeConfirm = Own<TJexxEdit>("pdeConfirmPassword");
};

QString BranchPassword()
{
    return db1->ExecuteCommand("SELECT BranchSecurityPassword FROM CFG_CONFIGURATION");
}

// Without one everybody who administers comes in.
class TfrmBranchPassword : public TfrmChangePassword
{
protected:
    bool MayBeEmpty() const override { return true; }
    bool Change(const QString &old, const QString &password) override
    {
        if (!IsBranchPassword(old))
            return Refuse("The old password does not match what is in the database");
        db1->ExecuteCommand(Sql("UPDATE CFG_CONFIGURATION SET BranchSecurityPassword = ?",
                                OrNull(password.isEmpty() ? QString() : PasswordDigest(password))));
        return true;
    }
    void Saved() override { ShowMessageBox({.Text = "Branch password changed"}); }
};

// Of the server's own administrator.
class TfrmAdministratorPassword : public TfrmChangePassword
{
protected:
    bool Change(const QString &old, const QString &password) override
    {
        TJexDatabase own;
        own.ConnectSADSN(db1->FDataSource.trimmed(), old);
        own.ExecuteCommand(Sql("EXEC sp_Password ?, ?, 'SA'", OrNull(old), password));
        SetSAPassword(password);
        db1->FPassword = password; // of further connections
        if (User.ID.compare("SA", Qt::CaseInsensitive) == 0)
            GoOnWith(password);
        return true;
    }
    void Saved() override { ShowMessageBox({.Text = "SA password changed"}); }
};

// The context is a word of explanation to somebody who has to change a password that was made up.
const ScreenEntered Entered{
    {.Loader = TLoader::ShowChangePassword,
     .ScreenID = "PW01",
     .Open = [](const TOpenRequest &request) { MakeDialog<TfrmChangePassword>(request.Context)->ShowModal(); },
     .Sample = {.Key = {}, .Modal = true}}};
} // namespace

std::optional<QString> AskPassword(const QString &caption)
{
    const auto dialog = MakeDialog<TfrmSvrMgrPass>(caption);
    if (dialog->ShowModal() != mrOk)
        return {};
    return dialog->pdedPassword->GetEditText();
}

// One of an older release stands as it was typed, until it is changed.
bool IsBranchPassword(const QString &password)
{
    const QString stored = BranchPassword();
    return stored.startsWith(u'$') ? MatchesDigest(password, stored) : password == stored;
}

void ChangeBranchPassword()
{
    MakeDialog<TfrmBranchPassword>()->ShowModal();
}

void ChangeAdministratorPassword()
{
    MakeDialog<TfrmAdministratorPassword>()->ShowModal();
}

QString GivePassword(const QString &user)
{
    const QString password = NewPassword(), stored = Stored(password);
    if (HasLogin(*db1, user))
        SetLoginPassword(*db1, user, stored);
    else
        MakeLogin(*db1, user, stored);
    db1->ExecuteCommand(Sql("UPDATE CFG_UserProfile SET MustChangePassword = 1 WHERE User_ID = ?", user));
    if (user.compare(User.ID, Qt::CaseInsensitive) == 0)
        GoOnWith(stored);
    return password;
}

// Nobody can read them again: the server keeps digests alone.
void ShowPasswords(const QStringList &lines, bool wereEncrypted)
{
    ShowMessageBox({.Text = "New passwords, which must be changed at the next login:\n\n" + lines.join(u'\n') +
                            "\n\nPlease write them down now. They will not be shown again." +
                            (EncryptedPasswords ? "\n\nTell each user to check \"Encrypt\" at the first login."
                             : wereEncrypted    ? "\n\nTell each user to clear \"Encrypt\" at the first login."
                                                : "")});
}

// Nobody knows the passwords from which the other form could be made, but that of who sits here.
bool ChangePasswordsOfAll(bool encrypted)
{
    QStringList users = db1->GetOneColumn("SELECT User_ID FROM CFG_UserProfile "
                                          "WHERE Active = 1 AND User_ID <> 'SA' ORDER BY User_ID",
                                          1);
    users.removeIf([](const QString &user) { return !HasLogin(*db1, user); });
    if (!Confirmed(
            QString(
                "Passwords will be kept %1 from now on. The current passwords will stop working. Each of the %2 users will get a new password, which is shown to you next.\n\n"
                "Continue?")
                .arg(encrypted ? "encrypted" : "as they are")
                .arg(users.size()),
            mbNo, TMsgType::Warning))
        return false;
    const bool wereEncrypted = std::exchange(EncryptedPasswords, encrypted);
    QStringList given;
    for (const QString &user : users)
        given << user + ":  " + GivePassword(user);
    ShowPasswords(given, wereEncrypted);
    return true;
}

// "Change Password": that of one's own login.
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/CommandLine.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/User.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"

namespace
{
class TfrmChangePassword : public TBaseOKCancelForm
{
public:
    TfrmChangePassword()
    {
        SetScreenID("PW01");
        SetTitle("Change Password");
        mnuMain->SaveMenu()->SetCaption("OK");
    }
    void Design() override
    {
        resize(Scaled(460, this), Scaled(200, this));
        Page page(Content());
        page.Add(pdeOld, "Old Password").Length(30).Password().Required().NotSaved();
        page.Add(pdeNew, "New Password").Length(30).Password().Required().NotSaved();
        page.Add(pdeConfirm, "Confirm Password").Length(30).Password().Required().NotSaved();
    }

protected:
    // The server changes no password within a transaction, so it is done before there is one.
    bool MayBeSaved() override
    {
        if (pdeNew->GetEditText() != pdeConfirm->GetEditText())
            return Refuse("The New and Confirm passwords are not the same", pdeNew);
        const auto stored = [](const TJexxEdit *field) {
            return EncryptedPasswords ? EncryptPassword(field->GetEditText()) : field->GetEditText();
        };
        const QString password = stored(pdeNew);
        db1->ExecuteCommand(Sql("EXEC sp_Password ?, ?", stored(pdeOld), password));
        db1->FPassword = User.Password = CLOptions.password = password; // of further connections
        return true;
    }

private:
    TJexxEdit *pdeOld = Own<TJexxEdit>("pdeOldPassword"), *pdeNew = Own<TJexxEdit>("pdeNewPassword"),
              *pdeConfirm = Own<TJexxEdit>("pdeConfirmPassword");
};

const ScreenEntered Entered{{.Loader = TLoader::ShowChangePassword,
                             .ScreenID = "PW01",
                             .Open = [](const TOpenRequest &) { MakeDialog<TfrmChangePassword>()->ShowModal(); },
                             .Sample = {.Key = {}, .Modal = true}}};
} // namespace

#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/JexHoverLabel.h"
#include "platform/forms/Form.h"

class TJexDatabase;

// "Login to Korvel Brevane": asks for user, password and database. Made once by the main window, shown at every login.
class TLoginForm : public TForm
{
public:
    TLoginForm(const QString &build, const QString &version, const QString &applicationName);

    TJexDatabase *FLoginDatabase = nullptr; // lists the databases to choose from

    QString GetUser() const { return pdedUser->GetEditText(); }
    void SetUser(const QString &user) { pdedUser->SetEditText(user); }
    QString GetPassword() const;
    void SetPassword(const QString &password) { pdedPassword->SetEditText(password); }
    QString GetDSN() const { return pdcbDatabase->GetEditText(); }
    void SetDSN(const QString &name);
    bool GetSynchronize() const { return ckUpdate1->GetChecked(); }
    bool GetEncryptPasswords() const { return chkEncrypt1->GetChecked(); }
    void SetEncryptPasswords(bool encrypt) { chkEncrypt1->SetChecked(encrypt); }
    void FocusUser() { FFocusPanel = pdedUser; }
    void FocusPassword() { FFocusPanel = pdedPassword; }

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexxEdit *pdedUser = Own<TJexxEdit>("pdedUser");
    TJexxEdit *pdedPassword = Own<TJexxEdit>("pdedPassword");
    TJexCombo *pdcbDatabase = Own<TJexCombo>("pdcbDatabase");
    TJexCheckbox *ckUpdate1 = Own<TJexCheckbox>("ckUpdate1");
    TJexCheckbox *chkEncrypt1 = Own<TJexCheckbox>("chkEncrypt1");
    TJexHoverLabel *btnSetupDatabase = Own<TJexHoverLabel>("btnSetupDatabase");
    TJexButton *btnOK = Own<TJexButton>("btnOK");
    TJexButton *btnCancel = Own<TJexButton>("btnCancel");

private:
    void FillDatabases(const QString &select = {});
    void SelectLastDatabase();
    void OKClick();
    void CancelClick();
    void OfferSetup();
    void SetUpDatabase();

    QLabel *lblApplication = Own<QLabel>("lblApplication");
    QLabel *ClientBuildLabel = Own<QLabel>("ClientBuildLabel");
    QString FApplicationName, FKorvelVersion, FKorvelBuild;
    TJexxEdit *FFocusPanel = nullptr; // gets the focus when the dialog is shown next
};

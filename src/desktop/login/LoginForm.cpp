#include "desktop/login/LoginForm.h"

#include "controls/fields/JexButton.h"
#include "controls/layout/Page.h"
#include "desktop/login/CreateConnection.h"
#include "foundation/database/Database.h"
#include "foundation/services/Paths.h"
#include "platform/forms/MessageBox.h"
#include "platform/system/IniFile.h"
#include "platform/system/SysInfo.h"

#include <QLayout>
#include <QLineEdit>

namespace
{
constexpr unsigned NoDatabaseMessage = 0xA047;

QString LastLogin(const char *key)
{
    return GetIniFileValue(WorkFile(), "Login", QString::fromLatin1(key)).trimmed();
}
} // namespace

TLoginForm::TLoginForm(const QString &build, const QString &version, const QString &applicationName)
    : FApplicationName(applicationName), FKorvelVersion(version), FKorvelBuild(build)
{
    setObjectName("LoginForm");
    SetPosition(TPosition::ScreenCenter);
    SetKeyPreview(true);
    OnMessage(NoDatabaseMessage, [this](TMessage &) { OfferSetup(); });
}

void TLoginForm::Design()
{
    SetCaption("Login to " + FApplicationName);
    QFont large = font();
    large.setPointSizeF(large.pointSizeF() * 1.7);
    lblApplication->setFont(large);

    Page page(this);
    page.Add(lblApplication, FApplicationName + u' ' + FKorvelVersion);
    page.Add(ClientBuildLabel, "Build " + FKorvelBuild).Disabled(); // quiet
    page.Gap();
    page.Add(pdedUser, "&User").Width(190);
    page.Add(pdedPassword, "&Password").Width(190).Password();
    page.Add(pdcbDatabase, "&Database").Width(190).Hint("Select the desired database");
    Page &options = page.Row();
    options.Add(ckUpdate1, "&Synchronize Workstation").CaptionRight();
    options.Add(chkEncrypt1, "&Encrypt")
        .CaptionRight()
        .Hint("Encrypt the login password.\nThe selected database must already\nbe set up to use encrypted passwords.");
    options.Add(btnSetupDatabase, "Setup").Hint("Create a database connection").OnClick([this] { SetUpDatabase(); });
    page.Gap();
    Page &buttons = page.Buttons();
    buttons.Add(btnOK, "&OK").OnClick([this] { OKClick(); });
    buttons.Add(btnCancel, "&Cancel").OnClick([this] { CancelClick(); });
    btnOK->setDefault(true);
    SetCancelButton(btnCancel);
    layout()->setContentsMargins(Scaled(24, this), Scaled(18, this), Scaled(24, this), Scaled(18, this));
    layout()->setSizeConstraint(QLayout::SetFixedSize);
    SetVisible(btnSetupDatabase, !IsCitrixSession() && !IsTerminalServerSession());
}

QString TLoginForm::GetPassword() const
{
    return pdedPassword->Box()->text(); // blanks at its ends belong to it
}

void TLoginForm::SetDSN(const QString &name)
{
    if (pdcbDatabase->Count() == 0 && !name.isEmpty())
        pdcbDatabase->SetItems({name}); // until the dialog is shown and knows them all
    pdcbDatabase->SelectItem(name);
    SetHint(pdcbDatabase, pdcbDatabase->GetEditText());
}

void TLoginForm::FillDatabases(const QString &select)
{
    const QStringList names = FLoginDatabase ? FLoginDatabase->GetDSNList() : QStringList();
    pdcbDatabase->SetItems(names);
    pdcbDatabase->SetEn(!names.isEmpty());
    SetDSN(names.contains(select, Qt::CaseInsensitive) ? select : names.value(0));
}

void TLoginForm::SelectLastDatabase()
{
    if (const QString dsn = LastLogin("DSN");
        !dsn.isEmpty() && dsn != u"NONE" && pdcbDatabase->GetItems().contains(dsn, Qt::CaseInsensitive))
        SetDSN(dsn);
}

void TLoginForm::FormShow()
{
    const QString wanted = GetDSN();
    FillDatabases(wanted);
    if (pdcbDatabase->Count() == 0 && Visible(btnSetupDatabase))
        PostMessage(this, NoDatabaseMessage);
    if (GetUser().isEmpty()) {
        SetUser(LastLogin("LastUser"));
        SetEncryptPasswords(GetEncryptPasswords() || LastLogin("Encrypt") == u"1");
    }
    if (wanted.isEmpty())
        SelectLastDatabase();
    TJexxEdit *first = FFocusPanel ? FFocusPanel : GetUser().isEmpty() ? pdedUser : pdedPassword;
    FFocusPanel = nullptr;
    Later(this, [first] {
        first->SetFocus();
        first->Box()->selectAll(); // what is typed replaces a wrong password
    });
}

void TLoginForm::FormClose(TCloseAction &)
{
    FFocusPanel = nullptr;
}

void TLoginForm::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const bool enter = IsEnter(key);
    if (!enter || (shift & ~Qt::KeypadModifier) || btnCancel->hasFocus())
        return;
    key = 0;
    OKClick();
}

void TLoginForm::OKClick()
{
    if (GetUser().isEmpty())
        pdedUser->SetFocus();
    else if (GetPassword().isEmpty())
        pdedPassword->SetFocus();
    else if (!pdcbDatabase->GetItems().isEmpty() && GetDSN().isEmpty())
        pdcbDatabase->SetFocus();
    else if (GetDSN().isEmpty())
        OfferSetup();
    else
        SetModalResult(mrOk);
}

void TLoginForm::CancelClick()
{
    SetModalResult(mrCancel);
}

void TLoginForm::OfferSetup()
{
    if (Confirmed("There are no valid SQL Server ODBC connections on this workstation.\n\n"
                  "Would you like to create one?"))
        SetUpDatabase();
}

void TLoginForm::SetUpDatabase()
{
    const auto dialog = MakeDialog<Tfrmodbc>();
    dialog->LoginUser->SetEditText(GetUser());
    dialog->loginpassword->SetEditText(GetPassword());
    const bool created = dialog->ShowModal() == mrOk;
    if (created) {
        SetUser(dialog->LoginUser->GetEditText());
        SetPassword(dialog->loginpassword->GetEditText());
    }
    FillDatabases(created ? dialog->dsname->GetEditText() : GetDSN());
}

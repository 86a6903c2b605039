// Services that call candidates by themselves. A library of theirs does the talking; without it the list and the
// results go by files.
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "controls/layout/WindowLib.h"
#include "desktop/workstation/Workstation.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/values/TextLib.h"
#include "matching/matching.h"
#include "platform/TextTable.h"
#include "platform/forms/CodePage.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "platform/net/Background.h"
#include "screens/bases/BForm.h"
#include "screens/dialogs/AskFile.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QCoreApplication>
#include <QFile>
#include <QFileInfo>
#include <QLibrary>
#include <QRegularExpression>
#include <QTemporaryFile>

namespace
{
// ---- What the library answers

// The statements of a script that came from outside: it may set the results of calls, and nothing else.
QStringList CallResultsIn(const QString &script)
{
    static const QRegularExpression statement(
        QString(
            R"(\s*(UPDATE (?:dbo\.)?EXPORT_LIST(?:_MEMBERSHIP)?\s+SET %1(?:\s*,\s*%1)*\s+WHERE %2(?:\s+AND %2)*)\s*(?:;|\bGO\b|(?=\bUPDATE\b)|$))")
            .arg(QString(R"((?:call_result|call_detail|broadcast_id)\s*=\s*%1)"),
                 QString(R"((?:export_id|employee_id|contact_id)\s*=\s*%1)"))
            .replace("%1", R"((?:N?'(?:[^']|'')*'|\d+|NULL))"),
        QRegularExpression::CaseInsensitiveOption);
    QStringList statements;
    qsizetype place = 0;
    const QString text = script.trimmed();
    while (place < text.size()) {
        const auto found = statement.match(text, place, QRegularExpression::NormalMatch,
                                           QRegularExpression::AnchorAtOffsetMatchOption);
        if (!found.hasMatch())
            throw Exception("the service's response would change more than the call results");
        statements << found.captured(1);
        place = found.capturedEnd();
    }
    return statements;
}

void StoreResults(const QStringList &statements)
{
    Transaction transaction(*db1);
    for (const QString &statement : statements)
        db1->ExecuteCommand(statement);
    transaction.Commit();
}

// ---- The login

class TfrmInstaStaffLogin : public TBForm
{
public:
    explicit TfrmInstaStaffLogin(const MatchingHooks::TCallService &call);
    void Design() override;
    void FormShow() override;

private:
    struct Settings { // of this vendor, in the workstation's settings
        QString &Login, &Password, &Website;
    };
    Settings Stored() const;
    QString LoginMessage() const;
    void ShowOptions(bool show);
    void OKClick();
    bool Call(const QString &file); // the library's routine
    void ShowFailure(const QString &file, const QString &reason);
    void SaveList();
    void ReadResults();

    const MatchingHooks::TCallService FCall;
    const bool FIsInstaStaff, FIsUpload;
    QWidget *pnlOptions = Own<QWidget>("pnlOptions");
    QLabel *lblMessage = Own<QLabel>("lblMessage");
    TJexxEdit *pdedUserID = Own<TJexxEdit>("pdedUserID"), *pdedPassword = Own<TJexxEdit>("pdedPassword"),
              *pdedWebsite = Own<TJexxEdit>("pdedWebsite"), *pdedOrganization = Own<TJexxEdit>("pdedOrganization");
    TJexCheckbox *pdckSave = Own<TJexCheckbox>("pdckSave");
    TJexCombo *pdcbBroadcastRange = Own<TJexCombo>("pdcbBroadcastRange");
    TJexButton *btnOK = Own<TJexButton>("btnOK"), *btnCancel = Own<TJexButton>("btnCancel"),
               *btnOptions = Own<TJexButton>("btnOptions"), *btnFile = Own<TJexButton>("btnFile");
};

TfrmInstaStaffLogin::TfrmInstaStaffLogin(const MatchingHooks::TCallService &call)
    : FCall(call), FIsInstaStaff(call.Service == u"I01"), FIsUpload(!call.File.isEmpty())
{
    SetScreenID("UMIS01");
    SetCaption(QString(FIsInstaStaff ? "InstaStaff" : "Call-Em-All") + " Login");
}

TfrmInstaStaffLogin::Settings TfrmInstaStaffLogin::Stored() const
{
    if (FIsInstaStaff)
        return {WorkStation.InstaStaffLogin, WorkStation.InstaStaffPassword, WorkStation.InstaStaffWebsite};
    return {WorkStation.CallEmAllLogin, WorkStation.CallEmAllPassword, WorkStation.CallEmAllWebsite};
}

QString TfrmInstaStaffLogin::LoginMessage() const
{
    const QString text =
        db1->ConfigSysReadString(FIsInstaStaff ? Setting::InstaStaffLoginMessage : Setting::CallEmAllLoginMessage);
    return QString(text).replace("<BR>", "\n", Qt::CaseInsensitive).trimmed();
}

void TfrmInstaStaffLogin::Design()
{
    Page page(this);
    page.Add(lblMessage);
    lblMessage->setTextFormat(Qt::PlainText);
    lblMessage->setWordWrap(true);
    lblMessage->setText(LoginMessage());
    SetVisible(lblMessage, !lblMessage->text().isEmpty());
    page.Add(pdedUserID, "User ID").Width(240).Required();
    page.Add(pdedPassword, "Password").Width(240).Password().Required();
    page.Add(pdckSave, "&Save Encrypted Password").CaptionRight().NotSaved();
    Page &options = page.Panel(pnlOptions);
    options.Add(pdedWebsite, "Website").Width(240).Required();
    if (FIsInstaStaff) {
        options.Add(pdedOrganization, "Organization").Width(240).Required();
        options.Add(pdcbBroadcastRange, "Broadcast Range")
            .Items({"Last Two Days", "All Broadcasts"})
            .NoClear()
            .Width(160)
            .NotSaved();
        pdcbBroadcastRange->SetItemIndex(0);
    } else {
        SetVisible(pdedOrganization, false);
        SetVisible(pdcbBroadcastRange, false);
    }
    Page &buttons = page.Buttons();
    buttons.Add(btnFile, FIsUpload ? "Save &List..." : "&Read Results...")
        .Hint(FIsUpload ? "Save the list as a file to upload to the service yourself"
                        : "Load the results from a file that you got from the service")
        .OnClick([this] { FIsUpload ? SaveList() : ReadResults(); });
    buttons.Add(btnOptions).OnClick([this] {
        ShowOptions(!Visible(pnlOptions));
        if (Visible(pnlOptions))
            pdedWebsite->SetFocus();
    });
    buttons.Add(btnOK, "&OK").OnClick([this] { OKClick(); });
    buttons.Add(btnCancel, "&Cancel").OnClick([this] { SetModalResult(mrCancel); });
    btnOK->setDefault(true);
    SetCancelButton(btnCancel);
}

void TfrmInstaStaffLogin::ShowOptions(bool show)
{
    SetVisible(pnlOptions, show);
    btnOptions->setText(show ? "Options  <<" : "Options  >>");
    SetHint(btnOptions, show ? "Hide options" : "Show more options");
    adjustSize();
}

void TfrmInstaStaffLogin::FormShow()
{
    TBForm::FormShow();
    const Settings stored = Stored();
    pdedUserID->SetEditText(stored.Login);
    pdedPassword->SetEditText(stored.Password);
    pdedWebsite->SetEditText(stored.Website);
    pdckSave->SetChecked(!stored.Password.isEmpty());
    if (FIsInstaStaff)
        pdedOrganization->SetEditText(WorkStation.InstaStaffOrganization);
    ShowOptions(stored.Website.isEmpty());
    SetControlFocus(stored.Login.isEmpty()      ? static_cast<QWidget *>(pdedUserID)
                    : stored.Password.isEmpty() ? static_cast<QWidget *>(pdedPassword)
                                                : btnOK);
}

// ---- By the library

bool TfrmInstaStaffLogin::Call(const QString &file)
{
    const char *name = FIsUpload                                 ? "CallEmAllUpload"
                       : !FIsInstaStaff                          ? "CallEmAllDownload"
                       : pdcbBroadcastRange->GetItemIndex() == 1 ? "GetInstastaffSQLAll"
                                                                 : "GetInstastaffSQL";
    QLibrary library(QCoreApplication::applicationDirPath() + "/libraries/instastaffapi");
    if (!library.load())
        throw Exception("The required InstaStaffAPI.DLL file was not found");
    const QFunctionPointer routine = library.resolve(name);
    if (!routine)
        throw Exception(QString("Unable to find the %1 procedure in the DLL").arg(name));

    Settings stored = Stored();
    stored.Login = pdedUserID->GetEditText();
    stored.Website = pdedWebsite->GetEditText();
    const QString password = pdedPassword->Box()->text();
    stored.Password = pdckSave->GetChecked() ? password : QString();
    if (FIsInstaStaff)
        WorkStation.InstaStaffOrganization = pdedOrganization->GetEditText();
    SaveInternalConfigurationIntoLocalINIs();

    const auto text = [](const QString &value) { return value.toLocal8Bit(); };
    const QByteArray to = text(file), user = text(stored.Login), secret = text(password), site = text(stored.Website),
                     organization = text(WorkStation.InstaStaffOrganization), description = text(FCall.Description),
                     list = text(FCall.File), id = text(FCall.ExportID), match = text(FCall.Match);
    using T = const char *;
    using Yes = unsigned char;
    return BesideTheWindows([&] {
        if (FIsUpload)
            return reinterpret_cast<Yes (*)(T, T, T, T, T, T, T, T)>(routine)(to, user, secret, site, description, list,
                                                                              id, match) != 0;
        return reinterpret_cast<Yes (*)(T, T, T, T, T)>(routine)(to, user, secret, FIsInstaStaff ? organization : site,
                                                                 FIsInstaStaff ? site : id) != 0;
    });
}

void TfrmInstaStaffLogin::OKClick()
{
    if (MissingRequired(this))
        return;
    const WaitCursor wait;
    QTemporaryFile file(GetReadWritePathUser() + (FIsInstaStaff ? "IS_XXXXXX" : "CEA_XXXXXX"));
    if (!file.open())
        throw Exception("The service's response could not be saved: " + file.errorString());
    file.close();
    const bool isDone = Call(file.fileName());
    QFile answer(file.fileName()); // the library may have written it anew
    const QString text = answer.open(QFile::ReadOnly) ? QString::fromUtf8(answer.readAll()) : QString();
    if (!isDone) {
        ShowFailure(file.fileName(), text.trimmed());
        return SetModalResult(mrCancel);
    }
    try {
        StoreResults(CallResultsIn(text));
    } catch (const Exception &error) { // the dialog stays
        throw Exception("Error inserting into the database: " + error.Message());
    }
    SetModalResult(mrOk);
}

void TfrmInstaStaffLogin::ShowFailure(const QString &file, const QString &reason)
{
    const QString text =
        QString("Error %1 temporary file\n%2.")
            .arg(FIsUpload ? "sending the contents of" : "getting call results into", QFileInfo(file).fileName());
    if (reason.isEmpty())
        ShowMessageBox({.Text = text, .Type = TMsgType::Error});
    else if (Confirmed(text + "\n\nWould you like more information about this error?", mbYes, TMsgType::Error))
        ShowMessageBox({.Text = reason.left(2000)});
}

// ---- By files

void TfrmInstaStaffLogin::SaveList()
{
    const QString file = AskExportFile(this, "Save List", "Text Files (*.txt)", FCall.Description + ".txt");
    if (file.isEmpty())
        return;
    QFile::remove(file);
    if (!QFile::copy(FCall.File, file))
        throw Exception(file + " could not be saved.");
    SetModalResult(mrOk);
}

// The service's own file: its heading names a telephone number and a result; the rest is told as details.
void TfrmInstaStaffLogin::ReadResults()
{
    const QString name = AskImportFile(this, "Read Results", "CSV Files (*.csv *.txt)");
    if (name.isEmpty())
        return;
    TextTable table;
    table.FromCsv(ReadTextFile(name));
    const auto column = [&](const QStringList &names) {
        for (const QString &part : names)
            for (int i = 0; i < table.ColCount(); ++i)
                if (table.Cell(i, 0).contains(part, Qt::CaseInsensitive))
                    return i;
        return -1;
    };
    const int phone = column({"phone", "number"}), result = column({"result", "response", "status"});
    if (phone < 0 || result < 0)
        throw Exception("The first line of this file has no columns for the phone number and the call result.");
    const WaitCursor wait;
    int stored = 0, unknown = 0;
    Transaction transaction(*db1);
    for (int row = 1; row < table.RowCount(); ++row) {
        const QString number = DigitsOnly(table.Cell(phone, row));
        if (number.isEmpty())
            continue;
        QStringList details;
        for (int i = 0; i < table.ColCount(); ++i)
            if (i != phone && i != result && !table.Cell(i, row).trimmed().isEmpty())
                details << table.Cell(i, 0).trimmed() + ": " + table.Cell(i, row).trimmed();
        const QString found =
            db1->ExecuteCommand(Sql("EXECUTE CALL_RESULT_SET ?, ?, ?, ?", FCall.Match, number.right(10),
                                    table.Cell(result, row).trimmed().left(50), details.join("; ").left(255)));
        ++(found.toInt() > 0 ? stored : unknown);
    }
    transaction.Commit();
    ShowMessageBox(
        {.Text = QString("Call results loaded: %1").arg(stored) +
                 (unknown ? QString("\nPhone numbers that are not on the list: %1").arg(unknown) : QString())});
    SetModalResult(mrOk);
}

bool CallService(const MatchingHooks::TCallService &call)
{
    return OpenModalInQueue<TfrmInstaStaffLogin>([](auto &) {}, call) == mrOk;
}

const bool Offered = (MatchingHooks::CallService = CallService, true);

// The key is the match, the context the service: results are fetched.
const ScreenEntered Entered{
    {.Loader = TLoader::LoadCallVendorLogin,
     .ScreenID = "UMIS01",
     .Open = [](const TOpenRequest &request) { CallService({.Service = request.Context, .Match = request.Key}); },
     .Sample = {.Key = "", .Context = "I01"}}};
} // namespace

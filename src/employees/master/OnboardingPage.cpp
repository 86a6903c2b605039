#include "employees/master/OnboardingPage.h"

#include "controls/layout/Page.h"
#include "controls/services/ScreenServices.h"
#include "employees/Hooks.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/user/Security.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "platform/system/SaveFile.h"
#include "screens/shared/LentDocument.h"

#include <QLabel>
#include <QScopeGuard>

namespace
{
QString Provider()
{
    return db1->ConfigSysReadString(Setting::OnboardingDefaultProvider);
}

// Those of the service that takes its files encrypted ask first.
bool MayBegin(const char *question)
{
    return Provider() != u"EF" ||
           ShowMessageBox({.Text = question, .Type = TMsgType::Confirmation, .Buttons = mbOK | mbCancel}) == mrOk;
}
} // namespace

TOnboardingPage::TOnboardingPage(TForm &screen, TTabSheet *page) : FScreen(screen)
{
    Design(page);
}

void TOnboardingPage::Design(TTabSheet *sheet)
{
    JexOnboardingStatusLabel = FScreen.Own<QLabel>("JexOnboardingStatusLabel");
    FSubmit = FScreen.Own<TJexButton>("btnSubmitOnboarding");
    FReset = FScreen.Own<TJexButton>("btnResetOnboarding");
    FPages = FScreen.Own<TPageControl>("pcOnboarding");

    ::Page page(sheet);
    ::Page &commands = page.Row();
    commands.Add(FSubmit, "Submit File").OnClick([this] { Submit(); });
    commands.Add(FReset, "Reset").OnClick([this] { Reset(); });
    commands.Add(JexOnboardingStatusLabel);
    page.Add(FPages);
    const auto list = [this](const char *name, const char *caption, TTabSheet *&tab, const char *procedure) {
        tab = FScreen.Own<TTabSheet>((QByteArray("tsOnboarding") + caption).constData(), FPages, caption);
        auto *grid = FScreen.Own<TJexGridSQL>(name);
        ::Page(tab).Add(grid);
        grid->SetJexSQLProcedure(procedure);
        return grid;
    };
    FLogGrid = list("gridOnboardingLog", "Log", FLog, "ONBOARDING_GRID_SHOW_EMPLOYEE_LOG");
    FFieldGrid = list("gridOnboardingFields", "Fields", FFields, "ONBOARDING_GRID_SHOW_EMPLOYEE_TOKEN_DATA");
    FDocumentGrid = list("gridOnboardingDocuments", "Documents", FDocuments, "ONBOARDING_GRID_SHOW_EMPLOYEE_DOCUMENTS");
    FDocumentGrid->OnDblClick = [this] { OpenDocument(); };
}

// ---- Showing

void TOnboardingPage::Load(const QString &employeeId)
{
    FEmployeeID = employeeId;
    Update();
}

void TOnboardingPage::Update()
{
    const auto allowed = [](const char *object) { return Allows(object, stReadWriteChangeDelete); };
    FFields->SetTabVisible(allowed("EM01-ONBOARDTAB-FIELDTAB"));
    FDocuments->SetTabVisible(allowed("EM01-ONBOARDTAB-DOCUMENTTAB"));

    const QString status =
        FShown
            .Read(*db1, Sql("SELECT last_status AS Status FROM ONBOARDING_REQUESTS WHERE EMPLOYEE_ID = ?", FEmployeeID))
            .Text("Status");
    const QString name =
        db1->ExecuteCommand(Sql("SELECT Name FROM ONBOARDING_STATUS_CODES WHERE onboarding_status_id = ?", status));
    JexOnboardingStatusLabel->setText(status.isEmpty() ? QString() : status + " - " + name.trimmed());
    const QString provider = Provider();
    const bool open = !FEmployeeID.isEmpty() && !(provider == u"VNO" && !status.isEmpty());
    const bool again = provider == u"EF" && (status == u"100" || status == u"200" || status == u"500");
    FSubmit->setText(again ? "Resubmit File" : "Submit File");
    SetEnabled(FSubmit, open && allowed("EM01-ONBOARDTAB-SUBMITBUTTON"));
    SetEnabled(FReset, open && allowed("EM01-ONBOARDTAB-RESETBUTTON"));
    for (TJexGridSQL *grid : {FLogGrid, FFieldGrid, FDocumentGrid}) {
        grid->SetJexSQLParameters(Sql("?", FEmployeeID));
        grid->RefreshSQL();
    }
}

// ---- Commands

void TOnboardingPage::Submit()
{
    const auto update = qScopeGuard([this] { Guarded([this] { Update(); }); });
    const bool again = FSubmit->text() == u"Resubmit File";
    if (again && !MayBegin("Click OK to resubmit this file to Efficient Forms."))
        return;
    const WaitCursor wait;
    Transaction transaction(*db1); // nothing is requested unless the file goes out
    FShown.Expect(*db1, SeeItNow); // nor twice
    if (again)
        db1->ExecuteCommand(Sql("DELETE FROM ONBOARDING_REQUESTS WHERE EMPLOYEE_ID = ?", FEmployeeID));
    const QString provider = db1->ExecuteCommand(Sql("EXECUTE ONBOARDING_REQUEST ?", FEmployeeID));
    if (provider.compare(u"VNO", Qt::CaseInsensitive) == 0)
        SendFile("ONBOARDING_VNO_REQUEST", [](const QString &text) { return text; });
    else if (provider.compare(u"EF", Qt::CaseInsensitive) != 0)
        return (void)ShowMessageBox(
            {.Text = QString("Onboarding service provider \"%1\" is not yet supported").arg(provider)});
    else if (!EmployeeHooks::EncryptForOnboarding)
        return (void)ShowMessageBox(
            {.Text = "The files to support secure transmissions to Efficient Forms have not been installed.",
             .Type = TMsgType::Warning});
    else
        SendFile("ONBOARDING_EF_REQUEST", EmployeeHooks::EncryptForOnboarding);
    transaction.Commit();
}

void TOnboardingPage::SendFile(const char *procedure, const std::function<QString(const QString &text)> &encrypt)
{
    TStoredProcedure request(procedure);
    request.ParamByName("EmployeeKey").SetAsString(FEmployeeID);
    request.Execute();
    const QString file = request.ParamByName("FileNameAndPath").GetAsString().trimmed();

    TStoredProcedure write("ONBOARDING_EF_WRITE_OUTBOUND");
    write.ParamByName("FileNameAndPath").SetAsString(file);
    write.ParamByName("EncryptedFile").SetAsString(encrypt(request.ParamByName("FileContent").GetAsString()));
    write.Execute();
    db1->ExecuteCommand(
        Sql("INSERT INTO ONBOARDING_LOG (employee_id, message_text, create_timestamp) VALUES (?, ?, CURRENT_TIMESTAMP)",
            FEmployeeID, "File " + file + " created for onboarding."));
    ShowMessageBox({.Text = "Onboarding file created successfully"});
}

void TOnboardingPage::Reset()
{
    if (!MayBegin(
            "Resetting onboarding for this employee will delete any onboarding related pdf files. It will also remove all historical onboarding data and logging. Please click OK to continue?"))
        return;
    db1->ExecuteCommand(Sql("EXECUTE ONBOARDING_RESET_EMPLOYEE ?", FEmployeeID));
    Update();
}

void TOnboardingPage::OpenDocument()
{
    const WaitCursor wait;
    const QString name = FDocumentGrid->CellText("File");
    TStoredProcedure read("ONBOARDING_EF_GET_PDF_FILE");
    read.ParamByName("PDFFileName").SetAsString(name);
    read.Execute();
    const auto pages = std::make_shared<TLentDocument>(name);
    SaveFile(pages->File, read.ParamByName("PDFFile").GetAsBytes());
    pages->Open();
}

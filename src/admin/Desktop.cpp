// "Korvel Administration": everything that the agency is set up by, opened from one page. Only an administrator enters,
// with the password of the database's own administrator.
#include "admin/admin.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "desktop/Hooks.h"
#include "desktop/login/AdminPassword.h"
#include "desktop/window/MainWindow.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Logs.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "screens/bases/BForm.h"
#include "screens/lookups/PostalCode.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QLabel>
#include <QScopeGuard>
#include <QSysInfo>

TJexDatabase *dbadmin = nullptr;

AsAdministrator::AsAdministrator()
{
    std::swap(db1, dbadmin);
}

AsAdministrator::~AsAdministrator()
{
    std::swap(db1, dbadmin);
}

namespace
{
bool WorkstationsMustRefresh = false;

class TfrmAdminPassword : public TBForm
{
public:
    void Design() override
    {
        SetCaption("Administration Password Entry");
        Page page(this);
        page.Add(pdedPassword, "Administration Password").Length(30).Password().NotSaved();
        Page &buttons = page.Buttons();
        buttons.Add(btnOK, "&OK").OnClick([this] { SetModalResult(mrOk); });
        buttons.Add(btnCancel, "&Cancel").OnClick([this] { SetModalResult(mrCancel); });
        btnOK->setDefault(true);
        SetCancelButton(btnCancel);
        SetActiveControl(pdedPassword);
    }
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override
    {
        if ((key == Qt::Key_Return || key == Qt::Key_Enter) && !btnCancel->hasFocus()) { // the field would move on
            key = 0;
            return SetModalResult(mrOk);
        }
        TBForm::FormKeyDown(key, shift);
    }
    TJexxEdit *pdedPassword = Own<TJexxEdit>("pdedPassword");
    TJexButton *btnOK = Own<TJexButton>("btnOK"), *btnCancel = Own<TJexButton>("btnCancel");
};

// A tool of the desktop. One that nothing opens yet is disabled.
struct Tool {
    const char *Caption;
    TLoader Loader = TLoader::None;
    std::function<void()> Run = {};
    bool ChangesWorkstations = false;
    bool AsAdministrator = false;
    TOpenRequest Request = {.Key = {}, .Modal = true};
};
struct Heading {
    const char *Title;
    std::vector<Tool> Tools;
};

void RefreshWorkstations()
{
    WorkstationsMustRefresh = true;
    ShowMessageBox({.Text = "The workstation refresh procedure will run when\r\nKorvel Administration is complete."});
}

void UpdateGauges()
{
    const WaitCursor wait;
    dbadmin->ExecuteCommand("EXECUTE PERFORMANCE_SNAPSHOT_ALL");
}

// In three columns.
const std::vector<Heading> Headings[] = {
    {{" Database Administration ",
      {{.Caption = "Clear Payroll Work Tables", .Loader = TLoader::ClearPayrollWorkTables},
       {.Caption = "Change SA Password"},
       {.Caption = "Update Statistics"},
       {.Caption = "Clear Record Locks"},
       {.Caption = "Force Workstation Refresh", .Run = RefreshWorkstations},
       {.Caption = "Update All Snapshot Gauges", .Run = UpdateGauges}}},
     {" Rates ",
      {{.Caption = "Manage WC Codes", .Loader = TLoader::LoadWCPolicyForm, .ChangesWorkstations = true},
       {.Caption = "Manage WC Rates", .Loader = TLoader::LoadWCRateForm, .ChangesWorkstations = true},
       {.Caption = "Manage Bill Codes", .Loader = TLoader::LoadJobBillCodeForm, .ChangesWorkstations = true}}}},
    {{" Operational ",
      {{.Caption = "Manage Branches",
        .Run = [] { LoadBranchesForm(); },
        .ChangesWorkstations = true,
        .AsAdministrator = true},
       {.Caption = "Manage Users", .Run = LoadUserManagerForm, .ChangesWorkstations = true, .AsAdministrator = true},
       {.Caption = "Manage Security", .Run = LoadSecurityGroupsForm, .AsAdministrator = true},
       {.Caption = "Manage Interview Questions"},
       {.Caption = "Manage System Tables"},
       {.Caption = "Manage Postal Codes", .Run = ManagePostalCodes, .ChangesWorkstations = true},
       {.Caption = "Manage State Taxes", .Loader = TLoader::LoadStateTaxSetup, .ChangesWorkstations = true},
       {.Caption = "Manage Tax Groups",
        .Loader = TLoader::LoadPayrollTaxGroupSetup,
        .ChangesWorkstations = true,
        .Request = {.Key = {}, .Context = "3", .Modal = true}},
       {.Caption = "Manage Departments", .Loader = TLoader::LoadManageDepartments, .ChangesWorkstations = true},
       {.Caption = "Manage Custom Invoicing Templates", .Loader = TLoader::ShowInvoiceTemplateForm},
       {.Caption = "Run Administrative Processes", .Loader = TLoader::LoadAdministrativeProcessesForm}}}},
    {{" Utility ",
      {{.Caption = "Manage System Keys"},
       {.Caption = "Manage Appearance"},
       {.Caption = "Manage Custom Labels", .Loader = TLoader::CustomizeLabels},
       {.Caption = "Directed Add"},
       {.Caption = "Custom Queries", .Loader = TLoader::ShowCustomQueryForm},
       {.Caption = "Manage Role Tabs", .Loader = TLoader::ShowManageTabRoles},
       {.Caption = "Manage Korvel Updates", .Loader = TLoader::LoadUpdateAdministration, .AsAdministrator = true}}},
     {" Resume ",
      {{.Caption = "Manage Resume Skill Keywords", .Loader = TLoader::LoadResumeSkillKeywords, .AsAdministrator = true},
       {.Caption = "Manage Resume Names", .Loader = TLoader::LoadResumeNames, .AsAdministrator = true},
       {.Caption = "Resume Skill Mappings", .Loader = TLoader::LoadResumeSkillMappings, .AsAdministrator = true},
       {.Caption = "Resume Import/Export", .Loader = TLoader::LoadResumeFiles},
       {.Caption = "Resume Templates", .Loader = TLoader::LoadResumeTemplateList, .AsAdministrator = true}}},
     {" Dravik ",
      {{.Caption = "Dravik Multi Choice", .Loader = TLoader::LoadDravikMultiChoice, .AsAdministrator = true},
       {.Caption = "Dravik Skill Groups", .Loader = TLoader::LoadDravikSkillGroups, .AsAdministrator = true},
       {.Caption = "Dravik Service Areas", .Loader = TLoader::LoadDravikServiceAreas, .AsAdministrator = true}}}}};

class TfrmAdmin : public TBForm
{
public:
    void Design() override;
    void FormShow() override;

private:
    void Open(const Tool &tool);
    QLabel *lbServer = Own<QLabel>("lbServer"), *lbDatabase = Own<QLabel>("lbDatabase"),
           *lbDBVer = Own<QLabel>("lbDBVer"), *lbDataPercent = Own<QLabel>("lbDataPercent"),
           *lbLogPercent = Own<QLabel>("lbLogPercent");
    TJexButton *btnClose = Own<TJexButton>("btnClose");
};

void TfrmAdmin::Design()
{
    SetScreenID("AD01");
    SetCaption("Korvel Administration");
    Page page(this);
    Page &information = page.Group(" Database Information ").Row();
    for (QLabel *label : {lbServer, lbDatabase, lbDBVer, lbDataPercent, lbLogPercent})
        information.Add(label);
    for (const std::vector<Heading> &headings : Headings) {
        Page &column = page.Column();
        for (const Heading &heading : headings) {
            Page &group = column.Group(heading.Title);
            for (const Tool &tool : heading.Tools)
                SetEnabled(group.New<TJexButton>("btn" + QString(tool.Caption).remove(u' '), tool.Caption)
                               .OnClick([this, &tool] { Open(tool); }),
                           tool.Run || FindScreen(tool.Loader));
        }
    }
    page.Add(btnClose, "&Close").OnClick([this] { bExitClick(); });
    SetCancelButton(btnClose);
}

void TfrmAdmin::FormShow()
{
    TBForm::FormShow();
    const auto used = [](const char *what) {
        return dbadmin->ExecuteCommand(Sql("EXECUTE EMANAGE_SPACEUSED ?", what)) + "% Used";
    };
    lbServer->setText("Server:  " + dbadmin->GetServerName());
    lbDatabase->setText("Database:  " + dbadmin->GetDatabaseName());
    lbDBVer->setText("Version:  " + dbadmin->ExecuteCommand("SELECT BuildVersionSQL FROM CFG_CONFIGURATION"));
    lbDataPercent->setText("Data Allocation " + used("DATA"));
    lbLogPercent->setText("Log Allocation " + used("LOG"));
}

void TfrmAdmin::Open(const Tool &tool)
{
    std::optional<AsAdministrator> administrator;
    if (tool.AsAdministrator)
        administrator.emplace();
    WorkstationsMustRefresh |= tool.ChangesWorkstations;
    if (tool.Run)
        tool.Run();
    else
        OpenScreen(tool.Loader, tool.Request);
}

// ---- The way in

// The password is asked for once; a wrong one is forgotten.
std::unique_ptr<TJexDatabase> ConnectAdministrator()
{
    auto connection = std::make_unique<TJexDatabase>();
    if (Trusted.FActive) {
        connection->ConnectTrusted(Trusted.FServer, "admin:Korvel Workstation:" + gKorvelBuild);
    } else {
        if (GetSAPassword().isEmpty()) {
            const auto dialog = MakeDialog<TfrmAdminPassword>();
            if (dialog->ShowModal() != mrOk)
                return {};
            SetSAPassword(dialog->pdedPassword->GetEditText());
        }
        connection->FDisplayErrors = false;
        try {
            connection->ConnectSADSN(db1->FDataSource.trimmed(), GetSAPassword());
        } catch (const Exception &) {
            connection->SetActive(false);
        }
        if (!connection->Active() || connection->EarlyError()) {
            ResetSAPassword();
            ShowMessageBox({.Text = "Invalid Password", .Type = TMsgType::Error});
            return {};
        }
        connection->FDisplayErrors = true;
    }
    connection->ExecuteCommand(Sql("USE ?", SqlName(db1->GetDatabaseName())));
    return connection;
}

bool DoAdmin()
{
    if (db1->ExecuteCommand("SELECT dbo.IsAdministrator()") != u"1") {
        ShowMessageBox({.Text = "Only an administrator may open Korvel Administration.", .Type = TMsgType::Error});
        return false;
    }
    if (std::ranges::any_of(g_wq.Forms(), [](const TForm *form) { return form->Showing() && !form->Docked(); })) {
        ShowMessageBox({.Text = "All Korvel screens must be closed before\r\nswitching to Korvel Administration"});
        return false;
    }
    const std::unique_ptr<TJexDatabase> connection = ConnectAdministrator();
    if (!connection)
        return false;
    LogCmd("Starting Korvel Administration");
    if (zOrez2)
        zOrez2->ClearRoleTabs();
    WorkstationsMustRefresh = false;
    dbadmin = connection.get();
    SERVER_ADMIN_LOGGING = QSysInfo::machineHostName() + u'/' + db1->FUserName;
    const auto end = qScopeGuard([] {
        dbadmin = nullptr;
        SERVER_ADMIN_LOGGING.clear();
        LogCmd("Back from Korvel Administration");
    });
    MakeDialog<TfrmAdmin>()->ShowModal();
    if (WorkstationsMustRefresh) {
        const WaitCursor wait;
        dbadmin->ExecuteCommand("EXECUTE EW_ADMIN_Update");
    }
    return true;
}

const bool Entered = (DesktopHooks::DoAdmin = DoAdmin, true);
} // namespace

void RunAsAdministrator(const std::function<void()> &work)
{
    std::unique_ptr<TJexDatabase> connection;
    if (!dbadmin) {
        connection = ConnectAdministrator();
        if (!connection)
            return;
        dbadmin = connection.get();
    }
    const auto end = qScopeGuard([&] {
        if (connection)
            dbadmin = nullptr;
    });
    const AsAdministrator administrator;
    work();
}

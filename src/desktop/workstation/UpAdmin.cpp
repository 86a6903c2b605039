#include "desktop/workstation/UpAdmin.h"

#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/user/CommandLine.h"
#include "foundation/values/Formats.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Messages.h"
#include "platform/forms/Style.h"
#include "screens/register/ScreenRegister.h"

#include <QApplication>
#include <QDateTime>
#include <QFileDialog>
#include <QFileInfo>
#include <QHBoxLayout>
#include <QScopeGuard>
#include <QVBoxLayout>

namespace
{
bool FNewVersionLoaded = false;

const ScreenEntered Entered({.Loader = TLoader::LoadUpdateAdministration,
                             .ScreenID = "AD01",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     MakeDialog<TfrmUpAdmin>(*db1, request.Context == u"EARLY")->ShowModal();
                                 },
                             .Sample = {.Key = {}, .Modal = true}});

// Nothing is applied before somebody has confirmed that there are backups. The entry is that person's name.
class TFormBackup : public TForm
{
public:
    TFormBackup()
    {
        SetCaption("Korvel Setup - Important Notice");
        SetPosition(TPosition::ScreenCenter);
        auto *layout = new QVBoxLayout(this);
        layout->addWidget(new QLabel(Notice(), this));
        layout->addWidget(new QLabel("I have read and understand the above notice:", this));
        layout->addWidget(Name);
        auto *buttons = new QHBoxLayout;
        layout->addLayout(buttons);
        buttons->addStretch();
        for (TJexButton *button : {FOK, FCancel})
            buttons->addWidget(button);
        FOK->setText("&OK");
        FOK->setDefault(true);
        FOK->SetOnClick([this] { Name->text().trimmed().isEmpty() ? Name->setFocus() : SetModalResult(mrOk); });
        FCancel->setText("&Cancel");
        FCancel->SetOnClick([this] { SetModalResult(mrCancel); });
        SetCancelButton(FCancel);
        SetActiveControl(Name);
    }
    QLineEdit *Name = Own<QLineEdit>("edName");

private:
    static QString Notice()
    {
        QString text =
            "<h3>Important Notice</h3>Before proceeding, please make sure the following backups are available.<br>"
            "These backups should be reviewed to insure they can be used to restore your data<br>"
            "should a problem be encountered during your upgrade."
            "<p>Using SQL Server Backup in Enterprise Manager<ul><li>A SQL backup of all production databases.</li>"
            "<li>A SQL backup of the 'master' database.</li></ul>"
            "Using the Windows provided Backup program<ul><li>A complete backup of this server.</li></ul>"
            "<p>Help with an upgrade without these backups is not covered by the standard support packages.";
        if (const QString rate = db1->ConfigSysReadString(Setting::UpdatesSupportRate); !rate.isEmpty()) {
            const QDateTime built = QFileInfo(QApplication::applicationFilePath()).lastModified();
            text += QString("<br>The support rate as of %1 is %2.")
                        .arg(FormatDateTime("mmmm yyyy", {built.date(), built.time()}), rate.toHtmlEscaped());
        }
        text += "<p>Please confirm that you have restorable backups by entering your name below.";
        if (const QString telephone = db1->ConfigSysReadString(Setting::UpdatesSupportTelephone); !telephone.isEmpty())
            text += QString("<br>Call product support at %1 with any questions.").arg(telephone.toHtmlEscaped());
        return text;
    }

    TJexButton *FOK = Own<TJexButton>("btnOK"), *FCancel = Own<TJexButton>("btnCancel");
};

UpdateStatus ShowIn(QLabel *label)
{
    return [label](const QString &text) {
        label->setText(text);
        ProcessMessages();
    };
}
} // namespace

bool NewVersionLoaded()
{
    return FNewVersionLoaded;
}

bool IsUnattendedUpdate()
{
    return !CLOptions.PackageUpdaterFilename.isEmpty() || CLOptions.AutoDeployFromBetaSite;
}

// ---- Administer Korvel Updates

TfrmUpAdmin::TfrmUpAdmin(TJexDatabase &administration, bool isQaOrPreRelease)
    : FDatabase(administration), FIsQaOrPreRelease(isQaOrPreRelease)
{
    setObjectName("frmUpAdmin");
    SetScreenID("UT01");
    SetCaption("Administer Korvel Updates");
    resize(Scaled(820, this), Scaled(520, this));
}

void TfrmUpAdmin::Design()
{
    auto *layout = new QVBoxLayout(this);
    QFont strong = font();
    strong.setBold(true);
    lblEarlyRelease->setText("QA and Early Release Site Activated");
    lblSuccess->setText("Application has been upgraded successfully.");
    for (QLabel *label : {lblEarlyRelease, lblSuccess})
        label->setFont(strong);
    lblStatus->setMinimumHeight(Scaled(32, this));
    for (QLabel *label : {lblEarlyRelease, lblStatus, lblSuccess})
        layout->addWidget(label);
    auto *buttons = new QHBoxLayout;
    layout->addLayout(buttons);
    const std::pair<TJexButton *, const char *> captions[] = {{btnCheck, "Check for &Update"},
                                                              {btnDownload, "&Download Update"},
                                                              {btnApply, "&Apply Update"},
                                                              {btnManage, "&Manage Updates..."}};
    for (const auto &[button, caption] : captions) {
        button->setText(caption);
        buttons->addWidget(button);
    }
    buttons->addStretch();
    btnClose->setText("&Close");
    buttons->addWidget(btnClose);
    auto *modes = new QHBoxLayout;
    layout->addLayout(modes);
    modes->addWidget(new QLabel("Workstations:", this));
    const std::pair<QRadioButton *, const char *> choices[] = {
        {rbAll, "A&ll"}, {rbFinished, "&Finished"}, {rbUnfinished, "U&nfinished"}};
    for (const auto &[button, caption] : choices) {
        button->setText(caption);
        modes->addWidget(button);
        On(button, &QRadioButton::clicked, [this] { RefreshGrid(); });
    }
    rbAll->setChecked(true);
    btnRefresh->setText("&Refresh");
    modes->addWidget(btnRefresh);
    modes->addStretch();
    layout->addWidget(viewGridSQL, 1);

    btnCheck->SetOnClick([this] { CheckForUpdate(); });
    btnDownload->SetOnClick([this] { Download(); });
    btnApply->SetOnClick([this] { ConfirmAndApply(); });
    btnManage->SetOnClick([this] {
        MakeDialog<TfrmManageBuilds>(FDatabase)->ShowModal();
        RefreshState();
    });
    btnClose->SetOnClick([this] { bExitClick(); });
    btnRefresh->SetOnClick([this] { RefreshGrid(); });
    // Product support applies a build once more in this way.
    lblStatus->setContextMenuPolicy(Qt::CustomContextMenu);
    On(lblStatus, &QLabel::customContextMenuRequested, [this] {
        if (QApplication::keyboardModifiers() & Qt::ControlModifier)
            btnApply->setEnabled(true);
    });
}

void TfrmUpAdmin::FormCreate()
{
    TBForm::FormCreate();
    viewGridSQL->SetDatabase(&FDatabase);
    viewGridSQL->SetJexSQLProcedure("GRID_UPLOADADMIN_DOWNLOADS");
    btnDownload->setEnabled(false);
    lblSuccess->hide();
    SetEarlyRelease(FIsQaOrPreRelease);
}

void TfrmUpAdmin::FormShow()
{
    TBForm::FormShow();
    RefreshState();
    if (IsUnattendedUpdate())
        Later(this, [this] { RunUnattended(); });
}

void TfrmUpAdmin::SetEarlyRelease(bool on)
{
    FIsQaOrPreRelease = on;
    lblEarlyRelease->setVisible(on);
}

// What the command line asks for takes the place of all stored builds, once it is there itself.
void TfrmUpAdmin::RunUnattended()
{
    const auto close = qScopeGuard([this] { Close(); });
    const QString &list = CLOptions.PackageUpdaterFilename;
    if (list.isEmpty()) {
        SetEarlyRelease(true);
        CheckForUpdate();
        if (!FFound)
            return;
        FetchUpdate(*FFound, FDatabase, FIsQaOrPreRelease, Status());
    }
    const UpdatePackage package = list.isEmpty() ? *FFound : UpdatePackage::Read(list);
    if (!UploadPackage(package, FDatabase, Status()))
        return;
    for (const QString &build : StoredBuilds(FDatabase))
        if (build != package.Build)
            DeleteStoredBuild(build, FDatabase);
    Apply("unattended");
}

UpdateStatus TfrmUpAdmin::Status()
{
    return ShowIn(lblStatus);
}

void TfrmUpAdmin::RefreshState()
{
    FNewest = NewestStoredBuild(FDatabase);
    const QString required = FDatabase.ConfigSysReadString(Setting::BuildMin);
    btnApply->setEnabled(!required.isEmpty() && required < FNewest);
    for (QWidget *control : std::initializer_list<QWidget *>{btnCheck, rbAll, rbFinished, rbUnfinished, btnRefresh})
        control->setEnabled(!required.isEmpty());
    const char *state = "This database can't use auto downloading because it is misconfigured.";
    if (!required.isEmpty())
        state =
            FNewest.isEmpty() ? "This database has no updates available. The current build is %1."
            : required > FNewest
                ? "The current build required by this database (%1) is the newer than the build available in this database"
            : required < FNewest
                ? "There is a new build (%2) ready for activation in this database. Use the Apply Update button to activate it."
                : "The current build required by this database (%1) is the newest build available in this database";
    lblStatus->setText(QString(state).replace("%1", required).replace("%2", FNewest));
    RefreshGrid();
}

void TfrmUpAdmin::RefreshGrid()
{
    if (FNewest.isEmpty() || viewGridSQL->Refreshing())
        return;
    const char *mode = rbFinished->isChecked() ? "FINISHED" : rbUnfinished->isChecked() ? "UNFINISHED" : "ALL";
    viewGridSQL->SetJexSQLParameters(Sql("?, ?", FNewest, mode));
    viewGridSQL->RefreshSQL();
}

void TfrmUpAdmin::CheckForUpdate()
{
    Status()(
        QString("Checking for available update to: %1-%2").arg(FDatabase.GetServerName(), FDatabase.GetDatabaseName()));
    const WaitCursor wait;
    FFound.reset();
    auto failed = qScopeGuard([this] { RefreshState(); }); // without a server
    FFound = FindUpdate(FDatabase, FIsQaOrPreRelease);
    failed.dismiss();
    btnDownload->setEnabled(FFound.has_value());
    if (!FFound)
        RefreshState();
    lblStatus->setText(
        FFound ? QString("An update to version %1 is available%2.")
                     .arg(FFound->Build, QLatin1String(FIsQaOrPreRelease ? " from the QA and Early Release site" : ""))
               : QString("An update is not available at this time."));
}

void TfrmUpAdmin::Download()
{
    if (!FFound)
        return;
    if (IsStored(*FFound, FDatabase))
        return lblStatus->setText("No new updates");
    const WaitCursor wait;
    const StatementRunning inputWaits;
    FetchUpdate(*FFound, FDatabase, FIsQaOrPreRelease, Status());
    if (UploadPackage(*FFound, FDatabase, Status()))
        RefreshState();
}

// Others who work in the database meanwhile may see errors.
bool TfrmUpAdmin::OthersMayGoOn()
{
    const auto others = FDatabase.GetRows(
        "SELECT DISTINCT HOSTNAME, LOGINAME FROM master..sysprocesses  "
        "WHERE dbid = DB_ID() AND (SPID <> @@SPID)  "
        "AND uid NOT IN (SELECT sid FROM master..syslogins WHERE IS_SRVROLEMEMBER ('sysadmin', loginname) = 1)  "
        "AND hostname <> HOST_NAME()");
    if (others.isEmpty())
        return true;
    QStringList names;
    for (const QStringList &each : others)
        names << each.value(0).trimmed() + " / " + each.value(1).trimmed();
    return Confirmed("There are other people logged in to this Korvel database.\n\n"
                     "Upgrading a database while other people are working in it may cause\n"
                     "errors in what they are doing while the upgrade is being applied.\n\n"
                     "Errors caused by applying an upgrade while others are logged in to the\n"
                     "database are billable by Korvel product support at standard hourly rates.\n\n"
                     "We recommend that you have other users log out while the upgrade is\nbeing applied.\n\n"
                     "The following workstations / users are logged in to this database: \n\n" +
                         names.join(u'\n') +
                         "\n\nDo you want to continue with the upgrade while the\nothers are logged in anyway?",
                     mbNo, TMsgType::Warning);
}

// The update shuts out every older program: it has to come to the workstations by itself, or somebody brings it.
bool TfrmUpAdmin::WorkstationsFollow()
{
    if (FDatabase.ConfigSysYesNo(Setting::UpdaterEnabled))
        return true;
    const int answer = ShowMessageBox(
        {.Text =
             QString(
                 "Workstations do not download new versions automatically because the system key %1\nis off.\n\n"
                 "After this update no one, including administrators, can log in until the\nnew version is installed on the workstation by hand.\n\n"
                 "Do you want workstations to download it automatically from now on?")
                 .arg(Setting::UpdaterEnabled),
         .Type = TMsgType::Warning,
         .Buttons = mbYes | mbNo | mbCancel,
         .Default = mbYes});
    if (answer == mrYes)
        FDatabase.ExecuteCommand(Sql("EXECUTE JexConfigWriteString ?, 'Yes'", Setting::UpdaterEnabled));
    return answer == mrYes || answer == mrNo;
}

void TfrmUpAdmin::ConfirmAndApply()
{
    if (!WorkstationsFollow())
        return;
    const auto notice = MakeDialog<TFormBackup>();
    if (notice->ShowModal() == mrOk)
        Apply(notice->Name->text().trimmed());
}

void TfrmUpAdmin::Apply(const QString &initials)
{
    const StatementRunning inputWaits; // else a second click would run the scripts within the scripts
    lblSuccess->hide();
    if (!OthersMayGoOn())
        return;
    FDatabase.DO_SERVER_ADMIN_LOGGING("Updating system initials: " + initials);
    FDatabase.DO_SERVER_ADMIN_LOGGING("Updating system client from: " + gKorvelBuild);
    FDatabase.DO_SERVER_ADMIN_LOGGING("Updating system db from: " +
                                      FDatabase.ExecuteCommand("SELECT BuildVersionSQL FROM CFG_CONFIGURATION"));
    if (FDatabase.ExecuteCommand("EXECUTE LOCK_ACQUIRE 'PR_BUILD', 'ALL'") != u"1") {
        ShowMessageBox(
            {.Text =
                 "Unable to lock the database to update it.\n\nMake sure payroll is not calculating before updating.\n\nPlease try again or contact Korvel support.",
             .Type = TMsgType::Error});
        return;
    }
    const auto release = qScopeGuard([this] {
        Guarded([this] { FDatabase.ExecuteCommand("EXECUTE LOCK_RELEASE 'PR_BUILD', 'ALL'"); });
        viewGridSQL->setEnabled(true);
    });
    viewGridSQL->setEnabled(false);
    const WaitCursor wait;
    const QString from = "Applying Update - " + DateTimeText(DateTime::Now());
    Status()(from);
    FNewVersionLoaded = ApplyScripts(FDatabase, Status());
    RefreshState();
    if (!FNewVersionLoaded)
        return;
    lblStatus->setText(from + " to " + DateTimeText(DateTime::Now()));
    lblSuccess->show();
}

// ---- Manage Installable Korvel Updates

TfrmManageBuilds::TfrmManageBuilds(TJexDatabase &administration) : FDatabase(administration)
{
    setObjectName("frmManageBuilds");
    SetCaption("Manage Installable Korvel Updates");
    resize(Scaled(520, this), Scaled(360, this));
}

void TfrmManageBuilds::Design()
{
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(viewGridSQL, 1);
    layout->addWidget(lblStatus);
    auto *buttons = new QHBoxLayout;
    layout->addLayout(buttons);
    buttons->addStretch();
    const std::pair<TJexButton *, const char *> captions[] = {
        {btnDelete, "&Delete"}, {btnUpload, "&Upload..."}, {btnClose, "&Close"}};
    for (const auto &[button, caption] : captions) {
        button->setText(caption);
        buttons->addWidget(button);
    }
    btnDelete->SetOnClick([this] { Delete(); });
    btnUpload->SetOnClick([this] { Upload(); });
    btnClose->SetOnClick([this] { bExitClick(); });
}

void TfrmManageBuilds::FormCreate()
{
    TBForm::FormCreate();
    viewGridSQL->SetDatabase(&FDatabase);
    viewGridSQL->SetJexSQLProcedure("GRID_LIST_BUILDS");
    viewGridSQL->OnSQLDone = [this] { btnDelete->setEnabled(viewGridSQL->GetRowCount() > 0); };
}

void TfrmManageBuilds::FormShow()
{
    TBForm::FormShow();
    viewGridSQL->RefreshSQL();
}

void TfrmManageBuilds::Delete()
{
    const int row = viewGridSQL->GetRow();
    DeleteStoredBuild(viewGridSQL->CellText("Build"), FDatabase);
    viewGridSQL->RefreshSQL();
    viewGridSQL->SetRow(std::min(row, viewGridSQL->GetRowCount()));
}

void TfrmManageBuilds::Upload()
{
    QFileDialog dialog(this, "Upload Update");
    dialog.setNameFilters({"INI Files (*.ini)", "All (*)"});
    PrepStandardOpenDlg(dialog, "UT01");
    if (dialog.exec() != QDialog::Accepted)
        return;
    RememberFileOpenDlgFolder(dialog, "UT01");
    const StatementRunning inputWaits;
    UploadPackage(UpdatePackage::Read(dialog.selectedFiles().first()), FDatabase, ShowIn(lblStatus));
    viewGridSQL->RefreshSQL();
    viewGridSQL->SetRow(viewGridSQL->GetRowCount());
}

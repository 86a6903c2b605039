#include "desktop/UpAdmin.h"

#include "foundation/Database.h"
#include "foundation/Formats.h"
#include "foundation/Globals.h"
#include "foundation/Paths.h"
#include "foundation/SqlText.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Messages.h"
#include "platform/forms/Style.h"
#include "screens/ScreenRegister.h"

#include <QFileDialog>
#include <QHBoxLayout>
#include <QScopeGuard>
#include <QVBoxLayout>

namespace
{
bool FNewVersionLoaded = false;

const ScreenEntered Entered({.Loader = "LoadUpdateAdministration",
                             .ScreenID = "UT01",
                             .Open = [](const TOpenRequest &) { MakeDialog<TfrmUpAdmin>()->ShowModal(); },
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
        auto *notice = new QLabel(
            "<b>Important Notice</b><p>Before proceeding, please make sure the following backups are available. "
            "These backups should be reviewed to insure they can be used to restore your data should a problem "
            "be encountered during your upgrade.</p><ul><li>A SQL backup of all production databases.</li>"
            "<li>A SQL backup of the 'master' database.</li><li>A complete backup of this server.</li></ul>"
            "<p>Please confirm that you have restorable backups by entering your name below.</p>",
            this);
        notice->setWordWrap(true);
        notice->setMinimumWidth(Scaled(460, this));
        layout->addWidget(notice);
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

// ---- Administer Korvel Updates

TfrmUpAdmin::TfrmUpAdmin()
{
    setObjectName("frmUpAdmin");
    HereIAm1->SetScreenID("UT01");
    SetCaption("Administer Korvel Updates");
    resize(Scaled(820, this), Scaled(520, this));
}

void TfrmUpAdmin::Design()
{
    auto *layout = new QVBoxLayout(this);
    lblStatus->setWordWrap(true);
    lblStatus->setMinimumHeight(Scaled(40, this));
    layout->addWidget(lblStatus);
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
    modes->addStretch();
    layout->addWidget(viewGridSQL, 1);
    btnCheck->SetOnClick([this] { CheckForUpdate(); });
    btnDownload->SetOnClick([this] { Download(); });
    btnApply->SetOnClick([this] { Apply(); });
    btnManage->SetOnClick([this] {
        MakeDialog<TfrmManageBuilds>()->ShowModal();
        RefreshState();
    });
    btnClose->SetOnClick([this] { bExitClick(); });
}

void TfrmUpAdmin::FormCreate()
{
    TBForm::FormCreate();
    viewGridSQL->SetJexSQLProcedure("GRID_UPLOADADMIN_DOWNLOADS");
    btnDownload->setEnabled(false);
}

void TfrmUpAdmin::FormShow()
{
    TBForm::FormShow();
    RefreshState();
}

UpdateStatus TfrmUpAdmin::Status()
{
    return ShowIn(lblStatus);
}

void TfrmUpAdmin::RefreshState()
{
    FNewest = NewestStoredBuild(*db1);
    const QString required = db1->ConfigSysReadString("Korvel\\BuildMin");
    btnApply->setEnabled(!required.isEmpty() && !FNewest.isEmpty() && required < FNewest);
    btnCheck->setEnabled(!required.isEmpty());
    if (required.isEmpty())
        lblStatus->setText("This database can't use auto downloading because it is misconfigured.");
    else if (FNewest.isEmpty())
        lblStatus->setText(
            QStringLiteral("This database has no updates available. The current build is %1.").arg(required));
    else if (required > FNewest)
        lblStatus->setText(
            QStringLiteral("The current build required by this database (%1) is the newer than the build available in "
                           "this database")
                .arg(required));
    else if (required < FNewest)
        lblStatus->setText(
            QStringLiteral(
                "There is a new build (%1) ready for activation in this database. Use the Apply Update button "
                "to activate it.")
                .arg(FNewest));
    else
        lblStatus->setText(
            QStringLiteral(
                "The current build required by this database (%1) is the newest build available in this database")
                .arg(FNewest));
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
        QStringLiteral("Checking for available update to: %1-%2").arg(db1->GetServerName(), db1->GetDatabaseName()));
    const WaitCursor wait;
    FFound = FindUpdate(*db1, false);
    btnDownload->setEnabled(FFound.has_value());
    if (!FFound)
        RefreshState();
    lblStatus->setText(FFound ? QStringLiteral("An update to version %1 is available.").arg(FFound->Build)
                              : QStringLiteral("An update is not available at this time."));
}

void TfrmUpAdmin::Download()
{
    if (!FFound)
        return;
    const WaitCursor wait;
    FetchUpdate(*FFound, *db1, false, Status());
    if (UploadPackage(*FFound, *db1, Status()))
        RefreshState();
}

// Others who work in the database meanwhile may see errors.
bool TfrmUpAdmin::OthersMayGoOn()
{
    const auto others = db1->GetRows(
        "SELECT DISTINCT HOSTNAME, LOGINAME FROM master..sysprocesses  WHERE dbid = DB_ID() AND (SPID <> @@SPID)  "
        "AND uid NOT IN (SELECT sid FROM master..syslogins WHERE IS_SRVROLEMEMBER ('sysadmin', loginname) = 1)  "
        "AND hostname <> HOST_NAME()");
    if (others.isEmpty())
        return true;
    QStringList names;
    for (const QStringList &each : others)
        names << each.value(0).trimmed() + " / " + each.value(1).trimmed();
    return ShowMessageBox(
               {.Text =
                    "There are other people logged in to this Korvel database.\n\nUpgrading a database while other "
                    "people are "
                    "working in it may cause\nerrors in what they are doing while the upgrade is being applied.\n\nWe "
                    "recommend that you have other users log out while the upgrade is\nbeing applied.\n\nThe following "
                    "workstations / users are logged in to this database: \n\n" +
                    names.join(u'\n') +
                    "\n\nDo you want to continue with the upgrade while the\nothers are logged in anyway?",
                .Type = TMsgType::Warning,
                .Buttons = mbYes | mbNo,
                .Default = mbNo}) == mrYes;
}

void TfrmUpAdmin::Apply()
{
    const auto notice = MakeDialog<TFormBackup>();
    if (notice->ShowModal() != mrOk || !OthersMayGoOn())
        return;
    db1->DO_SERVER_ADMIN_LOGGING("Updating system initials: " + notice->Name->text().trimmed());
    db1->DO_SERVER_ADMIN_LOGGING("Updating system client from: " + gKorvelBuild);
    db1->DO_SERVER_ADMIN_LOGGING("Updating system db from: " +
                                 db1->ExecuteCommand("SELECT BuildVersionSQL FROM CFG_CONFIGURATION"));
    if (db1->ExecuteCommand("EXECUTE LOCK_ACQUIRE 'PR_BUILD', 'ALL'") != u"1") {
        ShowMessageBox({.Text = "Unable to lock the database to update it.\n\nMake sure payroll is not calculating "
                                "before updating.\n\n"
                                "Please try again or contact Korvel support.",
                        .Type = TMsgType::Error});
        return;
    }
    const auto release = qScopeGuard([] {
        try {
            db1->ExecuteCommand("EXECUTE LOCK_RELEASE 'PR_BUILD', 'ALL'");
        } catch (const ESQLError &) { // has been shown; the lock goes with the connection
        }
    });
    const WaitCursor wait;
    const QString from = "Applying Update to Database - " + DateTimeText(DateTime::Now());
    Status()(from);
    const bool succeeded = ApplyScripts(*db1, Status());
    RefreshState();
    if (!succeeded)
        return;
    FNewVersionLoaded = true;
    lblStatus->setText(from + " to " + DateTimeText(DateTime::Now()));
    ShowMessageBox({.Text = "Application has been upgraded successfully.", .Type = TMsgType::Information});
}

// ---- Manage Installable Korvel Updates

TfrmManageBuilds::TfrmManageBuilds()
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
    btnDelete->SetOnClick([this] {
        DeleteStoredBuild(viewGridSQL->CellText("Build").trimmed(), *db1);
        viewGridSQL->RefreshSQL();
    });
    btnUpload->SetOnClick([this] { Upload(); });
    btnClose->SetOnClick([this] { bExitClick(); });
}

void TfrmManageBuilds::FormCreate()
{
    TBForm::FormCreate();
    viewGridSQL->SetJexSQLProcedure("GRID_LIST_BUILDS");
    viewGridSQL->OnSQLDone = [this] { btnDelete->setEnabled(viewGridSQL->GetRowCount() > 0); };
}

void TfrmManageBuilds::FormShow()
{
    TBForm::FormShow();
    viewGridSQL->RefreshSQL();
}

void TfrmManageBuilds::Upload()
{
    QFileDialog dialog(this, "Upload Update");
    dialog.setNameFilters({"INI Files (*.ini)", "All (*)"});
    PrepStandardOpenDlg(dialog, "UT01");
    if (dialog.exec() != QDialog::Accepted)
        return;
    RememberFileOpenDlgFolder(dialog, "UT01");
    const auto package = UpdatePackage::Read(dialog.selectedFiles().first());
    if (!package)
        throw Exception("This file doesn't list the files of an update.");
    UploadPackage(*package, *db1, ShowIn(lblStatus));
    viewGridSQL->RefreshSQL();
    viewGridSQL->SetRow(viewGridSQL->GetRowCount());
}

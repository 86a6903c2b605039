#pragma once

#include "controls/fields/JexButton.h"
#include "controls/grids/JexGridSQL.h"
#include "desktop/workstation/UpdatePackage.h"
#include "screens/bases/BForm.h"

#include <QLabel>
#include <QLineEdit>
#include <QRadioButton>

// "Administer Korvel Updates": fetches a new build, stores it for the workstations, follows how far they are, and
// brings the database to it.
class TfrmUpAdmin : public TBForm
{
public:
    // The connection is the administration's. With isQaOrPreRelease updates come from the site of early releases.
    explicit TfrmUpAdmin(TJexDatabase &administration, bool isQaOrPreRelease = false);
    void Design() override;
    void FormCreate() override;
    void FormShow() override;

    QLabel *lblEarlyRelease = Own<QLabel>("lblEarlyRelease");
    QLabel *lblStatus = Own<QLabel>("lblStatus");
    QLabel *lblSuccess = Own<QLabel>("lblSuccess");
    TJexButton *btnCheck = Own<TJexButton>("btnCheck");
    TJexButton *btnDownload = Own<TJexButton>("btnDownload");
    TJexButton *btnApply = Own<TJexButton>("btnApply");
    TJexButton *btnManage = Own<TJexButton>("btnManage");
    TJexButton *btnClose = Own<TJexButton>("btnClose");
    QRadioButton *rbAll = Own<QRadioButton>("rbAll");
    QRadioButton *rbFinished = Own<QRadioButton>("rbFinished");
    QRadioButton *rbUnfinished = Own<QRadioButton>("rbUnfinished");
    TJexButton *btnRefresh = Own<TJexButton>("btnRefresh");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");

private:
    void SetEarlyRelease(bool on);
    void RunUnattended();
    void RefreshState();
    void RefreshGrid();
    void CheckForUpdate();
    void Download();
    bool WorkstationsFollow();
    void ConfirmAndApply();
    void Apply(const QString &initials);
    bool OthersMayGoOn();
    UpdateStatus Status();

    TJexDatabase &FDatabase;
    bool FIsQaOrPreRelease;
    std::optional<UpdatePackage> FFound;
    QString FNewest; // build whose scripts are stored
};

// "Manage Installable Korvel Updates": the builds stored in the database.
class TfrmManageBuilds : public TBForm
{
public:
    explicit TfrmManageBuilds(TJexDatabase &administration);
    void Design() override;
    void FormCreate() override;
    void FormShow() override;

    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");
    QLabel *lblStatus = Own<QLabel>("lblStatus");
    TJexButton *btnDelete = Own<TJexButton>("btnDelete");
    TJexButton *btnUpload = Own<TJexButton>("btnUpload");
    TJexButton *btnClose = Own<TJexButton>("btnClose");

private:
    void Delete();
    void Upload();
    TJexDatabase &FDatabase;
};

bool NewVersionLoaded(); // an update was applied in this run: the program must be started anew

// The command line asks for an update without anybody at the screen: from a file, or of an early release.
bool IsUnattendedUpdate();

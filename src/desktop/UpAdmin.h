#pragma once

#include "controls/JexButton.h"
#include "controls/JexGridSQL.h"
#include "desktop/UpdatePackage.h"
#include "screens/BForm.h"

#include <QLabel>
#include <QLineEdit>
#include <QRadioButton>

// "Administer Korvel Updates": fetches a new build, stores it for the workstations, follows how far they are, and
// brings the database to it.
class TfrmUpAdmin : public TBForm
{
public:
    TfrmUpAdmin();
    void Design() override;
    void FormCreate() override;
    void FormShow() override;

    QLabel *lblStatus = Own<QLabel>("lblStatus");
    TJexButton *btnCheck = Own<TJexButton>("btnCheck");
    TJexButton *btnDownload = Own<TJexButton>("btnDownload");
    TJexButton *btnApply = Own<TJexButton>("btnApply");
    TJexButton *btnManage = Own<TJexButton>("btnManage");
    TJexButton *btnClose = Own<TJexButton>("btnClose");
    QRadioButton *rbAll = Own<QRadioButton>("rbAll");
    QRadioButton *rbFinished = Own<QRadioButton>("rbFinished");
    QRadioButton *rbUnfinished = Own<QRadioButton>("rbUnfinished");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");

private:
    void RefreshState();
    void RefreshGrid();
    void CheckForUpdate();
    void Download();
    void Apply();
    bool OthersMayGoOn();
    UpdateStatus Status();

    std::optional<UpdatePackage> FFound;
    QString FNewest; // build whose scripts are stored
};

// "Manage Installable Korvel Updates": the builds stored in the database.
class TfrmManageBuilds : public TBForm
{
public:
    TfrmManageBuilds();
    void Design() override;
    void FormCreate() override;
    void FormShow() override;

    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");
    QLabel *lblStatus = Own<QLabel>("lblStatus");
    TJexButton *btnDelete = Own<TJexButton>("btnDelete");
    TJexButton *btnUpload = Own<TJexButton>("btnUpload");
    TJexButton *btnClose = Own<TJexButton>("btnClose");

private:
    void Upload();
};

bool NewVersionLoaded(); // an update was applied in this run: the program must be started anew

#include "controls/services/Synchronize.h"

#include "platform/forms/Cursor.h"

TfrmSynchronize::TfrmSynchronize(QWidget *parent) : Tfrmlogstatus(parent)
{
    setObjectName(QStringLiteral("frmSynchronize"));
    SetCaption(QStringLiteral("Synchronizing Workstation"));
}

void TfrmSynchronize::Initialize(const QString &serverDate, bool hidingDOTs)
{
    FOptions.ServerDate = serverDate;
    FOptions.HidingDOTs = hidingDOTs;
}

void TfrmSynchronize::GetDSNFiles(TJexDatabase &database, const QString &databaseVersion, const QString &build)
{
    FOptions.DatabaseVersion = databaseVersion;
    FOptions.Build = build;
    const WaitCursor wait;
    SetCaption(QStringLiteral("Updating workstation"));
    InitializeGauge(100);
    SynchronizeWorkstation(database, FOptions, [this](const QString &status, int percent) {
        SetProgress(percent);
        SetStatus(status);
    });
    SetModalResult(mrOk);
}

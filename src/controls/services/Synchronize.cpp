#include "controls/services/Synchronize.h"

#include "platform/forms/Cursor.h"
#include "platform/system/SysInfo.h"

#include <QPainter>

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

void TfrmSynchronize::paintEvent(QPaintEvent *)
{
    const bool hasPaleColours = G_SYSINFO().m_Display.m_iColorDepth > 8;
    QPainter(this).fillRect(rect(), hasPaleColours ? QColor(245, 255, 250) : palette().color(QPalette::Button));
}

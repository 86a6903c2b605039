#include "desktop/workstation/UpdateDownload.h"

#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/LoginMode.h"
#include "platform/Exception.h"
#include "platform/system/Processes.h"
#include "platform/system/SysInfo.h"

#include <QThread>

std::unique_ptr<TJexDatabase> OwnConnection(const TJexDatabase &like, const QString &appName)
{
    auto connection = std::make_unique<TJexDatabase>();
    connection->FAppName = appName;
    connection->FNoHandleBlocking = connection->FNoTransactions = true;
    connection->FDisplayErrors = false;
    connection->FE2K = false;
    if (Trusted.FActive) {
        connection->ConnectTrusted(Trusted.FServer, appName, Trusted.FDatabase);
    } else {
        connection->GetLoginInfo(like);
        connection->SetActive(true);
    }
    return connection;
}

UpdateDownload::UpdateDownload(const QString &package, const QString &folder)
    : FDatabase(OwnConnection(*db1, "DL:Korvel Workstation:" + gKorvelBuild)), FPackage(package), FFolder(folder),
      FFile(folder + package + ".TMP")
{
    FTotal = FDatabase
                 ->ExecuteCommand(
                     Sql("SELECT TOP 1 DATALENGTH(BinaryImage) FROM JexSysWorkstationFiles WHERE OSFileName = ? "
                         "ORDER BY FileKey DESC",
                         FPackage))
                 .toLongLong();
    if (!FFile.open(QIODevice::Append))
        throw Exception(QString("%1 could not be saved: %2").arg(FFile.fileName(), FFile.errorString()));
    if (FFile.size() > FTotal)
        FFile.resize(0); // of another package under this name
    FState = FFile.size() > 0 ? ": RESUME" : ": BEGIN";
    Log(FState);
}

UpdateDownload::~UpdateDownload()
{
    FStop.release();
    if (FThread)
        FThread->wait();
}

int UpdateDownload::Percent() const
{
    return FTotal > 0 ? int((FFile.size() * 100 + FTotal / 2) / FTotal) : 100;
}

void UpdateDownload::Log(const QString &state)
{
    FDatabase->ExecuteCommand(Sql("EXECUTE JexLogAutoUpdate ?, ?", G_SYSINFO().m_Workstation.m_sComputerName,
                                  QString("%1%2 [%3] (%4%) ").arg(FPackage, state, gKorvelBuild).arg(Percent())));
}

bool UpdateDownload::Step()
{
    constexpr qint64 slice = 20000;
    if (FFile.size() < FTotal) {
        const QByteArray part = FDatabase->GetBlobColumn(
            Sql("EXECUTE JexBinaryGetOffset ?, ?, ?", FPackage, FFile.size(), qMin(slice, FTotal - FFile.size())));
        if (part.isEmpty() || FFile.write(part) != part.size() || !FFile.flush())
            throw Exception(part.isEmpty()
                                ? QString("The package is no longer in the database.")
                                : QString("%1 could not be saved: %2").arg(FFile.fileName(), FFile.errorString()));
        Log(FState);
        if (FFile.size() < FTotal)
            return false;
    }
    FFile.close();
    QFile::remove(FFolder + FPackage);
    if (!FFile.rename(FFolder + FPackage))
        throw Exception(QString("%1 could not be saved: %2").arg(FFolder + FPackage, FFile.errorString()));
    Log(": COMPLETE" + FState);
    return true;
}

int UpdateDownload::Pause() const
{
    bool isNumber = false;
    const int pause = FDatabase->ConfigSysReadString(Setting::UpdaterWait).toInt(&isNumber);
    return isNumber && pause >= 0 ? pause : 2000;
}

void UpdateDownload::Start(std::unique_ptr<MachineGate> gate)
{
    FThread.reset(QThread::create([this, gate = std::move(gate)]() mutable {
        try {
            for (int pause = 3000; !FStop.tryAcquire(1, pause) && !Step(); pause = Pause()) // the login comes first
                ;
        } catch (const Exception &) { // nobody waits for it: the next login goes on from there
        }
        gate.reset();
    }));
    FThread->start(QThread::IdlePriority);
}

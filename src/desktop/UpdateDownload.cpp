#include "desktop/UpdateDownload.h"

#include "foundation/Database.h"
#include "foundation/Globals.h"
#include "foundation/LoginMode.h"
#include "foundation/SqlText.h"
#include "platform/Exception.h"
#include "platform/system/SystemInfo.h"

namespace
{
constexpr qint64 Slice = 20000;
}

std::unique_ptr<TJexDatabase> OwnConnection(const TJexDatabase &like, const QString &appName)
{
    auto connection = std::make_unique<TJexDatabase>();
    connection->FAppName = appName;
    connection->FNoHandleBlocking = connection->FNoTransactions = true;
    connection->FDisplayErrors = false;
    connection->FE2K = false;
    if (Trusted.FActive) {
        connection->ConnectTrusted(Trusted.FServer, appName);
        connection->ExecuteCommand(Sql("USE ?", SqlName(Trusted.FDatabase)));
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
        throw Exception(QStringLiteral("%1 can't be written: %2").arg(FFile.fileName(), FFile.errorString()));
    if (FFile.size() > FTotal)
        FFile.resize(0); // of another package under this name
    FState = FFile.size() > 0 ? ": RESUME" : ": BEGIN";
    Log(FState);
}

UpdateDownload::~UpdateDownload() = default;

int UpdateDownload::Percent() const
{
    return FTotal > 0 ? int((FFile.size() * 100 + FTotal / 2) / FTotal) : 100;
}

void UpdateDownload::Log(const QString &state)
{
    FDatabase->ExecuteCommand(
        Sql("EXECUTE JexLogAutoUpdate ?, ?", ComputerName(),
            QStringLiteral("%1%2 [%3] (%4%) ").arg(FPackage, state, gKorvelBuild).arg(Percent())));
}

bool UpdateDownload::Step()
{
    if (FFile.size() < FTotal) {
        const QByteArray part = FDatabase->GetBlobColumn(
            Sql("EXECUTE JexBinaryGetOffset ?, ?, ?", FPackage, FFile.size(), qMin(Slice, FTotal - FFile.size())));
        if (part.isEmpty() || FFile.write(part) != part.size() || !FFile.flush())
            throw Exception(part.isEmpty()
                                ? QStringLiteral("The package is no longer in the database.")
                                : QStringLiteral("%1 can't be written: %2").arg(FFile.fileName(), FFile.errorString()));
        Log(FState);
        if (FFile.size() < FTotal)
            return false;
    }
    FFile.close();
    QFile::remove(FFolder + FPackage);
    if (!FFile.rename(FFolder + FPackage))
        throw Exception(QStringLiteral("%1 can't be written: %2").arg(FFolder + FPackage, FFile.errorString()));
    Log(": COMPLETE" + FState);
    return true;
}

void UpdateDownload::Start(TJexDatabase &settings)
{
    bool isNumber = false;
    const int pause = settings.ConfigSysReadString("Korvel\\UpdaterWait").toInt(&isNumber);
    FTimer.SetInterval(3000); // the login comes first
    FTimer.OnTimer = [this, pause = isNumber ? pause : 2000] {
        FTimer.SetInterval(qMax(pause, 1));
        try {
            if (Step())
                FTimer.SetEnabled(false);
        } catch (const Exception &) {
            FTimer.SetEnabled(false); // the next login goes on
        }
    };
    FTimer.SetEnabled(true);
}

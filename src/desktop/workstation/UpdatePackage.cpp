#include "desktop/workstation/UpdatePackage.h"

#include "desktop/workstation/UpdateDownload.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/user/User.h"
#include "platform/forms/Clipboard.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/net/Ftp.h"
#include "platform/system/Digest.h"
#include "platform/system/IniFile.h"
#include "platform/system/SaveFile.h"

#include <QCryptographicHash>
#include <QDate>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QRegularExpression>
#include <QScopeGuard>

namespace
{
constexpr qint64 Chunk = 1024 * 1024;

QString ListName(const char *kind)
{
    return QString("files%1.%2").arg(BUILD_VERSION_MAJOR, QLatin1String(kind));
}

QString UpdateFolder(TJexDatabase &database)
{
    const QString folder = database.ReadWritePathConfigUserDSN() + "updates/";
    QDir().mkpath(folder);
    return folder;
}

void ShowError(const QString &text)
{
    ShowMessageBox({.Text = text, .Type = TMsgType::Error});
}

bool IsBuild(const QString &text)
{
    static const QRegularExpression pattern("^[0-9]{2}-[0-9A-Za-z]{2}$");
    return pattern.match(text).hasMatch();
}

// Names from a list that was downloaded: they become files here and rows there.
bool IsPlainName(const QString &name)
{
    static const QRegularExpression pattern("^[0-9A-Za-z][0-9A-Za-z _.()-]*$");
    return pattern.match(name).hasMatch();
}

bool MayUpdate() // whoever works, not whose connection is used
{
    return User.ID.compare("SA", Qt::CaseInsensitive) == 0 ||
           db1->ExecuteCommand(Sql("SELECT IsAutoUpdate FROM CFG_USERPROFILE WHERE user_id = ?", User.ID)) == u"1";
}

QString ServerPath(const QString &file)
{
    return QString("build-%1/client/%2").arg(BUILD_VERSION_MAJOR, file);
}
} // namespace

// ---- A package

UpdatePackage UpdatePackage::Read(const QString &listFile)
{
    const TIniFile list(listFile);
    UpdatePackage package;
    package.Folder = QFileInfo(listFile).absolutePath() + u'/';
    package.RequiredBuild = list.ReadString("00-00", "BaseBuildRequired").section(u'*', 1).left(5);
    for (const QString &section : list.ReadSections())
        if (section != u"00-00" && IsBuild(section) && section > package.Build)
            package.Build = section;
    const Exception unfit("This is not a list of update files.");
    if (package.Build.isEmpty())
        throw unfit;
    for (const QString &line : list.ReadSectionValues(package.Build)) {
        const QString value = line.section(u'=', 1);
        const File file{value.section(" *", 1).trimmed(), value.left(32).toUpper()};
        if (!IsPlainName(file.Name))
            throw unfit;
        package.Files << file;
    }
    return package;
}

QString UpdatePackage::PreCheckScript() const
{
    for (const File &file : Files)
        if (file.Name.startsWith(u'P', Qt::CaseInsensitive) && file.Name.endsWith(".SQL", Qt::CaseInsensitive))
            return file.Name;
    return {};
}

QString UpdatePackage::FirstDamaged() const
{
    for (const File &file : Files)
        if (!QFile::exists(Folder + file.Name) || Md5ForFile(Folder + file.Name) != file.Md5)
            return file.Name;
    return {};
}

// ---- The maker's server

void FetchFromUpdateServer(const QString &path, const QString &toFile, TJexDatabase &database, bool earlyRelease)
{
    const auto read = [&](TSetting setting) { return database.ConfigSysReadString(setting); };
    const QString server = read(Setting::UpdatesServer);
    if (server.isEmpty())
        throw EFtp(QString("No update server is set in the system key \"%1\".").arg(Setting::UpdatesServer));
    FtpDownload({server, read(earlyRelease ? Setting::UpdatesEarlyReleaseAccount : Setting::UpdatesAccount),
                 read(Setting::UpdatesPassword)},
                path, toFile);
}

QString Md5ForToday()
{
    const QByteArray today = QDate::currentDate().toString(Qt::ISODate).toLatin1();
    return QString::fromLatin1(QCryptographicHash::hash(today, QCryptographicHash::Md5).toHex()).toUpper();
}

std::optional<UpdatePackage> FindUpdate(TJexDatabase &database, bool earlyRelease)
{
    if (!MayUpdate())
        return {};
    const QString folder = UpdateFolder(database), list = folder + ListName("ini"), digests = folder + ListName("md5");
    try {
        for (const QString &file : {list, digests}) {
            QFile::remove(file);
            FetchFromUpdateServer(ServerPath(QFileInfo(file).fileName()), file, database, earlyRelease);
        }
    } catch (const EFtpMissing &) {
        return {};
    }
    QFile digest(digests);
    if (!digest.open(QIODevice::ReadOnly) || QString::fromLatin1(digest.readLine())
                                                     .section(" *", 0, 0)
                                                     .trimmed()
                                                     .compare(Md5ForFile(list), Qt::CaseInsensitive) != 0)
        return {};
    const UpdatePackage package = UpdatePackage::Read(list);
    const bool fits = TIniFile(list).ReadSections().size() == 2 && !package.RequiredBuild.isEmpty() &&
                      package.RequiredBuild <= gKorvelBuild && package.Build > gKorvelBuild;
    return fits ? std::optional(package) : std::nullopt;
}

void FetchUpdate(const UpdatePackage &package, TJexDatabase &database, bool earlyRelease, const UpdateStatus &status)
{
    for (const UpdatePackage::File &file : package.Files) {
        if (QFile::exists(package.Folder + file.Name) && Md5ForFile(package.Folder + file.Name) == file.Md5)
            continue;
        status(QString("Downloading update %1: %2").arg(package.Build, file.Name));
        FetchFromUpdateServer(ServerPath(file.Name), package.Folder + file.Name, database, earlyRelease);
    }
}

// ---- The database

QString StoredName(const QString &file, const QString &build)
{
    const QString name = file.toUpper();
    if (name.endsWith(".SQL"))
        return QString("SQL:%1%2").arg(QString("CDEQS").contains(name[0]) ? name[0] : QChar('A')).arg(build);
    if (name.endsWith(".PKG"))
        return build + "SETUP.EXE";
    if (name.endsWith(".RPT"))
        return QString("REP:%1:%2").arg(build, file);
    return file;
}

bool IsStored(const UpdatePackage &package, TJexDatabase &database)
{
    for (const UpdatePackage::File &file : package.Files)
        if (file.Name.endsWith(".pkg", Qt::CaseInsensitive))
            return file.Md5 ==
                   database
                       .ExecuteCommand(Sql("SELECT MD5Checksum FROM JexSysWorkstationFiles WHERE OSFileName = ?",
                                           StoredName(file.Name, package.Build)))
                       .toUpper();
    return false;
}

namespace
{
// Until all of its package is there, a file has this before its name, and no workstation sees it.
const QString Incomplete = "upload ";

void Store(const UpdatePackage::File &source, const UpdatePackage &package, TJexDatabase &database)
{
    QFile file(package.Folder + source.Name);
    if (!file.open(QIODevice::ReadOnly))
        throw Exception(QString("Error opening file %1 - %2").arg(file.fileName(), file.errorString()));
    const QString name = Incomplete + StoredName(source.Name, package.Build);
    for (bool isFirst = true; isFirst || !file.atEnd(); isFirst = false) { // a statement can't hold a whole program
        const QByteArray part = file.read(Chunk);
        if (file.error() != QFile::NoError)
            throw Exception(QString("Error reading file %1 - %2").arg(file.fileName(), file.errorString()));
        database.ExecuteCommand("DELETE FROM JexSysWorkstationFiles WHERE OSFileName = 'chunk' "
                                "INSERT INTO JexSysWorkstationFiles (OSFileName) VALUES ('chunk')");
        TStoredProcedure load("JexUpLoad", &database);
        load.ParamByName("OSFilename").SetAsString("chunk");
        load.ParamByName("BinaryImage").SetAsBytes(part);
        load.Execute();
        database.ExecuteCommand(Sql("EXECUTE BINARY_WSF_MERGE_ROW 'chunk', ?, ?", name, isFirst ? 0 : 1));
        ProcessMessages();
    }
    database.ExecuteCommand(
        Sql("UPDATE JexSysWorkstationFiles SET MD5Checksum = ? WHERE OSFileName = ?", source.Md5, name));
}

void DeleteIncomplete(TJexDatabase &database)
{
    database.ExecuteCommand(
        Sql("DELETE FROM JexSysWorkstationFiles WHERE OSFileName = 'chunk' OR OSFileName LIKE ?", Incomplete + u'%'));
}
} // namespace

bool UploadPackage(const UpdatePackage &package, TJexDatabase &database, const UpdateStatus &status)
{
    status("Verifying downloads...");
    if (const QString damaged = package.FirstDamaged(); !damaged.isEmpty()) {
        ShowError(QString("The update can't be installed because the file %1 is missing or damaged.").arg(damaged));
        return false;
    }
    const QString check = package.PreCheckScript();
    if (!check.isEmpty() && !RunScriptWithResults(package.Folder + check, database, status)) {
        status("Auto Update - PreCheck: Failure");
        return false;
    }
    DeleteIncomplete(database); // of an earlier run
    const auto tidy = qScopeGuard([&] { Guarded([&] { DeleteIncomplete(database); }); });
    QStringList names;
    for (const UpdatePackage::File &file : package.Files)
        if (file.Name != check) {
            status(QString("Uploading: %1").arg(file.Name));
            Store(file, package, database);
            names << StoredName(file.Name, package.Build);
        }
    Transaction transaction(database);
    for (const QString &name : names)
        database.ExecuteCommand(Sql("DELETE FROM JexSysWorkstationFiles WHERE OSFileName = ? "
                                    "UPDATE JexSysWorkstationFiles SET OSFileName = ? WHERE OSFileName = ?",
                                    name, name, Incomplete + name));
    transaction.Commit();
    status("Upload complete");
    return true;
}

QStringList StoredBuilds(TJexDatabase &database)
{
    return database.GetOneColumn("EXECUTE GRID_LIST_BUILDS", 1);
}

QString NewestStoredBuild(TJexDatabase &database)
{
    return database
        .ExecuteCommand("SELECT MAX(OSFileName) FROM JexSysWorkstationFiles WHERE OSFilename LIKE 'SQL:E[0-9][0-9]-%'")
        .mid(5, 5);
}

void DeleteStoredBuild(const QString &build, TJexDatabase &database)
{
    if (IsBuild(build))
        database.ExecuteCommand(
            Sql("DELETE FROM JexSysWorkstationFiles WHERE OSFileName LIKE ? OR OSFileName = ? OR OSFileName LIKE ?",
                "SQL:_" + build, build + "SETUP.EXE", "REP:" + build + ":%"));
}

// ---- Applying

bool RunScriptWithResults(const QString &script, TJexDatabase &database, const UpdateStatus &status)
{
    const QString results = script.chopped(4) + "-ScriptResults.txt";
    QFile::remove(results);
    const auto connection = OwnConnection(database, "DL:Korvel Workstation:" + gKorvelBuild);
    connection->FLogFileName = results;
    connection->FQueryTimeout = 18000;
    const bool hasRun = connection->RunScriptFileMsg(script, status, true);
    // The log repeats the statements. The check has succeeded when its answer is there besides.
    const auto proofs = [](const QString &name) {
        QFile file(name);
        return file.open(QIODevice::ReadOnly) ? file.readAll().count("$$ Script Check OK $$") : 0;
    };
    return hasRun && proofs(results) > proofs(script);
}

bool ApplyScripts(TJexDatabase &database, const UpdateStatus &status)
{
    const QString build = NewestStoredBuild(database);
    // Installation, its check, statistics and the agency's own changes, in this order; one that is missing has nothing
    // to do.
    for (const char letter : {'E', 'D', 'Q', 'A', 'S', 'C'}) {
        const QByteArray text = database.GetBlobColumn(
            Sql("SELECT TOP 1 BinaryImage FROM JexSysWorkstationFiles WHERE OSFileName = ? ORDER BY FileKey DESC",
                QString("SQL:%1%2").arg(QLatin1Char(letter)).arg(build)));
        if (text.isEmpty())
            continue;
        const QString script = QString("%1%2%3.SQL").arg(UpdateFolder(database)).arg(QLatin1Char(letter)).arg(build);
        SaveFile(script, text);
        if (RunScriptWithResults(script, database, status))
            continue;
        const QString results = script.chopped(4) + "-ScriptResults.txt";
        CopyText(results);
        ShowError(
            QString(
                "The automatic update has failed.\n\nA log of the error that caused the failure is located at the following location:\n\n%1\n\nThis file location is now on the clipboard for possible pasting\ninto an editor.\n\nPlease contact Korvel product support for advice on how to proceed.\nMake sure that your pre-upgrade database backup is available\nbecause you may need to restore your database from the backup.\n")
                .arg(results));
        return false;
    }
    return true;
}

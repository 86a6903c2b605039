#include "desktop/UpdatePackage.h"

#include "desktop/UpdateDownload.h"
#include "foundation/Database.h"
#include "foundation/Globals.h"
#include "foundation/SqlText.h"
#include "foundation/StoredProcedure.h"
#include "platform/forms/Clipboard.h"
#include "platform/forms/MessageBox.h"
#include "platform/net/Ftp.h"
#include "platform/system/Digest.h"
#include "platform/system/IniFile.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QRegularExpression>

namespace
{
constexpr qint64 Chunk = 1024 * 1024;

QString ListName(const char *kind)
{
    return QStringLiteral("files%1.%2").arg(BUILD_VERSION_MAJOR, QLatin1String(kind));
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

FtpServer Server(TJexDatabase &database, bool earlyRelease)
{
    const auto read = [&](const char *key) {
        return database.ConfigSysReadString(QStringLiteral("Korvel\\Updates\\") + key);
    };
    return {read("Server"), read(earlyRelease ? "EarlyReleaseAccount" : "Account"), read("Password")};
}

QString ServerPath(const QString &file)
{
    return QStringLiteral("build-%1/client/%2").arg(BUILD_VERSION_MAJOR, file);
}
} // namespace

// ---- A package

std::optional<UpdatePackage> UpdatePackage::Read(const QString &listFile)
{
    const TIniFile list(listFile);
    UpdatePackage package;
    package.Folder = QFileInfo(listFile).absolutePath() + u'/';
    package.RequiredBuild = list.ReadString("00-00", "BaseBuildRequired").section(u'*', 1).left(5);
    for (const QString &section : list.ReadSections())
        if (section != u"00-00" && IsBuild(section) && section > package.Build)
            package.Build = section;
    if (package.Build.isEmpty())
        return {};
    for (const QString &line : list.ReadSectionValues(package.Build)) {
        const QString value = line.section(u'=', 1);
        const File file{value.section(" *", 1).trimmed(), value.left(32).toUpper()};
        if (!IsPlainName(file.Name))
            return {};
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

bool MayFetchUpdates(TJexDatabase &database)
{
    return database.FUserName.trimmed().compare("SA", Qt::CaseInsensitive) == 0 ||
           database.ExecuteCommand(
               Sql("SELECT IsAutoUpdate FROM CFG_USERPROFILE WHERE user_id = ?", database.FUserName)) == u"1";
}

std::optional<UpdatePackage> FindUpdate(TJexDatabase &database, bool earlyRelease)
{
    if (!MayFetchUpdates(database))
        return {};
    const QString folder = UpdateFolder(database), list = folder + ListName("ini"), digests = folder + ListName("md5");
    try {
        for (const QString &file : {list, digests}) {
            QFile::remove(file);
            FtpDownload(Server(database, earlyRelease), ServerPath(QFileInfo(file).fileName()), file);
        }
    } catch (const EFtp &) {
        return {}; // no answer is no update
    }
    QFile digest(digests);
    if (!digest.open(QIODevice::ReadOnly) || QString::fromLatin1(digest.readLine())
                                                     .section(" *", 0, 0)
                                                     .trimmed()
                                                     .compare(Md5ForFile(list), Qt::CaseInsensitive) != 0)
        return {};
    auto package = UpdatePackage::Read(list);
    const bool fits = package && TIniFile(list).ReadSections().size() == 2 && !package->RequiredBuild.isEmpty() &&
                      package->RequiredBuild <= gKorvelBuild && package->Build > gKorvelBuild;
    return fits ? package : std::nullopt;
}

void FetchUpdate(const UpdatePackage &package, TJexDatabase &database, bool earlyRelease, const UpdateStatus &status)
{
    for (const UpdatePackage::File &file : package.Files) {
        if (QFile::exists(package.Folder + file.Name) && Md5ForFile(package.Folder + file.Name) == file.Md5)
            continue;
        status(QStringLiteral("Downloading update %1: %2").arg(package.Build, file.Name));
        FtpDownload(Server(database, earlyRelease), ServerPath(file.Name), package.Folder + file.Name);
    }
}

// ---- The database

QString StoredName(const QString &file, const QString &build)
{
    const QString name = file.toUpper();
    if (name.endsWith(".SQL"))
        return QStringLiteral("SQL:%1%2")
            .arg(QStringLiteral("CDEQS").contains(name[0]) ? name[0] : QChar('A'))
            .arg(build);
    if (name.endsWith(".PKG"))
        return build + "SETUP.EXE";
    if (name.endsWith(".RPT"))
        return QStringLiteral("REP:%1:%2").arg(build, file);
    return file;
}

void StoreWorkstationFile(const QString &name, const QString &storedName, const QString &md5, TJexDatabase &database)
{
    QFile file(name);
    if (!file.open(QIODevice::ReadOnly))
        throw Exception(QStringLiteral("Error opening file %1: %2").arg(name, file.errorString()));
    // In pieces, for a statement can't hold a whole program. The row gets its name when it is complete.
    Transaction transaction(database);
    for (bool isFirst = true; isFirst || !file.atEnd(); isFirst = false) {
        const QByteArray part = file.read(Chunk);
        database.ExecuteCommand("DELETE FROM JexSysWorkstationFiles WHERE OSFileName = 'chunk' "
                                "INSERT INTO JexSysWorkstationFiles (OSFileName) VALUES ('chunk')");
        TStoredProcedure load("JexUpLoad", &database);
        load.ParamByName("OSFilename").SetAsString("chunk");
        load.ParamByName("BinaryImage").SetAsBytes(part);
        load.Execute();
        database.ExecuteCommand(Sql("EXECUTE BINARY_WSF_MERGE_ROW 'chunk', 'upload', ?", isFirst ? 0 : 1));
    }
    database.ExecuteCommand(
        Sql("DELETE FROM JexSysWorkstationFiles WHERE OSFileName IN ('chunk', ?) "
            "UPDATE JexSysWorkstationFiles SET MD5Checksum = ?, OSFileName = ? WHERE OSFileName = 'upload'",
            storedName, md5, storedName));
    transaction.Commit();
}

bool UploadPackage(const UpdatePackage &package, TJexDatabase &database, const UpdateStatus &status)
{
    status("Verifying files...");
    if (const QString damaged = package.FirstDamaged(); !damaged.isEmpty()) {
        ShowError(QStringLiteral("The update can't be used: the file %1 is missing or damaged.").arg(damaged));
        return false;
    }
    const QString check = package.PreCheckScript();
    if (!check.isEmpty() && !RunScriptWithResults(package.Folder + check, database, status)) {
        status("Auto Update - PreCheck: Failure");
        return false;
    }
    Transaction transaction(database);
    for (const UpdatePackage::File &file : package.Files)
        if (file.Name != check) {
            status(QStringLiteral("Uploading: %1").arg(file.Name));
            StoreWorkstationFile(package.Folder + file.Name, StoredName(file.Name, package.Build), file.Md5, database);
        }
    transaction.Commit();
    status("Upload complete");
    return true;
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
    connection->RunScriptFileMsg(script, status, true);

    QFile log(results);
    if (!log.open(QIODevice::ReadOnly))
        return false;
    while (!log.atEnd()) {
        const QByteArray line = log.readLine();
        if (line.contains("[[Korvel Script Error]]"))
            return false;
        if (line.contains("$$ Script Check OK $$"))
            return true;
    }
    return false;
}

bool ApplyScripts(TJexDatabase &database, const UpdateStatus &status)
{
    const QString build = NewestStoredBuild(database);
    // Installation, its check, statistics and the agency's own changes, in this order; one that is missing has nothing
    // to do.
    for (const char letter : {'E', 'D', 'Q', 'A', 'S', 'C'}) {
        const QByteArray text = database.GetBlobColumn(
            Sql("SELECT TOP 1 BinaryImage FROM JexSysWorkstationFiles WHERE OSFileName = ? ORDER BY FileKey DESC",
                QStringLiteral("SQL:%1%2").arg(QLatin1Char(letter)).arg(build)));
        if (text.isEmpty())
            continue;
        const QString script =
            QStringLiteral("%1%2%3.SQL").arg(UpdateFolder(database)).arg(QLatin1Char(letter)).arg(build);
        QFile file(script);
        if (!file.open(QIODevice::WriteOnly) || file.write(text) != text.size())
            throw Exception(QStringLiteral("%1 can't be written: %2").arg(script, file.errorString()));
        file.close();
        if (RunScriptWithResults(script, database, status))
            continue;
        const QString results = script.chopped(4) + "-ScriptResults.txt";
        CopyText(results);
        ShowError(
            QStringLiteral(
                "The automatic update has failed.\n\nA log of the error that caused the failure is located at the "
                "following location:\n\n%1\n\nThis file location is now on the clipboard for possible pasting\ninto "
                "an editor.\n\nPlease contact Korvel product support for advice on how to proceed.\nMake sure that "
                "your pre-upgrade database backup is available\nbecause you may need to restore your database from "
                "the backup.\n")
                .arg(results));
        return false;
    }
    return true;
}

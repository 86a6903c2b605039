#include "desktop/Updates.h"

#include "controls/LogStatus.h"
#include "desktop/UpdateDownload.h"
#include "desktop/UpdatePrompt.h"
#include "foundation/Database.h"
#include "foundation/Globals.h"
#include "foundation/LoginSettings.h"
#include "foundation/Paths.h"
#include "foundation/SqlText.h"
#include "platform/Exception.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/Messages.h"
#include "platform/system/AppExec.h"
#include "platform/system/SystemInfo.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QFile>
#include <QFileInfo>
#include <QLockFile>
#include <QRegularExpression>
#include <QScopeGuard>

namespace
{
std::unique_ptr<UpdateDownload> Background; // a process downloads at most once in this way
std::unique_ptr<QLockFile> Gate;            // of several programs of this build one fetches and installs
bool IsFetchingRequired = false;

void ShowError(const QString &text)
{
    ShowMessageBox({.Text = text, .Type = TMsgType::Error});
}

QString ReadKey(TJexDatabase &database, const char *key)
{
    return database.ExecuteCommand(Sql("Select ValueString from JexSysConfig where ConfigKey = ?", key)).trimmed();
}

bool TakeGate()
{
    if (!Gate) {
        Gate = std::make_unique<QLockFile>(GetReadWritePathUser() + "updating-" + gKorvelBuild + ".lock");
        Gate->setStaleLockTime(0); // only a dead program's lock is stale
    }
    return Gate->isLocked() || Gate->tryLock();
}

// What the database has for this workstation.
struct Package {
    QString File; // none: nothing newer
    bool IsRequired = false;
};

Package FindPackage(TJexDatabase &database)
{
    try {
        const QStringList answer = database.GetArrayString(Sql("EXECUTE JexWKS_CLIENT_UPDATER_STATUS ?", gKorvelBuild));
        return {answer.value(1).trimmed(), answer.value(0).trimmed() == u"1"};
    } catch (const ESQLError &) {
        ShowError("Invalid database for this version of Korvel");
        return {};
    }
}

// Only names like "28-S9SETUP.EXE" are packages: the name becomes that of a file here.
bool IsPackageName(const QString &name)
{
    static const QRegularExpression pattern("^[0-9]{2}-[0-9A-Za-z]{2}SETUP\\.EXE$",
                                            QRegularExpression::CaseInsensitiveOption);
    return pattern.match(name).hasMatch();
}

// Gives the package to the installer, which waits for this program's end.
bool Install(const QString &package, TJexDatabase &database)
{
    const QString folder = GetReadWritePathUser(), programs = QCoreApplication::applicationDirPath();
    if (!VerifyMD5(folder + package, database))
        return false;
#ifdef Q_OS_WIN
    const QString installer = "upd.exe";
#else
    const QString installer = "upd";
#endif
    QFile::remove(folder + installer);
    if (!QFile::copy(programs + u'/' + installer, folder + installer)) {
        ShowError("The update could not be installed: the installer is missing from " + programs + ".");
        return false;
    }
    TAppExec program;
    program.ExeName = folder + installer;
    program.SetExePath(folder);
    program.ExeParams = {"--RWPATH=" + folder, "--DIR=" + programs, "--DLFILE=" + package,
                         "--VERSION=" + gKorvelName + u' ' + package.left(5)};
    program.Execute();
    return true;
}

// The user waits for a required update.
bool FetchNow(const QString &package, Tfrmlogstatus *progress)
{
    FormPointer<Tfrmlogstatus> own;
    if (!progress) {
        own = MakeDialog<Tfrmlogstatus>();
        own->Show();
        progress = own.get();
    }
    IsFetchingRequired = true;
    const auto done = qScopeGuard([] { IsFetchingRequired = false; });
    progress->SetStatus("Downloading Required Update");
    try {
        UpdateDownload download(package, GetReadWritePathUser());
        while (!download.Step()) {
            progress->SetStatus(QStringLiteral("Downloading Required Update (%1%)").arg(download.Percent()));
            ProcessMessages();
        }
        return true;
    } catch (const Exception &error) {
        ShowError(
            QStringLiteral("The required update could not be downloaded.\n\n%1").arg(QString::fromUtf8(error.what())));
        return false;
    }
}
} // namespace

// ---- The builds

QString BuildRange::WrongProgram() const
{
    const QString own = Running.left(2), wanted = Least.left(2);
    if (own.compare(wanted, Qt::CaseInsensitive) == 0)
        return {};
    QString text =
        QStringLiteral("You cannot connect to this database with the %1 Workstation program.").arg(gKorvelVersion);
    if (own == u"28" && wanted == u"27")
        text += "\n\nYou are attempting to connect to a 'Plus' database using an 'Brevane' workstation.";
    else if (own == u"27" && wanted == u"28")
        text += "\n\nYou are attempting to connect to an 'Brevane' database using a 'Plus' workstation.";
    return text;
}

QString BuildRange::TooOld() const
{
    return QStringLiteral(
               "Your copy of %1 is no longer compatible with the\ncurrent database. Your copy is build number %2.\n\n"
               "Your System Administrator has made build %3 the one\nthat you need to run.\n\n"
               "Contact your System Administrator for instructions on how\nto update your copy of %1 to build %3.")
        .arg(gKorvelName, Running, Least);
}

QString BuildRange::TooNew() const
{
    return QStringLiteral(
               "Your copy of %1 is no longer compatible with the\ncurrent database. Your copy is build number %2.\n\n"
               "Your System Administrator has set your system so that %3 is the \nlatest client build that you can "
               "run.\n\n"
               "Contact your System Administrator for instructions on how to update\nyour copy of %1 to %4.")
        .arg(gKorvelName, Running, Most,
             Least == Most ? "build " + Most : QStringLiteral("a build between %1 and %2").arg(Least, Most));
}

BuildRange ReadBuildRange(TJexDatabase &database)
{
    BuildRange range{ReadKey(database, "Korvel\\BuildMin"), ReadKey(database, "Korvel\\BuildMax"), gKorvelBuild};
    if (MakeBuildMin)
        range.Running = range.Least;
    return range;
}

// ---- The check

bool UpdateKorvel(bool atLogin, Tfrmlogstatus *progress, TJexDatabase &database)
{
    const BuildRange builds = ReadBuildRange(database);
    for (const QString &problem : {builds.WrongProgram(), builds.IsAbove() ? builds.TooNew() : QString()})
        if (!problem.isEmpty()) {
            ShowError(problem);
            return true;
        }
    const bool isRequired = builds.IsBelow();
    const auto stayAsItIs = [&] {
        if (isRequired)
            ShowError(builds.TooOld());
        return isRequired;
    };

    if (IsFetchingRequired || (Background && !isRequired))
        return false;
    Background.reset(); // what it has fetched stays, and is gone on with
    const bool isTerminal = IsCitrixSession();
    if (isTerminal ? ForceNoCitrixUpdates : ForceNoUpdates)
        return stayAsItIs();
    Package package = FindPackage(database);
    if (!IsPackageName(package.File))
        return stayAsItIs();
    package.IsRequired |= isRequired;
    if (package.File.startsWith(builds.Running))
        return false;

    const bool isFirst = TakeGate();
    if (isTerminal && builds.Least != builds.Running) {
        if (!isFirst) {
            ShowWaitForUpdate();
            return true;
        }
        package.IsRequired = true;
    }
    const bool isHere = QFile::exists(GetReadWritePathUser() + package.File);
    if (!isHere && !isFirst)
        return false; // another program of this build is fetching it
    if (!package.IsRequired) {
        if (!isHere) {
            try {
                Background = std::make_unique<UpdateDownload>(package.File, GetReadWritePathUser());
                Background->Start(database);
            } catch (const Exception &) {
                Background.reset(); // nobody waits for it: the next login tries again
            }
        }
        return false;
    }
    if (!AskToInstallUpdate(atLogin ? "Quit without logging in" : "Let me finish what I'm doing"))
        return atLogin;
    if (isHere || FetchNow(package.File, progress))
        Install(package.File, database);
    return true;
}

void CancelUpdateDownload()
{
    if (IsFetchingRequired)
        return;
    Background.reset();
    ForceNoUpdates = true;
}

// ---- The package

QString Md5ForFile(const QString &name)
{
    QFile file(name);
    QCryptographicHash digest(QCryptographicHash::Md5);
    if (!file.open(QIODevice::ReadOnly) || !digest.addData(&file))
        digest.reset();
    return QString::fromLatin1(digest.result().toHex()).toUpper();
}

bool VerifyMD5(const QString &file, TJexDatabase &database)
{
    const QString expected = database.ExecuteCommand(
        Sql("SELECT TOP 1 MD5Checksum FROM JexSysWorkstationFiles WHERE OSFileName = ? ORDER BY FileKey DESC",
            QFileInfo(file).fileName()));
    if (QFile::exists(file) && expected.size() == 32 && expected.compare(Md5ForFile(file), Qt::CaseInsensitive) == 0)
        return true;
    QFile::remove(file);
    ShowError("Automatic update failure.\n\nThe automatic update of your Korvel client failed for some reason.\n\n"
              "Please make sure that your hard disk has at least 60 MB of free space\nbefore attempting to run Korvel "
              "again.");
    return false;
}

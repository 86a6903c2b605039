#include "desktop/workstation/Updates.h"

#include "controls/services/LogStatus.h"
#include "desktop/workstation/UpdateDownload.h"
#include "desktop/workstation/UpdatePrompt.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/user/LoginSettings.h"
#include "platform/Exception.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/Messages.h"
#include "platform/system/AppExec.h"
#include "platform/system/Digest.h"
#include "platform/system/Processes.h"
#include "platform/system/SysInfo.h"

#include <QCoreApplication>
#include <QFile>
#include <QFileInfo>
#include <QRegularExpression>
#include <QScopeGuard>

namespace
{
std::unique_ptr<UpdateDownload> Background; // a process downloads at most once in this way
bool IsFetchingRequired = false;

void ShowError(const QString &text)
{
    ShowMessageBox({.Text = text, .Type = TMsgType::Error});
}

QString ReadKey(TJexDatabase &database, TSetting setting)
{
    return database.ExecuteCommand(Sql("Select ValueString from JexSysConfig where ConfigKey = ?", setting));
}

// Of the sessions on a terminal server one installs the update of a build, until it ends.
QString TerminalGate()
{
    return "Korvel Updating Citrix: " + gKorvelBuild;
}

bool TakeTerminalGate()
{
    static MachineGate gate(TerminalGate());
    return gate.Take();
}

// What the database has for this workstation.
struct Package {
    QString File; // none: nothing newer
    bool IsRequired = false;
};

Package FindPackage(TJexDatabase &database, const QString &build)
{
    try {
        const TNamedRow answer = database.Row(Sql("EXECUTE JexWKS_CLIENT_UPDATER_STATUS ?", build));
        return {answer.Text("OSFileName"), answer.Flag("IsRequiredNow")};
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

QString StoredDigest(const QString &package, TJexDatabase &database)
{
    return database
        .ExecuteCommand(Sql(
            "SELECT TOP 1 MD5Checksum FROM JexSysWorkstationFiles WHERE OSFileName = ? ORDER BY FileKey DESC", package))
        .toUpper();
}

// Gives the package to the updater, which waits for this program's end.
void Install(const QString &package, TJexDatabase &database)
{
    const QString folder = GetReadWritePathUser(), programs = QCoreApplication::applicationDirPath();
    if (!VerifyMD5(folder + package, database))
        return;
    const QString updater = folder + "upd"; // a copy: the package may replace the program's folder
    QFile::remove(updater);
    if (!QFile::copy(Updater(), updater))
        return ShowError("The update could not be installed because the installer is missing from " + programs + ".");
    qputenv("KORVEL_UPDATE_MD5", StoredDigest(package, database).toLatin1()); // it runs no other package
    TAppExec program;
    program.ExeName = updater;
    program.SetExePath(folder);
    program.ExeParams = {"--RWPATH=" + folder, "--DIR=" + programs, "--DLFILE=" + package,
                         "--VERSION=" + gKorvelName + u' ' + package.left(5)};
    // The new program starts as this one did; it asks for the password itself, and repeats no service.
    QStringList options = QCoreApplication::arguments().mid(1);
    options.removeIf([](const QString &option) {
        return option.startsWith("--") || option.startsWith("-PASSWORD", Qt::CaseInsensitive);
    });
    if (!options.isEmpty())
        program.ExeParams << "--" << options;
    program.Execute();
}

void FetchInBackground(const QString &package, std::unique_ptr<MachineGate> gate)
{
    try {
        Background = std::make_unique<UpdateDownload>(package, GetReadWritePathUser());
        Background->Start(std::move(gate));
    } catch (const Exception &) {
        Background.reset(); // nobody waits for it: the next login tries again
    }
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
    progress->InitializeGauge(100);
    try {
        UpdateDownload download(package, GetReadWritePathUser());
        while (!download.Step()) {
            progress->SetStatus(QString("Downloading Required Update (%1%)").arg(download.Percent()));
            progress->SetProgress(download.Percent());
            ProcessMessages();
        }
        return true;
    } catch (const Exception &error) {
        ShowError(QString("The required update could not be downloaded.\n\n%1").arg(QString::fromUtf8(error.what())));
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
    QString text = QString("You cannot connect to this database with the %1 Workstation program.").arg(gKorvelVersion);
    if (own == u"28" && wanted == u"27")
        text += "\n\nYou are attempting to connect to a 'Plus' database using a 'Brevane' workstation.";
    else if (own == u"27" && wanted == u"28")
        text += "\n\nYou are attempting to connect to a 'Brevane' database using a 'Plus' workstation.";
    return text;
}

QString BuildRange::TooOld() const
{
    return QString(
               "Your copy of %1 is no longer compatible with the\ncurrent database. Your copy is build number %2.\n\n"
               "Your System Administrator has made build %3 the one\nthat you need to run.\n\n"
               "Contact your System Administrator for instructions on how\nto update your copy of %1 to build %3.")
        .arg(gKorvelName, Running, Least);
}

QString BuildRange::TooNew() const
{
    return QString(
               "Your copy of %1 is no longer compatible with the\ncurrent database. Your copy is build number %2.\n\n"
               "Your System Administrator has set your system so that %3 is the \nlatest client build that you can run.\n\n"
               "Contact your System Administrator for instructions on how to update\nyour copy of %1 to %4.")
        .arg(gKorvelName, Running, Most,
             Least == Most ? "build " + Most : QString("a build between %1 and %2").arg(Least, Most));
}

BuildRange ReadBuildRange(TJexDatabase &database)
{
    BuildRange range{ReadKey(database, Setting::BuildMin), ReadKey(database, Setting::BuildMax), gKorvelBuild};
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
    if (IsFetchingRequired || (Background && !builds.IsBelow()))
        return false;
    Background.reset(); // what it has fetched stays, and is gone on with

    const bool isTerminal = IsCitrixSession();
    Package package;
    if (!(isTerminal ? ForceNoCitrixUpdates : ForceNoUpdates))
        package = FindPackage(database, builds.Running);
    if (!IsPackageName(package.File)) {
        if (!builds.IsBelow() || !atLogin)
            return false; // who is at work while the database is updated can finish
        ShowError(builds.TooOld());
        return true;
    }
    if (package.File.startsWith(builds.Running) || (isTerminal && builds.Least == builds.Running))
        return false;
    if (isTerminal && !TakeTerminalGate()) {
        ShowWaitForUpdate();
        return true;
    }
    package.IsRequired |= isTerminal || builds.IsBelow();

    auto gate = std::make_unique<MachineGate>("Korvel Updating: " + gKorvelBuild + u' ' + GetReadWritePathUser());
    const bool isHere = QFile::exists(GetReadWritePathUser() + package.File);
    if (!isHere && !gate->Take())
        return false; // another program of this user is fetching it
    if (!package.IsRequired) {
        if (!isHere)
            FetchInBackground(package.File, std::move(gate));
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

QString Updater()
{
    return OtherUpdater.isEmpty() ? GetReadOnlyPathApplication() + "upd" : OtherUpdater;
}

bool SomeoneIsUpdatingCitrix()
{
    return MachineGate::IsTaken(TerminalGate()) ||
           MachineGate::IsTaken(InstallationIn(QCoreApplication::applicationDirPath()));
}

void ShowSomeoneIsUpdating()
{
    TAppExec program;
    program.ExeName = Updater();
    program.ExeParams = {"--INSTALLINGCITRIX"};
    program.Execute();
}

// ---- The package

bool VerifyMD5(const QString &file, TJexDatabase &database)
{
    const QString expected = StoredDigest(QFileInfo(file).fileName(), database);
    if (QFile::exists(file) && expected.size() == 32 && expected == Md5ForFile(file))
        return true;
    QFile::remove(file);
    ShowError(
        "Automatic update failure.\n\nThe automatic update of your Korvel client failed for some reason.\n\n"
        "Please make sure that your hard disk has at least 60 MB of free space\nbefore attempting to run Korvel again.");
    return false;
}

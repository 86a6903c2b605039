// "Manage Payroll Tax Updates": the tax tables of a new year come as a script from the maker's server.
#include "admin/admin.h"
#include "desktop/workstation/UpdatePackage.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/system/IniFile.h"

#include <QFile>
#include <QScopeGuard>
#include <QTemporaryDir>

namespace
{
QString AppliedVersion()
{
    return db1->ExecuteCommand("EXECUTE CFG_CONFIGURATION_SELECT_CORE 'C'");
}

QString ReadScript(const QString &fileName)
{
    QFile file(fileName);
    if (!file.open(QFile::ReadOnly))
        throw Exception("Unable to download the tax tax update file.");
    return QString::fromUtf8(file.readAll());
}

// The first line ends with it: "... 2027-01".
QString VersionOf(const QString &script)
{
    return script.section(u'\n', 0, 0).trimmed().right(7);
}

// True when this program is new enough for the tables; the answer is the script.
QString FetchScript(const QString &folder, bool earlyRelease)
{
    const QString remote = QString("build-%1/taxes-classic/").arg(BUILD_VERSION_MAJOR),
                  info = folder + "ctaxupdate.ini", script = QString("ctaxupdate-%1.sql").arg(BUILD_VERSION_MAJOR);
    const auto fetch = [&](const QString &file, const char *failure) {
        try {
            FetchFromUpdateServer(remote + file, folder + file, *db1, earlyRelease);
        } catch (const Exception &error) {
            throw Exception(QLatin1String(failure) + "\n\n" + error.Message());
        }
    };
    fetch("ctaxupdate.ini", "Unable to find the tax update information file.");
    if (TIniFile(info).ReadString(gKorvelBuild.left(2), "minversion", "99-99") > gKorvelBuild)
        throw Exception("Your Korvel software version requires updating before any tax update can be made. ");
    fetch(script, "Unable to download the tax tax update file.");
    return ReadScript(folder + script);
}

// No payroll is calculated meanwhile, and either all tables are new or none.
void Apply(const QString &script)
{
    const WaitCursor wait;
    if (db1->ExecuteCommand("EXECUTE LOCK_ACQUIRE 'PR_BUILD', 'ALL'") != u"1") {
        ShowText("Payroll cycle in progress at this time.  Please try again later.", mtWarning);
        return;
    }
    const auto unlock =
        qScopeGuard([] { Guarded([] { db1->ExecuteCommand("EXECUTE LOCK_RELEASE 'PR_BUILD', 'ALL'"); }); });
    try {
        Transaction transaction(*db1);
        db1->ExecuteScript(script);
        transaction.Commit();
    } catch (const ESQLError &) {
        ShowText("Payroll Tax Update failed. \nContact Vask-US support for help with a manual script run.", mtWarning);
        return;
    }
    ShowText("Payroll Tax Update processing complete. \n\nScript version was: \t\t" + VersionOf(script) +
                 "\nApplied version is: \t\t" + AppliedVersion(),
             mtInformation);
}
} // namespace

void UpdatePayrollTaxes(bool earlyRelease)
{
    const QTemporaryDir folder;
    try {
        const QString script = FetchScript(folder.path() + u'/', earlyRelease), version = VersionOf(script);
        if (version.compare(AppliedVersion(), Qt::CaseInsensitive) == 0)
            ShowText("There are no payroll tax updates available at this time.", mtInformation);
        else if (Confirmed("Payroll Tax Update version " + version + " is available.\n\nWould you like to apply?"))
            Apply(script);
    } catch (const Exception &error) {
        if (!error.Silent())
            ShowText(error.Message() +
                         "\n\nIf this problem persists, consider firewall changes or contact the support.",
                     mtWarning);
    }
}

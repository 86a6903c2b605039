#include "controls/services/ProblemReport.h"

#include "controls/captions/CustomLabels.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Logs.h"
#include "foundation/services/Paths.h"
#include "foundation/user/CommandLine.h"
#include "foundation/user/HereIAm.h"
#include "foundation/user/User.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Form.h"
#include "platform/system/Processes.h"
#include "platform/system/SysInfo.h"
#include "platform/system/SysInfoFiles.h"

#include <QApplication>
#include <QDateTime>
#include <QDir>
#include <QRegularExpression>
#include <curl/curl.h>
#include <openssl/crypto.h>

namespace
{
const QString Masked = QStringLiteral("********");

// The report grows line by line; a part that fails says so and the report goes on.
class Report
{
public:
    QStringList Lines;

    void Section(const QString &title)
    {
        if (!Lines.isEmpty())
            Lines << QString();
        Lines << RepeatChar(u'-', 24) + u' ' + title + u' ' + RepeatChar(u'-', 27) << QString();
    }
    void Fact(const char *name, const QString &value) { Lines << QString::fromLatin1(name).leftJustified(33) + value; }
};

template <class F> auto Ask(F question, decltype(question()) onFailure)
{
    try {
        const QuietErrors quiet(*db1);
        return db1->Active() ? question() : onFailure;
    } catch (const Exception &) {
        return onFailure;
    }
}

QString Value(const QString &statement)
{
    return Ask([&] { return db1->ExecuteCommand(statement); }, QStringLiteral("Error"));
}

QList<QStringList> Rows(const QString &statement)
{
    return Ask([&] { return db1->GetRows(statement); }, QList<QStringList>{{QStringLiteral("Error")}});
}

void AddBasics(Report &report)
{
    report.Section(QStringLiteral("Basic Information"));
    report.Fact("Executable Name:", QCoreApplication::applicationFilePath());
    report.Fact("Database Version:", User.DataBaseVersion);
    report.Fact("Executable Version:", gKorvelBuild);
    report.Fact("Server Command Line:", MaskOptions(Ask([] { return db1->ConfigSysReadString(Setting::CommandLine); },
                                                        QStringLiteral("Error"))));
    report.Fact("Data Source:", User.DataSourceName);
    report.Fact("Server Name:", User.ServerName);
    report.Fact("Database Name:", User.DatabaseName);
    report.Fact("Description:", User.DSN_Description);
    report.Fact("Company Name:", Value(Sql("SELECT CompanyName1 FROM CFG_BranchProfile CFG, PR_TAX_GROUP PR "
                                           "WHERE CFG.Branch_ID = ? AND CFG.PRTaxGroupKey = PR.PRTaxGroupKey",
                                           User.branch_id)));
    report.Fact("User:", User.ID);
    report.Fact("Branch:", User.branch_id);
    const QStringList branch = Rows(Sql("SELECT Branch_Name, Address1, Address2, City, StateCode, PostalCode, Phone, "
                                        "Facsimile FROM CFG_BranchProfile WHERE Branch_ID = ?",
                                        User.branch_id))
                                   .value(0);
    const char *const names[] = {"Branch Name:",  "Branch Address1:", "Branch Address2:", "Branch City:",
                                 "Branch State:", "Branch Postal:",   "Branch Phone:",    "Branch Fax:"};
    for (int i = 0; i < int(std::size(names)); ++i)
        report.Fact(names[i], branch.value(i));
    report.Fact("User Configuration Path:", GetReadWritePathUser());
    report.Fact("Database Information Path:", db1->ReadWritePathConfigUserDSN());
    constexpr int driverName = 6, driverVersion = 7, odbcVersion = 10, serverVersion = 18; // ODBC's numbers
    const auto odbc = [](int fact) { return Ask([&] { return db1->GetInfoString(fact); }, QStringLiteral("Error")); };
    report.Fact("SQL Server Version:", odbc(serverVersion));
    report.Fact("ODBC Version:", odbc(odbcVersion));
    report.Fact("SQL Server ODBC Driver Version:", odbc(driverVersion) + QStringLiteral(" of ") + odbc(driverName));
}

// What the user has been working with.
void AddScreens(Report &report)
{
    report.Section(QStringLiteral("G_WQ Windows"));
    int number = 0;
    for (TForm *form : OpenForms()) {
        if (!FindHereIAm(form))
            continue;
        const char *const state = form->WindowState() == TWindowState::Minimized   ? "wsMinimized"
                                  : form->WindowState() == TWindowState::Maximized ? "wsMaximized"
                                                                                   : "wsNormal";
        report.Lines << QStringLiteral("G_WQ Window: %1 - %2 - \"%3\", Visible: %4, Enabled: %5, State: %6")
                            .arg(JexIntToStr(++number), Name(form), form->Caption(), TrueFalseString(form->Showing()),
                                 TrueFalseString(form->isEnabled()), state);
    }
}

void AddWindows(Report &report)
{
    report.Section(QStringLiteral("Other Windows"));
    for (const TForm *form : OpenForms())
        report.Lines << QStringLiteral("Korvel Window: %1 - %2").arg(Name(form), form->Caption());
}

void AddMachine(Report &report)
{
    report.Section(QStringLiteral("System Processes"));
    const QStringList processes = RunningProcesses();
    report.Lines << (processes.isEmpty() ? QStringList(QStringLiteral("Process List Failure")) : processes);

    const TSysInfo &machine = G_SYSINFO();
    const TSysInfoMemory memory(siMemoryUnitsBytes); // as it is now
    const auto kilobytes = [](qint64 bytes) { return QString::number(bytes / 1024); };
    report.Section(QStringLiteral("System Information"));
    report.Fact("Architecture:", machine.m_CPU.m_sProcessorName);
    report.Fact("Available Physical Memory:", kilobytes(memory.m_iPhysicalAvailable));
    report.Fact("Available Swap Memory:", kilobytes(memory.m_iSwapAvailable));
    report.Fact("Computer Name:", machine.m_Workstation.m_sComputerName);
    report.Fact("Network User Name:", machine.m_Workstation.m_sUsername);
    report.Fact("Number of Processors:", JexIntToStr(machine.m_CPU.m_iNumberOfProcessors));
    report.Fact("Platform:", machine.m_OS.m_sVersionName);
    report.Fact("Platform Version:", machine.m_OS.m_sVersionNumber + u' ' + machine.m_OS.m_sVersionCSD);
    report.Fact("Processor Type:", machine.m_CPU.m_sProcessorTypeName);
    report.Fact("Screen:", QStringLiteral("%1 x %2, %3 bits per pixel")
                               .arg(machine.m_Display.m_iWidth)
                               .arg(machine.m_Display.m_iHeight)
                               .arg(machine.m_Display.m_iColorDepth));
    report.Fact("Session:", machine.m_ThinClient.FWinStationName);
    report.Fact("Temp Directory:", TSysInfoFiles::PathTemporary());
    report.Fact("Total Physical Memory:", kilobytes(memory.m_iPhysicalTotal));
    report.Fact("Total Swap Memory:", kilobytes(memory.m_iSwapTotal));

    report.Section(QStringLiteral("Windows in System"));
    for (const TWindowObject &window : machine.Windowlist1.WindowLst)
        report.Lines << QStringLiteral("Window: %1Visible: %2 Iconic: %3")
                            .arg(window.WinCaption.leftJustified(60), TrueFalseString(window.IsVisible),
                                 TrueFalseString(window.IsIconic));
}

void AddInstallation(Report &report)
{
    report.Section(QStringLiteral("System Files"));
    report.Fact("Qt:", QString::fromLatin1(qVersion()));
    report.Fact("libcurl:", QString::fromLatin1(curl_version()));
    report.Fact("OpenSSL:", QString::fromLatin1(OpenSSL_version(OPENSSL_VERSION)));

    report.Section(QStringLiteral("Drive Information"));
    for (const TSysInfoDisk &disk : TSysInfoDisk::All())
        report.Lines << QStringLiteral("%1 = %2, %3 of %4 MB free%5")
                            .arg(disk.m_sDrive, disk.m_sType)
                            .arg(disk.m_iAvailable)
                            .arg(disk.m_iTotal)
                            .arg(disk.m_bReadOnly ? QStringLiteral(", read-only") : QString());
}

void AddFolders(Report &report)
{
    report.Section(QStringLiteral("Directory Information"));
    for (const QString &folder :
         {GetReadOnlyPathApplication(), GetReadWritePathUser(), db1->ReadWritePathConfigUserDSN()}) {
        report.Lines << QStringLiteral("Directory of: ") + folder;
        for (const QFileInfo &entry : QDir(folder).entryInfoList(QDir::AllEntries | QDir::NoDotAndDotDot, QDir::Name)) {
            const QDateTime changed = entry.lastModified();
            report.Lines << QStringLiteral("%1 Date/Time = %2, Size = %3, Attributes = %4%5")
                                .arg(entry.fileName(), DateTimeText({changed.date(), changed.time()}))
                                .arg(entry.size())
                                .arg(entry.isWritable() ? QString() : QStringLiteral("R"),
                                     entry.isDir() ? QStringLiteral("D") : QString());
        }
        report.Lines << RepeatChar(u'-', 51);
    }
}

void AddServer(Report &report)
{
    report.Section(QStringLiteral("SQL Server Information"));
    for (const char *name :
         {"@@CONNECTIONS", "@@CPU_BUSY",      "@@CURSOR_ROWS",     "@@DATEFIRST",     "@@DBTS",
          "@@ERROR",       "@@FETCH_STATUS",  "@@IDENTITY",        "@@IDLE",          "@@IO_BUSY",
          "@@LANGID",      "@@LANGUAGE",      "@@MAX_CONNECTIONS", "@@MAX_PRECISION", "@@MICROSOFTVERSION",
          "@@NESTLEVEL",   "@@PACK_RECEIVED", "@@PACK_SENT",       "@@PACKET_ERRORS", "@@PROCID",
          "@@REMSERVER",   "@@ROWCOUNT",      "@@SERVERNAME",      "@@SERVICENAME",   "@@SPID",
          "@@TEXTSIZE",    "@@TIMETICKS",     "@@TOTAL_ERRORS",    "@@TOTAL_READ",    "@@TOTAL_WRITE",
          "@@TRANCOUNT",   "@@VERSION"})
        report.Lines << QString::fromLatin1(name).leftJustified(18) + QStringLiteral(" = ") +
                            Value(QStringLiteral("SELECT ") + QLatin1String(name));
    report.Lines << QStringLiteral("sp_configure:");
    for (const QStringList &row : Rows(QStringLiteral("EXECUTE sp_configure")))
        report.Lines << row.join(u' ');
}

void AddOptions(Report &report)
{
    report.Section(QStringLiteral("Parameter Information"));
    report.Lines << QStringLiteral("Korvel Information:")
                 << QStringLiteral("CLOptions.ParamCount: ") + JexIntToStr(CLOptions.paramcount)
                 << QStringLiteral("CLOptions.DeveloperMode: ") + TrueFalseString(CLOptions.DeveloperMode)
                 << QStringLiteral("CLOptions.UserName: ") + CLOptions.username
                 << QStringLiteral("CLOptions.Password: ") + (CLOptions.password.isEmpty() ? QString() : Masked)
                 << QStringLiteral("CLOptions.DSN: ") + CLOptions.dsn
                 << QStringLiteral("CLOptions.Reload: ") + TrueFalseString(CLOptions.Reload);
}

void AddConfiguration(Report &report)
{
    static const QRegularExpression secret(QStringLiteral("password|secret|token|pin|apikey"),
                                           QRegularExpression::CaseInsensitiveOption);
    report.Section(QStringLiteral("Configuration Keys"));
    for (const QStringList &row :
         Rows(QStringLiteral("SELECT ConfigKey, ValueString FROM JEXSysConfig ORDER BY ConfigKey"))) {
        const QString value = row.value(1);
        report.Lines << QStringLiteral("ConfigKey: ") + row.value(0) + QStringLiteral(" = ") +
                            (row.value(0).contains(secret) && !value.isEmpty() ? Masked : MaskOptions(value));
    }
}

} // namespace

QStringList ProblemReportText(const QStringList &exceptionLines, const QStringList &userDescription,
                              const std::function<void(const QString &status)> &progress)
{
    constexpr int lastLines = 200;
    const QStringList log = InternalLog(); // before the report's own questions enter it
    Report report;
    if (!exceptionLines.isEmpty()) {
        report.Section(QStringLiteral("Exception Information"));
        report.Lines << exceptionLines;
    }
    if (!userDescription.isEmpty()) {
        report.Section(QStringLiteral("User Error Description"));
        report.Lines << userDescription;
    }
    progress(QStringLiteral("Collecting System Information"));
    AddBasics(report);
    AddScreens(report);
    progress(QStringLiteral("Collecting System Log"));
    report.Section(QStringLiteral("Last %1 Lines of System Log ").arg(lastLines));
    report.Lines << log.mid(std::max<qsizetype>(0, log.size() - lastLines - exceptionLines.size()));
    AddMachine(report);
    report.Section(QStringLiteral("System SQL Log"));
    report.Lines << log;
    AddInstallation(report);
    AddFolders(report);
    progress(QStringLiteral("Collecting SQL Server Information"));
    AddServer(report);
    AddOptions(report);
    progress(QStringLiteral("Collecting Screen Information"));
    AddWindows(report);
    AddConfiguration(report);
    report.Section(QStringLiteral("Active Screen Labels"));
    for (const TCustomLabel *label : LabelList.Labels())
        report.Lines << label->ScreenName + u'.' + label->FieldName + QStringLiteral(",\"") + label->Caption + u'"';
    report.Lines << QString() << RepeatChar(u'-', 51);
    return report.Lines;
}

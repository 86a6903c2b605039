#include "foundation/FileRoutines.h"

#include "foundation/Database.h"
#include "foundation/Hooks.h"
#include "foundation/Logs.h"
#include "foundation/Paths.h"
#include "foundation/SqlText.h"

#include <QDir>
#include <QDirIterator>
#include <QFileInfo>
#include <QStorageInfo>

QString CustomLabelINIFileName()
{
    return db1->ReadWritePathConfigUserDSN() + QStringLiteral("SYNCINFO.INI");
}

QString EmptyPathOrPath(const QString &path)
{
    return path.compare(u"NONE", Qt::CaseInsensitive) == 0 ? QString() : path;
}

QString LookForFile(const QString &folder, const QString &fileName, const SearchProgress &progress)
{
    // Hidden folders are left out, links are not followed: no folder is searched twice.
    QDirIterator entries(folder, QDir::Files | QDir::Dirs | QDir::NoDotAndDotDot, QDirIterator::Subdirectories);
    while (entries.hasNext()) {
        entries.next();
        const QFileInfo entry = entries.fileInfo();
        if (entry.isDir()) {
            if (progress)
                progress(entry.filePath());
            ProcessMessages();
        } else if (entry.fileName().compare(fileName, Qt::CaseInsensitive) == 0) {
            return entry.path() + u'/';
        }
    }
    return {};
}

QString SearchAllDrivesForFile(const QString &fileName, const QString &hintPath, const SearchProgress &progress)
{
    if (!hintPath.isEmpty() && QDir(hintPath).exists())
        if (const QString found = LookForFile(hintPath, fileName, progress); !found.isEmpty())
            return found;
    for (const QStorageInfo &drive : QStorageInfo::mountedVolumes())
        if (drive.isValid() && drive.isReady() && drive.device().startsWith("/dev/"))
            if (const QString found = LookForFile(drive.rootPath(), fileName, progress); !found.isEmpty())
                return found;
    return {};
}

std::optional<QByteArray> ReadSavedDocument(const QString &fileName)
{
    for (int attempt = 0; attempt < 12; ++attempt) {
        if (attempt > 0)
            ProcessMessagesFor(200);
        QFile file(fileName);
        if (file.open(QIODevice::ReadOnly))
            return file.readAll();
    }
    ShowText(
        QStringLiteral("Error in trying to save the resume after editing.\r\n\r\nPlease try the edits again and wait "
                       "for your machine\r\nto catch up (the cursor should not be an hourglass)\r\nbefore saving the "
                       "file after editing, and before\r\nexiting Word."),
        mtError);
    return {};
}

QString ReadCustomProofingReportTemplates(const QString &key, const QString &standardReport)
{
    const QString value = db1->OKExecuteCommand(Sql("SELECT ValueString FROM JexSYSConfig WHERE ConfigKey = ?", key));
    if (value.isEmpty())
        return {};
    const QString wanted = QFileInfo(QString(value).replace(u'\\', u'/')).completeBaseName() + QStringLiteral(".RPT");
    const QStringList found = QDir(GetReadOnlyPathApplication()).entryList({wanted}, QDir::Files); // in any letter case
    if (found.isEmpty()) {
        ShowText(
            QStringLiteral("File name %1 can't be found. The report name in config key %2 is not valid. The standard "
                           "proofing report template will be used.")
                .arg(wanted, key),
            mtError);
        return {};
    }
    if (wanted.compare(standardReport, Qt::CaseInsensitive) == 0) {
        ShowText(
            QStringLiteral("The report template name in config key %1 can't be the same name as the Korvel provided "
                           "proofing report. Please choose a different name. The standard proofing report template "
                           "will be used.")
                .arg(key),
            mtError);
        return {};
    }
    const QString copy = db1->ReadWritePathConfigUserDSN() + wanted;
    QFile::setPermissions(copy, QFile::ReadOwner | QFile::WriteOwner);
    QFile::remove(copy);
    if (!QFile::copy(GetReadOnlyPathApplication() + found.first(), copy))
        ShowText(QStringLiteral("The report template %1 cannot be copied to %2.").arg(wanted, copy), mtError);
    return wanted;
}

namespace
{
void StartJob(const QString &job, const QString &trigger)
{
    try {
        const QuietErrors quiet(*db1);
        if (db1->ConfigSysReadString(QStringLiteral("Korvel\\FullTextSearch\\RebuildIndexes")) == trigger)
            db1->ExecuteCommand(Sql("EXECUTE ?", SqlName(job)));
    } catch (const std::exception &) {
        // The search is only less fresh: the user's work goes on, and the developers are told.
        const QString failure = job + QStringLiteral(" Failure");
        LogCmd(failure);
        if (Hooks::ReportProblem)
            Hooks::ReportProblem(failure);
    }
}
} // namespace

void HistoryStartJob(const QString &trigger)
{
    StartJob(QStringLiteral("HISTORY_START_JOB"), trigger);
}

void ResumeStartJob(const QString &trigger)
{
    StartJob(QStringLiteral("RESUME_START_JOB"), trigger);
}

void BiographyStartJob(const QString &trigger)
{
    StartJob(QStringLiteral("BIOGRAPHY_START_JOB"), trigger);
}

bool CheckBranchSecurity(const QString &context, const QString &id)
{
    static constexpr struct {
        const char *Context, *Question;
    } branches[] = {
        {"EM", " SELECT branch_id FROM EmployeeMaster WHERE EMPLOYEE_ID = ?"},
        {"CBP", " SELECT ProfitCenterKey FROM CustomerBillingProfile WHERE BillingProfileKey = ?"},
        {"DV", " SELECT branch_id FROM DivisionMaster WHERE DIVISION_ID = ?"},
        {"CT",
         " SELECT D.branch_id FROM ContactMaster C INNER JOIN DivisionMaster D ON D.Division_ID = C.Division_ID WHERE "
         "C.CONTACT_ID = ?"},
        {"OM", " SELECT branch_id FROM OrderMaster WHERE ORDER_ID = ?"},
        {"OA", " SELECT O.branch_id FROM OrderAssignment A INNER JOIN OrderMaster O ON O.ORDER_ID = A.ORDER_ID WHERE "
               "A.ASSIGNMENT_ID = ?"},
    };
    if (!db1->UsingBranchSecurity())
        return true;
    for (const auto &known : branches) {
        if (context.compare(QLatin1StringView(known.Context), Qt::CaseInsensitive) != 0)
            continue;
        const QString branch = db1->OKExecuteCommand(Sql(known.Question, id));
        if (branch.isEmpty() ||
            !db1->OKExecuteCommand(
                    Sql(" SELECT BranchKey FROM SecurityFilterUserBranches  WHERE BranchKey = ?", branch))
                 .isEmpty())
            return true;
        ShowText(QStringLiteral("You are not allowed to see this screen due to branch security settings"), mtError);
        return false;
    }
    return true;
}

void CreateWrenlowRegistrationCode(bool employee, const QString &id)
{
    const SqlName table(employee ? QStringLiteral("EmployeeMaster") : QStringLiteral("ContactMaster"));
    const SqlName key(employee ? QStringLiteral("EMPLOYEE_ID") : QStringLiteral("CONTACT_ID"));
    db1->ExecuteCommand(
        Sql("UPDATE ? SET WebRegistrationCode = ? + RIGHT(RTRIM(?), 4) + LEFT(CONVERT(VARCHAR(10), "
            "CreateDatetime, 101), 2) + '-' + LEFT(?, 4) + LEFT(CONVERT(VARCHAR(10), CreateDatetime, 103), "
            "2) + '-' + RIGHT(CONVERT(VARCHAR(10), CreateDatetime, 110), 4) WHERE ? = ?",
            table, employee ? "E" : "C", key, key, key, id));
}

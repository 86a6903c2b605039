#include "controls/services/ProblemReport.h"

#include "controls/services/LogStatus.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Logs.h"
#include "foundation/user/CommandLine.h"
#include "foundation/user/User.h"
#include "platform/net/Mail.h"
#include "platform/system/SaveFile.h"

#include <QFile>
#include <QFileInfo>
#include <QGuiApplication>
#include <QPixmap>
#include <QScreen>

namespace
{
// While a report is made, the connection may be waiting for the very statement that failed.
class FreeConnection
{
public:
    FreeConnection() : FBefore(db1->FNoHandleBlocking) { db1->FNoHandleBlocking = true; }
    ~FreeConnection() { db1->FNoHandleBlocking = FBefore; }
    FreeConnection(const FreeConnection &) = delete;
    FreeConnection &operator=(const FreeConnection &) = delete;

private:
    bool FBefore;
};

void SavePictureOfScreen(const QString &fileName)
{
    ProcessMessages();
    QScreen *screen = QGuiApplication::primaryScreen();
    const QPixmap picture = screen ? screen->grabWindow(0) : QPixmap();
    if (picture.isNull() || !picture.save(fileName, "JPG"))
        QFile::remove(fileName); // rather none than that of an older report
}

// The log that was sent is kept as a copy, and a new one begins.
void RestartCommandLog()
{
    const QString copy = QFileInfo(CLOptions.LogFileName).path() + QStringLiteral("/Korvel SQL Log.bak");
    QFile::remove(copy);
    for (int attempt = 0; attempt < 11 && !QFile::rename(CLOptions.LogFileName, copy); ++attempt)
        ProcessMessagesFor(100);
    StartCommandLog(CLOptions.LogFileName);
}

// The connection itself may be what has failed.
QString FromDatabase(const std::function<QString()> &question)
{
    try {
        const QuietErrors quiet(*db1);
        return db1->Active() ? question() : QString();
    } catch (const Exception &) {
        return {};
    }
}

TMail ReportMail(const QString &title, const QString &folder, bool withCommandLog)
{
    const QString branch = FromDatabase([] {
        return db1->ExecuteCommand(
            Sql("SELECT Branch_Name FROM CFG_BranchProfile WHERE Branch_ID = ?", User.branch_id));
    });
    const QString support = FromDatabase([] { return db1->ConfigSysReadString(Setting::SupportEmailAddress); });
    TMail mail;
    mail.Subject = QStringLiteral("Report Title: %1 (%2)").arg(title, branch);
    mail.To = {CLOptions.MailErrorsTo.isEmpty() ? support : CLOptions.MailErrorsTo};
    mail.Attachments = {folder + QStringLiteral("LASTSPR.LOG")};
    if (QFile::exists(folder + QStringLiteral("LASTSPR.JPG")))
        mail.Attachments.prepend(folder + QStringLiteral("LASTSPR.JPG"));
    if (withCommandLog)
        mail.Attachments.append(CLOptions.LogFileName);
    return mail;
}

QString Printable(QString text)
{
    for (QChar &c : text)
        if (c < u' ' || c > u'~')
            c = u' ';
    return text;
}

} // namespace

void BugReport(const QString &message, int sendMethod, const QStringList &exceptionLines,
               const QStringList &userDescription)
{
    const FreeConnection connection;
    const QString folder = db1->ReadWritePathConfigUserDSN();
    SavePictureOfScreen(folder + QStringLiteral("LASTSPR.JPG"));

    auto status = MakeDialog<Tfrmlogstatus>();
    const QStringList report = ProblemReportText(exceptionLines, userDescription,
                                                 [&](const QString &collecting) { status->SetStatus(collecting); });
    status->SetStatus(QStringLiteral("Writing Information"));
    SaveFile(folder + QStringLiteral("LASTSPR.LOG"),
             (report.join(QLatin1String("\r\n")) + QLatin1String("\r\n")).toUtf8());

    for (const QString &name :
         {QStringLiteral("LASTSPR.LOG"), QStringLiteral("LASTSPR.JPG")}) // they show people's data
        QFile::setPermissions(folder + name, QFile::ReadOwner | QFile::WriteOwner);

    const bool withCommandLog = sendMethod == smSend && CLOptions.SENDLOG && !CLOptions.LogFileName.isEmpty();
    const QString written = QStringLiteral("The information was saved in\n\n") + folder + QStringLiteral("LASTSPR.LOG");
    const QString toAdd = QStringLiteral("\n\n") + written;
    if (sendMethod <= smSend && User.MSOutlookAccessOK) {
        const TMail mail = ReportMail(Printable(message), folder, withCommandLog);
        if (sendMethod == smSend) {
            status->SetStatus(QStringLiteral("Sending System Information to Korvel"));
            SendMail(mail);
        } else {
            try {
                DisplayMail(mail, toAdd);
            } catch (const EMail &failure) {
                throw EMail(failure.Message() + toAdd);
            }
        }
    } else if (sendMethod == smShow) {
        status->Hide();
        ShowText(written, mtInformation);
    }
    if (withCommandLog)
        RestartCommandLog();
    LogCmd(QStringLiteral("After Access Violation"));
}

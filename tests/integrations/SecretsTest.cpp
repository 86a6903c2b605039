#include "controls/services/ProblemReport.h"
#include "desktop/Hooks.h"
#include "desktop/workstation/Workstation.h"
#include "employees/Hooks.h"
#include "foundation/services/JobBoard.h"
#include "foundation/services/Logs.h"
#include "foundation/services/Onboarding.h"
#include "foundation/services/OutgoingMail.h"
#include "foundation/services/Paths.h"
#include "matching/matching.h"
#include "platform/forms/Handler.h"
#include "platform/net/Mail.h"
#include "support/AgencyTest.h"
#include "support/LoopbackServer.h"

#include <QDirIterator>
#include <QTemporaryDir>
#include <QThreadPool>

// One known secret goes through every service, which works, refuses or is dead. It may stand in no log, report, message
// or file afterwards.
class Secrets : public AgencyTest
{
protected:
    static constexpr char Secret[] = "Kn0wn-S3cret";

    void UseAll()
    {
        const auto attempt = [](const std::function<void()> &work) {
            Guarded(work); // as the program does: what is shown is looked at below
            QThreadPool::globalInstance()->waitForDone();
            Serve();
        };
        attempt([] { OpenScreen(TLoader::SendSupervisorEmails); });
        attempt([] { OpenScreen(TLoader::ZozuDudid_SendEmployee, {.Key = "00000004"}); });
        attempt([] { SyncUserToDataFrenzy("RUTH", GetAdminSoap(), 42); });
        attempt([] { DesktopHooks::SynchronizeOutlook(true); });
        attempt([] { EmployeeHooks::BackgroundStatus("00000004", [](const QString &) {}); });
        attempt([] { SendMail({.To = {"ann@lee.example"}, .Subject = "Hello", .Body = "You"}); });
        WhenModal([](TForm &login) {
            Type(&login, "pdedUserID", "ruth");
            Type(&login, "pdedPassword", Secret);
            Click(&login, "pdckSave");
            Type(&login, "pdedWebsite", "calls.example");
            Click(&login, "btnOK");
            if (login.Showing())
                Click(&login, "btnCancel");
        });
        WorkStation.CallEmAllWebsite.clear();
        attempt([] { MatchingHooks::CallService({.Service = "C05", .Match = "00000001", .ExportID = "1"}); });
    }
};

TEST_F(Secrets, StandInNoLogReportMessageOrFile)
{
    const QTemporaryDir logs;
    StartCommandLog(logs.filePath("commands.log"));
    StartTransactionLog(logs.filePath("transactions.log"));
    AtEnd([] {
        StartCommandLog({});
        StartTransactionLog({});
    });
    Replace(SERVER_ADMIN_LOGGING, "TEST");
    Replace(WorkStation, {});

    int status = 200, asked = 0;
    LoopbackServer server([&](const QByteArray &request) {
        asked += request.contains(Secret) || request.contains(QByteArray(Secret).toBase64().left(10)) ||
                 request.contains("Authorization: Basic");
        return LoopbackServer::Answer{"<x>nonsense", status};
    });
    const QString address = server.Address();
    for (const auto &[key, value] : {std::pair("Wrenlow\\UtilityURL", address.toUtf8()),
                                     {"Wrenlow\\UtilityPassword", Secret},
                                     {"Wrenlow\\site_id", ""},
                                     {"Korvel\\System\\Halvern\\APIURL", address.toUtf8()},
                                     {"Korvel\\System\\Halvern\\APIUsername", "agency"},
                                     {"Korvel\\System\\Halvern\\APIPassword", Secret},
                                     {"Korvel\\System\\Halvern\\HalvernAPIKey", Secret},
                                     {"Korvel\\JobPosting\\DataFrenzy\\ServiceAddress", address.toUtf8()},
                                     {"Korvel\\JobPosting\\DataFrenzy\\ServiceNamespace", "urn:board/"},
                                     {"Korvel\\JobPosting\\DataFrenzy\\ServiceUsername", "agency"},
                                     {"Korvel\\JobPosting\\DataFrenzy\\ServicePassword", Secret},
                                     {"Korvel\\JobPosting\\DataFrenzy\\DefaultContactPassword", Secret},
                                     {"Employee\\BackgroundCheck\\IntegrationURL", address.toUtf8()},
                                     {"Employee\\BackgroundCheck\\SiteLoginType", "SINGLE"},
                                     {"Employee\\BackgroundCheck\\AuthKey", Secret},
                                     {"Korvel\\System\\MailServer\\Address", "smtps://127.0.0.1:9"},
                                     {"Korvel\\System\\MailServer\\UserName", "agency"},
                                     {"Korvel\\System\\MailServer\\Password", Secret}})
        Configure(key, QString::fromUtf8(value));
    GetZozuDudidSystemInfo();
    ReadMailServer();
    AtEnd([] { MailServer = {}; });
    db1->ExecuteCommand("UPDATE CFG_UserProfile SET DataFrenzy_Password = '' UPDATE EmployeeMaster "
                        "SET InternetSMTPEmail = 'a@b.example' WHERE Employee_ID = '00000004'");
    WorkStation.CalendarAddress = address + "/ruth/";
    WorkStation.MailLogin = "ruth";
    WorkStation.MailPassword = Secret;

    for (const int each : {200, 500, 0}) {
        status = each;
        UseAll();
    }
    EXPECT_GE(asked, 15) << "the services were not used";

    QString all = InternalLog().join('\n') + ProblemReportText({"It failed"}, {"Why?"}, [](auto) {}).join('\n') +
                  TakeMessages() + db1->GetNColumnsToList("SELECT SQLCOMMAND FROM HISTORY_SYSTEM_SM").join('\n') +
                  db1->GetNColumnsToList("SELECT ConfigKey + ValueString FROM JexSysConfig").join('\n');
    EXPECT_TRUE(all.contains("UPDATE JexSysConfig")) << "nothing was logged";
    for (const QString &folder : {logs.path(), GetReadWritePathUser(), db1->ReadWritePathConfigUserDSN()})
        for (QDirIterator files(folder, QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
            QFile file(files.next());
            if (file.open(QFile::ReadOnly))
                all += '\n' + file.fileName() + '\n' + QString::fromUtf8(file.readAll());
        }
    const qsizetype found = all.indexOf(Secret);
    EXPECT_LT(found, 0) << all.mid(std::max<qsizetype>(0, found - 300), 400).toStdString();
}

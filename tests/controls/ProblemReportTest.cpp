#include "controls/services/ProblemReport.h"

#include "foundation/database/SqlText.h"
#include "foundation/services/Logs.h"
#include "foundation/user/User.h"
#include "platform/net/Mail.h"
#include "platform/system/SysInfoFiles.h"
#include "support/AgencyTest.h"

#include <QFile>

class ProblemReportTest : public AgencyTest
{
protected:
    ProblemReportTest()
    {
        TSysInfoFiles::SetForcedPath(FFolder.path());
        Replace(MailHook, [this](const TMail &mail, bool displayed) {
            mails.append(mail);
            shown = displayed;
        });
    }
    ~ProblemReportTest() override { TSysInfoFiles::SetForcedPath({}); }
    static QByteArray Report()
    {
        QFile report(db1->ReadWritePathConfigUserDSN() + "LASTSPR.LOG");
        return report.open(QIODevice::ReadOnly) ? report.readAll() : "none";
    }

    QList<TMail> mails;
    bool shown = false;
};

TEST_F(ProblemReportTest, TellsNoSecrets)
{
    Configure("Korvel\\CommandLine", "--SAPWD=\"top secret\" -PASSWORD=hidden -Reload");
    Configure("Korvel\\System\\Halvern\\APIPassword", "hidden too");
    Configure("Korvel\\System\\SupportEmailAddress", "support@example.com");
    User.branch_id = db1->ExecuteCommand("SELECT MIN(Branch_ID) FROM CFG_BranchProfile");
    User.MSOutlookAccessOK = true;
    LogCmd("the last command");
    BugReport("Save\r\nfailed", smShow, {"EOops: access violation"}, {"I only clicked."});

    const QByteArray report = Report();
    for (const char *part :
         {"------------------------ Exception Information ---------------------------\r\n\r\nEOops", "I only clicked.",
          "the last command", "--SAPWD=******** -PASSWORD=******** -Reload", "APIPassword = ********",
          "SupportEmailAddress = support@example.com", "@@VERSION          = "})
        EXPECT_TRUE(report.contains(part)) << part;
    for (const char *secret : {"top secret", "hidden"})
        EXPECT_FALSE(report.contains(secret)) << secret;

    ASSERT_EQ(mails.size(), 1);
    EXPECT_TRUE(shown);
    EXPECT_EQ(mails[0].To, QStringList("support@example.com"));
    EXPECT_TRUE(mails[0].Subject.startsWith("Report Title: Save  failed (")) << mails[0].Subject.toStdString();
    EXPECT_TRUE(mails[0].Attachments.last().endsWith("/LASTSPR.LOG"));
    EXPECT_FALSE(db1->FNoHandleBlocking);
}

TEST_F(ProblemReportTest, IsWrittenWithoutAConnection)
{
    db1->SetActive(false);
    User.MSOutlookAccessOK = true;
    BugReport("Connection lost", smWriteOnly);
    EXPECT_TRUE(Report().contains("Company Name:                    Error"));
    EXPECT_TRUE(mails.isEmpty());
    BugReport("Connection lost", smSend);
    ASSERT_EQ(mails.size(), 1);
    EXPECT_FALSE(shown);
}

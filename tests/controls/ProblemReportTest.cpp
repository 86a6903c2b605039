#include "controls/ProblemReport.h"

#include "foundation/Database.h"
#include "foundation/Logs.h"
#include "foundation/User.h"
#include "platform/net/Mail.h"
#include "platform/system/SysInfoFiles.h"
#include "support/ScreenTest.h"

#include <QFile>
#include <QTemporaryDir>

class ProblemReportTest : public ScreenTest
{
protected:
    ProblemReportTest()
    {
        TSysInfoFiles::SetForcedPath(folder.path());
        MailHook = [this](const TMail &mail, bool displayed) {
            mails.append(mail);
            shown = displayed;
        };
    }
    ~ProblemReportTest() override
    {
        MailHook = nullptr;
        TSysInfoFiles::SetForcedPath({});
        User = {};
    }

    QTemporaryDir folder;
    DatabaseLayer layer;
    QList<TMail> mails;
    bool shown = false;
};

TEST_F(ProblemReportTest, CollectsAndSends)
{
    LogCmd("the last command");
    BugReport("Save\r\nfailed", smWriteOnly, {"EOops: access violation"}, {"I only clicked."});
    QFile report(db1->ReadWritePathConfigUserDSN() + "LASTSPR.LOG");
    ASSERT_TRUE(report.open(QIODevice::ReadOnly));
    const QByteArray text = report.readAll();
    for (const char *part :
         {"------------------------ Exception Information ---------------------------\r\n\r\nEOops", "I only clicked.",
          "the last command", "Company Name:                    Error", "@@VERSION"})
        EXPECT_TRUE(text.contains(part)) << part;
    EXPECT_TRUE(mails.isEmpty());

    BugReport("no right to send e-mail", smSend);
    EXPECT_TRUE(mails.isEmpty());
    User.MSOutlookAccessOK = true;
    BugReport("Save\r\nfailed", smShow);
    ASSERT_EQ(mails.size(), 1);
    EXPECT_TRUE(shown);
    EXPECT_EQ(mails[0].Subject, "Report Title: Save  failed ()");
    EXPECT_TRUE(mails[0].Attachments.last().endsWith("/LASTSPR.LOG"));
    EXPECT_FALSE(db1->FNoHandleBlocking);
}

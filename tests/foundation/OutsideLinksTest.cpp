#include "foundation/database/SqlText.h"
#include "foundation/services/JobBoard.h"
#include "foundation/services/Onboarding.h"
#include "foundation/services/OutgoingMail.h"
#include "foundation/user/User.h"
#include "platform/net/Mail.h"
#include "platform/system/OpenUrl.h"
#include "support/AgencyTest.h"
#include "support/LoopbackServer.h"

class OutsideLinksTest : public AgencyTest
{
protected:
    static void ConfigureBoard(const char *name, const QString &value)
    {
        Configure(QStringLiteral("Korvel\\JobPosting\\DataFrenzy\\") + QLatin1String(name), value);
    }
};

TEST_F(OutsideLinksTest, TellsTheJobBoardOfUsersAndTheirBranches)
{
    EXPECT_THROW(GetAdminSoap(), Exception) << "nothing is sent without settings";
    EXPECT_EQ(DataFrenzyCompanyCode(), 0);
    EXPECT_TRUE(TakeShown().contains("Please enter a valid company code"));

    QStringList requests;
    QString refusal;
    LoopbackServer server([&](const QByteArray &request) {
        requests.append(QString::fromUtf8(request.mid(request.indexOf("\r\n\r\n") + 4)));
        const QString operation = requests.last().contains("<Branch_") ? "Branch" : "Contact";
        return LoopbackServer::Answer{
            ("<e:Envelope xmlns:e=\"http://schemas.xmlsoap.org/soap/envelope/\"><e:Body><R><ErrorMessage>" +
             (operation == "Contact" ? refusal : QString()) + "</ErrorMessage></R></e:Body></e:Envelope>")
                .toUtf8(),
            200, "text/xml"};
    });
    ConfigureBoard("ServiceAddress", server.Address());
    ConfigureBoard("ServiceNamespace", "urn:board/");
    ConfigureBoard("ServiceUsername", "agency");
    ConfigureBoard("ServicePassword", "pass");
    ConfigureBoard("DefaultContactPassword", "first");
    ConfigureBoard("CompanyCode", "42");

    const QStringList user = db1->GetArrayString(
        "SELECT TOP 1 User_ID, Branch_ID FROM CFG_UserProfile WHERE Branch_ID <> '' ORDER BY User_ID");
    db1->ExecuteCommand("UPDATE CFG_UserProfile SET IsUserInDataFrenzy = 0, DataFrenzy_Password = ''");
    db1->ExecuteCommand("UPDATE CFG_BranchProfile SET IsBranchInDataFrenzy = 0");
    const QString known =
        Sql("SELECT IsUserInDataFrenzy, DataFrenzy_Password, IsBranchInDataFrenzy "
            "FROM CFG_UserProfile U, CFG_BranchProfile B WHERE U.Branch_ID = B.Branch_ID AND User_ID = ?",
            user[0]);

    refusal = "No such contact type";
    SyncUserToDataFrenzy(user[0], GetAdminSoap(), DataFrenzyCompanyCode());
    ASSERT_EQ(requests.size(), 2);
    EXPECT_TRUE(requests[0].contains("<Branch_Add") &&
                requests[0].contains("<BranchCode>" + user[1] + "</BranchCode>"));
    EXPECT_TRUE(requests[1].contains("<Contact_Add") && requests[1].contains("<CompanyID>42</CompanyID>") &&
                requests[1].contains("<ContactPassword>first</ContactPassword>"));
    EXPECT_EQ(TakeShown(), "Data Frenzy Error: No such contact type");
    EXPECT_EQ(db1->GetArrayString(known), QStringList({"0", "", "1"}));

    refusal.clear();
    SyncUserToDataFrenzy(user[0], GetAdminSoap(), 42);
    EXPECT_EQ(db1->GetArrayString(known), QStringList({"1", "(set)", "1"}));
    SyncUserToDataFrenzy(user[0], GetAdminSoap(), 42);
    ASSERT_EQ(requests.size(), 4);
    EXPECT_TRUE(requests[3].contains("<Contact_Update"));

    // The service wants its fields all, and in its own order.
    GetAdminSoap().Call("PremierSite_Add", {{"SiteUsername", "<ann>"}, {"CompanyID", "42"}});
    EXPECT_TRUE(requests[4].contains(
        "<Username>agency</Username><Password>pass</Password><CompanyID>42</CompanyID>"
        "<BranchCode></BranchCode><SiteID>0</SiteID><SiteUsername>&lt;ann&gt;</SiteUsername><SitePassword></SitePassword></PremierSite_Add>"))
        << requests[4].toStdString();
    EXPECT_EQ(GetAdminSoap().List("List_Countries"), "");
    EXPECT_FALSE(requests[5].contains("agency"));
    EXPECT_THROW(GetAdminSoap().Call("Branch_Add", {{"BranchKode", "X"}}), Exception);

    ConfigureBoard("CompanyName", "Lark Staffing");
    AddCompanyToDataFrenzy(GetAdminSoap());
    EXPECT_TRUE(requests.last().contains(
        "<CompanyName>Lark Staffing</CompanyName><CompanyPackageType>0</CompanyPackageType></Company_Add>"));
}

TEST_F(OutsideLinksTest, OpensTheBoardsPageForItsUser)
{
    QString opened;
    Replace(OpenUrlHook, [&](const QUrl &url) {
        opened = QString::fromLatin1(url.toEncoded());
        return true;
    });
    ConfigureBoard("Activate", "No");
    RefreshDataFrenzyProgress();
    EXPECT_EQ(TakeShown(), "Data Frenzy is not activated in this database");
    ConfigureBoard("Activate", "Yes");
    ConfigureBoard("AdminPageAddress", "https://board.example.com/Login.aspx?username=%UID%&password=%PWD%");
    User = {};
    User.ID = "ann";
    RefreshDataFrenzyProgress();
    EXPECT_EQ(TakeShown(), "User ann is not configured for web publishing");

    User.IsWebPublisher = true;
    User.branch_id = "MAIN";
    User.DataFrenzyPassword = "a&b c";
    RefreshDataFrenzyProgress();
    EXPECT_EQ(opened, "https://board.example.com/Login.aspx?username=ann_MAIN&password=a%26b%20c");
    ConfigureBoard("AdminPageAddress", "http://board.example.com/Login.aspx?password=%PWD%");
    EXPECT_THROW(RefreshDataFrenzyProgress(), Exception);
}

TEST_F(OutsideLinksTest, OffersTheOnboardingServiceWhenAllOfItIsSet)
{
    for (const char *key :
         {"APIUsername", "APIPassword", "HalvernURL", "HalvernPassword", "HalvernUsername", "APIURL", "HalvernAPIKey"})
        Configure(QStringLiteral("Korvel\\System\\Halvern\\") + key, "x");
    GetZozuDudidSystemInfo();
    EXPECT_FALSE(EnableZozuDudidMenu());
    Configure("Korvel\\System\\Halvern\\ZozuDudid\\ZozuDudidURL", "https://pages.example.com");
    GetZozuDudidSystemInfo();
    EXPECT_TRUE(EnableZozuDudidMenu());
    EXPECT_EQ(g_sZozuDudidURL, "https://pages.example.com");
}

TEST_F(OutsideLinksTest, SendsMailOnlyThroughAConfiguredServer)
{
    ReadMailServer();
    EXPECT_EQ(MailServer.Address, "");
    Configure("Korvel\\System\\MailServer\\Address", "smtps://mail.example.com");
    User.InternetSMTPEmail = "ann@example.com";
    ReadMailServer();
    EXPECT_EQ(MailServer.Address, "smtps://mail.example.com");
    EXPECT_EQ(MailServer.From, "ann@example.com");
    MailServer = {};
}

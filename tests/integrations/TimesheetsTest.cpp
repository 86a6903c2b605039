#include "desktop/Hooks.h"
#include "foundation/services/Onboarding.h"
#include "screens/register/ScreenRegister.h"
#include "support/AgencyTest.h"
#include "support/LoopbackServer.h"

#include <QThreadPool>
#include <mutex>

class Timesheets : public AgencyTest
{
protected:
    Timesheets()
    {
        Replace(g_sZozuDudideeWebURL, FServer.Address() + "/notify");
        Replace(g_sZozuDudidAPIKey, "k&y");
        Replace(g_sZozuDudidAPIUserName, "agency");
        Replace(g_sZozuDudidAPIPassword, "secret");
    }
    QStringList Asked()
    {
        const std::lock_guard lock(FMutex);
        return std::exchange(FAsked, {});
    }
    static void WaitFor(const std::function<bool()> &happened) // behind the scenes
    {
        for (int i = 0; i < 1000 && !happened(); ++i)
            ProcessMessagesFor(10);
    }

    std::atomic<int> FStatus = 200;
    std::mutex FMutex;
    QStringList FAsked;
    LoopbackServer FServer{[this](const QByteArray &request) {
        const std::lock_guard lock(FMutex);
        FAsked << QString::fromUtf8(request);
        return LoopbackServer::Answer{"<html>Whatever", FStatus};
    }};
};

TEST_F(Timesheets, AreToldOfARecordByHandWhenItIsComplete)
{
    const auto send = [this](const char *id) {
        OpenScreen(TLoader::ZozuDudid_SendEmployee, {.Key = id});
        WaitFor([this] { return !Messages().isEmpty(); });
    };
    db1->ExecuteCommand("UPDATE EmployeeMaster "
                        "SET First_Name = 'Ann', Last_Name = 'O''Neil', InternetSMTPEmail = NULL "
                        "WHERE Employee_ID = '00000004'");
    send("00000004");
    EXPECT_EQ(TakeMessages(), "Employee could not be sent to ZozuDudid. Ann O'Neil has no email address.");
    EXPECT_TRUE(Asked().isEmpty());

    db1->ExecuteCommand("UPDATE EmployeeMaster SET InternetSMTPEmail = 'a@b.example' WHERE Employee_ID = '00000004'");
    send("00000004");
    EXPECT_EQ(TakeMessages(), "Employee - Ann O'Neil has been sent to ZozuDudid");
    const QString asked = Asked().join("");
    EXPECT_TRUE(asked.contains("Authorization: Basic YWdlbmN5OnNlY3JldA=="));
    EXPECT_TRUE(asked.endsWith(
        "ProviderType=Korvel&ProviderKey=k%26y&DataType=Candidate&EventType=CandidateCreated&ParameterName=id&ParameterValue=00000004"))
        << asked.toStdString();

    FStatus = 403; // a refusal is no success
    send("00000004");
    EXPECT_TRUE(TakeMessages().startsWith("Employee - Ann O'Neil could not be sent to ZozuDudid"));
}

TEST_F(Timesheets, ADeadServiceIsAskedOnceForAList)
{
    const auto send = [this](const QStringList &people) {
        OpenScreen(TLoader::ZozuDudid_SendEmployees, {.More = people});
        WaitFor([this] { return !Messages().isEmpty(); });
    };
    send({});
    EXPECT_EQ(TakeMessages(), "Please select employee(s) to send to ZozuDudid.");
    db1->ExecuteCommand("UPDATE EmployeeMaster SET InternetSMTPEmail = '' WHERE Employee_ID = '00000005'");
    send({"00000004=Ann", "00000005=Bob"});
    EXPECT_EQ(
        TakeMessages(),
        "The following employees were sent to ZozuDudid \nAnn\n\nThe following employees could not be sent to ZozuDudid \nBob has no email address.");
    FStatus = 0;
    Asked();
    send({"00000004=Ann", "00000006=Cid", "00000007=Dee"});
    EXPECT_EQ(Asked().size(), 1);
    EXPECT_TRUE(TakeMessages().startsWith(
        "The following employees could not be sent to ZozuDudid \nAnn\nCid\nDee\n\n127.0.0.1 is not responding"));
}

// Whoever changes a record that they mirror, and however: on its screen, by a merge or an import, with its order.
TEST_F(Timesheets, HearOfAllChangesWhileTheUserGoesOn)
{
    Configure("Korvel\\System\\Halvern\\APIURL", "https://timesheets.example");
    db1->ExecuteCommand("UPDATE EmployeeMaster SET ZozuDudidId = 7 WHERE Employee_ID = '00000001' "
                        "UPDATE OrderMaster SET ZozuDudidId = 7 WHERE Order_ID = '00000047' "
                        "UPDATE OrderAssignment SET ZozuDudidId = 7 WHERE Assignment_ID IN ('00000085', '00000086')");
    const auto told = [this] {
        DesktopHooks::TellServices();
        QThreadPool::globalInstance()->waitForDone();
        Serve();
        QStringList records;
        for (const QString &asked : Asked())
            records << asked.section("DataType=", 1).remove("EventType=").remove("ParameterName=id&ParameterValue=");
        records.sort();
        return records.join(' ');
    };
    const char change[] = "UPDATE OrderAssignment SET PurchaseOrder = 'NEW' WHERE Order_ID = '00000047' "
                          "UPDATE EmployeeMaster SET NickName = 'Dani', MobilePhone = '2175550177' "
                          "WHERE Employee_ID IN ('00000001', '00000002')";
    EXPECT_EQ(told(), "") << "its own numbers are no news";
    db1->ExecuteCommand(change);
    EXPECT_EQ(told(), "Assignment&Updated&00000085 Assignment&Updated&00000086 Candidate&CandidateUpdated&00000001");
    EXPECT_EQ(told(), "");
    EXPECT_EQ(TakeMessages(), "");
    db1->ExecuteCommand("INSERT JexCustomFieldValues VALUES ('OA02001', '00000085', 'Dock 4')");
    EXPECT_EQ(told(), "Assignment&Updated&00000085");

    // Who is told that they don't answer isn't told again, and nothing is lost.
    FStatus = 401; // another password
    db1->ExecuteCommand("UPDATE OrderMaster SET End_Actual_Date = GETDATE(), Status = '4' WHERE Order_ID = '00000047'");
    told();
    EXPECT_TRUE(TakeMessages().startsWith("The latest changes could not be sent to ZozuDudid."));
    FStatus = 0;
    told();
    EXPECT_EQ(TakeMessages(), "");
    FStatus = 200;
    EXPECT_EQ(told(), "Job&Updated&00000047");

    // A colleague who has left Korvel at once is helped out after a while.
    db1->ExecuteCommand("UPDATE EmployeeMaster SET NickName = 'D' WHERE Employee_ID = '00000001' "
                        "UPDATE ZozuDudidChange SET ChangeUser = 'LEO'");
    EXPECT_EQ(told(), "");
    db1->ExecuteCommand("UPDATE ZozuDudidChange SET ChangeDatetime = DATEADD(hour, -1, GETDATE())");
    db1->Rows("EXECUTE ZOZUDUDID_CHANGES");
    EXPECT_EQ(Stored("SELECT ChangeUser FROM ZozuDudidChange"), "SA") << "or all colleagues would tell of it";
    FStatus = 500; // a refusal is told, and isn't repeated
    EXPECT_EQ(told(), "Candidate&CandidateUpdated&00000001");
    EXPECT_TRUE(TakeMessages().startsWith("Employee - Danielle Yamada could not be sent to ZozuDudid"));
    EXPECT_EQ(told(), "");
}

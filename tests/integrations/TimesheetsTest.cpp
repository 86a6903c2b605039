#include "controls/fields/JexxEdit.h"
#include "foundation/services/Onboarding.h"
#include "screens/bases/RecordMaster.h"
#include "screens/register/WindowQueue.h"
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

TEST_F(Timesheets, HearOfChangesWhileTheUserGoesOn)
{
    OpenScreen(TLoader::SendOrderToZozuDudid, {.Key = "00000012", .Context = "Updated"});
    WaitFor([&] { return FServer.Requests() == 1; });
    QThreadPool::globalInstance()->waitForDone();
    Serve();
    EXPECT_EQ(TakeMessages(), "");
    FStatus = 500;
    OpenScreen(TLoader::SendCustomerToZozuDudid, {.Key = "00000003", .Context = "Updated"});
    WaitFor([&] { return !Messages().isEmpty(); });
    const QStringList asked = Asked();
    ASSERT_EQ(asked.size(), 2);
    EXPECT_TRUE(asked[0].endsWith("DataType=Job&EventType=Updated&ParameterName=id&ParameterValue=00000012"));
    EXPECT_TRUE(asked[1].endsWith("DataType=Company&EventType=Updated&ParameterName=id&ParameterValue=00000003"));
    EXPECT_TRUE(TakeMessages().startsWith("Customer could not be sent to ZozuDudid"));
}

TEST_F(Timesheets, HearOfAssignmentsThatAreEndedTogether)
{
    db1->ExecuteCommand("UPDATE OrderAssignment SET ZozuDudidId = CASE WHEN Assignment_ID IN ('00000001', '00000003') "
                        "THEN 7 ELSE 0 END");
    TellTimesheets("OrderAssignment", {"00000001", "00000002", "00000003"});
    WaitFor([&] { return FServer.Requests() == 2; });
    QThreadPool::globalInstance()->waitForDone();
    const QString asked = Asked().join(' ');
    EXPECT_TRUE(asked.contains("DataType=Assignment&EventType=Updated&ParameterName=id&ParameterValue=00000001") &&
                asked.contains("ParameterValue=00000003"));
    EXPECT_EQ(TakeMessages(), "");
}

TEST_F(Timesheets, HearOfAssignmentsThatFollowTheirOrder)
{
    db1->ExecuteCommand("UPDATE OrderAssignment SET PurchaseOrder = 'A', ZozuDudidId = 7 WHERE Order_ID = '00000047' "
                        "UPDATE OrderAssignment SET PurchaseOrder = 'OWN' WHERE Assignment_ID = '00000086' "
                        "UPDATE OrderMaster SET PurchaseOrder = 'A' WHERE Order_ID = '00000047'");
    OpenScreen(TLoader::LoadOrderMasterForm, {.Key = "00000047"});
    Serve();
    g_wq.NewestForm()->Find<TJexxEdit>("pdePurchaseOrder")->SetEditText("B");
    Answer(mrYes);
    Press(Qt::Key_F9);
    WaitFor([&] { return FServer.Requests() == 2; });
    QThreadPool::globalInstance()->waitForDone();
    const QString asked = Asked().join(' ');
    EXPECT_TRUE(asked.contains("=00000085") && !asked.contains("=00000086") && asked.contains("=00000087"));
}

TEST_F(Timesheets, HearOfAnEmployeeWhomTheyKnow)
{
    db1->ExecuteCommand("UPDATE EmployeeMaster SET ZozuDudidId = 7 WHERE Employee_ID = '00000001'");
    FStatus = 500;
    OpenScreen(TLoader::LoadEmployeeMasterForm, {.Key = "00000001", .Context = "Main"});
    Type(g_wq.NewestForm(), "pdeNickName", "Dani");
    Press(Qt::Key_F9);
    WaitFor([&] { return !Messages().isEmpty(); });
    EXPECT_TRUE(Asked().value(0).endsWith(
        "DataType=Candidate&EventType=CandidateUpdated&ParameterName=id&ParameterValue=00000001"));
    EXPECT_TRUE(TakeMessages().startsWith("Employee - Danielle Yamada could not be sent to ZozuDudid"));
}

// A server: its folder, its logins, the users and rights of its databases, locks between connections.
#include "Batches.h"
#include "localserver/server/ApplicationLocks.h"
#include "localserver/server/Connection.h"
#include "localserver/server/Folder.h"
#include "localserver/server/Processes.h"
#include "localserver/server/Sql.h"
#include "localserver/server/System.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace korvelsql;

namespace
{
int NumberOf(const std::function<void()> &work)
{
    try {
        work();
    } catch (const Error &error) {
        return error.number;
    }
    return 0;
}

class Quiet : public Results
{
public:
    void Columns(std::vector<ResultColumn>) override {}
    void Row(sqlite3_stmt *) override {}
    void Row(std::span<const Value>) override { ++rows; }
    void EndRows() override {}
    void Count(std::int64_t) override {}
    void Show(const Message &) override {}
    int rows = 0;
};

class ServerTest : public testing::Test
{
protected:
    void SetUp() override
    {
        char name[] = "/tmp/korvelsql-XXXXXX";
        folder = mkdtemp(name);
        setenv("KORVELSQL_FOLDER", folder.c_str(), 1);
    }
    void TearDown() override { std::filesystem::remove_all(folder); }

    std::unique_ptr<Connection> Connect(const std::string &user = "sa", const std::string &password = "first",
                                        const std::string &database = "payroll")
    {
        return std::make_unique<Connection>(
            ConnectRequest{.server = "(local)", .database = database, .user = user, .password = password});
    }
    void Call(Connection &connection, const char *name, std::vector<std::string> texts)
    {
        const SystemProcedure *procedure = FindSystemProcedure(name);
        ASSERT_NE(procedure, nullptr) << name;
        std::vector<Value> values;
        for (const std::string &text : texts)
            values.push_back(text == "NULL" ? Value(procedure->arguments[values.size()].type) : Value::Text(text));
        while (values.size() < procedure->arguments.size())
            values.emplace_back(procedure->arguments[values.size()].type);
        Quiet results;
        procedure->run(connection, values, results);
    }

    std::string folder;
};

} // namespace

TEST_F(ServerTest, TheFirstConnectionOfSaMakesTheServerForItsOwnerAlone)
{
    EXPECT_EQ(NumberOf([&] { Connect("jdoe", "x"); }), 17);
    EXPECT_EQ(NumberOf([&] { Connect("sa", ""); }), 18456);
    EXPECT_FALSE(std::filesystem::exists(folder + "/server.db"));

    Connect();
    EXPECT_EQ(NumberOf([&] { Connect("sa", "second"); }), 18456);
    EXPECT_EQ(NumberOf([&] { Connect("sa", "First"); }), 18456);
    for (const auto &entry : std::filesystem::directory_iterator(folder)) {
        struct stat status;
        ASSERT_EQ(stat(entry.path().c_str(), &status), 0);
        EXPECT_EQ(status.st_mode & 077, 0u) << entry.path();
    }
}

TEST_F(ServerTest, AStartThatWasBrokenOffDoesNoHarm)
{
    for (const char *name : {"creating", ".new.db", ".new.db-journal", ".new.db-wal"})
        std::ofstream(folder + "/" + name) << "half";
    Connect()->GetServer().CreateDatabase("new");
}

TEST_F(ServerTest, OnlyThisComputerAndAbsoluteFoldersAreServers)
{
    Connect();
    for (const std::string &name : {std::string(), std::string("."), std::string("(LOCAL)"), ComputerName(), folder})
        EXPECT_EQ(FolderOf(name), folder) << name;
    for (const char *name : {"payroll-server", "10.0.0.7", "relative/folder", "..", "~/server"})
        EXPECT_EQ(NumberOf([&] { FolderOf(name); }), 17) << name;
    EXPECT_TRUE(IsNetworkFileSystem("nfs4"));
    EXPECT_FALSE(IsNetworkFileSystem("ext4"));

    const std::string other = folder + "/documents";
    std::filesystem::create_directory(other);
    std::filesystem::create_directory(other + "/letters");
    EXPECT_EQ(NumberOf([&] { Connection({.server = other, .user = "sa", .password = "x"}); }), 17);
}

TEST_F(ServerTest, ALoginComesInWhereItHasAUser)
{
    const auto sa = Connect();
    Call(*sa, "sp_addlogin", {"jdoe", "secret"});
    EXPECT_EQ(NumberOf([&] { Connect("jdoe", "secret"); }), 4060);
    EXPECT_EQ(NumberOf([&] { Connect("jdoe", "secret", "unheard-of"); }), 4060);
    Call(*sa, "sp_addrole", {"KORVEL_USER"});
    Call(*sa, "sp_adduser", {"jdoe", "jdoe", "KORVEL_USER"});

    const auto jdoe = Connect("JDOE", "secret");
    EXPECT_EQ(jdoe->GetLogin().name, "jdoe");
    EXPECT_TRUE(jdoe->GetUser("payroll").IsIn("korvel_user"));
    EXPECT_FALSE(jdoe->IsPermitted("payroll", "Employee", "SELECT"));
    Call(*sa, "sys$permission", {"GRANT", "SELECT", "", "NULL", "KORVEL_USER"});
    EXPECT_TRUE(jdoe->IsPermitted("payroll", "Employee", "SELECT"));
    Call(*sa, "sys$permission", {"DENY", "SELECT", "Employee", "NULL", "jdoe"});
    EXPECT_FALSE(jdoe->IsPermitted("payroll", "employee", "SELECT"));
    EXPECT_TRUE(jdoe->IsPermitted("payroll", "Customer", "SELECT"));

    EXPECT_EQ(NumberOf([&] { Call(*jdoe, "sp_addlogin", {"friend", "x"}); }), 15247);
    EXPECT_EQ(NumberOf([&] { Call(*jdoe, "sp_password", {"wrong", "new"}); }), 15211);
    EXPECT_EQ(NumberOf([&] { Call(*jdoe, "sp_password", {"NULL", "new", "sa"}); }), 15210);
    Call(*jdoe, "sp_password", {"secret", "new"});
    EXPECT_EQ(NumberOf([&] { Connect("jdoe", "secret"); }), 18456);
    Connect("jdoe", "new");
}

TEST_F(ServerTest, AWriterMakesOthersWaitAndItsOwnThreadFailAtOnce)
{
    const auto first = Connect(), second = Connect();
    first->BeginWriting("payroll");
    EXPECT_EQ(NumberOf([&] { second->BeginWriting("payroll"); }), 1222); // waits for ever, were it not for the thread

    std::atomic<int> number = -1;
    std::thread other([&] {
        const auto third = Connect();
        third->SetLockTimeout(50);
        number = NumberOf([&] { third->BeginWriting("payroll"); });
        third->SetLockTimeout(-1);
        third->BeginWriting("payroll");
        third->Commit();
    });
    while (number < 0)
        std::this_thread::yield();
    std::this_thread::sleep_for(std::chrono::milliseconds(200)); // it waits now
    first->Commit();
    other.join();
    EXPECT_EQ(number, 1222);
}

TEST_F(ServerTest, WhoeverWaitsLongestIsNext)
{
    const auto other = Connect();
    const Processes::Entry &waiter = other->GetServer().GetProcesses().Of(other->Spid());
    std::atomic<int> saves = 0, overtakes = 0;
    std::atomic<bool> isOver = false;
    std::thread busy([&] { // saves without a pause
        const auto own = Connect();
        while (!isOver) {
            const std::int64_t since = waiter.waitsFor ? waiter.waitingSince.load() : 0;
            own->BeginWriting("payroll");
            if (since && waiter.waitingSince == since)
                ++overtakes;
            std::this_thread::sleep_for(std::chrono::microseconds(300));
            own->Commit();
            ++saves;
        }
    });
    while (saves < 5)
        std::this_thread::yield();
    for (int i = 0; i < 30; ++i) {
        const int before = overtakes;
        other->BeginWriting("payroll");
        EXPECT_LT(overtakes - before, 10);
        other->Commit();
    }
    isOver = true;
    busy.join();
}

TEST_F(ServerTest, OfTwoThatWaitForEachOtherOneGivesUp)
{
    const auto first = Connect();
    first->GetServer().CreateDatabase("ledger");
    first->BeginWriting("payroll");
    int other = -1;
    std::atomic<bool> holds = false;
    std::thread thread([&] {
        const auto second = Connect();
        second->BeginWriting("ledger");
        holds = true;
        other = NumberOf([&] { second->BeginWriting("payroll"); });
    });
    while (!holds)
        std::this_thread::yield();
    const int own = NumberOf([&] { first->BeginWriting("ledger"); });
    first->Rollback();
    thread.join();
    EXPECT_EQ(std::min(own, other), 0);
    EXPECT_EQ(std::max(own, other), 1205);
}

// Who writes may ask for a named lock whose holder is about to write.
TEST_F(ServerTest, ANamedLockKeepsNobodyWaitingForEver)
{
    const TestServer server;
    Client first(server);
    first("CREATE TABLE Bills (Amount int)");
    first("BEGIN TRANSACTION INSERT Bills VALUES (1)");
    const std::string lock = "DECLARE @got int EXEC @got = sp_getapplock 'Import', 'Exclusive', 'Transaction', 1000 ";
    std::atomic<int> spid = 0;
    std::thread colleague([&] {
        Client second(server);
        spid = second.connection->Spid();
        second("BEGIN TRANSACTION " + lock + "INSERT Bills VALUES (2) COMMIT TRANSACTION");
    });
    while (!spid || !first.connection->GetServer().GetProcesses().Of(spid).waitsFor)
        std::this_thread::yield();
    EXPECT_EQ(first(lock + "SELECT @got AS Got COMMIT TRANSACTION"), "columns: Got\n0\n");
    colleague.join();
    EXPECT_EQ(first("SELECT SUM(Amount) AS Paid FROM Bills"), "columns: Paid\n3\n");
}

// The agency's database is updated while people work.
TEST_F(ServerTest, WhoSavesWhileTriggersAreMadeAnewHasTheNewOnes)
{
    const TestServer server;
    Client first(server);
    first("CREATE TABLE Bills (Amount int) CREATE TABLE Log (Said varchar(10)) INSERT Bills VALUES (1)");
    const std::string trigger = "CREATE TRIGGER Noted ON Bills AFTER UPDATE AS INSERT Log VALUES ";
    first(trigger + "('old')");
    for (const std::string begin : {"", "BEGIN TRANSACTION "}) {
        first("BEGIN TRANSACTION DROP TRIGGER Noted");
        std::atomic<int> spid = 0;
        std::thread colleague([&] {
            Client second(server);
            spid = second.connection->Spid();
            second(begin + "UPDATE Bills SET Amount = Amount + 1" + (begin.empty() ? "" : " COMMIT TRANSACTION"));
        });
        while (!spid || !first.connection->GetServer().GetProcesses().Of(spid).waitsFor)
            std::this_thread::yield();
        first(trigger + "('new')");
        first("COMMIT TRANSACTION");
        colleague.join();
    }
    EXPECT_EQ(first("SELECT Amount, Said FROM Bills, Log"), "columns: Amount | Said\n3 | new\n3 | new\n");
}

TEST_F(ServerTest, ADeadProgramsConnectionsAreGone)
{
    int ready[2];
    ASSERT_EQ(pipe(ready), 0);
    const pid_t child = fork();
    if (child == 0) {
        const auto lost = Connect();
        lost->BeginWriting("payroll");
        Execute(lost->Handle(), "CREATE TABLE payroll.half(done)");
        if (write(ready[1], "x", 1) == 1)
            pause();
        _exit(0);
    }
    char byte;
    ASSERT_EQ(read(ready[0], &byte, 1), 1);
    const auto own = Connect(); // after the fork: SQLite's connections don't survive one
    const Processes &processes = own->GetServer().GetProcesses();
    EXPECT_EQ(processes.Living().size(), 2u);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    EXPECT_EQ(processes.Living(), std::vector{own->Spid()});
    own->BeginWriting("payroll");
    EXPECT_FALSE(Sql(own->Handle(), "SELECT 1 FROM payroll.sqlite_schema WHERE name = 'half'").Row());
}

TEST_F(ServerTest, ACopyBringsADatabaseBackWhileOthersAreConnected)
{
    const auto own = Connect(), other = Connect();
    const std::string copy = folder + "/payroll.bak";
    Execute(own->Handle(), "CREATE TABLE payroll.check_run(no); INSERT INTO payroll.check_run VALUES (1)");
    own->GetServer().Backup("payroll", copy);
    Execute(own->Handle(), "DELETE FROM payroll.check_run");

    const auto damage = [](const std::string &file) { // 200 bytes in the middle
        std::fstream bytes(file, std::ios::in | std::ios::out | std::ios::binary);
        bytes.seekp(static_cast<std::streamoff>(std::filesystem::file_size(file) / 4096 * 4096 - 2 * 4096));
        bytes.write(std::string(200, '\0').data(), 200);
    };
    std::filesystem::copy_file(copy, folder + "/damaged.bak");
    damage(folder + "/damaged.bak");
    EXPECT_EQ(NumberOf([&] { own->GetServer().Restore("payroll", folder + "/damaged.bak"); }), 3183);
    EXPECT_EQ(NumberOf([&] { own->GetServer().Restore("payroll", folder + "/server.db"); }), 3241);
    EXPECT_EQ(NumberOf([&] { own->GetServer().Backup("payroll", "payroll.bak"); }), 3201);
    own->GetServer().Restore("payroll", copy);
    EXPECT_TRUE(Sql(other->Handle(), "SELECT 1 FROM payroll.check_run").Row());
    own->GetServer().Restore("march", copy);
    EXPECT_TRUE(Sql(other->Handle(), "SELECT 1 FROM " + other->Schema("march") + "check_run").Row());

    // A damaged database doesn't take the last good copy's place.
    own->GetServer().Restore("april", copy);
    damage(folder + "/april.db");
    EXPECT_EQ(NumberOf([&] { own->GetServer().Backup("april", copy); }), 3043);
    own->GetServer().Restore("april", copy);
}

TEST_F(ServerTest, ANamedLockEndsWithItsConnection)
{
    const auto never = [] { return false; };
    auto first = Connect();
    const auto second = Connect();
    const std::string name = first->ApplicationLockName("synchronise");
    const auto session = ApplicationLocks::Owner::Session;
    EXPECT_EQ(first->GetApplicationLocks().Take(name, "Exclusive", session, 0, never), 0);
    EXPECT_EQ(second->GetApplicationLocks().Take(name, "Shared", session, 0, never), -1);
    EXPECT_EQ(second->GetApplicationLocks().ModeOf(name, session), "NoLock");
    first.reset();
    EXPECT_EQ(second->GetApplicationLocks().Take(name, "Shared", session, 0, never), 0);
}

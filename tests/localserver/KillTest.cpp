// A program that is killed in the middle of a transaction loses that transaction and nothing else.
#include "Odbc.h"

#include <csignal>
#include <random>
#include <sys/wait.h>
#include <unistd.h>

namespace
{
// Begins the other program: this one again, for SQLite's connections don't survive a fork.
pid_t Begin(const std::string &folder, int told)
{
    const pid_t child = fork();
    if (child != 0)
        return child;
    dup2(told, STDOUT_FILENO);
    setenv("KORVEL_KILL_FOLDER", folder.c_str(), 1);
    execl("/proc/self/exe", "test", "--gtest_filter=KilledProgram.DISABLED_Posts", "--gtest_also_run_disabled_tests",
          nullptr);
    _exit(1);
}

} // namespace

// Books the same amount out of one account and into another, again and again, and tells of each committed posting.
TEST(KilledProgram, DISABLED_Posts)
{
    OdbcConnection db(std::getenv("KORVEL_KILL_FOLDER"));
    do {
        db.Run("BEGIN TRANSACTION UPDATE Account SET Amount = Amount - 1 WHERE ID = 1 INSERT Entry (Amount) "
               "VALUES (1) UPDATE Account SET Amount = Amount + 1 WHERE ID = 2 COMMIT TRANSACTION");
    } while (write(STDOUT_FILENO, "\1", 1) == 1);
}

TEST_F(OdbcTest, AKilledProgramLosesItsOpenTransactionAlone)
{
    OdbcConnection db(folder);
    db.Run("CREATE TABLE Account (ID int NOT NULL PRIMARY KEY, Amount money NOT NULL) INSERT Account VALUES (1, 0) "
           "INSERT Account "
           "VALUES (2, 0) CREATE TABLE Entry (ID int IDENTITY(1,1) NOT NULL PRIMARY KEY, Amount money NOT NULL)");
    std::mt19937 random(1);
    int committed = 0;
    const auto enough = std::chrono::steady_clock::now() + std::chrono::minutes(1); // for machines that start slowly
    for (int times = 0; times < 100 && std::chrono::steady_clock::now() < enough; ++times) {
        int pipes[2];
        ASSERT_EQ(pipe(pipes), 0);
        const pid_t child = Begin(folder, pipes[1]);
        close(pipes[1]);
        char byte = 0;
        while (byte != 1) // behind what a test program says first
            ASSERT_EQ(read(pipes[0], &byte, 1), 1);
        ++committed;
        usleep(std::uniform_int_distribution<>(0, 10000)(random));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        while (read(pipes[0], &byte, 1) == 1)
            ++committed;
        close(pipes[0]);

        // What was told is committed; the last posting may be committed and not told yet.
        const int entries = std::stoi(db.Value("SELECT COUNT(*) FROM Entry"));
        ASSERT_TRUE(entries == committed || entries == committed + 1) << entries << " for " << committed;
        committed = entries;
        ASSERT_EQ(db.Value("SELECT SUM(Amount) FROM Account"), "0.0000");
        ASSERT_EQ(db.Value("SELECT Amount FROM Account WHERE ID = 2"), std::to_string(entries) + ".0000");
    }
    EXPECT_EQ(db.Value("SELECT COUNT(*) FROM master..sysprocesses"), "1");
}

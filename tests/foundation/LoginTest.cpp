#include "foundation/services/BillingRoutines.h"
#include "foundation/user/CommandLine.h"
#include "foundation/user/LockHandles.h"
#include "foundation/user/LoginMode.h"
#include "foundation/user/User.h"
#include "platform/Exception.h"
#include "support/Printers.h"

#include <QFile>
#include <QTemporaryDir>

TEST(Login, ReadsLoginGroups)
{
    TTrustedLogin login;
    login.ParseParameters(" West = sql01 : Staff: Recruiters: all ");
    EXPECT_EQ(login.DSN(), u"sql01 : Staff : Recruiters: all");
    EXPECT_TRUE(login.ValidData());
    login.ParseParameters("sql01:Staff");
    EXPECT_FALSE(login.ValidData());
    EXPECT_EQ(StringToLoginMode("mixed"), lmMixed);
    EXPECT_EQ(StringToLoginMode("mixed "), lmUnknown);
    EXPECT_EQ(ComputeMD5(""), u"D41D8CD98F00B204E9800998ECF8427E");
}

TEST(Login, TakesOptionsFromTheCommandLineAndFewerFromTheServer)
{
    TCLOptions options;
    options.Take({"-user=ann", "-PassWord=Ab=c", "-DSN=KORVEL", "--log=/tmp/Sql.log", "--sendlog", "--unknown"});
    EXPECT_EQ(options.username, u"ANN");
    EXPECT_EQ(options.password, u"Ab=c");
    EXPECT_EQ(options.dsn, u"korvel");
    EXPECT_EQ(options.LogFileName, u"/tmp/Sql.log");
    EXPECT_TRUE(options.SENDLOG);
    options.Take({"-USER=EVE", "-RWPATH=/tmp", "--NOTRANS"}, true);
    EXPECT_EQ(options.username, u"ANN");
    EXPECT_EQ(options.ForcedPath, u"");
    EXPECT_TRUE(options.NoTransactions);
    EXPECT_EQ(options.paramcount, 9);
}

TEST(Login, RemembersTheLoginForTheNextStart)
{
    const QTemporaryDir folder;
    qputenv("XDG_CONFIG_HOME", folder.path().toUtf8());
    TCLOptions options;
    options.AutoLoginFileName = folder.filePath("login");
    options.dsn = "other";
    TUser user;
    user.ID = "ANN";
    user.Password = "s3cret";
    user.DataSourceName = "korvel";
    options.ReadAutoLogin(); // no such file yet
    EXPECT_EQ(options.dsn, u"other");
    options.WriteAutoLogin(user);
    TCLOptions next;
    next.AutoLoginFileName = options.AutoLoginFileName;
    next.ReadAutoLogin();
    user.ID = "ADMIN"; // helps Ann at her desk
    next.WriteAutoLogin(user);
    next.ReadAutoLogin();
    EXPECT_EQ(next.username, u"ANN");
    EXPECT_EQ(next.password, u"s3cret");
    EXPECT_EQ(next.dsn, u"korvel");
}

TEST(LockHandles, CountUpFromOne)
{
    TLockHandleInfoList locks;
    std::vector<TLockHandle> handles;
    for (int i = 0; i < 257; ++i)
        handles.push_back(locks.AddHandle("EmployeeMaster", QString::number(i)));
    EXPECT_EQ(handles[0], (TLockHandle{1}));
    EXPECT_EQ(handles[256], (TLockHandle{1, 1}));
    EXPECT_EQ(locks.GetHandle(handles[41])->FKey, u"41");
    for (const TLockHandle &handle : handles)
        locks.FreeHandle(handle);
    EXPECT_FALSE(locks.GetHandle(handles[0]));
    EXPECT_EQ(locks.AddHandle("x", "y"), (TLockHandle{1}));
}

TEST(LockHandles, AreReadFromDigitsOfEitherCase)
{
    EXPECT_EQ(BinaryToStr(StrToBinary("0x0A0b")), u"0x0A0B");
    EXPECT_EQ(HexToInt("fF"), 255U);
    EXPECT_THROW(StrToBinary("0x0G"), EConvertError);
}

TEST(Billing, ReadsMonthsWithYears)
{
    const std::pair<const char *, const char *> cases[] = {
        {"3/12", "032012"},   {"312", "032012"},     {"03.87", "031987"}, {"0387", "031987"}, {"3/2012", "032012"},
        {"032012", "032012"}, {"3/15/12", "032012"}, {"13/2012", ""},     {"32012", ""},      {"", ""}};
    for (const auto &[text, expected] : cases)
        EXPECT_EQ(MakeMonthYear(text), QString(expected)) << text;
}

TEST(Billing, CountsScheduledHoursByWeeks)
{
    const QDate start(2009, 6, 1);
    EXPECT_EQ(JustCalcScheduledHours(40, start, start.addDays(10)), Decimal(40));
    EXPECT_EQ(JustCalcScheduledHours(40, start, start.addDays(11)), Decimal(80));
    EXPECT_EQ(JustCalcScheduledHours(40, start, start.addDays(3)), Decimal(40));
    EXPECT_EQ(JustCalcScheduledHours(40, start, {}), Decimal(0));
}

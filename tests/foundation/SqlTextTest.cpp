#include "foundation/database/SqlText.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/services/Logs.h"
#include "platform/Exception.h"
#include "support/Printers.h"

TEST(SqlText, WritesValuesSoThatTheyStayValues)
{
    EXPECT_EQ(Sql("UPDATE t SET a = ?, b = ?, c = ? WHERE d = '?'", "O'Neil; DROP TABLE t--", 12, true),
              u"UPDATE t SET a = 'O''Neil; DROP TABLE t--', b = 12, c = 1 WHERE d = '?'");
    EXPECT_EQ(Sql("?,?,?,?", OrNull(" "), nullptr, QDate(2009, 1, 31), DateTime(QDate(2009, 1, 31), QTime(16, 5))),
              u"NULL,NULL,'01/31/2009','01/31/2009 16:05:00.000'");
    EXPECT_EQ(Sql("?", *Currency::FromText("-1234567890123.4567")), u"-1234567890123.4567");
    EXPECT_EQ(Sql("SELECT * FROM ?, ?", SqlName("dbo.History"), SqlName("x] WHERE 1=1 --")),
              u"SELECT * FROM dbo.History, [x]] WHERE 1=1 --]");
    EXPECT_EQ(Sql("?", "d'Łuk"), u"N'd''Łuk'");
    EXPECT_EQ(SqlInsert("#t", {{"a", "O'Neil"}, {"b", SqlCode("GETDATE()")}}),
              u"INSERT INTO #t (a, b) VALUES ('O''Neil', GETDATE()) ");
    EXPECT_THROW(Sql("? ?", 1), Exception);
    EXPECT_THROW(Sql("?", 1, 2), Exception);
}

TEST(Logs, ShowNoSecrets)
{
    const std::pair<QString, QString> statements[] = {
        {"UPDATE CFG_UserProfile SET DataFrenzy_Password = 'it''s me', Phone = '5' WHERE User_ID = 'ANN'",
         "UPDATE CFG_UserProfile SET DataFrenzy_Password = '***', Phone = '5' WHERE User_ID = 'ANN'"},
        {"INSERT INTO EmployeeMaster(Employee_ID, InternetPassword, City) "
         "VALUES ('7', UPPER('me'), 'Salem'), ('8', 'b', '')",
         "INSERT INTO EmployeeMaster(Employee_ID, InternetPassword, City) "
         "VALUES ('7', UPPER('***'), 'Salem'), ('8', '***', '')"},
        {"INSERT INTO t(a, Token) SELECT 'x', 'y'", "INSERT INTO t(a, Token) SELECT '***', '***'"},
        {"SELECT Name, InternetPassword FROM EmployeeMaster WHERE Employee_ID = '7' AND PWDCOMPARE('me', Digest) = 1",
         "SELECT Name, InternetPassword FROM EmployeeMaster WHERE Employee_ID = '7' AND PWDCOMPARE('***', Digest) = 1"},
        {"UPDATE History SET Comment = 'the password is x' WHERE HISTORY_ID = '1'",
         "UPDATE History SET Comment = '***' WHERE HISTORY_ID = '1'"},
        // A key's name tells that its value is one.
        {"UPDATE JexSysConfig SET ValueString = 'a\\b' WHERE ConfigKey = 'Korvel\\Twitter\\AccessToken'",
         "UPDATE JexSysConfig SET ValueString = '***' WHERE ConfigKey = 'Korvel\\Twitter\\AccessToken'"},
        // Other statements show no text at all.
        {"EXEC sp_password 'old', 'new", "EXEC sp_password '***', '***"},
        {"EXECUTE sp_addlogin 'ANN', 'me'", "EXECUTE sp_addlogin '***', '***'"},
        {"CREATE LOGIN [ANN] WITH PASSWORD='me', CHECK_POLICY=OFF",
         "CREATE LOGIN [ANN] WITH PASSWORD='***', CHECK_POLICY=OFF"},
        {"UPDATE t SET a = 'Key' WHERE b = '1'", "UPDATE t SET a = 'Key' WHERE b = '1'"},
        // What is a person's own affair.
        {"UPDATE EmployeePRMaster SET SocialSecurityNumber = '666-47-1100', DD_AccountNumber = '0012' "
         "WHERE Employee_ID = '00000012'",
         "UPDATE EmployeePRMaster SET SocialSecurityNumber = '***', DD_AccountNumber = '***' "
         "WHERE Employee_ID = '00000012'"},
        {"GRID_LOOKUP_ALL '2', '666471100'", "GRID_LOOKUP_ALL '2', '***'"},
        {"GRID_LOOKUP_ALL '2', '#3125550142'", "GRID_LOOKUP_ALL '2', '#3125550142'"},
    };
    for (const auto &[statement, logged] : statements)
        EXPECT_EQ(MaskSecrets(statement), logged);
}

TEST(Logs, KeepTheLastLines)
{
    for (int line = 1; line <= 1300; ++line)
        LogCmd(QString::number(line));
    ASSERT_EQ(InternalLog().size(), 1250);
    EXPECT_TRUE(InternalLog().first().endsWith(": 51"));
    EXPECT_TRUE(InternalLog().last().endsWith(": 1300"));
}

#include "foundation/SqlText.h"
#include "foundation/Logs.h"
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
    EXPECT_THROW(Sql("? ?", 1), Exception);
    EXPECT_THROW(Sql("?", 1, 2), Exception);
}

TEST(Logs, ShowNoSecrets)
{
    EXPECT_EQ(MaskSecrets("UPDATE CFG_UserProfile SET DataFrenzy_Password = 'it''s me' WHERE User_ID = 'ANN'"),
              u"UPDATE CFG_UserProfile SET DataFrenzy_Password = '***' WHERE User_ID = '***'");
    EXPECT_EQ(
        MaskSecrets("UPDATE JexSysConfig SET ValueString = 'abc' WHERE ConfigKey = 'Korvel\\Twitter\\AccessToken'"),
        u"UPDATE JexSysConfig SET ValueString = '***' WHERE ConfigKey = 'Korvel\\Twitter\\AccessToken'");
    EXPECT_EQ(MaskSecrets("EXEC sp_password 'old', 'new"), u"EXEC sp_password '***', '***");
    const QString plain = "UPDATE EmployeeMaster SET Last_Name = 'Key' WHERE EMPLOYEE_ID = '1'";
    EXPECT_EQ(MaskSecrets(plain), plain);
}

TEST(Logs, KeepTheLastLines)
{
    for (int line = 1; line <= 1300; ++line)
        LogCmd(QString::number(line));
    ASSERT_EQ(InternalLog().size(), 1250);
    EXPECT_TRUE(InternalLog().first().endsWith(": 51"));
    EXPECT_TRUE(InternalLog().last().endsWith(": 1300"));
}

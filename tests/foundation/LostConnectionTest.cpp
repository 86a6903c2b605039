// The server is restarted, or the computer has slept, while somebody works.
#include "backoffice/timecards/Timecard.h"
#include "controls/grids/JexGridSQL.h"
#include "foundation/Hooks.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "platform/forms/Messages.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/BaseScrollForm.h"
#include "support/AgencyTest.h"

#include <dlfcn.h>
#include <set>

#include <sql.h>

#include <sqlext.h>
#include <sqlucode.h>

namespace
{
bool ServerIsAway = false;
std::set<SQLHANDLE> Connected, Lost;
bool AnswerIsLost = false;               // to the next commit, which the server has done
bool CommitFails = false;                // the next one, for whatever reason
std::function<void()> QuickerConnection; // takes the number that the lost one had

template <class F> F *Real(const char *name)
{
    return reinterpret_cast<F *>(dlsym(RTLD_NEXT, name));
}

} // namespace

// Between the program and the driver manager.
extern "C" {
SQLRETURN SQLAllocHandle(SQLSMALLINT type, SQLHANDLE of, SQLHANDLE *handle)
{
    return type == SQL_HANDLE_STMT && Lost.contains(of)
               ? SQL_ERROR
               : Real<decltype(SQLAllocHandle)>("SQLAllocHandle")(type, of, handle);
}
SQLRETURN SQLExecDirectW(SQLHSTMT statement, SQLWCHAR *text, SQLINTEGER length)
{
    const bool commits = QStringView(reinterpret_cast<const char16_t *>(text), length).contains(u"COMMIT TRANSACTION");
    QString failure = "ROLLBACK TRANSACTION RAISERROR('The disk is full', 16, 1)";
    if (commits && std::exchange(CommitFails, false)) {
        text = reinterpret_cast<SQLWCHAR *>(failure.data());
        length = SQLINTEGER(failure.size());
    }
    const SQLRETURN code = Real<decltype(SQLExecDirectW)>("SQLExecDirectW")(statement, text, length);
    if (!AnswerIsLost || !commits)
        return code;
    AnswerIsLost = false;
    Lost = Connected;
    Lost.insert(statement);
    return SQL_ERROR;
}
SQLRETURN SQLDriverConnectW(SQLHDBC connection, SQLHWND window, SQLWCHAR *in, SQLSMALLINT inLength, SQLWCHAR *out,
                            SQLSMALLINT outLength, SQLSMALLINT *length, SQLUSMALLINT completion)
{
    if (ServerIsAway)
        return SQL_ERROR;
    if (const auto connect = std::exchange(QuickerConnection, nullptr))
        connect();
    Lost.erase(connection);
    Connected.insert(connection);
    return Real<decltype(SQLDriverConnectW)>("SQLDriverConnectW")(connection, window, in, inLength, out, outLength,
                                                                  length, completion);
}
SQLRETURN SQLDisconnect(SQLHDBC connection)
{
    Connected.erase(connection);
    return Real<decltype(SQLDisconnect)>("SQLDisconnect")(connection);
}
SQLRETURN SQLGetConnectAttrW(SQLHDBC connection, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER size,
                             SQLINTEGER *length)
{
    if (attribute != SQL_ATTR_CONNECTION_DEAD || !Lost.contains(connection))
        return Real<decltype(SQLGetConnectAttrW)>("SQLGetConnectAttrW")(connection, attribute, value, size, length);
    *static_cast<SQLUINTEGER *>(value) = SQL_CD_TRUE;
    return SQL_SUCCESS;
}
SQLRETURN SQLGetDiagRecW(SQLSMALLINT type, SQLHANDLE handle, SQLSMALLINT number, SQLWCHAR *state, SQLINTEGER *error,
                         SQLWCHAR *text, SQLSMALLINT size, SQLSMALLINT *length)
{
    if (!Lost.contains(handle))
        return Real<decltype(SQLGetDiagRecW)>("SQLGetDiagRecW")(type, handle, number, state, error, text, size, length);
    if (number > 1)
        return SQL_NO_DATA;
    std::copy_n(u"08S01", 6, reinterpret_cast<char16_t *>(state));
    *text = 0;
    *length = 0;
    return SQL_SUCCESS;
}
}

namespace
{
class LostConnection : public AgencyTest
{
protected:
    LostConnection()
    {
        UseDataSource();
        db1->DSNConnect(db1->FDataSource, db1->FUserName, db1->FPassword);
    }
    ~LostConnection() override
    {
        ServerIsAway = false;
        Lost.clear();
    }
    static void Lose()
    {
        for (const SQLHANDLE connection : Connected)
            SQLEndTran(SQL_HANDLE_DBC, connection, SQL_ROLLBACK);
        Lost = Connected;
    }
};

TEST_F(LostConnection, WhatWasTypedIsSavedWhenTheServerIsBack)
{
    TForm *master = Open(TLoader::LoadEmployeeMasterForm, {"00000187"});
    auto *pages = master->Find<TPageControl>("pcEmployeeMaster");
    pages->SetActivePage(pages->PageByCaption("Main"));
    Type(master, "pdeNickName", "Dani");
    JexSecurityManager.Initialize(*db1);
    Replace(User.ID, db1->FUserName);
    ServerIsAway = true;
    Lose();
    for (const char *time : {"first", "second"}) {
        Save();
        EXPECT_TRUE(TakeShown().startsWith("The connection to the database was lost")) << time;
    }
    ServerIsAway = false;
    ProcessMessagesFor(3100); // the program doesn't ask all the time
    EXPECT_EQ(Save(), "");
    EXPECT_EQ(Stored("EmployeeMaster.NickName", "00000187"), "Dani");

    ServerIsAway = true;
    Lose();
    const QuietErrors quiet(*db1); // an idle program asks, too
    EXPECT_TRUE(Raises([] { JexSecurityManager.Renew(); }));
    EXPECT_EQ(TakeShown(), "");
}

TEST_F(LostConnection, ATransactionEndsAndALockIsTakenAgain)
{
    const RecordLock lock(*db1, "Payroll batch", "14");
    const QString number = db1->GetHostID();
    TJexDatabase other;
    other.GetLoginInfo(*db1);
    QuickerConnection = [&] { other.SetActive(true); };
    EXPECT_TRUE(Raises([] {
        Transaction transaction(*db1);
        db1->ExecuteCommand("UPDATE EmployeeMaster SET NickName = 'X' WHERE Employee_ID = '00000187'");
        Lose();
        db1->ExecuteCommand("UPDATE EmployeeMaster SET NickName = 'Y' WHERE Employee_ID = '00000188'");
        transaction.Commit();
    }));
    EXPECT_FALSE(InTransaction());
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM EmployeeMaster WHERE NickName IN ('X', 'Y')"), "0");
    EXPECT_EQ(Stored(Sql("SELECT COUNT(*) FROM CFG_LOCK WHERE ID = '14' AND Host_ID = ?", db1->GetHostID())), "1");
    EXPECT_NE(db1->GetHostID(), number);
    TakeShown();
}

TEST_F(LostConnection, WhatAColleagueHasOpenedMeanwhileIsHis)
{
    TForm *master = Open(TLoader::LoadEmployeeMasterForm, {"00000187"});
    auto *pages = master->Find<TPageControl>("pcEmployeeMaster");
    pages->SetActivePage(pages->PageByCaption("Main"));
    Type(master, "pdeNickName", "Dani");
    Replace(Hooks::ConnectionReplaced, [&] { dynamic_cast<TBaseScrollForm &>(*master).ConnectionReplaced(); });
    Lose();
    TJexDatabase other;
    other.DSNConnect(db1->FDataSource, db1->FUserName, db1->FPassword);
    other.ExecuteCommand(
        Sql("UPDATE CFG_LOCK SET Host_ID = ?, User_ID = 'LEO' WHERE ID = '00000187'", other.GetHostID()));
    Save();
    EXPECT_TRUE(TakeShown().startsWith("The connection to the database was lost"));
    EXPECT_EQ(Save(), "Row 00000187 is in use by LEO in table EmployeeMaster");
    EXPECT_NE(Stored("EmployeeMaster.NickName", "00000187"), "Dani");
}

TEST_F(LostConnection, WhatCouldNotBeSavedIsSavedTheNextTime)
{
    const auto *form = Open<TBaseScrollForm>(TLoader::LoadDOTCodeForm, {.Key = "00000001"});
    form->Find<TJexGridSQL>("viewGridSQL")->SetCellText("Confidence", "2 Fair", 1);
    const QString stored = "SELECT COUNT(*) FROM EmployeeDOT WHERE EMPLOYEE_ID = '00000001' AND Confidence = '2'",
                  before = Stored(stored);
    CommitFails = true;
    Save();
    EXPECT_EQ(TakeShown(), "The disk is full");
    EXPECT_EQ(Stored(stored), before);
    EXPECT_EQ(Save(), "");
    EXPECT_EQ(Stored(stored).toInt(), before.toInt() + 1);
}

TEST_F(LostConnection, ATimecardThatCouldNotBeDeletedIsDeletedTheNextTime)
{
    TTimecard card(7, "T");
    card.Load("350");
    const auto drop = [&] {
        Transaction transaction(*db1);
        card.Delete();
        transaction.Commit();
    };
    CommitFails = true;
    EXPECT_TRUE(Raises(drop));
    EXPECT_EQ(TakeShown(), "The disk is full");
    drop();
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM AIM_Timecard WHERE TimecardKey = 350"), "0");
}

TEST_F(LostConnection, WhatMayBeSavedIsNotCalledUnsaved)
{
    AnswerIsLost = true;
    EXPECT_TRUE(Raises([] {
        Transaction transaction(*db1);
        db1->ExecuteCommand("UPDATE EmployeeMaster SET NickName = 'Z' WHERE Employee_ID = '00000187'");
        transaction.Commit();
    }));
    EXPECT_TRUE(TakeShown().contains("before the server confirmed that your changes were saved"));
    EXPECT_FALSE(InTransaction());
    EXPECT_EQ(Stored("EmployeeMaster.NickName", "00000187"), "Z");
}
} // namespace

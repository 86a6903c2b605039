#include "support/DatabaseTest.h"

#include "foundation/database/ExecuteMany.h"
#include "foundation/database/Row.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/services/Logs.h"
#include "platform/TextTable.h"

#include <QCoreApplication>
#include <QFile>

namespace
{
class Statements : public DatabaseTest
{
protected:
    Statements()
    {
        db1->ExecuteCommand(
            "CREATE TABLE Staff (ID int IDENTITY PRIMARY KEY, Name varchar(30) NOT NULL, Pay money NULL, "
            "Born datetime NULL, Life text NULL, Photo image NULL, Code char(4) NULL)");
        db1->ExecuteCommand(
            "INSERT INTO Staff (Name, Pay, Born, Code) VALUES ('Ann', 12.5, '2/28/1980', 'A') "
            "INSERT INTO Staff (Name, Pay, Born) VALUES ('Bob ', 1234567890123.4567, '3/1/1981 16:05')");
    }
    static int Count() { return db1->ExecuteCommand("SELECT COUNT(*) FROM Staff").toInt(); }
};

TEST_F(Statements, AnswerTheFirstRow)
{
    EXPECT_EQ(db1->ExecuteCommand("SELECT Name, ID FROM Staff ORDER BY ID DESC"), u"Bob");
    EXPECT_EQ(db1->ExecuteCommand("SELECT Name FROM Staff WHERE ID = 9"), u"");
    EXPECT_EQ(db1->OKExecuteCommand("SELECT ID, Name, Code FROM Staff ORDER BY ID", ","), u"1,Ann,A,");
    EXPECT_EQ(db1->OKExecuteCommand("SELECT ' x '"), u"x");
    EXPECT_EQ(db1->ExecuteCommand("UPDATE Staff SET Code = 'B' SELECT @@ROWCOUNT"), u"2");
    db1->ExecuteCommand("CREATE TABLE Joined (Number int IDENTITY(70, 1), Name varchar(30))");
    db1->ExecuteCommand("CREATE TRIGGER Staff_Joined ON Staff FOR INSERT AS INSERT Joined SELECT Name FROM inserted");
    EXPECT_EQ(db1->Insert("INSERT INTO Staff (Name) VALUES ('Cid')"), 3);
    EXPECT_TRUE(db1->ExecuteDeleteCommand("DELETE FROM Staff WHERE ID = 9"));
    EXPECT_FALSE(db1->ExecuteDeleteCommand("DELETE FROM Staff WHERE ID = 3"));
    EXPECT_TRUE(db1->ExecuteCommandSuccessFul("DELETE FROM Staff WHERE ID = 9"));
}

TEST_F(Statements, ReadEveryTypeAsTheProgramShowsIt)
{
    EXPECT_EQ(db1->GetNRowANDColToList("SELECT Pay, Born, Life, Code FROM Staff ORDER BY ID", u'|'),
              (QStringList{"12.5000|2/28/1980||A|", "1234567890123.4567|3/1/1981 4:05:00 PM|||"}));
    EXPECT_EQ(
        db1->OKExecuteCommand("SELECT CAST(1 AS bit), CAST(-0.05 AS decimal(9,2)), CAST(NULL AS int), N'Zoë'", "|"),
        u"1|-0.05||Zoë|");
    EXPECT_EQ(db1->GetNColumnsToListACH("SELECT CAST('ab' AS char(4)), ' c '"), (QStringList{"ab  ", " c "}));
}

TEST_F(Statements, RowsAreReadByTheNamesOfTheirColumns)
{
    QStringList read;
    for (const TNamedRow &row : db1->Rows("DECLARE @one int = 1 SELECT Born, Pay, Name, ID, CAST(0.12345 AS "
                                          "decimal(9,5)) AS Rate, CAST(1 AS bit) AS IsMarried FROM Staff ORDER BY ID"))
        read << row.Text("NAME") + ' ' + row.Money("pay").ToString(4) + ' ' + row.Date("Born").toString(Qt::ISODate) +
                    ' ' + QString::number(row.Number("ID") + row.Flag("IsMarried")) + ' ' +
                    row.Exact("Rate").ToString();
    EXPECT_EQ(read, (QStringList{"Ann 12.5000 1980-02-28 2 0.12345", "Bob 1234567890123.4567 1981-03-01 3 0.12345"}));

    const TNamedRow nobody = db1->Row("SELECT Name, Pay, Born FROM Staff WHERE ID = 9");
    EXPECT_FALSE(nobody.Found());
    EXPECT_EQ(nobody.Text("Name"), "");
    EXPECT_TRUE(nobody.Money("Pay").IsZero());
    EXPECT_FALSE(nobody.Date("Born").isValid());
    EXPECT_THROW(nobody.Money("Wage"), Exception);
    EXPECT_THROW(db1->Row("SELECT Name FROM Staff").Money("Name"), EConvertError);
}

TEST_F(Statements, ReadLongValuesWhole)
{
    const QString life = QString("Life, ä line.\r\n").repeated(5000), name = QString(8000, 'x');
    QByteArray photo(100'000, '\0');
    for (qsizetype i = 0; i < photo.size(); ++i)
        photo[i] = char(i * 7);
    db1->ExecuteCommand(Sql("UPDATE Staff SET Life = ? WHERE ID = 1", life));
    db1->ExecuteCommand("UPDATE Staff SET Photo = 0x" + photo.toHex() + " WHERE ID = 1");
    EXPECT_EQ(db1->GetArrayString("SELECT ID, Life, '" + name + "', Name FROM Staff WHERE ID = 1"),
              (QStringList{"1", life, name, "Ann"}));
    EXPECT_EQ(db1->GetBlobColumn("SELECT Photo FROM Staff WHERE ID = 1"), photo);
    EXPECT_EQ(db1->GetBlobColumn("SELECT Photo FROM Staff WHERE ID = 2"), QByteArray());
}

TEST_F(Statements, RaiseTheErrorOfALaterResult)
{
    EXPECT_TRUE(Raises([] { db1->ExecuteCommand("SELECT Name FROM Staff UPDATE Staff SET Name = NULL"); }));
    EXPECT_TRUE(TakeShown().contains("Name"));
    EXPECT_TRUE(Raises([] { db1->OKExecuteCommand("UPDATE Staff SET Code = 'Z' SELECT 1 RAISERROR('No.', 16, 1)"); }));
    EXPECT_EQ(TakeShown(), u"No.");
    const QuietErrors quiet(*db1);
    EXPECT_TRUE(Raises([] { db1->ExecuteCommand("SELECT * FROM Nothing"); }));
    EXPECT_EQ(TakeShown(), u"");
    EXPECT_TRUE(InternalLog().join('\n').contains("[Native Error=208 ODBC State Code="));
}

TEST_F(Statements, TellRemarksAndOwnWarningsWithoutStopping)
{
    db1->ExecuteCommand("EXEC sp_addmessage 100001, 10, 'The check date lies in the past.'");
    EXPECT_EQ(db1->ExecuteCommand("PRINT 'thinking' SELECT 'done' RAISERROR(100001, 10, 1) SELECT 'more'"), u"done");
    EXPECT_EQ(TakeShown(), u"The check date lies in the past.");
    // Severity makes an error, whatever its number.
    EXPECT_TRUE(Raises([] { db1->ExecuteCommand("RAISERROR(100001, 16, 1)"); }));
    TakeShown();
}

TEST_F(Statements, FillListsAndFiles)
{
    const QString rows = "SELECT Name, Code FROM Staff ORDER BY ID ";
    EXPECT_EQ(db1->GetNColumnsToList(rows), (QStringList{"Ann", "A", "Bob", ""}));
    EXPECT_EQ(db1->GetOneColumn(rows, 2), (QStringList{"A", ""}));
    EXPECT_EQ(db1->GetArrayString("SELECT ID, Name FROM Staff WHERE ID = 9"), (QStringList{"", ""}));
    EXPECT_EQ(db1->GetSpecNRowSetsToList(rows + "SELECT 7"), (QStringList{"Ann", "A", "Bob", "", "7"}));
    EXPECT_EQ(db1->GetNameValuesToList(rows, true).Lines(), (QStringList{"Ann=A"}));
    EXPECT_EQ(db1->GetNameValuesToList(rows, false).Value("code"), u""); // the last row's empty value removes it

    const QString file = FFolder.filePath("out.txt");
    const auto content = [&] {
        QFile out(file);
        EXPECT_TRUE(out.open(QIODevice::ReadOnly));
        return out.readAll();
    };
    EXPECT_EQ(db1->ExecuteToFileDelimited("SELECT 1, 'say \"hi\"'", file, u','), 1);
    EXPECT_EQ(content(), "\xef\xbb\xbf\"1\",\"say \"\"hi\"\"\"\r\n");
    EXPECT_TRUE(db1->ExecuteToFile(rows, file));
    EXPECT_EQ(content(), "Ann\tA\r\nBob\t\r\n");
    EXPECT_FALSE(db1->ExecuteToFile(rows.left(29) + "WHERE ID = 9", file, 0, 1));
    EXPECT_EQ(InternalLog().filter("Retry ExecuteToFile").size(), 2);
}

TEST_F(Statements, FillGrids)
{
    TextTable grid;
    grid.SetColCount(1);
    grid.SetRowCount(2);
    grid.SetFixedRows(1);
    EXPECT_TRUE(db1->GetNColumns("SELECT ID, Name FROM Staff ORDER BY ID", grid));
    EXPECT_EQ(grid.ToCsv(), u"1,Ann\r\n2,Bob\r\n");
    db1->AddMoreRowsToGrid("SELECT 3, 'Cid'", grid);
    EXPECT_EQ(grid.Cell(1, 2), u"Cid");
    db1->GetNRSetsToGrid("SELECT 1 AS a, 2 AS b SELECT 'x' AS c", grid, true);
    EXPECT_EQ(grid.RowCount(), 4);
    EXPECT_EQ(grid.Cell(0, 0) + grid.Cell(1, 0) + grid.Cell(0, 1).trimmed() + grid.Cell(0, 2) +
                  grid.Cell(0, 3).trimmed(),
              u"ab1cx");
}

struct Columns : GridColumns {
    std::vector<TGridColumn> Items;
    int GetColumnCount() const override { return int(Items.size()); }
    TGridColumn *GetColumn(int index) override { return &Items.at(size_t(index)); }
};

TEST_F(Statements, LoadStoredProcedureGrids)
{
    db1->ExecuteCommand("CREATE PROCEDURE GRID_STAFF @Sort varchar(20) AS SELECT Name, Pay, 1 FROM Staff ORDER BY ID");
    TextTable grid;
    grid.SetColCount(4);
    grid.SetRowCount(2);
    grid.SetFixedRows(1);
    Columns columns;
    columns.Items = {
        {}, {.FCaption = "Name"}, {.FCaption = "Pay", .FDomain = "MONEY"}, {.FCaption = "", .FDomain = "TBX"}};
    db1->ExecuteToGridEx("GRID_STAFF '1'", grid, false, true, columns);
    EXPECT_EQ(columns.FSQLRowCount, 2);
    EXPECT_EQ(grid.RowCount(), 4); // the heading, the data and one empty row
    EXPECT_EQ(grid.Cell(1, 2) + grid.Cell(2, 1), u"Bob$12.50");
    EXPECT_TRUE(columns.Items[3].FHidden);
    EXPECT_EQ(grid.Cell(3, 1), u"");

    db1->ExecuteToGridEx("BOGUS_Title\\nA - B\\nC - D\\n", grid, true, false, columns);
    EXPECT_EQ(grid.Cell(1, 1) + grid.Cell(2, 1) + grid.Cell(1, 2) + grid.Cell(2, 2), u"ABCD");

    EXPECT_TRUE(Raises([&] { db1->ExecuteToGridEx("GRID_NOTHING", grid, true, false, columns); }));
    EXPECT_EQ(grid.RowCount(), 2);
    EXPECT_FALSE(db1->ExecutingAGrid());
}

// A grid whose user has seen enough after so many rows.
struct ImpatientGrid : TextTable {
    int Enough = 0;
    void SetCell(int column, int row, const QString &text) override
    {
        TextTable::SetCell(column, row, text);
        db1->FBailFromGrid = db1->FBailFromGrid || row == Enough;
    }
};

TEST_F(Statements, AStoppedGridKeepsItsRows)
{
    db1->ExecuteCommand("WHILE (SELECT COUNT(*) FROM Staff) < 600 INSERT INTO Staff (Name) SELECT Name FROM Staff");
    ImpatientGrid grid;
    grid.SetColCount(2);
    grid.SetRowCount(2);
    grid.SetFixedRows(1);
    grid.Enough = 500;
    Columns columns;
    columns.Items = {{}, {.FCaption = "Name"}};
    db1->ExecuteToGridEx("SELECT Name FROM Staff", grid, false, false, columns);
    EXPECT_EQ(columns.FSQLRowCount, 500);
    EXPECT_EQ(grid.RowCount(), 502);
    EXPECT_EQ(db1->ExecuteCommand("SELECT 'next'"), u"next");
}

TEST_F(Statements, LongOnesLeaveTheWindowsAlive)
{
    bool served = false;
    QMetaObject::invokeMethod(
        qApp, [&] { served = true; }, Qt::QueuedConnection);
    db1->ExecuteCommand("WAITFOR DELAY '00:00:00.200'");
    EXPECT_TRUE(served);
}

TEST_F(Statements, TransactionsAreLoggedByTheirLevel)
{
    const QString file = FFolder.filePath("transactions.log");
    StartTransactionLog(file);
    {
        Transaction outer(*db1);
        Transaction inner(*db1);
        inner.Commit();
    }
    StartTransactionLog({});
    QFile log(file);
    ASSERT_TRUE(log.open(QIODevice::ReadOnly | QIODevice::Text));
    const QStringList lines = QString::fromUtf8(log.readAll()).split('\n');
    ASSERT_EQ(lines.size(), 8);
    const char *beginnings[] = {"",
                                " Begin Transaction    - ",
                                "  Begin Transaction    - ",
                                "  Commit Transaction   - ",
                                "  TRANCOUNT IN COMMIT=1",
                                " Rollback Transaction - ",
                                " TRANCOUNT IN ROLLBACK=1"};
    for (int line = 1; line < 7; ++line)
        EXPECT_TRUE(lines[line].startsWith(beginnings[line])) << lines[line].toStdString();
}

TEST_F(Statements, TransactionsNestAndRollBackByThemselves)
{
    QString undone, newest = "Bea";
    {
        Transaction outer(*db1);
        outer.OnRollback([&] { undone += "outer"; });
        db1->ExecuteCommand("DELETE FROM Staff");
        {
            Transaction inner(*db1);
            inner.OnRollback([&] { undone += "inner "; });
            db1->ExecuteCommand("INSERT INTO Staff (Name) VALUES ('Dan')");
            db1->Assign(newest, "Dan");
            inner.Commit();
        }
        EXPECT_EQ(newest, u"Dan");
        EXPECT_EQ(Count(), 1);
        EXPECT_TRUE(db1->InTransaction());
    }
    EXPECT_EQ(undone, u"inner outer");
    EXPECT_EQ(newest, u"Bea");
    EXPECT_EQ(Count(), 2);
    EXPECT_FALSE(db1->InTransaction());
    Transaction kept(*db1);
    db1->ExecuteCommand("DELETE FROM Staff");
    kept.Commit();
    EXPECT_EQ(Count(), 0);
    EXPECT_EQ(db1->ExecuteCommand("SELECT @@TRANCOUNT"), u"0");
}

TEST_F(Statements, NothingIsSavedBehindAnErrorThatEndedTheTransaction)
{
    Transaction change(*db1);
    {
        const QuietErrors quiet(*db1); // as when an error is swallowed
        EXPECT_TRUE(Raises([] { db1->ExecuteCommand("UPDATE Staff SET Name = NULL"); }));
    }
    EXPECT_TRUE(Raises([] { db1->ExecuteCommand("DELETE FROM Staff"); }));
    EXPECT_TRUE(Raises([&] { change.Commit(); }));
    EXPECT_EQ(Count(), 2);
    TakeShown();
}

// The server goes on with the next statement after an error that a procedure raises.
TEST_F(Statements, OfManyAllAreStoredOrNone)
{
    db1->ExecuteCommand("CREATE PROCEDURE Hire @name varchar(30) AS IF @name = '150' BEGIN "
                        "RAISERROR('%s is hired already', 16, 1, @name) RETURN END "
                        "INSERT INTO Staff (Name) VALUES (@name) SELECT @name");
    const auto hire = [](int from) {
        QStringList hires;
        for (int i = from; i < from + 250; ++i)
            hires << Sql("EXECUTE Hire ?", QString::number(i));
        Transaction transaction(*db1);
        ExecuteMany(*db1, hires);
        transaction.Commit();
    };
    EXPECT_TRUE(Raises([&] { hire(0); }));
    EXPECT_EQ(TakeShown(), "150 is hired already");
    EXPECT_EQ(Count(), 2);
    hire(1000);
    EXPECT_EQ(Count(), 252);
}

TEST_F(Statements, ProceduresTakeAndGiveBackExactValues)
{
    db1->ExecuteCommand("CREATE PROCEDURE PAY_TRY @Name varchar(30), @Pay money, @Rate decimal(12,6), "
                        "@Since datetime, @Flag bit, @Note text = NULL, @Scan image = NULL, @Count int = NULL AS "
                        "SET NOCOUNT ON SET @Pay = @Pay * 2 "
                        "SELECT @Name, @Pay, @Rate, @Since, @Flag, @Note, @Scan, @Count RETURN 7");
    const QString note = QString("long ").repeated(3000).trimmed();
    const QByteArray scan(20'000, '\7');
    TStoredProcedure pay("PAY_TRY");
    ASSERT_EQ(pay.ParamCount(), 9);
    pay.ParamByName("name").SetAsString("O'Neil");
    pay.ParamByName("Pay").SetAsString("$45,035,996,273.7049");
    pay.ParamByName("Rate").SetAsFloat(*Decimal::FromText("0.062001"));
    pay.ParamByName("Since").SetAsDateTime(DateTime(QDate(2009, 1, 31), QTime(14, 35, 59)));
    pay.ParamByName("Flag").SetAsBoolean(true);
    pay.ParamByName("Note").SetAsString(note);
    pay.ParamByName("Scan").SetAsBytes(scan);
    EXPECT_EQ(pay.Execute(), 7);
    EXPECT_EQ(pay.ParamByName("Name").GetAsString(), u"O'Neil");
    EXPECT_EQ(pay.ParamByName("Pay").GetAsCurrency(), *Currency::FromText("90071992547.4098"));
    EXPECT_EQ(pay.ParamByName("Rate").GetAsString(), u"0.062001");
    EXPECT_EQ(pay.ParamByName("Since").GetAsString(), u"1/31/2009 2:35:00 PM");
    EXPECT_TRUE(pay.ParamByName("Flag").GetAsBoolean());
    EXPECT_EQ(pay.ParamByName("Note").GetAsString(), note);
    EXPECT_EQ(pay.ParamByName("Scan").GetAsBytes(), scan);
    EXPECT_TRUE(pay.ParamByName("Count").GetIsNull());

    EXPECT_TRUE(Raises([&] { pay.ParamByName("Nobody"); }));
    EXPECT_EQ(TakeShown(), u"Parameter Nobody not found in stored procedure PAY_TRY.");
    EXPECT_TRUE(Raises([&] { TStoredProcedure("CLOSED_TRY").ParamByName("Pay"); }));
    EXPECT_EQ(TakeShown(), u"You don't have permission for this, or CLOSED_TRY doesn't exist.");
}

TEST_F(Statements, ProceduresWithoutARowSetGiveOutputParameters)
{
    db1->ExecuteCommand(
        "CREATE PROCEDURE KEY_TRY @Next int OUTPUT, @Text varchar(20) OUTPUT AS SET NOCOUNT ON SET @Next = @Next + 1 "
        "SET @Text = 'key ' + @Text");
    TStoredProcedure next("KEY_TRY");
    next.ParamByName("Next").SetAsInteger(41);
    next.ParamByName("Text").SetAsString("x");
    EXPECT_EQ(next.Execute(), 0);
    EXPECT_EQ(next.ParamByName("Next").GetAsInteger(), 42);
    EXPECT_EQ(next.ParamByName("Text").GetAsString(), u"key x");

    db1->ExecuteCommand("CREATE PROCEDURE BAD_TRY @a int, @b int AS SELECT @a");
    EXPECT_TRUE(Raises([] { TStoredProcedure("BAD_TRY").Execute(); }));
    EXPECT_TRUE(TakeShown().startsWith("The number of output parameter values"));
}

TEST_F(Statements, ScriptsRunBatchByBatch)
{
    QStringList notes;
    QList<int> lines;
    db1->ExecuteScript(
        "--$MSG  Working \r\n-- a remark\r\nINSERT INTO Staff (Name)\r\n  VALUES ('Eve')\r\n go \r\nGO\n\n"
        "SELECT 'GO 2'\nDELETE FROM Staff WHERE Name = 'Ann'",
        [&](const TJexDatabase::ScriptBatch &batch) { lines << batch.Line; },
        [&](const QString &note) { notes << note; });
    EXPECT_EQ(notes, QStringList{"Working"});
    EXPECT_EQ(lines, (QList<int>{2, 7}));
    EXPECT_EQ(db1->GetNColumnsToList("SELECT Name FROM Staff ORDER BY ID"), (QStringList{"Bob", "Eve"}));
    EXPECT_TRUE(
        Raises([] { db1->ExecuteScript("DELETE FROM Staff\nGO\nSELECT * FROM Nothing\nGO\nDROP TABLE Staff"); }));
    EXPECT_EQ(Count(), 0);

    QFile script(FFolder.filePath("s.sql"));
    ASSERT_TRUE(script.open(QIODevice::WriteOnly));
    script.write("SELECT 1, 2\nGO\nSELECT * FROM Nothing\nGO\nSELECT 'last'");
    script.close();
    db1->FLogFileName = FFolder.filePath("messages.log");
    EXPECT_FALSE(db1->RunScriptFileMsg(script.fileName(), {}, true));
    QFile log(db1->FLogFileName);
    ASSERT_TRUE(log.open(QIODevice::ReadOnly | QIODevice::Text));
    const QByteArray text = log.readAll();
    EXPECT_TRUE(text.startsWith("Log file created.\n"));
    EXPECT_LT(text.indexOf("1\t2"), text.indexOf("[[Korvel Script Error]]"));
    EXPECT_LT(text.indexOf("[[Korvel Script Error]]"), text.indexOf("\nlast"));
}

TEST_F(Statements, WhatADeadlockHasUndoneIsStoredAgain)
{
    int attempts = 0, undone = 0;
    const auto store = [&](Transaction &transaction) {
        transaction.OnRollback([&] { ++undone; });
        db1->ExecuteCommand("INSERT INTO Staff (Name) VALUES ('Cid')");
        if (++attempts == 1)
            throw EDeadlock("another transaction went first");
        return true;
    };
    EXPECT_TRUE(StoreInTransaction(*db1, store));
    EXPECT_EQ(attempts, 2);
    EXPECT_EQ(undone, 1);
    EXPECT_EQ(Count(), 3);
    // Within another transaction all of that one would have to be done again.
    attempts = 0;
    const Transaction outer(*db1);
    EXPECT_THROW(StoreInTransaction(*db1, store), EDeadlock);
    EXPECT_EQ(attempts, 1);
}

TEST_F(Statements, AConnectionThatWasNeverMadeAnswersAtOnce)
{
    TJexDatabase other;
    EXPECT_THROW(other.ExecuteCommand("SELECT 1"), EAbort);
    other.FDisplayErrors = false;
    EXPECT_TRUE(Raises([&] { other.DriverConnect(ConnectionString().replace("Try-0ut", "wrong")); }));
    EXPECT_EQ(other.EarlyError(), 2U);
    EXPECT_FALSE(other.Active());
}

} // namespace

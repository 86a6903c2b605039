// What the database layer costs on the local server.
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/StringGrid.h"

#include <QTemporaryDir>
#include <benchmark/benchmark.h>

namespace
{

// One server with a configuration key and 10,000 timecards, for all measurements.
QString Server()
{
    static const QTemporaryDir folder;
    static const QString settings = [] {
        const QString text = QStringLiteral("DRIVER=%1/lib/libkorvelsql.so;SERVER=%2;UID=sa;PWD=Try-0ut;")
                                 .arg(QStringLiteral(KORVEL_BUILD_DIR), folder.path());
        TJexDatabase database;
        database.DriverConnect(text);
        database.ExecuteScript(QStringLiteral(R"(
CREATE TABLE JexSysConfig (ConfigKey varchar(255) NOT NULL PRIMARY KEY, ValueString varchar(8000) NULL)
INSERT INTO JexSysConfig VALUES ('Korvel\UseIt', 'Yes')
GO
CREATE PROCEDURE JexConfigReadString @Key varchar(255) AS
SET NOCOUNT ON
SELECT ValueString FROM JexSysConfig WHERE ConfigKey = @Key
GO
CREATE TABLE Timecard (ID int IDENTITY PRIMARY KEY, Employee char(8), Name varchar(40), Customer varchar(40), Week datetime,
    Hours decimal(9, 2), Overtime decimal(9, 2), Pay money, Bill money, Branch char(4), Status varchar(20), Note varchar(60))
GO
DECLARE @n int
SET @n = 0
BEGIN TRANSACTION
WHILE @n < 10000
BEGIN
    SET @n = @n + 1
    INSERT INTO Timecard (Employee, Name, Customer, Week, Hours, Overtime, Pay, Bill, Branch, Status, Note)
    VALUES (RIGHT('00000000' + CAST(@n AS varchar(8)), 8), 'Employee number ' + CAST(@n AS varchar(8)), 'Some customer, Inc.',
        DATEADD(day, @n % 700, '1/4/2009'), 40, @n % 10, 12.5 + @n % 7, 18.75 + @n % 9, 'PDX', 'Approved', NULL)
END
COMMIT TRANSACTION
)"));
        return text;
    }();
    return settings;
}

void OpenConnection(benchmark::State &state)
{
    Server();
    for (auto _ : state) {
        TJexDatabase database;
        database.DriverConnect(Server());
    }
}
BENCHMARK(OpenConnection)->Unit(benchmark::kMicrosecond);

void ReadConfigurationKey(benchmark::State &state)
{
    TJexDatabase database;
    database.DriverConnect(Server());
    for (auto _ : state)
        benchmark::DoNotOptimize(database.ConfigSysYesNo(Setting::HideDOT));
}
BENCHMARK(ReadConfigurationKey)->Unit(benchmark::kMicrosecond);

void SelectByKey(benchmark::State &state)
{
    TJexDatabase database;
    database.DriverConnect(Server());
    int id = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(database.GetArrayString(Sql("SELECT * FROM Timecard WHERE ID = ?", id++ % 10000 + 1)));
}
BENCHMARK(SelectByKey)->Unit(benchmark::kMicrosecond);

struct TwelveColumns : GridColumns {
    std::vector<TGridColumn> Items = std::vector<TGridColumn>(13);
    int GetColumnCount() const override { return int(Items.size()); }
    TGridColumn *GetColumn(int index) override { return &Items[size_t(index)]; }
};

void FillGridOf10000Rows(benchmark::State &state)
{
    TJexDatabase database;
    database.DriverConnect(Server());
    TStringGrid grid;
    grid.SetColCount(13);
    grid.resize(900, 600);
    grid.show();
    TwelveColumns columns;
    for (auto _ : state)
        database.ExecuteToGridEx(QStringLiteral("SELECT * FROM Timecard ORDER BY ID"), grid, true, false, columns);
    if (grid.Cell(3, 10000) != u"Employee number 10000")
        state.SkipWithError("The grid is not filled.");
}
BENCHMARK(FillGridOf10000Rows)->Unit(benchmark::kMillisecond);

} // namespace

// Finding candidates among 200,000 people: what a recruiter waits for.
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "matching/criteria/CriteriaEngine.h"

#include <QProcess>
#include <QTemporaryDir>
#include <benchmark/benchmark.h>

namespace
{
// The sample agency, grown: each person has five of 250 skills.
constexpr char People[] = R"(
SELECT TOP 450 ROW_NUMBER() OVER (ORDER BY PostalCode) AS N INTO #number FROM CodeGeoLocation
SELECT (A.N - 1) * 450 + B.N AS N, 'X' + RIGHT('0000000' + RTRIM((A.N - 1) * 450 + B.N), 7) AS Person INTO #people FROM #number A CROSS JOIN #number B WHERE (A.N - 1) * 450 + B.N <= 200000
INSERT INTO EmployeeMaster (Employee_ID, First_Name, Last_Name, Branch_ID, Status, City, Phone)
SELECT Person, 'Person', 'Number ' + RTRIM(N), CASE N % 8 WHEN 0 THEN 'SPR' ELSE 'IND' END, CASE N % 5 WHEN 0 THEN '2' ELSE '1' END, 'Springfield', '2175550100' FROM #people
INSERT INTO IO_Skill (Code, Description) SELECT 'K' + RIGHT('000' + RTRIM(N - 1), 3), 'Skill ' + RTRIM(N) FROM #number WHERE N <= 250
INSERT INTO EmployeeSkill (EMPLOYEE_ID, Skill_ID, Years_Experience)
SELECT P.Person, 'K' + RIGHT('000' + RTRIM((P.N * 7 + S.N * 53) % 250), 3), P.N % 12 FROM #people P CROSS JOIN #number S WHERE S.N <= 5
INSERT INTO QuillonSearches (QuillonKey, QuillonDescription) VALUES ('BENCH', 'Many people')
INSERT INTO QuillonColumnMaster (QuillonKey, Column_Number, ColumnKey) VALUES ('BENCH', 1, 61), ('BENCH', 2, 36), ('BENCH', 3, 129)
UPDATE STATISTICS EmployeeMaster
UPDATE STATISTICS EmployeeSkill)";

void Connect()
{
    static const QTemporaryDir folder;
    static const auto *layer = new DatabaseLayer; // until the program ends
    benchmark::DoNotOptimize(layer);
    static const bool connected = [] {
        const QString build = QStringLiteral(KORVEL_BUILD_DIR),
                      text =
                          QStringLiteral("Driver=%1/lib/libkorvelsql.so;Server=%2;UID=sa;PWD=Try-0ut;Database=korvel;")
                              .arg(build, folder.path());
        QProcess::execute(
            build + QStringLiteral("/bin/korvel-database"),
            {text, QStringLiteral("--sample"), QStringLiteral("--passwords"), folder.filePath("passwords")});
        db1->FUserName = QStringLiteral("sa");
        db1->DriverConnect(text);
        Transaction transaction(*db1);
        db1->ExecuteCommand(People);
        transaction.Commit();
        return true;
    }();
    benchmark::DoNotOptimize(connected);
}

// Active people of a branch with a skill, or one of several.
void FindCandidates(benchmark::State &state)
{
    Connect();
    db1->ExecuteCommand("DELETE FROM QuillonCriteriaAdvance WHERE QuillonKey = 'BENCH'");
    auto ask = [place = 0](int column, int group, const char *condition, const QString &value) mutable {
        db1->ExecuteCommand(Sql("INSERT INTO QuillonCriteriaAdvance (QuillonKey, Sequence, Column_ID, Group_Number, "
                                "Condition, DataValue) VALUES ('BENCH', ?, ?, ?, ?, ?)",
                                place++, column, group, condition, value));
    };
    constexpr int Status = 129, Skill = 87;
    ask(Status, 0, "=", "1");
    for (int i = 0; i < state.range(0); ++i)
        ask(Skill, state.range(0) > 1 ? 1 : 0, "LIKE", QString("K%1").arg(i + 10, 3, 10, QChar('0')));
    for (auto _ : state)
        ExecuteMatchCriteria({.QuillonKey = "BENCH"});
    state.counters["candidates"] =
        db1->ExecuteCommand("SELECT COUNT(*) FROM QuillonDetail WHERE QuillonKey = 'BENCH'").toInt();
}
BENCHMARK(FindCandidates)->Arg(1)->Arg(3)->Unit(benchmark::kMillisecond);

void ListCandidates(benchmark::State &state)
{
    Connect();
    for (auto _ : state) {
        db1->ExecuteCommand("EXECUTE EW_UM_ChangeColumn 'BENCH', NULL, NULL");
        benchmark::DoNotOptimize(db1->GetRows("EXECUTE GRID_vwQuillon '3', 'BENCH', NULL"));
    }
}
BENCHMARK(ListCandidates)->Unit(benchmark::kMillisecond);
} // namespace

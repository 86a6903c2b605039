#include "matching/criteria/CriteriaEngine.h"

#include "foundation/database/Database.h"
#include "foundation/database/FullText.h"
#include "foundation/database/SearchCriteria.h"
#include "foundation/database/SqlText.h"
#include "matching/Matches.h"
#include "matching/search/QueryLanguage.h"

#include <QStringList>

namespace
{
constexpr char Dropped[] = "IF OBJECT_ID('tempdb..#QuillonDetailTemp') IS NOT NULL DROP TABLE #QuillonDetailTemp";

// Columns of the catalogue with a rule of their own.
enum CriterionColumn { Resume = 170, WeeklyHours = 172, History = 175 };
const QStringList DegreeColumns{"118", "184", "186"};

struct TMatchCriterion : TSearchCriterion {
    QString ColumnKey;
    bool IsQuick = false;
};

// A degree stands for its rank: better ones meet "at least", too. A range may begin with the higher one.
QString DegreeWeights(const QString &degrees)
{
    QStringList weights =
        db1->GetOneColumn(Sql("EXECUTE JexSYS_GetDegreeWeight ?, ?", degrees.section('@', 0, 0).trimmed(),
                              degrees.section('@', 1).trimmed()),
                          1);
    std::ranges::sort(weights, {}, [](const QString &weight) { return weight.toInt(); });
    return weights.join('@');
}

QString FullTextCondition(const TMatchCriterion &criterion)
{
    const QString text = ReplaceCAndCPlusPlusInCriteria(
        criterion.IsQuick ? ExtractFromPrettySearch(criterion.Value) : CheckAdvancedBooleanSearch(criterion.Value));
    const auto found = [&](const QString &table, const QString &columns) {
        return "SELECT Employee_ID FROM " + table + " WHERE CONTAINS(" + columns + ", " + Sql("?", text) + ')';
    };
    const TSearchColumn &of = criterion.Of;
    switch (criterion.ColumnKey.toInt()) {
    case Resume:
        return "Employee_ID IN (" + found("Resume", "Resume_Text") + " UNION " +
               found("EMPLOYEESKILL_DAXTRA", "daxtra_skill_code") + ')';
    case History:
        return Sql("Employee_ID IN (SELECT Employee_ID FROM dbo.SearchHistory(?) WHERE Place = 'COM')", text);
    default:
        return "Employee_ID IN (" + found(of.Table, of.Column) + ')';
    }
}

void Prepare(TMatchCriterion &criterion)
{
    const QString type = criterion.Of.DataType.toUpper();
    if (type == u"FULLTEXTSEARCH") {
        criterion.Ready = FullTextCondition(criterion);
    } else if (DegreeColumns.contains(criterion.ColumnKey)) {
        const int first =
            criterion.Value.indexOf('*') < 0 ? int(criterion.Value.size()) : int(criterion.Value.indexOf('*'));
        criterion.Value.replace(0, first, DegreeWeights(criterion.Value.left(first)));
        criterion.Of.DataType = QString(type).replace("IOCODE", "NUMBER");
    } else if (type == u"INDUSTRYCODE" && criterion.Condition == u"=") { // "this or more detailed"
        criterion.Condition = "BETWEEN";
        criterion.Value += '@' + db1->ExecuteCommand(Sql("EXECUTE JexSYS_GetIndustryCodeRangeEnd ?", criterion.Value));
    } else if (criterion.Of.Column.endsWith("Phone")) { // stored without "(", ")" and "-"
        if (const QString digits = db1->ExecuteCommand(Sql("SELECT dbo.PhoneDigits(?)", criterion.Value));
            !digits.isEmpty())
            criterion.Value = digits;
    }
}

std::vector<TMatchCriterion> LoadCriteria(const QString &match)
{
    std::vector<TMatchCriterion> criteria;
    for (const TNamedRow &row :
         db1->Rows(Sql("SELECT M.Column_ID, M.Group_Number, M.Condition, M.DataValue, M.IsQuick, "
                       "C.SearchDataType, C.SearchColumn, C.SearchTable, C.JoinClause "
                       "FROM (SELECT 1 AS IsQuick, Sequence, Column_ID, Group_Number, Condition, DataValue "
                       "FROM QuillonCriteriaQuick WHERE QuillonKey = ? "
                       "UNION ALL SELECT 0, Sequence, Column_ID, Group_Number, Condition, DataValue "
                       "FROM QuillonCriteriaAdvance WHERE QuillonKey = ? AND IsSpecialCriteria = 0) M "
                       "LEFT JOIN QuillonColumn C ON C.ColumnKey = M.Column_ID WHERE M.Column_ID IS NOT NULL "
                       "ORDER BY M.IsQuick DESC, M.Sequence",
                       match, match))) {
        if (row.Text("SearchTable").isEmpty())
            throw Exception(
                "This match uses a criterion that is no longer available. Please choose its criteria again.");
        TMatchCriterion criterion;
        criterion.ColumnKey = row.Text("Column_ID");
        criterion.Group = int(row.Number("Group_Number"));
        criterion.Condition = row.Text("Condition");
        criterion.Value = row.Text("DataValue");
        criterion.IsQuick = row.Flag("IsQuick");
        criterion.Of = {row.Text("SearchDataType"), row.Text("SearchColumn"), row.Text("SearchTable"),
                        row.Text("JoinClause")};
        Prepare(criterion);
        criteria.push_back(std::move(criterion));
    }
    return criteria;
}

// Free hours are counted for those who are left when all else holds. They are compared afterwards, with their group.
struct TCriteriaByStep {
    std::vector<TSearchCriterion> First, WithHours;

    explicit TCriteriaByStep(const std::vector<TMatchCriterion> &all)
    {
        const auto asksForHours = [](const TMatchCriterion &one) { return one.ColumnKey.toInt() == WeeklyHours; };
        for (const TMatchCriterion &one : all) {
            const bool later = asksForHours(one) || (one.Group > 0 && std::ranges::any_of(all, [&](const auto &other) {
                                                         return other.Group == one.Group && asksForHours(other);
                                                     }));
            TSearchCriterion criterion = one;
            if (asksForHours(one))
                criterion.Of.Table = "#QuillonDetailTemp";
            (later ? WithHours : First).push_back(std::move(criterion));
        }
    }
};

QString NotDNSB(const TMatchRun &run)
{
    if (run.IncludeDNSB || run.CustomerID.isEmpty())
        return {};
    return Sql(" AND NOT EXISTS (SELECT * FROM OrderAssignment A "
               "WHERE A.Employee_ID = EmployeeMaster.Employee_ID AND (A.Division_ID = ? AND A.DNSBCode = 1 "
               "OR A.Customer_ID = ? AND A.DNSBCode IN (2, 3)))",
               run.DivisionID, run.CustomerID);
}

void FindCandidates(const TMatchRun &run)
{
    const std::vector<TMatchCriterion> criteria = LoadCriteria(run.QuillonKey);
    db1->ExecuteCommand(Dropped);
    db1->ExecuteCommand("CREATE TABLE #QuillonDetailTemp (Employee_ID CHAR(8) COLLATE DATABASE_DEFAULT NOT NULL, "
                        "CHECKFLAG INT NOT NULL, PercentMatch INT NULL, HoursAvailable DECIMAL(9,2) NULL)");
    if (criteria.empty())
        return;
    const TCriteriaByStep step(criteria);
    QString condition = SearchCondition(step.First, "EmployeeMaster", "Employee_ID");
    if (criteria.front().Group > 0 || condition.isEmpty()) // nothing says whom to begin with
        condition = "Status IN ('1', '2')" + (condition.isEmpty() ? QString() : " AND " + condition);
    db1->ExecuteCommand("INSERT INTO #QuillonDetailTemp (Employee_ID, CHECKFLAG, PercentMatch) "
                        "SELECT Employee_ID, 0, NULL FROM EmployeeMaster WHERE " +
                        condition + NotDNSB(run));
    if (step.WithHours.empty())
        return;
    db1->ExecuteCommand(Sql("EXECUTE JexQuillon_HOURS_AVAILABLE ?", run.OrderID));
    const QString holds = SearchCondition(step.WithHours, "#QuillonDetailTemp", "Employee_ID");
    db1->ExecuteCommand("DELETE FROM #QuillonDetailTemp WHERE CASE WHEN " + holds + " THEN 1 ELSE 0 END = 0");
}

void AddRespondents(const TMatchRun &run)
{
    if (run.IncludeResponses)
        db1->ExecuteCommand(Sql("INSERT INTO #QuillonDetailTemp (Employee_ID, CHECKFLAG, PercentMatch) "
                                "SELECT Employee_ID, 0, NULL FROM QuillonResponse "
                                "WHERE QuillonKey = ? "
                                "AND Employee_ID NOT IN (SELECT Employee_ID FROM #QuillonDetailTemp)",
                                run.QuillonKey));
}

void KeepCandidates(const TMatchRun &run)
{
    Transaction transaction(*db1);
    if (!run.AddToExisting)
        for (const char *table : {"QuillonDetail", "QuillonColumnData"})
            db1->ExecuteCommand(Sql("DELETE FROM ? WHERE QuillonKey = ?", SqlName(table), run.QuillonKey));
    db1->ExecuteCommand(Sql("INSERT INTO QuillonDetail (QuillonKey, Employee_ID, PercentMatch, HoursAvailable) "
                            "SELECT ?, Employee_ID, PercentMatch, HoursAvailable FROM #QuillonDetailTemp "
                            "WHERE Employee_ID NOT IN (SELECT Employee_ID FROM QuillonDetail WHERE QuillonKey = ?)",
                            run.QuillonKey, run.QuillonKey));
    db1->ExecuteCommand(Sql("EXECUTE JexQuillon_INSERT_AUDIT_TRAIL ?, 'Executed Search Criteria'", run.QuillonKey));
    if (run.AddToExisting)
        NoteInTrail(run.QuillonKey, "Kept Former Candidates");
    transaction.Commit();
}
} // namespace

bool ExecuteMatchCriteria(const TMatchRun &run, const TMatchProgress &goOn)
{
    const auto next = [&](int percent, const char *step) { return !goOn || goOn(percent, step); };
    const char *const executing = "Executing Criteria...";
    if (!next(0, executing))
        return false;
    FindCandidates(run);
    if (!next(60, executing))
        return false;
    AddRespondents(run);
    db1->ExecuteCommand(Sql("EXECUTE JexQuillon_EXECUTE_SPECIALCRITERIA ?", run.QuillonKey));
    if (!next(80, "Retrieving qualified candidates... "))
        return false;
    KeepCandidates(run);
    db1->ExecuteCommand(Dropped);
    next(100, "");
    return true;
}

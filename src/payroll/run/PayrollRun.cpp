#include "payroll/run/PayrollRun.h"

#include "foundation/database/BulkInsert.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

namespace
{
constexpr int MostRounds = 20; // deductions before taxes fit after three or four

TBulkInsert::Value TextOrNull(const QString &text)
{
    return text.isEmpty() ? TBulkInsert::Value() : TBulkInsert::Value(text);
}

QString PersonOf(const TDeductionEmployee &line)
{
    return line.m_PRTaxGroupKey + u'*' + line.m_EmployeeKey;
}
} // namespace

TPayrollRun::~TPayrollRun()
{
    if (!FIsLocked || FDatabase.Lost())
        return;
    try {
        FDatabase.ExecuteCommand(QStringLiteral("EXECUTE LOCK_RELEASE 'PR_BUILD', 'ALL'"));
    } catch (const Exception &) { // the server gives it back when the connection ends
    }
}

bool TPayrollRun::Lock()
{
    return FIsLocked = FDatabase.OKExecuteCommand(QStringLiteral("EXECUTE LOCK_ACQUIRE 'PR_BUILD', 'ALL'")) == u"1";
}

QString TPayrollRun::Calculate(const Order &order)
{
    FBatchKey = FDatabase.OKExecuteCommand(Sql("EXECUTE PR_BUILD_STEP01 ?, ?", order.CheckDate, order.Comment));
    Log(QStringLiteral("Got BatchKey %1 from PR_BUILD_STEP01").arg(FBatchKey));
    ReadTimecards();
    FParameters.Initialize(FDatabase, order.CheckDate, [this](const QString &text) { Log(text); });
    for (int round = 1;; ++round) {
        CalculateGroups();
        LeaveOut();
        Upload();
        Log(QStringLiteral("PR_BUILD_STEP02 CALLED"));
        for (const QString &person : FDatabase.GetOneColumn(
                 Sql("EXECUTE PR_BUILD_STEP02 ?, ?, ?", FBatchKey.toInt(), order.CheckDate, order.EICCode), 1))
            FFailed.insert(person,
                           QStringLiteral("The taxes are more than the pay. Set up the codes for payroll advances "
                                          "under Manage System Keys, or correct the timecard."));
        Log(QStringLiteral("PR_BUILD_STEP02 RETURNED"));
        LeaveOut();
        if (round == MostRounds || !MustBeCalculatedAgain())
            break;
        ReadTimecards();
    }
    Log(QStringLiteral("PR_BUILD_STEP03 CALLED"));
    Transaction transaction(FDatabase);
    FDatabase.ExecuteCommand(Sql("EXECUTE PR_BUILD_STEP03 ?, ?, ?, ?", FBatchKey.toInt(), order.CheckDate,
                                 order.AccrueBenefits, order.EICCode));
    transaction.Commit();
    Log(QStringLiteral("PR_BUILD_STEP03 RETURNED"));
    Tell(QStringLiteral("Done : "), 1, 1);
    return FBatchKey;
}

void TPayrollRun::ReadTimecards()
{
    Log(QStringLiteral("GetAllTimecards"));
    Tell(QStringLiteral("Running ... "), 0, 0);
    FTimecards.clear();
    QHash<qint64, QHash<QString, qint64>> alsoTaxed;
    FDatabase.ForEachRow("EXECUTE PR_BUILD_TAX_ENGINE_ALSO_TAXED", [&](const TNamedRow &row) {
        alsoTaxed[row.Number("TimecardDetailKey")].insert(row.Text("Tax").toUpper(), row.Number("Cents"));
    });
    FDatabase.ForEachRow("EXECUTE PR_BUILD_TAX_ENGINE_EARNINGS", [&](const TNamedRow &row) {
        TEarnings &earnings = FTimecards.emplace_back(row);
        earnings.AlsoTaxed = alsoTaxed.value(earnings.TimecardDetailKey);
    });
}

// Lines of one key stand together. A rate, filing status or table that is missing concerns one person only.
void TPayrollRun::CalculateGroups()
{
    TTaxEngine engine(FParameters);
    engine.Log = OnLog;
    FLines.clear();
    for (size_t begin = 0, end; begin < FTimecards.size(); begin = end) {
        for (end = begin; end < FTimecards.size() && FTimecards[end].Key == FTimecards[begin].Key;)
            ++end;
        const std::vector<TEarnings> group(FTimecards.begin() + ptrdiff_t(begin), FTimecards.begin() + ptrdiff_t(end));
        std::vector<TDeductionEmployee> lines;
        try {
            lines = engine.Calculate(group);
        } catch (const Exception &fault) {
            engine.Failures << fault.Message();
        }
        if (!engine.Failures.isEmpty())
            FFailed.insert(group.front().PRTaxGroupKey + u'*' + group.front().EmployeeKey,
                           std::exchange(engine.Failures, {}).first());
        FLines.insert(FLines.end(), lines.begin(), lines.end());
        if (OnGroup)
            OnGroup(group, lines);
        Tell(QStringLiteral("Running ... "), qsizetype(end), qsizetype(FTimecards.size()));
    }
}

void TPayrollRun::LeaveOut()
{
    if (FFailed.isEmpty())
        return;
    std::erase_if(FLines, [this](const TDeductionEmployee &line) { return FFailed.contains(PersonOf(line)); });
    // It concerns everybody: the batches stay as they are.
    if (FLines.empty() && FDatabase.ExecuteCommand("SELECT COUNT(*) FROM PR_WORK_BUILD_CHECK") == u"0") {
        QStringList reasons = FFailed.values();
        reasons.removeDuplicates();
        throw Exception(reasons.join(u'\n'));
    }
    for (const auto &[person, reason] : std::exchange(FFailed, {}).asKeyValueRange()) {
        const QString company = person.section(u'*', 0, 0), employee = person.section(u'*', 1);
        const QString batch =
            FDatabase.OKExecuteCommand(Sql("EXECUTE PR_BUILD_LEAVE_OUT ?, ?, ?", company, employee, reason.left(255)));
        FLeftOut << QStringLiteral("%1: %2 (batch %3)")
                        .arg(FDatabase.ExecuteCommand(Sql("SELECT RTRIM(First_Name) + ' ' + RTRIM(Last_Name) "
                                                          "FROM EmployeeMaster WHERE Employee_ID = ?",
                                                          employee)),
                             reason, batch);
    }
}

// Some people's pay can't bear what was to be taken before taxes. Less is taken from them, and so the taxes are others.
bool TPayrollRun::MustBeCalculatedAgain()
{
    const QStringList people = FDatabase.GetOneColumn(QStringLiteral("EXECUTE PR_BUILD_PRETAX_AGAIN"), 1);
    const QSet<QString> again(people.begin(), people.end());
    for (const TDeductionEmployee &line : FLines)
        if (!again.isEmpty() && again.contains(PersonOf(line)))
            FParameters.PRDeductionYTD.Update(line.m_LoadTotalKey, -line.EarningsUsed, -line.EarningsTaxed,
                                              -line.Amount);
    return !again.isEmpty();
}

// In one transaction: nothing else is served meanwhile, and either all lines are there or none.
void TPayrollRun::Upload()
{
    Log(QStringLiteral("UploadSQL"));
    Transaction transaction(FDatabase);
    TBulkInsert rows(FDatabase, QStringLiteral("PR_WORK_BUILD_TAX_ENGINE"),
                     {"EMGROUPKEY", "PRTaxGroupKey", "EmployeeKey", "DeductionKey", "Responsible", "DeductionAmount",
                      "Earnings", "EarningsTaxable", "EarningsUsed", "Comment50", "LINEKEY", "MAGMEDIA01", "BRANCHKEY",
                      "TimecardDetailKey", "WeekEnding", "NumberOfPeriods"});
    QString lastEmployee;
    qint64 lineKey = 0; // of an employee's lines
    for (size_t i = 0; i < FLines.size(); ++i) {
        const TDeductionEmployee &line = FLines[i];
        const QString employee = PersonOf(line);
        if (employee != std::exchange(lastEmployee, employee))
            lineKey = 0;
        const bool isOregon = line.m_DeductionKey == u"OREUG"; // reported by timecard line
        rows.Add({employee, line.m_PRTaxGroupKey, line.m_EmployeeKey,
                  line.m_DeductionKey == u"FIT2020" ? QStringLiteral("FIT") : line.m_DeductionKey,
                  QString(line.m_Responsible == TDeductionEmployee::Employer ? u'M' : u'E'),
                  Currency::FromCents(line.Amount), Currency::FromCents(line.EarningsGross),
                  Currency::FromCents(line.EarningsTaxed), Currency::FromCents(line.EarningsUsed),
                  TextOrNull(line.Comment50), ++lineKey, TextOrNull(line.m_MAGMEDIA01), TextOrNull(line.BranchKey),
                  line.TimecardDetailKey < 0 ? TBulkInsert::Value() : TBulkInsert::Value(line.TimecardDetailKey),
                  line.WeekEnding, isOregon ? line.LocalTaxTimecardDetailKey : line.EarningsFrequency});
        if (i % 1000 == 0)
            Tell(QStringLiteral("Uploading : "), qsizetype(i), qsizetype(FLines.size()));
    }
    rows.Finish();
    transaction.Commit();
}

void TPayrollRun::Log(const QString &text)
{
    FDatabase.ExecuteCommand(Sql("EXECUTE BATCH_LOG_INFO ?, ?", FBatchKey.toInt(), text + QStringLiteral(" (Korvel)")));
    if (OnLog)
        OnLog(text);
}

void TPayrollRun::Tell(const QString &text, qsizetype done, qsizetype all) const
{
    if (OnProgress)
        OnProgress(text, int(done), int(all));
}

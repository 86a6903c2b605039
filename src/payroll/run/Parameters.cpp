#include "payroll/run/Parameters.h"

#include "foundation/database/Database.h"
#include "foundation/database/Row.h"
#include "foundation/database/SqlText.h"

using Log = std::function<void(const QString &)>;

qint64 WholeNumber(const QString &text)
{
    bool isNumber = text.isEmpty();
    const qint64 number = isNumber ? 0 : text.toLongLong(&isNumber);
    if (!isNumber)
        throw EConvertError(QStringLiteral("'%1' is not a whole number").arg(text));
    return number;
}

// --- Rows by names ---

TNamedRow::TNamedRow(const QStringList &names)
{
    for (int place = 0; place < names.size(); ++place)
        FPlaces.insert(names[place].trimmed().toUpper(), place);
}

int TNamedRow::Place(const char *name) const
{
    const auto found = FPlaces.constFind(QString::fromLatin1(name).toUpper());
    if (found == FPlaces.constEnd())
        throw Exception(
            QStringLiteral("Unable to locate %1 in the answer of the database").arg(QLatin1StringView(name)));
    return *found;
}

qint64 TNamedRow::Number(const char *name) const
{
    return WholeNumber(Text(name));
}

void ForEachNamedRow(TJexDatabase &database, const QString &statement,
                     const std::function<void(const TNamedRow &)> &work)
{
    TRow rows(database);
    rows.InitializeSQL(statement);
    QStringList names;
    for (int column = 1; column <= rows.ColumnCount(); ++column)
        names << rows.GetColumnName(column);
    TNamedRow row(names);
    while (rows.MoveNext()) {
        row.Values = rows.GetColumnsData();
        work(row);
    }
    rows.Finish();
}

// --- Totals of the year ---

void TPRDeductionYTDList::Initialize(TJexDatabase &database, QDate checkDate)
{
    for (const QStringList &row : database.GetRows(Sql("EXECUTE PR_BUILD_TAX_ENGINE_GRID_DEDYTD ?", checkDate)))
        FTotals.insert(row[0].toUpper(), {WholeNumber(row[1]), WholeNumber(row[2]), WholeNumber(row[3])});
}

void TPRDeductionYTDList::Update(const QString &key, qint64 used, qint64 taxed, qint64 amount)
{
    const auto totals = FTotals.find(key);
    if (totals == FTotals.end())
        throw Exception(QStringLiteral("PRDeductionYTDList.Update cannot locate %1.").arg(key));
    totals->EarningsUsed += used;
    totals->EarningsTaxed += taxed;
    totals->Amount += amount;
}

// --- The lists ---

namespace
{
// Reads a row from left to right.
class Reader
{
public:
    explicit Reader(const QStringList &row) : FRow(row) {}
    QString Text() { return FRow[FPlace++].trimmed().toUpper(); }
    qint64 Number() { return WholeNumber(FRow[FPlace++].trimmed()); }
    bool Flag() { return Text() == u"1"; }
    TSharedTax SharedTax()
    {
        TSharedTax tax;
        for (qint64 *value : {&tax.Employer.Rate, &tax.Employer.Limit, &tax.Employee.Rate, &tax.Employee.Limit})
            *value = Number();
        return tax;
    }

private:
    const QStringList &FRow;
    qsizetype FPlace = 0;
};

void ForEachRow(TJexDatabase &database, const char *list, const std::function<void(Reader &)> &work)
{
    for (const QStringList &row :
         database.GetRows(QStringLiteral("EXECUTE PR_BUILD_TAX_ENGINE_GRID_") + QLatin1StringView(list))) {
        Reader reader(row);
        work(reader);
    }
}

TPRDeductionFiling ReadFiling(Reader &row)
{
    TPRDeductionFiling filing;
    for (QString *text : {&filing.Key, &filing.DeductionKey, &filing.Filing})
        *text = row.Text();
    for (qint64 *amount : {&filing.PEAmount, &filing.DEAmount, &filing.LIAmount, &filing.EAAmount})
        *amount = row.Number();
    for (QString &flag : filing.Flags)
        flag = row.Text();
    for (qint64 *value : {&filing.SDPercent, &filing.SDAmount, &filing.SDMaximum, &filing.FITPercent,
                          &filing.FITMaximum, &filing.TAXPercent, &filing.MaximumYTD, &filing.WageLimitYTD})
        *value = row.Number();
    filing.MagMedia01 = row.Text();
    for (qint64 *value : {&filing.FICAMaximum, &filing.SDMinimum, &filing.DEDPercent})
        *value = row.Number();
    return filing;
}
} // namespace

void TTaxParameters::Initialize(TJexDatabase &database, QDate checkDate, const Log &log)
{
    log(QStringLiteral("FPRDeductionYTDList.Initialize"));
    PRDeductionYTD.Initialize(database, checkDate);
    ReadLists(database, log);
    ReadEmployees(database, log);
    const QString transit =
        database.ConfigSysReadString(QStringLiteral("Korvel\\Brevane\\OregonTransitTax\\SOPIndicator"))
            .trimmed()
            .toUpper();
    OregonTransitSOP = transit == u"SOP1" ? 1 : transit == u"SOP2" ? 2 : transit == u"SOP3" ? 3 : 0;
}

void TTaxParameters::ReadLists(TJexDatabase &database, const Log &log)
{
    log(QStringLiteral("FPRDeductionList.Initialize"));
    ForEachRow(database, "PRDED", [this](Reader &row) {
        TPRDeduction deduction{row.Text(), row.Flag(), {}};
        for (QString &step : deduction.Steps)
            step = row.Text();
        PRDeduction.Add(deduction.DeductionKey, deduction);
    });
    log(QStringLiteral("FUSFederalList.Initialize"));
    ForEachRow(database, "USFEDERAL", [this](Reader &row) {
        const QString group = row.Text();
        const TSharedTax social = row.SharedTax(), medicare = row.SharedTax();
        USFederal.Add(group, {social, medicare});
    });
    log(QStringLiteral("FUSStateList.Initialize"));
    ForEachRow(database, "USSTATE", [this](Reader &row) {
        const QString key = row.Text();
        for (int passed = 0; passed < 3; ++passed) // tax group, state, active
            row.Text();
        TUSState state;
        for (TSharedTax *tax : {&state.FUTA, &state.SUI, &state.SDI, &state.SOP[0], &state.SOP[1], &state.SOP[2]})
            *tax = row.SharedTax();
        USState.Add(key, state);
    });
    log(QStringLiteral("FWCRateList.Initialize"));
    ForEachRow(database, "WCRATE", [this](Reader &row) {
        const QString key = row.Text();
        row.Text();
        row.Text();
        WCRate.Add(key, {row.Number()});
    });
    log(QStringLiteral("FPRDeductionFilingList.Initialize"));
    ForEachRow(database, "FILING", [this](Reader &row) {
        const TPRDeductionFiling filing = ReadFiling(row);
        PRDeductionFiling.Add(filing.Key, filing);
    });
    log(QStringLiteral("EXECUTE : PR_BUILD_TAX_ENGINE_GRID_TABLE"));
    ForEachNamedRow(database, QStringLiteral("EXECUTE PR_BUILD_TAX_ENGINE_GRID_TABLE"), [this](const TNamedRow &row) {
        PRTable[row.Values[0].trimmed().toUpper()].push_back({row.Number("BracketAmount"), row.Number("BaseAmount"),
                                                              row.Number("ExcessPercent"), row.Number("ExcessAmount")});
    });
}

void TTaxParameters::ReadEmployees(TJexDatabase &database, const Log &log)
{
    log(QStringLiteral("FPRLocalEmployeeList.Initialize"));
    ForEachRow(database, "PRLOCAL", [this](Reader &row) {
        TPRLocal local;
        local.Code = row.Text();
        const QString employee = row.Text();
        local.Classification = row.Text();
        local.FilingStatus = row.Text();
        local.Inactive = row.Flag();
        local.IsAutomatic = row.Flag();
        local.Exemptions = row.Number();
        local.AdditionalAmount = row.Number();
        PRLocalEmployee[employee] << local;
    });
    log(QStringLiteral("EXECUTE : PR_BUILD_TAX_ENGINE_GRID_PRMASTER"));
    ForEachNamedRow(database, QStringLiteral("EXECUTE PR_BUILD_TAX_ENGINE_GRID_PRMASTER"),
                    [this](const TNamedRow &row) {
                        TEmployeePRMaster master;
                        master.Filing = row.Text("Filing");
                        master.EICFiling = row.Text("EICFiling");
                        master.W42020FilingStatus = row.Text("W42020FilingStatus");
                        master.Exemptions = row.Number("Exemptions");
                        master.AdditionalAmount = row.Number("AdditionalAmount");
                        master.W42020TaxMethod = row.Text("W42020TaxMethod") == u"1";
                        master.W42020MultipleJobs = row.Text("W42020MultipleJobs") == u"1";
                        master.W42020NumberOfChildren = row.Number("W42020NumberOfChildren");
                        master.W42020NumberOfDependents = row.Number("W42020NumberOfDependents");
                        master.W42020OtherIncomeAmount = row.Number("W42020OtherIncomeAmount");
                        master.W42020DeductionAmount = row.Number("W42020DeductionAmount");
                        master.W42020AdditionalWithholdingAmount = row.Number("W42020AdditionalWithholdingAmount");
                        EmployeePRMaster.Add(row.Values[0], master);
                    });
    log(QStringLiteral("EXECUTE : PR_BUILD_TAX_ENGINE_GRID_PRSTATE"));
    ForEachNamedRow(database, QStringLiteral("EXECUTE PR_BUILD_TAX_ENGINE_GRID_PRSTATE"), [this](const TNamedRow &row) {
        static constexpr std::array elections{
            "IsExemptSelf",        "IsExemptOver65",  "IsExemptBlind", "IsExemptSpouse",      "IsExemptSpouse65",
            "IsExemptBlindSpouse", "IsExemptSpecial", "Dependents",    "AdditionalAllowance", "EstimatedAllowance"};
        TEmployeePRState state{row.Text("FilingStatus"), row.Number("AdditionalAmount"), {}};
        for (size_t election = 0; election < elections.size(); ++election)
            state.Elections[election] = row.Number(elections[election]);
        EmployeePRState.Add(row.Values[0], state);
    });
}

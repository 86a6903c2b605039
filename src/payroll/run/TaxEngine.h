#pragma once

#include "payroll/run/Parameters.h"

#include <vector>

class TNamedRow;

// What is taxed of a timecard line, for each tax that has its own rule: gross pay, and that less sheltered deductions.
struct TWages {
    enum Tax { OASDI, MEDICARE, FUTA, SUI, SDI, SOP1, SOP2, SOP3, FIT, SIT, CITY, COUNTY, SCHOOL, LO, Count };
    static const std::array<const char *, Count> Names;
    qint64 Gross = 0, Shelter = 0;
};

// A line of a timecard as the calculation sees it. Money is whole cents, here and everywhere in the engine.
struct TEarnings {
    TEarnings() = default;
    explicit TEarnings(const TNamedRow &row);

    QString Key; // the check group: lines that are taxed together
    QString PRTaxGroupKey, EmployeeKey, EmployeeStateTax, UCState, EmployeeLocalTax, Frequency, WeekEnding,
        Period, // its last day
        BranchKey;
    qint64 TimecardDetailKey = 0;
    std::array<TWages, TWages::Count> Wages;
    QHash<QString, qint64> AlsoTaxed; // of what is sheltered, by the taxes that don't follow the federal rule
    QString WCCode;
    qint64 WCGross = 0, WCEmployer = 0, WCEmployee = 0;
};

// The part of an amount by a rate, of which 10,000,000 is all. Halves of a cent are rounded away from zero.
inline qint64 Share(qint64 amount, qint64 rate)
{
    constexpr qint64 All = 10'000'000;
    return (amount * rate + (amount < 0 ? -All : All) / 2) / All;
}

// One calculation of a tax: what goes into the steps, and the line that comes out of them.
struct TDeductionEmployee {
    enum Responsibility { Employee = 0, Employer = 1 };

    QString m_EmployeeKey, m_PRTaxGroupKey, m_DeductionKey;
    Responsibility m_Responsible = Employee;
    QString m_MAGMEDIA01;   // the state or the code that is reported with the line
    QString m_LoadTotalKey; // of the year's totals
    const TPRDeductionFiling *m_PRDeductionFiling = nullptr;
    bool m_bStopCalculation = false;
    const TEmployeePRMaster *W42020 = nullptr; // the certificate; none counts as an empty one
    QString Filing;
    qint64 PECount = 0, DECount = 0, EACount = 0;
    qint64 AdditionalAmount = 0; // for each check
    qint64 Tier01Amount = 0, Tier01Percent = 0;
    qint64 EarningsGross = 0, EarningsTaxed = 0, EarningsUsed = 0; // used: taxed up to the wage limit
    qint64 EarningsMissed = 0;                                     // of earlier checks, below the limit
    qint64 EarningsFrequency = 0;                                  // periods of the year
    bool NegateAmount = false; // a reversal: calculated as if it were positive, then negated
    qint64 CurrentTaxFIT = 0, CurrentTaxFICA = 0;
    qint64 WageLimitYTD = 0, EarningsTaxedYTD = 0, AmountYTD = 0;
    qint64 EarningsOfCheck = 0; // taxed by earlier lines of the same check
    qint64 Annualized = 0, AnnualizedOriginal = 0;
    qint64 Amount = 0;
    QString Comment50, BranchKey, WeekEnding;
    qint64 TimecardDetailKey = -1; // -1: of the whole check
    qint64 LocalTaxTimecardDetailKey = -1;
};

// Calculates the taxes of checks. It has no window and sends nothing: what it needs lies in the parameters, what it
// finds comes back as lines. Errors end the run; failures let it finish, and nothing of it may be stored.
class TTaxEngine
{
public:
    explicit TTaxEngine(TTaxParameters &parameters) : FParameters(parameters) {}

    // All taxes of the lines of one check group. Raises when a rate, a filing status or a table is missing.
    std::vector<TDeductionEmployee> Calculate(const std::vector<TEarnings> &group);

    static void CountExemptions(TDeductionEmployee &calculation, const TEmployeePRState &state);
    // The steps of the deduction on a prepared calculation.
    void DeductionCalculate(TDeductionEmployee &calculation);

    std::function<void(const QString &)> Log; // each step with its figures; unset: not told
    QStringList Failures;

    static qint64 PeriodsPerYear(const QString &frequency); // 0: unknown

private:
    friend class TDeductionSteps;
    using Lines = std::vector<TDeductionEmployee>;

    void CalculateTaxes(const TEarnings &earnings, Lines &lines);
    void CalculateShared(const TEarnings &earnings, TWages::Tax tax, const TSharedTax &rates, const QString &state,
                         Lines &lines);
    void CalculateWC(const TEarnings &earnings, Lines &lines);
    qint64 CalculateFIT(const std::vector<TEarnings> &group, Lines &lines);
    void CalculateSIT(const std::vector<TEarnings> &group, qint64 taxFIT, Lines &lines);
    void CalculateSIT(const std::vector<TEarnings> &group, qint64 taxFIT, qint64 taxFICA, Lines &lines);
    void CalculateEIC(const std::vector<TEarnings> &group, Lines &lines);
    bool IsDue(const TPRLocal &local, const TEarnings &earnings) const;
    void CalculateLOCALList(const std::vector<TEarnings> &group, qint64 taxFIT, Lines &lines);

    TDeductionEmployee Prepare(const TEarnings &earnings, const QString &deduction, const QString &reported,
                               TDeductionEmployee::Responsibility responsible, bool totalsByReported);
    void TakeEarnings(TDeductionEmployee &calculation, qint64 gross, qint64 taxed) const;
    void TakeYear(TDeductionEmployee &calculation, qint64 limit) const;
    void MakeUp(TDeductionEmployee &calculation) const;
    void GiveBack(TDeductionEmployee calculation, Lines &lines);
    void Finish(TDeductionEmployee &calculation, Lines &lines);
    void Store(TDeductionEmployee &calculation, Lines &lines);
    void FinishIncomeTax(TDeductionEmployee &calculation, Lines &lines);

    TTaxParameters &FParameters;
    qint64 FPeriods = 0, FTaxFICA = 0; // of the group being calculated
    QString FPeriod;
    bool FIsOfLastYear = false; // pay of a former year is taken back, or moved to another state
};

#pragma once

#include "foundation/database/Database.h"
#include "payroll/run/TaxEngine.h"

#include <QDate>

// Turns the timecard batches that a connection has checked out into paychecks. It has no window: the dialog watches it,
// and tests run it alone. Whatever breaks it off leaves batches that can simply be calculated again.
//
//     TPayrollRun run(*db1);
//     if (run.Lock())
//         run.Calculate({QDate(2027, 1, 1), "Week 52", "EIC", true});
class TPayrollRun
{
public:
    struct Order {
        QDate CheckDate;
        QString Comment, EICCode;
        bool AccrueBenefits = false;
    };

    explicit TPayrollRun(TJexDatabase &database) : FDatabase(database) {}
    ~TPayrollRun(); // gives the lock back
    TPayrollRun(const TPayrollRun &) = delete;
    TPayrollRun &operator=(const TPayrollRun &) = delete;

    bool Lock(); // false while another run, or an update of the database, goes on
    // Raises what went wrong. The answer is the payroll batch.
    QString Calculate(const Order &order);
    // Whose pay couldn't be calculated, with the reason and the batch where the timecards wait. All others are paid.
    const QStringList &LeftOut() const { return FLeftOut; }

    std::function<void(const QString &text, int done, int all)> OnProgress;
    std::function<void(const QString &line)> OnLog; // the calculation step by step; unset: not told
    // After each check group with its timecard lines and what was calculated for them.
    std::function<void(const std::vector<TEarnings> &, const std::vector<TDeductionEmployee> &)> OnGroup;

private:
    void ReadTimecards();
    void CalculateGroups();
    void LeaveOut();
    void Upload();
    bool MustBeCalculatedAgain();
    void Log(const QString &text);
    void Tell(const QString &text, qsizetype done, qsizetype all) const;

    TJexDatabase &FDatabase;
    const OneConnection FOne{FDatabase}; // whose work tables are its own
    bool FIsLocked = false;
    QString FBatchKey = QStringLiteral("0");
    TTaxParameters FParameters;
    std::vector<TEarnings> FTimecards;
    std::vector<TDeductionEmployee> FLines;
    QMap<QString, QString> FFailed; // people, by company and employee, with the reason
    QStringList FLeftOut;
};

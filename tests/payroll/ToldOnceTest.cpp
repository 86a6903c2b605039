// Whoever gets files for some days each: the outside accounting system, and the insurer. Checks are printed late, void,
// valid again, void on another day; entries are posted late; a file is lost and made again, or had a wrong last day.
// Whatever happens in whatever order, the last file of each week together say what the books say.
#include "foundation/database/SqlText.h"
#include "support/AgencyTest.h"

#include <random>

namespace
{
class ToldOnce : public AgencyTest
{
protected:
    static constexpr int Weeks = 7;
    const QDate FFirst{2026, 11, 30};
    QDate Begin(int week) const { return FFirst.addDays(7 * week); }

    ToldOnce()
    {
        db1->ExecuteCommand(
            "INSERT GL_EXPORT_TO_GP_MAPPING (TypeDed, Deduction, Account, Branch, Company, account_balance) "
            "SELECT 'PAYBILL-WAGES', Code, '5000', Branch_ID, 'LARK', 'DR' FROM CodePayBill CROSS JOIN CFG_BranchProfile "
            "UPDATE PR_DEDUCTION SET is_healthcare_deduction = 1 WHERE DeductionKey = 'HEALTH' "
            "DELETE PRHistDed WHERE DeductionKey = 'HEALTH' "
            "INSERT PRHistDed (PRHistoryKey, LineKey, DeductionKey, Responsible, Amount) "
            "SELECT PRHistoryKey, 100, 'HEALTH', 'E', PRHistoryKey FROM PRHist");
    }
    static Currency Sum(const QString &statement, int column)
    {
        Currency sum;
        for (const QString &amount : db1->GetOneColumn(statement, column))
            sum += Currency::FromText(amount).value_or(Currency());
        return sum;
    }
    // Wages, premiums and ledger entries in the files of a week. The last one has all that is left. Wages go from
    // Monday to Monday, which two files have. Premiums go to Thursday, and the next file has the days between.
    std::array<Currency, 3> Files(int week, int moreDays = 0) const
    {
        const QDate begin = Begin(week), end = week < Weeks ? begin.addDays(6 + moreDays) : QDate(2027, 12, 31);
        return {Sum(Sql("EXECUTE GL_EXPORT_TO_GP ?, ?, 'Week', 'LARK'", begin, end.addDays(1)), 6),
                Sum(Sql("EXECUTE JexEXP_EssentialStaffCare ?, ?, 'B', 0, '(ALL)', 0", begin,
                        std::max(begin, end.addDays(-3))),
                    13),
                Sum(Sql("EXECUTE GL_EXPORT_GP_STD ?, ?, '(ALL)', 0", begin, end), 7)};
    }
    std::array<Currency, 3> Books() const
    {
        const QString paid = Sql(" L JOIN PRHist H ON H.PRHistoryKey = L.PRHistoryKey WHERE H.CheckDate >= ? "
                                 "AND H.CheckbookKey > '' AND H.VOIDDATETIME IS NULL",
                                 FFirst);
        return {Sum("SELECT SUM(L.Amount) FROM PRHistEarn" + paid + " AND H.PRTaxGroupKey = 'LARK'", 1),
                Sum("SELECT SUM(L.Amount) FROM PRHistDed" + paid + " AND L.DeductionKey = 'HEALTH'", 1),
                Sum(Sql("SELECT SUM(dr_amount) FROM GL_TRANSACTION WHERE transaction_date >= ?", FFirst), 1)};
    }
    // Something that happens to one of the checks, and may be refused.
    void Try(const QString &procedure, const QString &which)
    {
        if (const QString check = db1->ExecuteCommand("SELECT MAX(PRHistoryKey) FROM PRHist WHERE " + which);
            !check.isEmpty())
            Raises([&] { db1->ExecuteCommand(procedure.arg(check)); });
        TakeShown();
    }
};

TEST_F(ToldOnce, WhateverHappensInWhateverOrder)
{
    for (unsigned play = 1; play <= 8; ++play) {
        Transaction undone(*db1);
        std::mt19937 chance(play);
        const auto any = [&](int below) { return int(chance() % unsigned(below)); };
        db1->ExecuteCommand(Sql("UPDATE PRHist SET CheckbookKey = '' WHERE PRHistoryKey % 9 = ?", any(9)));
        std::map<int, std::array<Currency, 3>> files;
        QStringList story;
        for (int now = 0, step = 1; now < Weeks; ++step) {
            const QString day = Sql("?", FFirst.addDays(any(7 * (now + 1))));
            const QString some = QString(" AND PRHistoryKey % 7 = %1 AND CheckbookKey > ''").arg(any(7));
            const int what = any(9);
            story << QString("%1 %2 in week %3").arg(what).arg(day).arg(now);
            if (what == 0)
                Try("UPDATE PRHist SET CheckbookKey = 'OPERATING' WHERE PRHistoryKey = %1", "CheckbookKey = ''");
            else if (what == 1)
                Try("EXECUTE GL_CHECK_VOID %1, " + day, "VOIDDATETIME IS NULL" + some);
            else if (what == 2)
                Try("EXECUTE GL_CHECK_VOID_UNDO %1", "VOIDDATETIME IS NOT NULL" + some);
            else if (what == 3)
                Try("EXECUTE GL_CHECK_VOID_ADJUST %1, " + day, "VOIDDATETIME IS NOT NULL" + some);
            else if (what == 4)
                db1->ExecuteCommand(QString("INSERT GL_TRANSACTION (transaction_id, journal_id, Corporation, "
                                            "Department, Account, transaction_date, dr_amount) "
                                            "VALUES (%1, 1, 1, 1, 1100, %2, %1)")
                                        .arg(900000 + step)
                                        .arg(day));
            else if (what == 5)
                Files(now, any(20) - 5); // has a wrong last day, and nobody gets it
            else if (what == 8 && now > 1) {
                // Somebody looks at a month, as the screen proposes it, and makes the weeks again.
                db1->ExecuteCommand(
                    Sql("EXECUTE GL_EXPORT_TO_GP ?, ?, 'Month', 'LARK'", FFirst.addDays(1), Begin(now).addDays(3)));
                for (auto &[week, file] : files)
                    file = {};
            } else if (what == 6 && now > 0)
                files[any(now)] = {}; // is lost
            else if (what == 7)
                files[now] = Files(now), ++now;
            for (auto &[week, file] : files)
                if (file == std::array<Currency, 3>{})
                    file = Files(week);
        }
        files[Weeks] = Files(Weeks);
        std::array<Currency, 3> told;
        for (const auto &[week, file] : files)
            for (std::size_t receiver = 0; receiver < told.size(); ++receiver)
                told[receiver] += file[receiver];
        EXPECT_EQ(told, Books()) << "play " << play << ":\n" << story.join('\n').toStdString();
    }
}
} // namespace

// The taxes of checks against amounts that tax offices have printed, and the rules of the calculation itself.
#include "payroll/run/TaxEngine.h"
#include "support/AgencyTest.h"

#include "foundation/database/SqlText.h"

#include <QFile>

namespace
{
struct TaxCase {
    QString Tax, Status, Elections, Origin;
    QDate Date;
    int Periods;
    qint64 Gross, FIT, FICA, Expected, Within;
};

qint64 Cents(const QString &dollars)
{
    return dollars == u"~" ? 0 : qRound64(dollars.toDouble() * 100);
}

QList<TaxCase> ReadCases(const QString &name)
{
    QFile file(QStringLiteral(KORVEL_SOURCE_DIR "/tests/payroll/taxes/") + name);
    EXPECT_TRUE(file.open(QIODevice::ReadOnly));
    QList<TaxCase> cases;
    for (const QString &line : QString::fromUtf8(file.readAll()).split(u'\n', Qt::SkipEmptyParts)) {
        const QStringList f = line.split(u'\t');
        if (!line.startsWith(u'#') && !line.startsWith(u'>'))
            cases << TaxCase{f[0],         f[1],        f[4],        f[10],       QDate::fromString(f[9], Qt::ISODate),
                             f[2].toInt(), Cents(f[3]), Cents(f[5]), Cents(f[6]), Cents(f[7]),
                             Cents(f[8])};
    }
    EXPECT_GT(cases.size(), 50);
    return cases;
}

class Taxes : public AgencyTest
{
protected:
    TTaxParameters &FiguresOf(QDate date)
    {
        if (!FFigures.contains(date)) {
            db1->ExecuteCommand(Sql("EXECUTE PR_TAX_FIGURES ?", date));
            FFigures[date] = std::make_shared<TTaxParameters>();
            FFigures[date]->Initialize(*db1, date, [](const QString &) {});
        }
        return *FFigures[date];
    }

    // The tax as a check with this pay has it.
    qint64 TaxOf(const TaxCase &tax)
    {
        TTaxParameters &figures = FiguresOf(tax.Date);
        std::map<QString, qint64> elections;
        for (const QString &election : tax.Elections.split(u' '))
            elections[election.section(u'=', 0, 0)] = election.section(u'=', 1).toLongLong();

        TEmployeePRMaster master;
        master.W42020TaxMethod = tax.Tax == u"FIT2020";
        master.W42020FilingStatus = tax.Status;
        master.W42020MultipleJobs = elections["MultipleJobs"];
        TDeductionEmployee check;
        check.m_EmployeeKey = "00000001";
        check.m_PRTaxGroupKey = "LARK";
        check.m_DeductionKey = tax.Tax;
        check.Filing = tax.Status;
        check.m_PRDeductionFiling = &figures.PRDeductionFiling.GetNode(tax.Tax + u'*' + tax.Status);
        check.W42020 = &master;
        check.AdditionalAmount = elections["AdditionalAmount"] * 100;
        check.PECount = elections["Exemptions"];
        if (tax.Tax.size() == 2) {
            TEmployeePRState state;
            static const QStringList names{"Self",
                                           "Over65",
                                           "Blind",
                                           "Spouse",
                                           "Spouse65",
                                           "BlindSpouse",
                                           "Special",
                                           "Dependents",
                                           "AdditionalAllowance",
                                           "EstimatedAllowance"};
            for (int election = 0; election < names.size(); ++election)
                state.Elections[election] = elections[names[election]];
            TTaxEngine::CountExemptions(check, state);
        }
        check.EarningsGross = check.EarningsTaxed = tax.Gross;
        check.EarningsFrequency = tax.Periods;
        check.CurrentTaxFIT = tax.FIT;
        check.CurrentTaxFICA = tax.FICA;
        TTaxEngine engine(figures);
        engine.DeductionCalculate(check);
        EXPECT_TRUE(engine.Failures.isEmpty()) << engine.Failures.join(u'\n').toStdString();
        return check.Amount;
    }

    void ExpectCases(const QString &name)
    {
        for (const TaxCase &tax : ReadCases(name))
            EXPECT_LE(std::abs(TaxOf(tax) - tax.Expected), tax.Within)
                << tax.Tax.toStdString() << ' ' << tax.Status.toStdString() << ", " << tax.Periods << " periods, pay "
                << tax.Gross << ", " << tax.Elections.toStdString() << ": " << TaxOf(tax) << " in place of "
                << tax.Expected << ", " << tax.Origin.toStdString();
    }

private:
    std::map<QDate, std::shared_ptr<TTaxParameters>> FFigures;
};

TEST_F(Taxes, OfStatesAndCitiesAreThoseOfTheirTables)
{
    ExpectCases("States.txt");
}

TEST_F(Taxes, OfTheFederationAreThoseOfItsTables)
{
    ExpectCases("Federal.txt");
}
} // namespace

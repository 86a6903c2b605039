#include "ledger/DiscountTerms.h"

#include "foundation/database/Database.h"
#include "foundation/values/TextLib.h"

#include <algorithm>

bool TAPDiscountTerm::DiscountPossible() const
{
    return DiscountDays >= 1 && DiscountPercent > Decimal(0) && (Calculation != StandardTerms || NetDays > 0);
}

QDate TAPDiscountTerm::DueDate(QDate documentDate) const
{
    if (Calculation == StandardTerms)
        return documentDate.addDays(NetDays);
    // The day of the month, or the last one of a shorter month.
    const auto dayOf = [&](QDate month) {
        return QDate(month.year(), month.month(), IntegerBound(1, NetDayOfMonth, month.daysInMonth()));
    };
    const QDate due = dayOf(documentDate);
    return due.addDays(-NetDayOfMonthGrace) > documentDate ? due : dayOf(documentDate.addMonths(1));
}

TAPDiscountTerm::Payment TAPDiscountTerm::Apply(QDate documentDate, Currency amount) const
{
    const QDate due = DueDate(documentDate), discountEnds = documentDate.addDays(DiscountDays);
    if (!DiscountPossible() || discountEnds > due)
        return {due, due, amount};
    const Currency discount = (amount * DiscountPercent / 100).RoundedToCents();
    return {due, discountEnds, amount - discount};
}

void TAPDiscountTermsList::ReadFromDatabase(TJexDatabase &database)
{
    FTerms.clear();
    for (const TNamedRow &row :
         database.Rows("SELECT Code, Description, Calculation, net_days, net_dom, net_dom_grace, "
                       "discount_percent, discount_days FROM AP_DISCOUNT_TERMS"))
        FTerms.push_back({row.Text("Code") + " - " + row.Text("Description"), int(row.Number("Calculation")),
                          int(row.Number("net_days")), int(row.Number("net_dom")), int(row.Number("net_dom_grace")),
                          row.Exact("discount_percent"), int(row.Number("discount_days"))});
    std::sort(FTerms.begin(), FTerms.end(), [](const TAPDiscountTerm &a, const TAPDiscountTerm &b) {
        return a.Text.compare(b.Text, Qt::CaseInsensitive) < 0;
    });
}

const TAPDiscountTerm *TAPDiscountTermsList::DiscountTermByCode(const QString &code) const
{
    const auto codeOf = [](const QString &text) { return GetFirstToken(text.trimmed(), " "); };
    const auto found = std::find_if(FTerms.begin(), FTerms.end(), [&](const TAPDiscountTerm &term) {
        return codeOf(term.Text).compare(codeOf(code), Qt::CaseInsensitive) == 0;
    });
    return found == FTerms.end() ? nullptr : &*found;
}

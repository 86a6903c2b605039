#pragma once

#include "foundation/values/Currency.h"

#include <QDate>
#include <vector>

class TJexDatabase;

// When a vendor's document is due, and what an early payment saves.
struct TAPDiscountTerm {
    enum { StandardTerms = 1, DateDependentTerms = 2 };
    QString Text; // "code - description"
    int Calculation = StandardTerms;
    int NetDays = 0;                               // standard: due so many days after the document's date
    int NetDayOfMonth = 1, NetDayOfMonthGrace = 0; // date-dependent: due on this day of a month, with days to spare
    Decimal DiscountPercent;
    int DiscountDays = 0;

    struct Payment {
        QDate DueDate, DiscountDate;
        Currency DiscountAmount; // to pay until the discount date; the whole amount when there is no discount
    };
    Payment Apply(QDate documentDate, Currency amount) const;

private:
    bool DiscountPossible() const;
    QDate DueDate(QDate documentDate) const;
};

class TAPDiscountTermsList
{
public:
    void ReadFromDatabase(TJexDatabase &database);
    const TAPDiscountTerm *DiscountTermByCode(const QString &code) const; // "2N30" or "2N30 - 2% in 10 days"
    const std::vector<TAPDiscountTerm> &Terms() const { return FTerms; }

private:
    std::vector<TAPDiscountTerm> FTerms; // sorted by their texts
};

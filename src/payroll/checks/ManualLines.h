#pragma once

#include "foundation/values/Currency.h"

#include <QString>

// The lines of a check that was written by hand. Each has a dialog; false: nothing was changed.

struct TEarningsLine {
    QString EARNINGSKEY, Description; // the pay code
    QString WEEKENDING;
    Currency Units, Rate, Amount;
    QString JobBillCode, WCCode, STATEUC, STATEWITH;
};
bool EditEarnings(TEarningsLine &line, const QString &taxGroup, const QString &branch);

struct TDeductionLine {
    QString DeductionKey, Description;
    QString MAGMEDIA01; // the state or the code that is reported with it
    QString WEEKENDING;
    Currency Amount, Earnings, EARNINGSTAXED, EARNINGSUSED, AMOUNTREQUIRED, HEALTHCARECOST;
    bool IsHealthCareCostRelated = false, IsArrears = false;
    QString Responsible; // M employer, E employee
};
bool EditDeduction(TDeductionLine &line, bool isTax);

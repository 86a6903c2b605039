#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"

class Page;
class TForm;

// The fee that customers pay for health coverage: an amount, or a percentage of the bill.
class THealthFee
{
public:
    explicit THealthFee(TForm &screen);
    void Design(Page &group);
    void Show(); // after a load
    void Take(const QString &kind, const QString &amount);
    QString Text() const; // "0.35" or "3.00 %"
    static QString Text(const QString &kind, const Decimal &amount);

private:
    void Choose(bool percent);
    TJexRadioButton *radPercent, *radAmount;
    TJexNumEdit *pdneFee;
    TJexxEdit *pdeKind;
};

#pragma once

#include "controls/fields/JexNumEdit.h"

#include <QLabel>
#include <array>

// A range of earnings, from More Than up to the next one's.
struct TDeductionTier {
    TJexNumEdit *Limit, *Amount, *Percent;
    QLabel *Until;
};

// A deduction that depends on earnings has an amount or a percent for each range of them.
class TDeductionTiers : public std::array<TDeductionTier, 6>
{
public:
    explicit TDeductionTiers(ComponentOwner &screen);
    void Design(QWidget *page, const QString &table); // bound to its columns Level01Limit, Level01Amount ...
    // A: amounts, P: percents. What the method doesn't use becomes nothing.
    void ShowMethod(QChar method, const QString &limitCaption);
    void Allow(bool editable);
    void Clear();

private:
    void Show();
    QLabel *lblLimit, *lblShare;
    bool FEditable = false;
};

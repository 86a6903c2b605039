#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexNumEdit.h"
#include "orders/assignments/Rates.h"

class Page;
class QLabel;
class TForm;

struct TRateBoxes {
    std::array<TJexNumEdit *, 3> Pay, Bill;
    TRates Rates() const;
    void ShowRates(const TRates &rates) const;
};

// The six rates on the screen of an order, an assignment or an offer, and what they earn. The rates that follow from
// the regular ones are filled in as soon as those are typed.
class TRateFields : public TRateBoxes
{
public:
    explicit TRateFields(TForm &screen);
    void DesignRates(Page &group);
    void DesignCalculations(Page &group); // of the regular rates

    std::function<TRateContext()> Context; // as the screen has it now
    void SetRates(const TRates &rates);
    void SetRegularRates(Currency pay, Currency bill); // of an order that is stored unseen: the others follow
    void Show();                                       // after a load, and when the context has changed
    void SetEditable(bool editable);                   // else the calculator only informs
    void Clear();

    TJexButton *pbCalculator, *pbClearRates;

private:
    void Left();
    void OpenCalculator();
    TForm &FScreen;
    TRates FLast; // as they were when a field was left
    QLabel *lblMarkup, *lblMargin, *lblMessage;
};

// A markup or a margin with its light: "● 1.4200".
void ShowRateLight(QLabel &label, Currency value, TRateLight light);

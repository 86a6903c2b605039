#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "foundation/values/Currency.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <array>

class Page;

// What is to change in many assignments at once. The dialogs ask; the order's page of assignments writes.

// "Change Pay / Bill Rates": to amounts, or by amounts. Pay of overtime and double time follows the regular one.
class Tfrmchgpaybill : public TBaseOKCancelForm
{
public:
    Tfrmchgpaybill();
    QString Assignments() const; // of an UPDATE; empty when nothing changes
    QString BelowZero() const;   // of a WHERE: whose rates would be

    void Design() override;

    TJexRadioButton *radSpecific = Own<TJexRadioButton>("radSpecific"), *radAdjust = Own<TJexRadioButton>("radAdjust");
    struct Amounts {
        TJexNumEdit *Pay;
        std::array<TJexCheckbox *, 3> ChangeBill; // regular, overtime, double time
        std::array<TJexNumEdit *, 3> Bill;
    };
    Amounts Specific, Adjust;

private:
    std::vector<std::pair<QString, QString>> Changes() const;
    void DesignAmounts(Page &group, const Amounts &amounts, const char *verb, const char *preposition);
    void ShowMode();
};

// "Close Assignments": when and why they ended.
class TfrmCloseAssignments : public TBaseOKCancelForm
{
public:
    TfrmCloseAssignments();
    QString Assignments() const;

    void Design() override;

    TJexxDate *pdmeEndDate = Own<TJexxDate>("pdmeEndDate");
    TJexCombo *pdcbEndReason = Own<TJexCombo>("pdcbEndReason");
    TJexxEdit *pdeEndComment = Own<TJexxEdit>("pdeEndComment");
    TJexCheckbox *ckNotToReturn = Own<TJexCheckbox>("ckNotToReturn");

protected:
    bool MayBeSaved() override;
};

// "Change Assignment PO Numbers"
class TfrmChangePONumber : public TBaseOKCancelForm
{
public:
    explicit TfrmChangePONumber(const QString &number);
    QString Number() const { return pdeNumber->GetEditText(); }
    void Design() override;

    TJexxEdit *pdeNumber = Own<TJexxEdit>("pdeNumber");
};

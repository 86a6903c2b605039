#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexDateTime.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"

#include <array>

class Page;
class QLabel;
class TForm;

// One comparison that a user puts together for a search: a condition, and a value in the form that fits the column's
// data type. Columns that combine several have a field for each.
class TCriterionField
{
public:
    TCriterionField(TForm &screen, int number);
    void Design(Page &page);

    struct TColumn {
        QString DataType;  // "IOCODE"
        QString CodeTable; // of codes
        QString KeyType = {};
        bool IsBetweenDriven = false;
        bool MayBeRadius = false; // a postal code
        QString Proposed = {};    // the condition, where it is one of the column's; else the first
        bool operator==(const TColumn &) const = default;
    };
    void SetColumn(const TColumn &column); // without a data type there is nothing to enter
    void Show(const QString &condition, const QString &value);
    QString Condition() const; // "BETWEEN"
    QString Value() const;     // "10@20"
    // Tells what is missing or can't be, and goes there.
    bool Valid() const;
    std::function<void()> OnCondition; // another condition was chosen

private:
    enum TInput { Text, Code, Number, Date, Time, YesNo, Key, Words, Radius, Nothing };
    struct TKind;
    static const TKind &KindOf(const QString &dataType);
    TInput Input() const;
    bool IsBetween() const { return Condition() == u"BETWEEN"; }
    bool OfTaxGroups() const { return FColumn.CodeTable == u"PR_TAX_GROUP"; } // the company that a part is about
    void SelectCondition(const QString &condition);
    void ShowInput();
    void ShowKey();
    template <class T> using Pair = std::array<T *, 2>;

    TColumn FColumn;
    const TKind *FKind;
    QWidget *pnlPart;
    TJexCombo *pdcbCondition;
    TJexxEdit *pdeText, *pdePostalCode;
    TJexNumEdit *pdneMiles;
    Pair<TJexCombo> FCodes;
    Pair<TJexNumEdit> FNumbers;
    Pair<TJexxDate> FDates;
    Pair<TJexDateTime> FTimes;
    TJexRadioButton *radTrue, *radFalse;
    TJexxEditKey *pdeKey;
    QLabel *lblKey;
    TJexxMemo *pdmWords;
    TJexButton *pbSearchTips;
    std::array<QWidget *, Nothing> FPanels;
};

#pragma once

#include "controls/fields/JexLineField.h"
#include "foundation/values/Decimal.h"

enum TNumberEditType { ntInteger, ntFloat, ntWord, ntCurrency };

// How many places are shown. ToQuarters rounds up to the next quarter.
enum TRoundingType { Default, ToWhole, ToTenths, ToHundredths, ToThousandths, ToQuarters, To0001, To00001 };

// The number field: amounts, rates, hours, counts. It holds an exact decimal, shows it by a display format and takes
// only the keys that belong to its kind of number. A new one is a money field with cents.
class TJexNumEdit : public TJexLineField
{
public:
    explicit TJexNumEdit(QWidget *parent = nullptr);

    Decimal GetValue() const; // as shown: rounded
    void SetValue(Decimal value);
    void SetValueNoOnChangeEvent(Decimal value);
    void SetLValue(Decimal value); // as loaded value
    Decimal GetLValue() const { return FOrigValue; }
    QString GetEditText() const;
    void SetEditText(const QString &text);
    QString GetCurrencyText() const; // "1234.50"

    // Each of these sets the default display format anew.
    void SetNumberEditType(TNumberEditType type);
    void SetRoundingType(TRoundingType rounding);
    void SetDisplayFormat(const QString &format); // ",0.00;-,0.00"
    QString A_DisplayFormat() const { return FDisplayFormat; }

    // Arrows that step a whole number within limits; the Up and Down keys do the same.
    void SetUpDown(int least, int most);
    Event OnUpDownClick;
    KeyEvent A_OnKeyPress;

    bool CheckChange() const override { return GetValue() != AsShown(FOrigValue); }
    void ClearChange() override { SetLValue(GetValue()); }
    void Clear() override { SetValue(0); }
    void LoadValue(const QString &text) override;
    QString RequiredText() const override { return QStringLiteral("0"); } // a number is always there

protected:
    QString RawValue() const override;
    bool KeyDown(QKeyEvent &key) override;
    void TextChanged() override;
    void Restore() override { SetValue(FOrigValue); }
    QString HintText() const override;
    void Enter() override;
    void Exit() override;

private:
    Decimal AsShown(Decimal value) const;
    Decimal Rounded(Decimal value) const;
    bool Accepts(QChar character) const;
    void UseDefaultFormat();
    void Show();
    void Parse();
    void Step(int by);

    Decimal FValue, FOrigValue;
    TNumberEditType FType = ntCurrency;
    TRoundingType FRounding = ToHundredths;
    QString FDisplayFormat;
    std::optional<std::pair<int, int>> FLimits;
    bool FShowing = false;
};

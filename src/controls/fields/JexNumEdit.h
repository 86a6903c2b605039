#pragma once

#include "controls/fields/JexLineField.h"
#include "foundation/values/Decimal.h"

enum TNumberEditType { ntInteger, ntFloat, ntWord, ntCurrency };

// How many places are shown. ToQuarters rounds up to the next quarter.
enum TRoundingType { Default, ToWhole, ToTenths, ToHundredths, ToThousandths, ToQuarters, To0001, To00001 };

// The number field: amounts, rates, hours, counts. It holds an exact decimal, shows it by a display format, reads
// what people write for a number, and isn't left with anything else. A new one is a money field with cents.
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

    void SetMaxLength(int length) { FLength = length; } // of the number alone, "1234.50"

    // Arrows that step a whole number within limits; the Up and Down keys do the same.
    void SetUpDown(int least, int most);
    Event OnUpDownClick;

    bool CheckChange() const override { return GetValue() != AsShown(FOrigValue) || !Fault().isEmpty(); }
    void ClearChange() override { SetLValue(GetValue()); }
    void Clear() override { SetValue(0); }
    void LoadValue(const QString &text) override;
    QString RequiredText() const override { return QStringLiteral("0"); } // a number is always there
    bool ValidDataValue() const override { return Fault().isEmpty(); }
    QString InvalidDataMessage() const override { return Fault(); }

protected:
    QString RawValue() const override;
    bool KeyDown(QKeyEvent &key) override;
    void TextChanged() override;
    void Restore() override
    {
        FValue = FOrigValue;
        Show();
    }
    QString HintText() const override;
    void Enter() override;
    void Exit() override;
    bool eventFilter(QObject *part, QEvent *event) override;

private:
    Decimal AsShown(Decimal value) const;
    Decimal Rounded(Decimal value) const;
    QString Fault() const;
    QString Shown() const;
    bool IsWhole() const { return FType == ntInteger || FType == ntWord; }
    bool ShowsSign() const { return FDisplayFormat.contains('-') || FDisplayFormat.contains('('); }
    void UseDefaultFormat();
    void Show();
    void Parse();
    void Step(int by);

    Decimal FValue, FOrigValue;
    TNumberEditType FType = ntCurrency;
    TRoundingType FRounding = ToHundredths;
    QString FDisplayFormat;
    std::optional<std::pair<int, int>> FLimits;
    int FLength = 0;
    bool FShowing = false, FEnteredByMouse = false;
};

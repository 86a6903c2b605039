#include "controls/fields/JexNumEdit.h"

#include "foundation/values/Formats.h"
#include "foundation/values/Money.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Messages.h"

#include <QApplication>
#include <QBoxLayout>
#include <QKeyEvent>
#include <QLineEdit>
#include <QToolButton>

namespace
{
constexpr int MonetaryHint = 7, NumberHint = 8;

int Places(TRoundingType rounding)
{
    switch (rounding) {
    case ToWhole:
        return 0;
    case ToTenths:
        return 1;
    case ToThousandths:
        return 3;
    case To0001:
        return 4;
    case To00001:
        return 5;
    default:
        return 2;
    }
}

int PlacesOf(const QString &format)
{
    const QString positive = format.section(';', 0, 0), behindPoint = positive.section('.', 1);
    return int(behindPoint.count('0') + behindPoint.count('#'));
}

// The number that a text holds in the range of a kind. The columns for amounts hold 14 digits before the point.
bool InRange(const QString &text, TNumberEditType type)
{
    if (type == ntFloat || type == ntCurrency)
        return QString(text).remove(',').remove('-').remove('$').section('.', 0, 0).size() <= 14;
    bool ok = false;
    const qint64 number = text.toLongLong(&ok);
    if (!ok)
        return text.isEmpty() || text == "-";
    return type == ntWord ? number >= 0 && number <= 65535 : number >= INT_MIN && number <= INT_MAX;
}

Decimal Within(const std::optional<std::pair<int, int>> &limits, Decimal value)
{
    return limits ? std::clamp(value, Decimal(limits->first), Decimal(limits->second)) : value;
}
} // namespace

TJexNumEdit::TJexNumEdit(QWidget *parent) : TJexLineField(JexNumEditType, parent, 90)
{
    A_JexNumeric = true;
    StatusMsgNumber = NumberHint;
    SetAlignment(Qt::AlignRight);
    UseDefaultFormat();
}

void TJexNumEdit::TextChanged()
{
    if (!FShowing)
        Parse();
    TJexLineField::TextChanged();
}

QString TJexNumEdit::HintText() const
{
    const bool amount = FType == ntCurrency && FRounding == ToHundredths && FDisplayFormat != "0;-0";
    return StatusMsgNumber == MonetaryHint && !amount ? StatusHint(NumberHint) : TJexLineField::HintText();
}

// --- Value ---

Decimal TJexNumEdit::GetValue() const
{
    return AsShown(FValue);
}

// What the field reads back from the text that it shows for a value.
Decimal TJexNumEdit::AsShown(Decimal value) const
{
    const bool showsSign = FDisplayFormat.contains('-') || FDisplayFormat.contains('(');
    const Decimal rounded = Rounded(value).Rounded(PlacesOf(FDisplayFormat));
    return showsSign ? rounded : rounded.Abs();
}

Decimal TJexNumEdit::Rounded(Decimal value) const
{
    if (FRounding == Default)
        return value;
    if (FRounding != ToQuarters)
        return value.Rounded(Places(FRounding));
    const Decimal quarters = value.Rounded(2) * Decimal(4), whole = quarters.Rounded(0);
    return (whole < quarters ? whole + Decimal(1) : whole) / Decimal(4);
}

void TJexNumEdit::SetValue(Decimal value)
{
    value = Within(FLimits, value);
    if (value == FValue)
        return;
    FValue = value;
    Show();
}

void TJexNumEdit::SetValueNoOnChangeEvent(Decimal value)
{
    const Event change = std::exchange(A_OnChange, nullptr);
    SetValue(value);
    A_OnChange = change;
}

void TJexNumEdit::SetLValue(Decimal value)
{
    FOrigValue = value;
    FValue = value;
    Show();
}

void TJexNumEdit::LoadValue(const QString &text)
{
    SetLValue(Decimal::FromText(text).value_or(Decimal(0)));
}

QString TJexNumEdit::GetEditText() const
{
    return FBox->text().trimmed();
}

void TJexNumEdit::SetEditText(const QString &text)
{
    FBox->setText(text);
}

QString TJexNumEdit::GetCurrencyText() const
{
    return CurrencyText(GetEditText());
}

QString TJexNumEdit::RawValue() const
{
    if (A_JexNull && FType == ntCurrency && GetEditText() == "$0.00")
        return {};
    return GetValue().ToString();
}

void TJexNumEdit::Show()
{
    FShowing = true;
    FBox->setText(FormatNumber(FDisplayFormat, Rounded(FValue)));
    FBox->setCursorPosition(0);
    FShowing = false;
}

// Only digits and the point count, and a sign where the format has one.
void TJexNumEdit::Parse()
{
    const QString text = FBox->text();
    const bool negative = text.contains('-') || text.contains('(');
    QString number;
    for (QChar c : text)
        if (c.isDigit() || c == '.')
            number += c;
    const auto value = number.isEmpty() || number == "." ? Decimal(0) : Decimal::FromText(number);
    const bool showsSign = FDisplayFormat.contains('-') || FDisplayFormat.contains('(');
    const Decimal signedValue = value && negative && showsSign ? -*value : value.value_or(Decimal(0));
    if (!value || !InRange(signedValue.ToString(0), FType))
        QApplication::beep();
    else
        FValue = signedValue;
}

// --- Kind and format ---

void TJexNumEdit::UseDefaultFormat()
{
    if (FType == ntInteger || FType == ntWord) {
        SetDisplayFormat("0;-0");
        return;
    }
    const int places = Places(FRounding);
    const QString number = ",0" + (places ? '.' + QString(places, '0') : QString());
    SetDisplayFormat(FType == ntCurrency ? "$" + number + ";($" + number + ")" : number + ";-" + number);
}

void TJexNumEdit::SetNumberEditType(TNumberEditType type)
{
    FType = type;
    if (type == ntInteger || type == ntWord)
        FRounding = Default;
    UseDefaultFormat();
}

void TJexNumEdit::SetRoundingType(TRoundingType rounding)
{
    FRounding = rounding;
    UseDefaultFormat();
}

void TJexNumEdit::SetDisplayFormat(const QString &format)
{
    FDisplayFormat = format;
    Show();
}

// --- Keys ---

bool TJexNumEdit::Accepts(QChar character) const
{
    const QString text = FBox->text();
    const int from = FBox->hasSelectedText() ? FBox->selectionStart() : FBox->cursorPosition();
    const int length = int(FBox->selectedText().size());
    const QString rest = QString(text).remove(from, length);
    const QString result = QString(rest).insert(from, character);
    if (character == '-')
        return FType != ntWord && from == 0 && !rest.startsWith('-');
    if (character == '.')
        return FType != ntInteger && FType != ntWord && !rest.contains('.');
    if (character < '0' || character > '9' || (from == 0 && rest.startsWith('-')))
        return false;
    return InRange(result, FType);
}

bool TJexNumEdit::KeyDown(QKeyEvent &key)
{
    TJexLineField::KeyDown(key);
    if (FLimits && (key.key() == Qt::Key_Up || key.key() == Qt::Key_Down)) {
        Step(key.key() == Qt::Key_Up ? 1 : -1);
        return true;
    }
    const QString typed = key.text();
    const bool command = key.modifiers() & (Qt::ControlModifier | Qt::AltModifier);
    if (command || typed.isEmpty() || !typed[0].isPrint())
        return false;
    Fire(A_OnKeyPress, key);
    return !Accepts(typed[0]);
}

void TJexNumEdit::Enter()
{
    FBox->selectAll();
    Later(FBox, [box = FBox] { // the click that brought the focus has set the caret meanwhile
        if (box->hasFocus())
            box->selectAll();
    });
    TJexPanel::Enter();
}

void TJexNumEdit::Exit()
{
    Parse();
    FValue = Within(FLimits, FValue);
    Show();
    TJexPanel::Exit();
}

// --- Up and down ---

void TJexNumEdit::SetUpDown(int least, int most)
{
    if (!FLimits) {
        SetNumberEditType(ntInteger);
        auto *arrows = new QWidget(this);
        auto *layout = new QVBoxLayout(arrows);
        layout->setContentsMargins(0, 0, 0, 0);
        layout->setSpacing(0);
        for (const int by : {1, -1}) {
            auto *arrow = new QToolButton(arrows);
            arrow->setArrowType(by > 0 ? Qt::UpArrow : Qt::DownArrow);
            arrow->setAutoRaise(true);
            arrow->setAutoRepeat(true);
            arrow->setFocusPolicy(Qt::NoFocus);
            arrow->setFixedSize(Scaled(16, this), Scaled(11, this));
            layout->addWidget(arrow);
            On(arrow, &QToolButton::clicked, [this, by] { Step(by); });
        }
        SetAfterBox(arrows);
    }
    FLimits = {least, most};
    SetValue(FValue);
}

void TJexNumEdit::Step(int by)
{
    SetValue(GetValue() + Decimal(by));
    Fire(OnUpDownClick);
}

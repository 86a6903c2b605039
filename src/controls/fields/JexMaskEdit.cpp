#include "controls/fields/JexMaskEdit.h"

#include "controls/fields/EditMask.h"
#include "controls/fields/SelectDate.h"
#include "foundation/services/BillingRoutines.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Messages.h"

#include <QKeyEvent>
#include <QToolTip>

namespace
{
struct MaskRow {
    const char *mask;
    int width, statusHint;
};

// In the order of TMaskType.
constexpr MaskRow MaskRows[] = {
    {"", 75, 0},
    {R"(000\-00\-0000;0; )", 85, 6},
    {PhoneMask, 105, 5},
    {"9999;0; ", 40, 38},
    {"!99/9999;0; ", 75, 4},
    {"!99/99/9999;0; ", 85, 3},
    {"!90:00  >LL;0; ", 75, 32},
    {nullptr, 0, 0},
    {"!99999;1; ", 50, 38},
};

constexpr int ExtensionLength = 5;
} // namespace

TJexMaskEdit::TJexMaskEdit(QWidget *parent)
    : TJexLineField(JexMaskEditType, parent, 75, new TMaskedBox), FMasked(static_cast<TMaskedBox *>(FBox))
{
}

void TJexMaskEdit::SetMaskType(TMaskType type)
{
    FMaskType = type;
    const MaskRow &row = MaskRows[type];
    if (!row.mask)
        return;
    SetEditMask(row.mask);
    SetEditControlWidth(row.width);
    StatusMsgNumber = row.statusHint;
}

void TJexMaskEdit::SetEditMask(const QString &mask)
{
    FMasked->SetEditMask(mask);
}

QString TJexMaskEdit::GetEditText() const
{
    return FMasked->EditText();
}

void TJexMaskEdit::SetEditText(const QString &text)
{
    FMasked->SetText(FMaskType == PhoneExt5 ? RightPad(text, ExtensionLength) : text);
}

void TJexMaskEdit::setLText(const QString &text)
{
    FMasked->SetText(text);
    FOrigText = FMasked->Text();
}

bool TJexMaskEdit::CheckChange() const
{
    return FMasked->Text() != FOrigText;
}

void TJexMaskEdit::ClearChange()
{
    setLText(FMasked->Text());
}

void TJexMaskEdit::Clear()
{
    FMasked->SetText({});
}

// In one form, however it was typed. What can't be read stays as it is.
QString TJexMaskEdit::Value() const
{
    const QString text = FMasked->Text().trimmed(), shown = FMasked->EditText();
    switch (FMaskType) {
    case SSN:
    case FederalID:
        return QString(text).remove('-');
    case MonthYear: {
        const QString whole = MakeMonthYear(QString(shown).remove(' '));
        return whole.isEmpty() ? text : whole;
    }
    case MonthDayYear:
        return ValidDateStr(shown) ? FormatDateTime("mmddyyyy", JexStrToDate(shown)) : text;
    case TimeField: {
        const QTime time = TimeOfHalfDay(shown);
        return time.isValid() ? FormatDateTime("hhnnAMPM", {Today(), time}) : text;
    }
    default:
        return text;
    }
}

QString TJexMaskEdit::getsqlval() const
{
    return NULLorQuotedStr(Value());
}

QString TJexMaskEdit::getpsqlval() const
{
    return dquote(Value());
}

bool TJexMaskEdit::KeyDown(QKeyEvent &key)
{
    const bool calendar = key.key() == Qt::Key_F2 && FMaskType == MonthDayYear;
    if (calendar) {
        const auto date = SelectDate(FMasked->EditText());
        FMasked->setFocus();
        if (date)
            FMasked->SetText(FormatDateTime("mmddyyyy", *date));
    }
    TJexLineField::KeyDown(key);
    return calendar;
}

bool TJexMaskEdit::RightClick(const QPoint &position)
{
    if (!OnDblClick)
        return TJexLineField::RightClick(position);
    FMasked->setFocus(Qt::MouseFocusReason);
    Fire(OnDblClick);
    return true;
}

bool TJexMaskEdit::eventFilter(QObject *part, QEvent *event)
{
    if (event->type() == QEvent::MouseButtonDblClick && OnDblClick && TakesInput())
        Guarded([this] { Fire(OnDblClick); });
    return TJexLineField::eventFilter(part, event);
}

// One that was stored half can stay, or nobody could save the record.
bool TJexMaskEdit::ValidDataValue() const
{
    if (!CheckChange() || FMasked->IsBlank())
        return true;
    switch (FMaskType) {
    case MonthYear:
        return ValidMonthYear(Value());
    case MonthDayYear:
        return ValidDateStr(FMasked->EditText());
    case TimeField:
        return TimeOfHalfDay(FMasked->EditText()).isValid();
    default:
        return FMasked->IsWhole();
    }
}

QString TJexMaskEdit::InvalidDataMessage() const
{
    switch (FMaskType) {
    case MonthYear:
        return QStringLiteral("The month / year entered is invalid. Please enter a valid month / year.");
    case MonthDayYear:
        return QStringLiteral("Invalid Date");
    case TimeField:
        return QStringLiteral("Invalid Time");
    default:
        return QStringLiteral("Please complete this value.");
    }
}

void TJexMaskEdit::Exit()
{
    if (CheckChange())
        FMasked->Complete();
    if (ValidDataValue()) {
        if (CheckChange() && (FMaskType == Phone || Value() != FMasked->Text().trimmed()))
            FMasked->SetText(Value());
        return TJexPanel::Exit();
    }
    FMasked->setFocus(Qt::OtherFocusReason);
    Later(FMasked, [box = FMasked, why = InvalidDataMessage()] { // the way of the focus would close it
        QToolTip::showText(box->mapToGlobal(QPoint(0, box->height())), why, box);
    });
}

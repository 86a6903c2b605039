#include "controls/fields/JexMaskEdit.h"

#include "controls/fields/EditMask.h"
#include "controls/fields/SelectDate.h"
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

QString TJexMaskEdit::Value() const
{
    QString text = FMasked->Text().trimmed();
    if (FMaskType == SSN || FMaskType == FederalID)
        return text.remove('-');
    if (FMaskType == MonthYear && text.size() == 4)
        text.insert(2, text.right(2) <= "50" ? "20" : "19");
    return text;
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

bool TJexMaskEdit::ValidDataValue() const
{
    const QString value = Value();
    if (value.isEmpty() || (FMaskType != MonthYear && FMaskType != MonthDayYear))
        return true;
    return FMaskType == MonthYear ? ValidMonthYear(value) : ValidDateStr(FMasked->EditText());
}

QString TJexMaskEdit::InvalidDataMessage() const
{
    return FMaskType == MonthYear
               ? QStringLiteral("The month / year entered is invalid. Please enter a valid month / year.")
               : QStringLiteral("Invalid Date");
}

// Half a social security number is none. One that was stored so can be left, or nobody could save the record.
void TJexMaskEdit::Exit()
{
    const bool isPart = CheckChange() && !FMasked->IsWhole();
    if (!isPart && ValidDataValue()) {
        if (FMaskType == Phone)
            FMasked->SetText(FMasked->Text());
        return TJexPanel::Exit();
    }
    FMasked->setFocus(Qt::OtherFocusReason);
    const QString why = isPart ? QStringLiteral("Something is missing here.") : InvalidDataMessage();
    Later(FMasked, [box = FMasked, why] { // the way of the focus would close it
        QToolTip::showText(box->mapToGlobal(QPoint(0, box->height())), why, box);
    });
}

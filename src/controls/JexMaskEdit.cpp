#include "controls/JexMaskEdit.h"

#include "controls/EditMask.h"
#include "controls/SelectDate.h"
#include "foundation/Dates.h"
#include "foundation/Formats.h"
#include "foundation/TextLib.h"
#include "platform/forms/Handler.h"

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
    {R"(!\(999\) 999-9999;0; )", 105, 5},
    {"9999;0; ", 40, 38},
    {"!99/9999;0; ", 75, 4},
    {"!99/99/9999;0; ", 85, 3},
    {"!90:00  >LL;0; ", 75, 32},
    {nullptr, 0, 0},
    {"!99999;1; ", 50, 38},
};

constexpr int ExtensionLength = 5;
} // namespace

TJexMaskEdit::TJexMaskEdit(QWidget *parent) : TJexPanel(JexMaskEditType, parent), FBox(new TMaskedBox(this))
{
    SetBox(FBox, 75);
    On(FBox, &QLineEdit::textChanged, [this] { Fire(A_OnChange); });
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
    FBox->SetEditMask(mask);
}

QString TJexMaskEdit::GetEditText() const
{
    return FBox->EditText();
}

void TJexMaskEdit::SetEditText(const QString &text)
{
    FBox->SetText(FMaskType == PhoneExt5 ? RightPad(text, ExtensionLength) : text);
}

void TJexMaskEdit::setLText(const QString &text)
{
    FBox->SetText(text);
    FOrigText = FBox->Text();
}

bool TJexMaskEdit::CheckChange() const
{
    return FBox->Text() != FOrigText;
}

void TJexMaskEdit::ClearChange()
{
    setLText(FBox->Text());
}

void TJexMaskEdit::Clear()
{
    FBox->SetText({});
}

QString TJexMaskEdit::Value() const
{
    QString text = FBox->Text().trimmed();
    if (FMaskType == SSN || FMaskType == FederalID)
        return text.remove('-');
    if (FMaskType == Phone)
        return text.remove('-').remove('(').remove(')');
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

void TJexMaskEdit::SetBoxIsReadOnly(bool readOnly)
{
    FBox->setReadOnly(readOnly);
    TJexPanel::SetBoxIsReadOnly(readOnly);
}

bool TJexMaskEdit::KeyDown(QKeyEvent &key)
{
    const bool calendar = key.key() == Qt::Key_F2 && FMaskType == MonthDayYear;
    if (calendar) {
        const auto date = SelectDate(FBox->EditText());
        FBox->setFocus();
        if (date)
            FBox->SetText(FormatDateTime("mmddyyyy", *date));
    }
    if (key.key() == Qt::Key_Escape)
        FBox->SetText(FOrigText);
    Fire(A_OnKeyDown, key);
    return calendar;
}

bool TJexMaskEdit::RightClick(const QPoint &)
{
    FBox->setFocus(Qt::MouseFocusReason);
    Fire(OnDblClick);
    return true;
}

bool TJexMaskEdit::eventFilter(QObject *part, QEvent *event)
{
    if (event->type() == QEvent::MouseButtonDblClick && OnDblClick && TakesInput())
        Guarded([this] { Fire(OnDblClick); });
    return TJexPanel::eventFilter(part, event);
}

void TJexMaskEdit::Exit()
{
    if (FMaskType == MonthDayYear && !FBox->Text().isEmpty() && !ValidDateStr(FBox->EditText())) {
        FBox->setFocus(Qt::OtherFocusReason);
        QToolTip::showText(FBox->mapToGlobal(QPoint(0, FBox->height())), "Invalid Date", FBox);
        return;
    }
    TJexPanel::Exit();
}

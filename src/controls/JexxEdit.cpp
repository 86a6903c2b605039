#include "controls/JexxEdit.h"

#include "controls/EditMenu.h"
#include "controls/JexPopupMenu.h"
#include "foundation/Database.h"
#include "foundation/TextLib.h"
#include "platform/forms/Handler.h"

#include <QKeyEvent>
#include <QLineEdit>

TJexxEdit::TJexxEdit(QWidget *parent) : TJexxEdit(parent, JexxEditType) {}

TJexxEdit::TJexxEdit(QWidget *parent, TJexFieldType type) : TJexPanel(type, parent), FBox(new QLineEdit(this))
{
    FBox->setFrame(false);
    SetBox(FBox, 220);
    On(FBox, &QLineEdit::textChanged, [this] { Fire(A_OnChange); });
}

QString TJexxEdit::GetEditText() const
{
    return FBox->text().trimmed();
}

void TJexxEdit::SetEditText(const QString &text)
{
    FBox->setText(text.trimmed());
    UpdateJump();
}

void TJexxEdit::setLEditText(const QString &text)
{
    FBox->setText(text.trimmed());
    FBox->setCursorPosition(0);
    FOrigText = FBox->text();
    UpdateJump();
}

QString TJexxEdit::GetSQLText() const
{
    const QString text = GetEditText();
    if (text.isEmpty())
        return QStringLiteral("NULL");
    return A_JexNumeric ? NumericSQLText(text) : QuotedStr(text);
}

void TJexxEdit::SelectInitialValue(const QString &where)
{
    const QString condition = where.isEmpty() ? QString() : " WHERE " + where;
    setLEditText(db1->OKExecuteCommand(" SELECT " + GetJexTColumn() + " FROM " + GetJexTable() + condition));
}

QString TJexxEdit::GetParamSQLText() const
{
    return dquote(GetEditText());
}

int TJexxEdit::MaxLength() const
{
    const int length = FBox->maxLength();
    return length == 32767 ? 0 : length;
}

void TJexxEdit::SetMaxLength(int length)
{
    FBox->setMaxLength(length > 0 ? length : 32767);
}

void TJexxEdit::SetPassword(bool password)
{
    FBox->setEchoMode(password ? QLineEdit::Password : QLineEdit::Normal);
}

void TJexxEdit::SetAlignment(Qt::Alignment alignment)
{
    FBox->setAlignment(alignment | Qt::AlignVCenter);
}

void TJexxEdit::SetBoxIsReadOnly(bool readOnly)
{
    FBox->setReadOnly(readOnly);
    TJexPanel::SetBoxIsReadOnly(readOnly);
}

void TJexxEdit::Loaded()
{
    TJexPanel::Loaded();
    setelookup(!IsReadOnly() && GetEn());
    UpdateJump();
}

void TJexxEdit::UpdateJump()
{
    setejump(!GetEditText().isEmpty());
}

QString TJexxEdit::HintText() const
{
    return StatusMsgNumber == 0 && MaxLength() ? LengthHint(MaxLength(), bool(A_OnLookup)) : TJexPanel::HintText();
}

void TJexxEdit::Exit()
{
    UpdateJump();
    TJexPanel::Exit();
}

bool TJexxEdit::KeyDown(QKeyEvent &key)
{
    const bool enter = key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter;
    if (key.key() == Qt::Key_F2 && A_OnLookup)
        CallLookup();
    else if (enter && !A_OnKeyDown)
        ExitWork(); // so Enter checks a key
    Fire(A_OnKeyDown, key);
    if (key.key() == Qt::Key_Escape)
        SetEditText(FOrigText);
    return enter || key.key() == Qt::Key_F2;
}

bool TJexxEdit::RightClick(const QPoint &position)
{
    FBox->setFocus(Qt::MouseFocusReason);
    if (!getelookup() && !FRightButton) {
        ShowMenu(position);
    } else if (A_OnKeyDown) {
        QKeyEvent f2(QEvent::KeyPress, Qt::Key_F2, Qt::NoModifier);
        A_OnKeyDown(f2);
    } else {
        CallLookup();
    }
    return true;
}

void TJexxEdit::ShowMenu(const QPoint &position)
{
    if (!FMenu)
        FMenu = MakeEditMenu(FBox);
    FMenu->Popup(position);
}

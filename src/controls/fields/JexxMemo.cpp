#include "controls/fields/JexxMemo.h"

#include "controls/fields/EditMenu.h"
#include "platform/forms/Handler.h"

#include <QKeyEvent>
#include <QPlainTextEdit>
#include <QScopedValueRollback>

static constexpr int LengthUnknown = 9; // the hint of a field whose design says nothing

TJexxMemo::TJexxMemo(QWidget *parent) : TJexPanel(JexxMemoType, parent), FBox(new QPlainTextEdit(this))
{
    StatusMsgNumber = LengthUnknown;
    FBox->setFrameStyle(QFrame::NoFrame);
    FBox->setTabChangesFocus(true);
    FBox->document()->setDocumentMargin(BoxTextMargin);
    FBox->viewport()->setAutoFillBackground(false);
    FBox->viewport()->installEventFilter(this); // the mouse is there
    SetBox(FBox, 220, false);
    SetMemoHeight(FMemoHeight);
    On(FBox, &QPlainTextEdit::textChanged, [this] {
        KeepLength();
        Fire(A_OnChange);
    });
}

QString TJexxMemo::GetMemoText() const
{
    return FBox->toPlainText().trimmed().replace('\n', "\r\n"); // as the database keeps line breaks
}

void TJexxMemo::SetMemoText(const QString &text)
{
    const QScopedValueRollback setting(FSetting, true);
    FBox->setPlainText(text);
}

void TJexxMemo::SetLMemoText(const QString &text)
{
    SetMemoText(text);
    ClearChange();
}

QStringList TJexxMemo::Lines() const
{
    const QString text = FBox->toPlainText();
    return text.isEmpty() ? QStringList() : text.split('\n');
}

void TJexxMemo::ClearChange()
{
    FOrigText = FBox->toPlainText();
}

bool TJexxMemo::CheckChange() const
{
    return FBox->toPlainText() != FOrigText;
}

bool TJexxMemo::IsTyped() const
{
    return FBox->document()->isModified();
}

// Typing and pasting beyond the length is undone; a longer text that was loaded stays whole. A line break counts as
// the two characters that the database keeps for it.
void TJexxMemo::KeepLength()
{
    if (FMaxLength <= 0 || FSetting)
        return;
    const auto length = [](const QString &text) { return int(text.size() + text.count('\n')); };
    const int excess = length(FBox->toPlainText()) - qMax(FMaxLength, length(FOrigText));
    if (excess <= 0)
        return;
    QTextCursor cursor = FBox->textCursor();
    const int end = cursor.position();
    cursor.setPosition(qMax(0, end - excess));
    cursor.setPosition(end, QTextCursor::KeepAnchor);
    cursor.removeSelectedText();
    FBox->document()->clearUndoRedoStacks(); // undoing this alone would cut the text at another place
}

void TJexxMemo::SetMemoHeight(int height)
{
    FMemoHeight = height;
    FBox->setFixedHeight(Scaled(height, this));
    FBox->setSizePolicy(FBox->sizePolicy().horizontalPolicy(), QSizePolicy::Fixed); // layouts ask for this as well
}

void TJexxMemo::SetLines(int lines)
{
    SetMemoHeight(lines * 17 + 6);
}

void TJexxMemo::changeEvent(QEvent *event)
{
    TJexPanel::changeEvent(event);
    if (event->type() == QEvent::FontChange && FBox)
        SetMemoHeight(FMemoHeight);
}

QString TJexxMemo::HintText() const
{
    if (StatusMsgNumber != LengthUnknown)
        return TJexPanel::HintText();
    return FMaxLength > 0 ? LengthHint(FMaxLength, false) : QString();
}

bool TJexxMemo::KeyDown(QKeyEvent &key)
{
    Fire(A_OnKeyPress, key);
    return false;
}

bool TJexxMemo::RightClick(const QPoint &position)
{
    A_OnLookup ? CallLookup() : ShowEditMenu(FBox, position);
    return true;
}

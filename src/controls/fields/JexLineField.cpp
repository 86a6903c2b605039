#include "controls/fields/JexLineField.h"

#include "controls/fields/EditMenu.h"
#include "platform/forms/Handler.h"

#include <QKeyEvent>
#include <QLineEdit>

namespace
{
constexpr int Unlimited = 32767; // Qt's own
}

TJexLineField::TJexLineField(TJexFieldType type, QWidget *parent, int width, QLineEdit *box)
    : TJexPanel(type, parent), FBox(box ? box : new QLineEdit)
{
    FBox->setFrame(false);
    SetBox(FBox, width);
    On(FBox, &QLineEdit::textChanged, [this] { TextChanged(); });
}

void TJexLineField::SetMaxLength(int length)
{
    FBox->setMaxLength(length > 0 ? length : Unlimited);
}

int TJexLineField::MaxLength() const
{
    return FBox->maxLength() == Unlimited ? 0 : FBox->maxLength();
}

void TJexLineField::SetAlignment(Qt::Alignment alignment)
{
    FBox->setAlignment(alignment | Qt::AlignVCenter);
}

void TJexLineField::TextChanged()
{
    setejump(MayJump());
    Fire(A_OnChange);
}

bool TJexLineField::MayJump() const
{
    return !FBox->text().trimmed().isEmpty();
}

bool TJexLineField::KeyDown(QKeyEvent &key)
{
    Fire(A_OnKeyDown, key);
    if (key.key() == Qt::Key_Escape)
        Restore();
    return false;
}

bool TJexLineField::RightClick(const QPoint &position)
{
    FBox->setFocus(Qt::MouseFocusReason);
    ShowEditMenu(FBox, position);
    return true;
}

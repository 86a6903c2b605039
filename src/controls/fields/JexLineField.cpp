#include "controls/fields/JexLineField.h"

#include "controls/fields/EditMenu.h"
#include "platform/forms/Handler.h"

#include <QKeyEvent>
#include <QLineEdit>
#include <QRegularExpression>
#include <QToolTip>

namespace
{
constexpr int Unlimited = 32767; // Qt's own
}

TJexLineField::TJexLineField(TJexFieldType type, QWidget *parent, int width, QLineEdit *box)
    : TJexPanel(type, parent), FBox(box ? box : new QLineEdit)
{
    FBox->setFrame(false);
    SetBox(FBox, width);
    On(FBox, &QLineEdit::textChanged, [this](const QString &text) {
        static const QRegularExpression breaks("\\s*[\\r\\n\u2028\u2029]+\\s*");
        if (text.contains(breaks)) // pasted: the field has one line
            FBox->setText(QString(text).replace(breaks, " ").trimmed());
        else
            TextChanged();
    });
    On(FBox, &QLineEdit::inputRejected, [this] {
        if (FBox->text().size() >= MaxLength() && MaxLength() > 0)
            QToolTip::showText(FBox->mapToGlobal(QPoint(0, FBox->height())),
                               QString("Only %1 characters fit here. The rest was cut off.").arg(MaxLength()), FBox);
    });
}

void TJexLineField::SetMaxLength(int length)
{
    FLength = length;
    FBox->setMaxLength(length > 0 ? length : Unlimited);
}

void TJexLineField::ShowStored(const QString &text)
{
    if (FLength > 0)
        FBox->setMaxLength(std::max(FLength, int(text.size())));
    FBox->setText(text);
    FBox->setCursorPosition(0);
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
    return false;
}

bool TJexLineField::RightClick(const QPoint &position)
{
    FBox->setFocus(Qt::MouseFocusReason);
    ShowEditMenu(FBox, position);
    return true;
}

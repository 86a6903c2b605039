#include "controls/layout/JexGroupBox.h"

#include "platform/forms/Form.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"

#include <QKeyEvent>
#include <QMouseEvent>
#include <QStyleOptionGroupBox>
#include <QStylePainter>

namespace
{
constexpr QRgb TitleColour = qRgb(74, 119, 168);
} // namespace

TJexGroupBox::TJexGroupBox(QWidget *parent) : QGroupBox(parent), FLastColour(TitleColour) {}

void TJexGroupBox::SetLabel(const QString &caption)
{
    FCurrentLabel = caption;
    if (FOriginalLabel.isEmpty())
        FOriginalLabel = caption;
    const TForm *form = FormOf(this);
    if (const TCustomLabel *custom = form ? LabelList.InstanceLabel(Name(form), objectName()) : nullptr)
        Customise(*custom);
    setTitle(FCurrentLabel);
}

void TJexGroupBox::Customise(const TCustomLabel &custom)
{
    if (!custom.IsColourOnly())
        FCurrentLabel = custom.Caption;
    FLastColour = custom.Colour;
    FIsReadOnly = custom.ReadOnly;
    FRelabeled = true;
    SetHidden(this, !custom.Visible);
    setTitle(FCurrentLabel);
    ChangeColor();
}

void TJexGroupBox::ResetCustomisation()
{
    if (!FRelabeled)
        return;
    FLastColour = TitleColour;
    FIsReadOnly = false;
    FCurrentLabel = FOriginalLabel;
    setTitle(FCurrentLabel);
    SetHidden(this, false);
    ChangeColor();
}

void TJexGroupBox::ChangeColor()
{
    update();
}

// Enter ticks the box in the title as Space does.
bool TJexGroupBox::event(QEvent *event)
{
    const bool isKey = event->type() == QEvent::KeyPress || event->type() == QEvent::KeyRelease;
    const int key = isKey && isCheckable() && hasFocus() ? static_cast<QKeyEvent *>(event)->key() : 0;
    if (!IsEnter(key))
        return QGroupBox::event(event);
    QKeyEvent space(event->type(), Qt::Key_Space, Qt::NoModifier);
    return QGroupBox::event(&space);
}

void TJexGroupBox::mousePressEvent(QMouseEvent *event)
{
    if (LabelList.Assigning() && event->button() == Qt::RightButton)
        Guarded([this] { Fire(CustomizeCaption, *this); });
    else
        QGroupBox::mousePressEvent(event);
}

void TJexGroupBox::paintEvent(QPaintEvent *)
{
    QStylePainter painter(this);
    QStyleOptionGroupBox option;
    initStyleOption(&option);
    const QString title = option.text = this->title().trimmed();
    const QRect text = style()->subControlRect(QStyle::CC_GroupBox, &option, QStyle::SC_GroupBoxLabel, this);
    const int top = title.isEmpty() ? 0 : text.center().y();

    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QColor(Look::Line));
    painter.drawRoundedRect(QRectF(0.5, top + 0.5, width() - 1, height() - top - 1), 4, 4);
    if (title.isEmpty())
        return;
    QRect gap = text.adjusted(-5, 0, 5, 0);
    if (isCheckable())
        gap.setLeft(style()->subControlRect(QStyle::CC_GroupBox, &option, QStyle::SC_GroupBoxCheckBox, this).left() -
                    4);
    painter.fillRect(gap, palette().window());
    if (isCheckable()) {
        QStyleOptionButton box;
        box.initFrom(this);
        box.state |= isChecked() ? QStyle::State_On : QStyle::State_Off;
        box.rect = style()->subControlRect(QStyle::CC_GroupBox, &option, QStyle::SC_GroupBoxCheckBox, this);
        painter.drawPrimitive(QStyle::PE_IndicatorCheckBox, box);
    }
    painter.setPen(LabelList.Assigning() ? QColor(Qt::red) : FLastColour);
    painter.drawText(text, Qt::AlignVCenter | Qt::AlignLeft | Qt::TextShowMnemonic | Qt::TextDontClip,
                     ShownCaption(title));
    if (hasFocus()) {
        QStyleOptionFocusRect focus;
        focus.initFrom(this);
        focus.rect = gap;
        painter.drawPrimitive(QStyle::PE_FrameFocusRect, focus);
    }
}

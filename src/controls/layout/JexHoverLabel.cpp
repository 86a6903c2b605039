#include "controls/layout/JexHoverLabel.h"

#include "platform/forms/Form.h"
#include "platform/forms/Handler.h"

#include <QKeyEvent>
#include <QPainter>
#include <QStyleOptionFocusRect>

namespace
{
constexpr int NeverShownForAssigning = -9; // the tag of labels that customising leaves hidden
}

TJexHoverLabel::TJexHoverLabel(QWidget *parent)
    : QLabel(parent), FOriginalColour(Visual.HoverLabelColor()), FLastColour(FOriginalColour)
{
    setTextFormat(Qt::PlainText);
    setFocusPolicy(Qt::TabFocus);
    setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Fixed);
    QFont own = font();
    own.setUnderline(true);
    setFont(own);
    Light(false);
}

const TCustomLabel *TJexHoverLabel::Customisation() const
{
    const TForm *form = FormOf(this);
    return form ? LabelList.InstanceLabel(Name(form), objectName()) : nullptr;
}

void TJexHoverLabel::SetCaption(const QString &caption)
{
    FCurrentLabel = caption;
    if (FOriginalLabel.isEmpty())
        FOriginalLabel = caption;
    if (const TCustomLabel *custom = Customisation())
        Customise(*custom);
    setText(FCurrentLabel);
}

void TJexHoverLabel::Customise(const TCustomLabel &custom)
{
    FCurrentLabel = custom.Caption;
    FLastColour = custom.Colour;
    FRelabeled = true;
    FShownForAssigning = false;
    setText(FCurrentLabel);
    if (custom.Visible || !LabelList.Assigning())
        setVisible(custom.Visible);
    ChangeColor();
}

void TJexHoverLabel::ResetCustomisation()
{
    if (!FRelabeled)
        return;
    FCurrentLabel = FOriginalLabel;
    FLastColour = FOriginalColour;
    setText(FCurrentLabel);
    setVisible(true);
    ChangeColor();
}

void TJexHoverLabel::SetLastColour(const QColor &colour)
{
    FLastColour = colour;
    Light(false);
}

void TJexHoverLabel::ChangeColor()
{
    const bool enabled = OwnEnabled();
    if (LabelList.Assigning()) {
        if (Tag(this) != NeverShownForAssigning && !OwnVisible()) {
            FShownForAssigning = true;
            setVisible(true);
        }
        FEnabledForAssigning |= !enabled;
        setEnabled(true);
    } else {
        if (std::exchange(FEnabledForAssigning, false))
            setEnabled(false);
        if (std::exchange(FShownForAssigning, false))
            setVisible(false);
        else if (const TCustomLabel *custom = Customisation())
            setVisible(custom->Visible);
    }
    Light(false);
}

void TJexHoverLabel::Loaded()
{
    SetCaption(FCurrentLabel);
    ChangeColor();
}

bool TJexHoverLabel::OwnVisible() const
{
    return !testAttribute(Qt::WA_WState_ExplicitShowHide) || !isHidden();
}

void TJexHoverLabel::SetOwnVisible(bool visible)
{
    const TCustomLabel *custom = Customisation();
    FShownForAssigning = false; // the screen has decided anew
    setVisible(visible && (!custom || custom->Visible || LabelList.Assigning()));
}

bool TJexHoverLabel::OwnEnabled() const
{
    return !testAttribute(Qt::WA_ForceDisabled);
}

void TJexHoverLabel::SetOwnEnabled(bool enabled)
{
    setEnabled(enabled || LabelList.Assigning());
    Light(false);
}

void TJexHoverLabel::Light(bool on)
{
    QPalette own = palette();
    const QColor colour = LabelList.Assigning() ? QColor(Qt::red) : on ? JexHoverColor : FLastColour;
    own.setColor(QPalette::Active, QPalette::WindowText, colour);
    own.setColor(QPalette::Inactive, QPalette::WindowText, colour);
    setPalette(own);
    QFont face = font();
    face.setBold(on && JexHoverBold);
    setFont(face);
    setCursor(isEnabled() ? Qt::PointingHandCursor : Qt::ArrowCursor);
}

void TJexHoverLabel::enterEvent(QEnterEvent *)
{
    Light(true);
    Guarded([this] { Fire(OnMouseEnter); });
}

void TJexHoverLabel::leaveEvent(QEvent *)
{
    Light(false);
    Guarded([this] { Fire(OnMouseLeave); });
}

void TJexHoverLabel::mousePressEvent(QMouseEvent *event)
{
    if (LabelList.Assigning() && (event->button() == Qt::RightButton || FEnabledForAssigning))
        Guarded([this] { Fire(CustomizeCaption, *this); });
}

void TJexHoverLabel::mouseReleaseEvent(QMouseEvent *event)
{
    if (event->button() == Qt::LeftButton && rect().contains(event->position().toPoint()) && !LabelList.Assigning())
        Guarded([this] { Fire(FOnClick); });
}

void TJexHoverLabel::keyPressEvent(QKeyEvent *event)
{
    const int key = event->key();
    if (key == Qt::Key_Space || IsEnter(key))
        Guarded([this] { Fire(FOnClick); });
    else
        QLabel::keyPressEvent(event);
}

void TJexHoverLabel::paintEvent(QPaintEvent *event)
{
    QLabel::paintEvent(event);
    if (!hasFocus())
        return;
    QPainter painter(this);
    QStyleOptionFocusRect focus;
    focus.initFrom(this);
    style()->drawPrimitive(QStyle::PE_FrameFocusRect, &focus, &painter, this);
}

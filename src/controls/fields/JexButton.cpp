#include "controls/fields/JexButton.h"

#include "controls/fields/JexPanel.h"
#include "platform/forms/Handler.h"

#include <QKeyEvent>
#include <QPainter>

namespace
{
struct Shades {
    QRgb border, top, bottom;
};

constexpr Shades Normal{qRgb(150, 178, 150), qRgb(250, 250, 250), qRgb(234, 238, 234)};
constexpr Shades Hot{qRgb(0, 96, 0), qRgb(232, 240, 232), qRgb(195, 224, 195)};
constexpr Shades Down{qRgb(0, 96, 0), qRgb(168, 198, 168), qRgb(155, 189, 155)};
constexpr Shades Disabled{qRgb(200, 200, 200), qRgb(244, 244, 244), qRgb(239, 239, 239)};
} // namespace

TJexButton::TJexButton(QWidget *parent) : QPushButton(parent)
{
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    setAttribute(Qt::WA_Hover);
}

void TJexButton::SetOnClick(std::function<void()> click)
{
    On(this, &QPushButton::clicked, std::move(click));
}

QSize TJexButton::sizeHint() const
{
    const QSize text = fontMetrics().size(Qt::TextShowMnemonic, this->text());
    const int picture = icon().isNull() ? 0 : iconSize().width() + Scaled(6, this);
    return {qMax(text.width() + picture + Scaled(24, this), Scaled(75, this)),
            qMax(text.height(), icon().isNull() ? 0 : iconSize().height()) + Scaled(9, this)};
}

void TJexButton::paintEvent(QPaintEvent *)
{
    const Shades look = !isEnabled() ? Disabled : isDown() || isChecked() ? Down : underMouse() ? Hot : Normal;
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    QLinearGradient ground(0, 0, 0, height());
    ground.setColorAt(0, QColor(look.top));
    ground.setColorAt(1, QColor(look.bottom));
    painter.setBrush(ground);
    painter.setPen(QPen(QColor(hasFocus() || isDefault() ? Hot.border : look.border), hasFocus() ? 2 : 1));
    const qreal inset = hasFocus() ? 1 : 0.5;
    painter.drawRoundedRect(QRectF(rect()).adjusted(inset, inset, -inset, -inset), 3, 3);

    QRect inside = rect();
    if (!icon().isNull()) {
        const int textWidth = fontMetrics().size(Qt::TextShowMnemonic, text()).width();
        const int gap = text().isEmpty() ? 0 : Scaled(6, this);
        const QRect picture(
            QPoint((width() - textWidth - gap - iconSize().width()) / 2, (height() - iconSize().height()) / 2),
            iconSize());
        icon().paint(&painter, picture, Qt::AlignCenter, isEnabled() ? QIcon::Normal : QIcon::Disabled);
        inside.setLeft(picture.right() + gap);
        inside.setWidth(textWidth + 2);
    }
    painter.setPen(palette().color(isEnabled() ? QPalette::Active : QPalette::Disabled, QPalette::ButtonText));
    painter.drawText(inside, Qt::AlignCenter | Qt::TextShowMnemonic, text());
}

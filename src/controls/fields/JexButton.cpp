#include "controls/fields/JexButton.h"

#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"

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

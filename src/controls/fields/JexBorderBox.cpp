#include "controls/fields/JexBorderBox.h"

#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"

#include <QLabel>
#include <QMouseEvent>
#include <QPainter>
#include <QVBoxLayout>

TJexBorderBox::TJexBorderBox(QWidget *parent)
    : QWidget(parent), FTitle(new QWidget), FWorkspace(new QWidget), FIcon(new QLabel), FCaption(new QLabel)
{
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(1, 1, 1, 1);
    layout->setSpacing(1);
    layout->addWidget(FTitle);
    layout->addWidget(FWorkspace, 1);
    auto *strip = new QHBoxLayout(FTitle);
    strip->setContentsMargins(Scaled(5, this), Scaled(2, this), Scaled(5, this), Scaled(2, this));
    strip->addWidget(FIcon);
    strip->addWidget(FCaption, 1);
    FIcon->hide();
    FCaption->setTextFormat(Qt::PlainText);
}

void TJexBorderBox::SetCaption(const QString &caption)
{
    FCaption->setText(caption);
}

QString TJexBorderBox::Caption() const
{
    return FCaption->text();
}

void TJexBorderBox::SetIcon(const QPixmap &picture)
{
    FIcon->setPixmap(picture);
    FIcon->setVisible(!picture.isNull());
}

void TJexBorderBox::SetJexUseTitle(bool use)
{
    FTitle->setVisible(use);
}

void TJexBorderBox::SetJexFontTitle(const QFont &font)
{
    FCaption->setFont(font);
}

void TJexBorderBox::SetColours(const QColor &background, const QColor &title, const QColor &border)
{
    FBackground = background;
    FTitleColour = title;
    FBorder = border;
    update();
}

void TJexBorderBox::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.fillRect(rect(), FBackground);
    if (!FTitle->isHidden())
        painter.fillRect(FTitle->geometry().adjusted(0, 0, 0, 1), FTitleColour);
    painter.setPen(FBorder);
    painter.drawRect(rect().adjusted(0, 0, -1, -1));
}

void TJexBorderBox::mouseDoubleClickEvent(QMouseEvent *event)
{
    if (FTitle->geometry().contains(event->position().toPoint()))
        Guarded([this] { Fire(OnDblClick); });
}

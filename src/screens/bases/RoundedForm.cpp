#include "screens/bases/RoundedForm.h"

#include <QPainter>
#include <QPainterPath>

TRoundedForm::TRoundedForm()
{
    setWindowFlags(Qt::Dialog | Qt::FramelessWindowHint);
    SetPosition(TPosition::ScreenCenter);
}

QPainterPath TRoundedForm::Outline() const
{
    constexpr int corner = 18;
    QPainterPath path;
    path.addRoundedRect(QRectF(rect()).adjusted(1, 1, -1, -1), corner, corner);
    return path;
}

void TRoundedForm::resizeEvent(QResizeEvent *event)
{
    TBForm::resizeEvent(event);
    setMask(QRegion(Outline().toFillPolygon().toPolygon()));
}

void TRoundedForm::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    QLinearGradient green(0, 0, 0, height());
    green.setColorAt(0, Qt::white);
    green.setColorAt(0.5, QColor(0xAA, 0xF0, 0xAD));
    green.setColorAt(1, Qt::white);
    painter.setPen(QPen(QColor(0x7D, 0xA2, 0x7D), 2));
    painter.setBrush(green);
    painter.drawPath(Outline());
}

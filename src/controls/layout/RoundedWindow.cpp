#include "controls/layout/RoundedWindow.h"

#include <QPainter>
#include <QPainterPath>
#include <QWidget>

static QPainterPath Outline(const QWidget &window)
{
    constexpr int corner = 16;
    QPainterPath path;
    path.addRoundedRect(QRectF(window.rect()).adjusted(0.5, 0.5, -0.5, -0.5), corner, corner);
    return path;
}

void PaintRounded(QWidget &window, bool andBack)
{
    QLinearGradient gradient(0, 0, 0, window.height());
    gradient.setColorAt(0, Qt::white);
    gradient.setColorAt(andBack ? 0.5 : 1, QColor(170, 240, 173));
    if (andBack)
        gradient.setColorAt(1, Qt::white);
    QPainter painter(&window);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QColor(125, 162, 125));
    painter.setBrush(gradient);
    painter.drawPath(Outline(window));
}

void CutRounded(QWidget &window)
{
    window.setMask(QRegion(Outline(window).toFillPolygon().toPolygon()));
}

#include "desktop/window/Gauges.h"

#include "platform/forms/Style.h"

#include <QPainter>
#include <cmath>

namespace
{
constexpr QColor LightRed(255, 79, 79), PaleRed(255, 170, 170), LightGreen(164, 217, 183), PaleCream(250, 250, 236);

QString Number(const GaugeScale &scale, double value)
{
    return QString::asprintf(scale.Format.toLatin1().constData(), value).trimmed();
}
} // namespace

GaugeScale BarScale(double value, double maximum, double average)
{
    const double top = std::max({value, maximum, 1.0});
    return {value, top, average, 10, 1, top >= 1000 ? "%6.0f" : top >= 100 ? "%6.1f" : "%.2f"};
}

GaugeScale DialScale(double value, double maximum, double average)
{
    const double top = std::round(std::max({value, maximum, 2.0}));
    const int divisions = top >= 10 ? 10 : int(top);
    return {value,
            top,
            average,
            divisions,
            divisions <= 3   ? 5
            : divisions <= 6 ? 4
                             : 3,
            top >= 1000  ? "%04.0f"
            : top >= 100 ? "%05.1f"
            : top >= 10  ? "%05.2f"
                         : "%.2f"};
}

void TBarGauge::SetScale(const GaugeScale &scale)
{
    FScale = scale;
    update();
}

QSize TBarGauge::sizeHint() const
{
    return {Scaled(220, this), Scaled(44, this)};
}

void TBarGauge::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const double text = fontMetrics().height();
    const QRectF bar(Scaled(8, this), 2, width() - Scaled(16, this), height() - text - 6);
    const auto at = [&](double value) {
        return bar.left() + bar.width() * std::clamp(value / FScale.Maximum, 0.0, 1.0);
    };

    const auto gradient = [&](const QColor &from, const QColor &to) {
        QLinearGradient colours(bar.topLeft(), bar.bottomLeft());
        colours.setColorAt(0, from);
        colours.setColorAt(1, to);
        return colours;
    };
    painter.fillRect(bar, gradient(LightGreen, PaleCream));
    painter.fillRect(QRectF(bar.left(), bar.top(), at(FScale.Value) - bar.left(), bar.height()),
                     gradient(LightRed, PaleRed));
    painter.setPen(QColor(Look::Line));
    painter.drawRect(bar);
    if (FScale.Average > 0) {
        painter.setPen(QPen(QColor(Look::Accent), 2));
        painter.drawLine(QPointF(at(FScale.Average), bar.top() - 2), QPointF(at(FScale.Average), bar.bottom() + 3));
    }
    painter.setPen(QColor(Look::Muted));
    const QRectF numbers(bar.left(), bar.bottom() + 3, bar.width(), text);
    painter.drawText(numbers, Qt::AlignLeft, "0");
    painter.drawText(numbers, Qt::AlignHCenter, Number(FScale, FScale.Maximum / 2));
    painter.drawText(numbers, Qt::AlignRight, Number(FScale, FScale.Maximum));
}

QSize TDialGauge::sizeHint() const
{
    return {Scaled(190, this), Scaled(116, this)};
}

void TDialGauge::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const double text = fontMetrics().height(), radius = std::min(width() / 2.0, height() - text) - text;
    const QPointF centre(width() / 2.0, height() - text - 2);
    const QRectF circle(centre.x() - radius, centre.y() - radius, 2 * radius, 2 * radius);
    const auto angle = [&](double value) { return 180 - 180 * std::clamp(value / FScale.Maximum, 0.0, 1.0); };
    const auto point = [&](double value, double distance) {
        const double radians = angle(value) * M_PI / 180;
        return centre + QPointF(std::cos(radians), -std::sin(radians)) * distance;
    };

    const double ring = radius / 4;
    const auto section = [&](double from, double to, const QColor &colour) {
        painter.setPen(QPen(colour, ring, Qt::SolidLine, Qt::FlatCap));
        painter.drawArc(circle.adjusted(ring / 2, ring / 2, -ring / 2, -ring / 2), int(angle(from) * 16),
                        int((angle(to) - angle(from)) * 16));
    };
    section(0, FScale.Average, LightRed);
    section(FScale.Average, FScale.Maximum, LightGreen);

    painter.setPen(QColor(Look::Muted));
    const int steps = FScale.Divisions * FScale.SubDivisions;
    for (int i = 0; i <= steps; ++i) {
        const double value = FScale.Maximum * i / steps;
        const bool isDivision = i % FScale.SubDivisions == 0;
        painter.drawLine(point(value, radius), point(value, radius - (isDivision ? ring : ring / 3)));
    }
    const QRectF line(0, height() - text, width(), text);
    painter.drawText(QRectF(circle.left() - text, line.top(), 2 * text + ring, text), Qt::AlignCenter, "0");
    painter.drawText(QRectF(circle.right() - text - ring, line.top(), 2 * text + ring, text), Qt::AlignCenter,
                     QString::number(FScale.Maximum));
    painter.setPen(QColor(Look::Text));
    painter.drawText(line, Qt::AlignHCenter, Number(FScale, FScale.Value));
    painter.setPen(QPen(QColor(Look::Text), 2, Qt::SolidLine, Qt::RoundCap));
    painter.drawLine(centre, point(FScale.Value, radius - ring / 2));
    painter.setBrush(QColor(Look::Text));
    painter.drawEllipse(centre, 3, 3);
}

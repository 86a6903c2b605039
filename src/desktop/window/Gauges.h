#pragma once

#include <QString>
#include <QWidget>

// What a gauge shows: a value on a scale from 0, and the average as a mark.
struct GaugeScale {
    double Value = 0, Maximum = 1, Average = 0;
    int Divisions = 10, SubDivisions = 1;
    QString Format; // of the numbers at the scale
};
GaugeScale BarScale(double value, double maximum, double average);
GaugeScale DialScale(double value, double maximum, double average);

// A figure as a bar that fills from the left.
class TBarGauge : public QWidget
{
public:
    explicit TBarGauge(QWidget *parent = nullptr) : QWidget(parent) {}
    void SetScale(const GaugeScale &scale);
    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent *event) override;
    GaugeScale FScale;
};

// A figure as a needle over a half circle: red below the average, green above it.
class TDialGauge : public TBarGauge
{
public:
    using TBarGauge::TBarGauge;
    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent *event) override;
};

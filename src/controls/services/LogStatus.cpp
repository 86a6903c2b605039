#include "controls/services/LogStatus.h"

#include "controls/layout/RoundedWindow.h"
#include "foundation/Globals.h"
#include "foundation/services/Files.h"

#include <QLabel>
#include <QProgressBar>
#include <QVBoxLayout>

namespace
{
const QColor Border(125, 162, 125);
const QColor Green(170, 240, 173);

} // namespace

Tfrmlogstatus::Tfrmlogstatus(QWidget *parent) : TForm(parent)
{
    setObjectName(QStringLiteral("frmlogstatus"));
    setWindowFlags(Qt::SplashScreen | Qt::FramelessWindowHint);
    SetPosition(TPosition::ScreenCenter);
}

void Tfrmlogstatus::Design()
{
    QFont large = font();
    large.setPointSizeF(large.pointSizeF() * 2);
    large.setBold(true);
    lblLogo->setFont(large);
    QFont small = font();
    small.setPointSizeF(small.pointSizeF() * 0.85);
    lblCopyright->setFont(small);
    for (QLabel *label : {lblLogo, lblStatus, lblCopyright})
        label->setAlignment(Qt::AlignCenter);
    Gauge->setTextVisible(false);
    Gauge->setFixedHeight(fontMetrics().height() * 2 / 3);
    Gauge->setStyleSheet(
        QStringLiteral(
            "QProgressBar { border: 1px solid %1; background: white; }QProgressBar::chunk { background: %2; }")
            .arg(Border.name(), Green.darker(115).name()));
    QSizePolicy keepsRoom = Gauge->sizePolicy();
    keepsRoom.setRetainSizeWhenHidden(true);
    Gauge->setSizePolicy(keepsRoom);

    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(28, 20, 28, 14);
    column->setSpacing(10);
    column->addWidget(lblLogo);
    column->addStretch();
    column->addWidget(lblStatus);
    column->addWidget(Gauge);
    column->addStretch();
    column->addWidget(lblCopyright);
    setFixedSize(fontMetrics().averageCharWidth() * 62, fontMetrics().height() * 11);
}

void Tfrmlogstatus::FormCreate()
{
    lblLogo->setText(gKorvelVersion);
    lblCopyright->setText(
        ReplaceApplicationDate(QStringLiteral("Copyright \u00a9 2019 Korvel"), QStringLiteral("2019")));
    Gauge->hide();
}

void Tfrmlogstatus::SetStatus(const QString &text)
{
    lblStatus->setText(text);
    if (!Showing())
        Show();
    setVisible(true); // also over a question that it has stepped aside for
    if (!text.contains(QLatin1String("Download")))
        BringToFront();
    repaint();
    ProcessMessages();
}

void Tfrmlogstatus::InitializeGauge(int maximum)
{
    Gauge->setRange(0, maximum);
    Gauge->setValue(0);
    Gauge->show();
}

void Tfrmlogstatus::SetProgress(int value)
{
    Gauge->setValue(value);
    repaint();
}

void Tfrmlogstatus::paintEvent(QPaintEvent *)
{
    PaintRounded(*this);
}

void Tfrmlogstatus::resizeEvent(QResizeEvent *event)
{
    TForm::resizeEvent(event);
    CutRounded(*this);
}

#pragma once

#include "platform/forms/Form.h"

#include <QLabel>
#include <QProgressBar>

// The small window that tells what the program is doing while it starts, or in a long task:
//
//     auto status = MakeDialog<Tfrmlogstatus>();
//     status->SetStatus("Collecting System Information");
class Tfrmlogstatus : public TForm
{
public:
    explicit Tfrmlogstatus(QWidget *parent = nullptr);
    void Design() override;
    void FormCreate() override;

    void SetStatus(const QString &text); // shows it at once; in front, unless it tells of a download
    void InitializeGauge(int maximum);
    void SetProgress(int value);

protected:
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    QLabel *lblLogo = Own<QLabel>("lblLogo");
    QLabel *lblStatus = Own<QLabel>("lblStatus");
    QProgressBar *Gauge = Own<QProgressBar>("Gauge");
    QLabel *lblCopyright = Own<QLabel>("lblCopyright");
};

#pragma once

#include "controls/fields/JexCombo.h"
#include "desktop/window/Gauges.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/BaseViewGridForm.h"

#include <QLabel>
#include <array>

// "Performance Snapshot": the figures of one user or of all, six of them as gauges that the user chooses.
class TfrmPerformanceSnapShot : public TBaseViewGridForm
{
public:
    explicit TfrmPerformanceSnapShot(QWidget *parent = nullptr);
    void FormCreate() override;
    void FormShow() override;
    void mnuSelectClick() override {}
    void mnuRefreshClick() override;

    static constexpr int GaugeCount = 6, BarCount = 4; // the first four are bars, the others dials
    TJexCombo *pdcbUser = Own<TJexCombo>("pdcbUser");

private:
    void Count();
    void ReadGauges();
    void ShowSettings();

    struct Gauge {
        QLabel *Title;
        TBarGauge *Dial;
    };
    std::array<Gauge, GaugeCount> FGauges;
    QLabel *lblNoGauges = Own<QLabel>("lblNoGauges");
    QStringList FDataList;
};

// "Snapshot Settings": which figure each gauge shows.
class TFormSnapshotSettings : public TBaseOKCancelForm
{
public:
    explicit TFormSnapshotSettings(QWidget *parent = nullptr);
    void SetDataItems(const QStringList &items);

protected:
    bool Save() override;

private:
    std::array<TJexCombo *, TfrmPerformanceSnapShot::GaugeCount> FCombos;
};

#pragma once

#include <QGroupBox>

#include "controls/captions/CustomLabels.h"
#include "platform/forms/Component.h"

// A titled frame around fields. Users may rename, colour and hide it. With setCheckable it has a check box in its
// title.
class TJexGroupBox : public QGroupBox, public HasLoaded, public CustomCaption
{
public:
    explicit TJexGroupBox(QWidget *parent = nullptr);

    QString GetLabel() const { return title(); }
    void SetLabel(const QString &caption);
    QString CurrentLabel() const { return FCurrentLabel; }
    QString OriginalLabel() const { return FOriginalLabel; }
    QColor LastColour() const { return FLastColour; }
    void ChangeColor() override;
    void RefreshCaption() override { SetLabel(FCurrentLabel); }
    void Customise(const TCustomLabel &custom);
    void ResetCustomisation() override;
    bool IsReadOnly() const { return FIsReadOnly; }
    void Loaded() override { SetLabel(FCurrentLabel); }

protected:
    bool event(QEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    QString FCurrentLabel, FOriginalLabel;
    QColor FLastColour;
    bool FIsReadOnly = false, FRelabeled = false; // by a customisation
};

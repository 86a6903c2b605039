#pragma once

#include "controls/captions/CustomLabels.h"
#include "controls/layout/Visual.h"
#include "platform/forms/Component.h"

#include <QColor>
#include <QLabel>
#include <functional>

// A command that looks like a link: it is underlined and lights up under the mouse. The tab key reaches it, Enter and
// Space run it. Users may rename, colour and hide it.
class TJexHoverLabel : public QLabel, public OwnSettings, public HasLoaded, public CustomCaption, public HasLinkColour
{
public:
    explicit TJexHoverLabel(QWidget *parent = nullptr);

    void SetOnClick(std::function<void()> click) { FOnClick = std::move(click); }
    std::function<void()> OnMouseEnter, OnMouseLeave;
    QColor JexHoverColor{128, 0, 128};
    bool JexHoverBold = false;
    QString URL; // for the screen's use
    int Mode = 0;

    QString GetCaption() const { return text(); }
    void SetCaption(const QString &caption);
    QString CurrentLabel() const { return FCurrentLabel; }
    QString OriginalLabel() const { return FOriginalLabel; }
    QColor LastColour() const { return FLastColour; }
    void SetLastColour(const QColor &colour) override; // shown outside of customising
    void ChangeColor() override;
    void RefreshCaption() override { SetCaption(FCurrentLabel); }
    void Customise(const TCustomLabel &custom);
    void ResetCustomisation() override;
    void Loaded() override;

    bool OwnVisible() const override;
    void SetOwnVisible(bool visible) override; // stays hidden when users have hidden it
    bool OwnEnabled() const override;
    void SetOwnEnabled(bool enabled) override;

protected:
    void enterEvent(QEnterEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    const TCustomLabel *Customisation() const;
    void Light(bool on);
    std::function<void()> FOnClick;
    QString FCurrentLabel, FOriginalLabel;
    QColor FOriginalColour, FLastColour;
    bool FRelabeled = false, FEnabledForAssigning = false, FShownForAssigning = false;
};

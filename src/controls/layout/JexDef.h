#pragma once

#include "platform/forms/Component.h"

#include <QPointer>
#include <vector>

class QLabel;
class TJexPanel;

// A label column of a screen: the captions of its fields share one width, so that their boxes start on one line,
// whatever the captions are and however large the font is. Page.h makes one for each column of fields.
class TJexDef : public QObject, public HasLoaded
{
public:
    explicit TJexDef(QObject *parent = nullptr) : QObject(parent) {}
    ~TJexDef() override;

    void AddLabel(QLabel *label); // what it shows belongs to the box above it, and starts below that
    void Refresh();               // once the form is built
    void Loaded() override { Align(); }

private:
    friend class TJexPanel;
    void Align();
    std::vector<TJexPanel *> FPanels;
    std::vector<QPointer<QLabel>> FLabels;
};

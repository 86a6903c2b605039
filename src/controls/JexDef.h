#pragma once

#include "platform/forms/Component.h"

#include <QObject>
#include <vector>

class TJexPanel;

// A layout definition: up to two label columns of a screen. The captions of a column's fields share one width, so that
// their boxes start on one line, whatever the captions are and however large the font is. Page.h makes one for each
// column of fields. Fields that users place themselves stand at the column's position instead.
class TJexDef : public QObject, public HasLoaded
{
public:
    explicit TJexDef(QObject *parent = nullptr) : QObject(parent) {}
    ~TJexDef() override;

    int A_JexLeftCol = 10, A_JexRightCol = 300; // pixels of the standard font

    void Refresh(); // only marked while JexDefEnabled is off or the form is being built
    void Loaded() override;
    bool NeedsRefresh() const { return FNeedsRefresh; }

private:
    friend class TJexPanel;
    void Align();
    void AlignColumn(int column);
    std::vector<TJexPanel *> FPanels;
    bool FNeedsRefresh = false;
};

// Off while a screen is built: each definition then aligns its fields once instead of once for each of them.
extern bool JexDefEnabled;

#include "controls/JexDef.h"

#include "controls/JexPanel.h"

#include <QLayout>
#include <map>
#include <set>

bool JexDefEnabled = true;

TJexDef::~TJexDef()
{
    while (!FPanels.empty())
        FPanels.back()->SetJexDef(nullptr);
}

void TJexDef::Refresh()
{
    FNeedsRefresh = !JexDefEnabled || Loading(this);
    if (!FNeedsRefresh)
        Align();
}

void TJexDef::Loaded()
{
    if (JexDefEnabled)
        Align();
}

void TJexDef::Align()
{
    FNeedsRefresh = false;
    AlignColumn(ColLeft);
    AlignColumn(ColRight);
    // Layouts remember the sizes of their parts, and an unseen window doesn't ask them again: it would open too small.
    std::set<QWidget *> places;
    for (const TJexPanel *panel : FPanels)
        places.insert(panel->parentWidget());
    for (QWidget *place : places)
        for (; place; place = place->isWindow() ? nullptr : place->parentWidget())
            if (place->layout())
                place->layout()->activate();
}

void TJexDef::AlignColumn(int column)
{
    int widest = 0;
    std::map<const QWidget *, bool> captioned; // a group of check boxes alone needs no room for captions
    for (const TJexPanel *panel : FPanels)
        if (panel->Column() == column && panel->LabelOnLeft()) {
            widest = qMax(widest, panel->CaptionWidth());
            captioned[panel->parentWidget()] |= panel->CaptionWidth() > 0;
        }
    for (TJexPanel *panel : FPanels)
        if (panel->Column() == column) {
            panel->SetCaptionWidth(captioned[panel->parentWidget()] ? widest : 0);
            const QWidget *place = panel->parentWidget();
            if (place && !place->layout())
                panel->move(Scaled(column == ColLeft ? A_JexLeftCol : A_JexRightCol, panel), panel->y());
        }
}

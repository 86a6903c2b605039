#include "controls/layout/JexDef.h"

#include "controls/fields/JexPanel.h"

#include <QLabel>
#include <QLayout>
#include <map>
#include <set>

TJexDef::~TJexDef()
{
    while (!FPanels.empty())
        FPanels.back()->SetJexDef(nullptr);
}

void TJexDef::AddLabel(QLabel *label)
{
    FLabels.push_back(label);
}

void TJexDef::Refresh()
{
    if (!Loading(this))
        Align();
}

void TJexDef::Align()
{
    int widest = 0;
    std::map<const QWidget *, bool> captioned; // a group of check boxes alone needs no room for captions
    for (const TJexPanel *panel : FPanels)
        if (panel->LabelOnLeft()) {
            widest = qMax(widest, panel->CaptionWidth());
            captioned[panel->parentWidget()] |= panel->CaptionWidth() > 0;
        }
    for (TJexPanel *panel : FPanels)
        panel->SetCaptionWidth(captioned[panel->parentWidget()] ? widest : 0);
    for (QLabel *label : FLabels)
        if (label)
            label->setContentsMargins(captioned[label->parentWidget()] ? widest + 1 + BoxTextMargin : 0, 0, 0, 0);

    // Layouts remember the sizes of their parts, and an unseen window doesn't ask them again: it would open too small.
    std::set<QWidget *> places;
    for (const TJexPanel *panel : FPanels)
        places.insert(panel->parentWidget());
    for (QWidget *place : places)
        for (; place; place = place->isWindow() ? nullptr : place->parentWidget())
            if (place->layout())
                place->layout()->activate();
}

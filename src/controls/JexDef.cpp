#include "controls/JexDef.h"

#include "controls/JexPanel.h"

#include <QLayout>
#include <map>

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

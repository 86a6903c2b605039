#include "controls/layout/JexDef.h"

#include "platform/forms/Style.h"

#include <QLabel>
#include <QLayout>
#include <map>
#include <set>

TJexDef::~TJexDef()
{
    while (!FFields.empty())
        FFields.back()->LeaveColumn();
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
    for (const HasCaptionColumn *field : FFields)
        if (field->LabelOnLeft()) {
            widest = qMax(widest, field->CaptionWidth());
            captioned[field->Around()] |= field->CaptionWidth() > 0;
        }
    for (HasCaptionColumn *field : FFields)
        field->SetCaptionWidth(captioned[field->Around()] ? widest : 0);
    for (QLabel *label : FLabels)
        if (label)
            label->setContentsMargins(captioned[label->parentWidget()] ? widest + 1 + BoxTextMargin : 0, 0, 0, 0);

    // Layouts remember the sizes of their parts, and an unseen window doesn't ask them again: it would open too small.
    std::set<QWidget *> places;
    for (const HasCaptionColumn *field : FFields)
        places.insert(field->Around());
    for (QWidget *place : places)
        for (; place; place = place->isWindow() ? nullptr : place->parentWidget())
            if (place->layout())
                place->layout()->activate();
}

#pragma once

#include "screens/shared/CalendarViews.h"

// The calendar page of a customer or a division: when its orders need people, and whether they have them.
class TOrderCalendar
{
public:
    // The procedure answers the scheduled days of an owner's orders, each with the name of its division or customer.
    TOrderCalendar(TForm &screen, TTabSheet *page, const char *procedure, const char *whose);
    void Load(const QString &ownerId); // read once somebody looks at the page

private:
    void Read();
    TTabSheet &FPage;
    class TJexButton &FToday;
    TCalendarViews FViews;
    const char *FProcedure, *FWhose;
    QString FOwnerID;
    bool FRead = true;
};

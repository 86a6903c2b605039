#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexDateTime.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "history/AppointmentList.h"
#include "screens/bases/BForm.h"

// "Add New Appointment": from the calendar, into the calendar of the user whom it shows.
class TAddApp : public TBForm
{
public:
    TAddApp();
    void Initialize(const QString &targetUser, const DateTime &start, int minutes);

    void Design() override;

    TJexxEdit *subject = Own<TJexxEdit>("subject");
    TJexDateTime *dtStart = Own<TJexDateTime>("dtStart"), *dtEnd = Own<TJexDateTime>("dtEnd");
    TJexCombo *alarm = Own<TJexCombo>("alarm"), *pdcbEvent = Own<TJexCombo>("pdcbEvent");
    TJexxMemo *Comment = Own<TJexxMemo>("Comment");
    TJexButton *bOK = Own<TJexButton>("bOK"), *bCancel = Own<TJexButton>("bCancel");

private:
    void StartMoved();
    void OKClick();
    QString FsTargetUser;
    DateTime FStart, FEnd; // before the user began to change the start
};

// Whether the user may see and change the calendars of others.
bool MayUseOtherCalendars();
// In a list of users, "all" included.
void SelectOwnCalendar(TJexCombo &users);

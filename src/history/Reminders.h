#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "history/AppointmentList.h"
#include "platform/forms/Timer.h"
#include "screens/bases/RoundedForm.h"

#include <QLabel>
#include <QPointer>

class TfrmReminder;

// Reminds the user of appointments: every half minute it shows the next one whose reminder has come.
class TReminderLauncher
{
public:
    TReminderLauncher();

    void FillAlarmList(); // reads the user's reminders anew
    void Start();         // for who has logged on
    void Stop();
    void ShowNextAlarm();       // the one that is due next and not on the screen
    QStringList Missed() const; // appointments of former days whose reminders still wait
    void DismissMissed();

    TAppList MyAlarms; // the user's appointments with a reminder for today or earlier
    TAppList TheApps;  // what the calendar shows: the exchange with the e-mail program reads it

private:
    const TAppItem *NextAlarm() const;
    TTimer tmAlarm;
    std::vector<QPointer<TfrmReminder>> ReminderWindows;
    DateTime FFilled;
    bool FStarted = false;
};
TReminderLauncher &ReminderLauncher();

// A reminder on the screen.
class TfrmReminder : public TRoundedForm
{
public:
    TfrmReminder();
    void ShowItem(const TAppItem &item);
    void StandBeside(const TfrmReminder &other);
    const QString &PlannerKey() const { return agenda_id; }
    bool Tells(const TAppItem &item) const { return agenda_id == item.AgID && MyAlarm == item.AppAlarm; }

    void Design() override;

    QLabel *lblStart = Own<QLabel>("lblStart"); // the window has no frame for its title
    QLabel *lblSubject = Own<QLabel>("lblSubject"), *lblComment = Own<QLabel>("lblComment");
    TJexCombo *snoozetime = Own<TJexCombo>("snoozetime");
    TJexButton *bDismiss = Own<TJexButton>("bDismiss"), *bSnooze = Own<TJexButton>("bSnooze"),
               *bDismissMissed = Own<TJexButton>("bDismissMissed");

protected:
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;

private:
    void SetAlarm(const DateTime &when); // none: dismissed
    void OpenAppointment();
    void Done();
    QString agenda_id;
    DateTime FStart, MyAlarm;
    QPoint FGrip; // where the mouse holds the window
};

// When a reminder comes back, by the lines of its list.
QStringList SnoozeLines();
DateTime SnoozedUntil(int line, const DateTime &start, const DateTime &now);

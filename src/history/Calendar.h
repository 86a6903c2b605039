#pragma once

#include "controls/fields/JexCombo.h"
#include "controls/layout/JexHoverLabel.h"
#include "history/AppointmentList.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/bases/BaseScrollForm.h"
#include "screens/shared/CalendarViews.h"

// The "Calendar": the appointments of a user, or of everybody, by day and by week, and a month with how much there is
// to do on each day.
class TfrmPlannerCalendar : public TBaseScrollForm
{
public:
    TfrmPlannerCalendar();
    void Rebuild(); // reads everything again

    void Design() override;
    void FormCreate() override;
    void FormShow() override;
    void RecordSaved(const QString &screenId, const QString &id) override;

    TJexSmoothMenu *mnuMain = Own<TJexSmoothMenu>("mnuMain");
    TJexCombo *pdcbUser = Own<TJexCombo>("pdcbUser");
    QWidget *pnlBelow = Own<QWidget>("pnlBelow");
    QLabel *lblAppointments = Own<QLabel>("lblAppointments");
    TJexHoverLabel *lblSelectedItem = Own<TJexHoverLabel>("lblSelectedItem"),
                   *lblTasks = Own<TJexHoverLabel>("lblTasks");
    TCalendarViews &Views() { return *FViews; }

private:
    QString ShownUser() const { return pdcbUser->GetCDCode(); }
    bool ShowsOwn() const;
    std::vector<TPlannerItem> DaysOfMonth() const;
    void ShowCounts();
    void ShowFirstAppointment(); // of the day
    void Select(const QString &plannerKey);
    const TAppItem *Chosen() const;
    void Complete(const QString &plannerKey);
    void Edit(const QString &plannerKey);
    void Delete(const QString &plannerKey);
    void AddAppointment();

    std::unique_ptr<TCalendarViews> FViews;
    std::vector<TAppItem> FItems;
    QString FChosen; // by its key
    DateTime FClicked;
    TMenuItem *FComplete, *FEdit, *FDelete, *FSynchronize;
};

#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/layout/JexGroupBox.h"
#include "orders/schedules/OrderSchedule.h"
#include "screens/bases/BaseOKCancelForm.h"

class Page;

// Hours of a day, and the days on which they recur: when an employee can work, or when an order needs people.
class TfrmRecurringSchedule : public TBaseOKCancelForm
{
public:
    TfrmRecurringSchedule();
    void Initialize(const TRecurringHours &hours, bool mayRecur);
    void Initialize(const TShiftPlan &plan);
    TRecurringHours Hours() const;
    TShiftPlan Plan() const;

    void Design() override;
    void FormShow() override;

    QLabel *lblInstructions = Own<QLabel>("lblInstructions"), *lblWeekHint = Own<QLabel>("lblWeekHint");
    TJexGroupBox *grpTime = Own<TJexGroupBox>("grpTime");
    TJexNumEdit *pdneAssignmentCount = Own<TJexNumEdit>("pdneAssignmentCount");
    TJexCombo *pdcbxStartTime = Own<TJexCombo>("pdcbxStartTime"), *pdcbxEndTime = Own<TJexCombo>("pdcbxEndTime");
    QLabel *lblDuration = Own<QLabel>("lblDuration");
    TJexCheckbox *pdckRecurrence = Own<TJexCheckbox>("pdckRecurrence");

    TJexGroupBox *grpPattern = Own<TJexGroupBox>("grpPattern");
    TJexRadioButton *radDaily = Own<TJexRadioButton>("radDaily"), *radWeekly = Own<TJexRadioButton>("radWeekly");
    TJexRadioButton *radMonthly = Own<TJexRadioButton>("radMonthly");
    TJexRadioButton *radEvery = Own<TJexRadioButton>("radEvery"), *radWeekday = Own<TJexRadioButton>("radWeekday");
    TJexNumEdit *pdneDays = Own<TJexNumEdit>("pdneDays"), *pdneWeeks = Own<TJexNumEdit>("pdneWeeks");
    TJexNumEdit *pdneMonths = Own<TJexNumEdit>("pdneMonths"), *pdneDayOfMonth = Own<TJexNumEdit>("pdneDayOfMonth");
    std::array<TJexCheckbox *, 7> WeekDays; // Sunday first

    TJexGroupBox *grpRange = Own<TJexGroupBox>("grpRange");
    TJexxDate *pddtStartDate = Own<TJexxDate>("pddtStartDate"), *pddtEndDate = Own<TJexxDate>("pddtEndDate");
    TJexRadioButton *radEndAfter = Own<TJexRadioButton>("radEndAfter"), *radEndBy = Own<TJexRadioButton>("radEndBy");
    TJexNumEdit *pdneOccurrences = Own<TJexNumEdit>("pdneOccurrences");

protected:
    bool MayBeSaved() override;

private:
    void DesignTime(Page &group);
    void DesignPattern(Page &group);
    void DesignRange(Page &group);
    void AddCount(Page &group, TJexNumEdit *count, const char *one, const char *more);
    void ShowPattern(const TRecurrence &last);
    void ShowDuration();
    void FillEndTimes();
    bool ReadTyped(TJexCombo &time); // false when that is no time
    void CountToEnd();
    TRecurrence Recurrence() const;

    struct Unit {
        const TJexNumEdit *Count;
        QLabel *Label;
        const char *One, *More;
    };
    std::vector<Unit> FUnits;
    QDate FCountedEnd; // another one was typed
};

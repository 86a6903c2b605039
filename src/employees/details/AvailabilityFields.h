#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxMemo.h"
#include "employees/details/FieldSet.h"

#include <array>

class Page;

constexpr int HoursOfYear = 2080; // between pay by the hour and by the year

// When and how somebody can work, and for what pay.
struct TAvailabilityFields : FieldSet {
    using FieldSet::FieldSet;

    TJexxDate *pdmeFirstDate = Make<TJexxDate>("pdmeFirstDate");
    TJexNumEdit *pdnumWage = Make<TJexNumEdit>("pdnumWage"), *pdnumSalary = Make<TJexNumEdit>("pdnumSalary");
    TJexNumEdit *pdneWageDesired = Make<TJexNumEdit>("pdneWageDesired");
    TJexNumEdit *pdneSalaryDesired = Make<TJexNumEdit>("pdneSalaryDesired");
    TJexNumEdit *pdnumHour = Make<TJexNumEdit>("pdnumHour"), *pdnumTravel = Make<TJexNumEdit>("pdnumTravel");
    TJexCombo *pdcbTransport = Make<TJexCombo>("pdcbTransport"), *pdcbNotice = Make<TJexCombo>("pdcbNotice");
    TJexCombo *pdcbDuration = Make<TJexCombo>("pdcbDuration");
    TJexCheckbox *pdckOvertime = Make<TJexCheckbox>("pdckOvertime"), *pdckLayOff = Make<TJexCheckbox>("pdckLayOff");
    TJexCheckbox *pdckStudent = Make<TJexCheckbox>("pdckStudent");
    std::array<TJexCombo *, 7> Shifts{}; // Monday first
    TJexxMemo *pdmemoRestriction = Make<TJexxMemo>("pdmemoRestriction");

    void DesignFirstDate(Page &page);
    void DesignConditions(Page &page);
    void DesignShifts(Page &page);
    void DesignRestrictions(Page &group);
    void SelectDefaultShifts();    // where none is chosen
    bool AnyShiftIsChosen() const; // by somebody, not by SelectDefaultShifts for the whole week

private:
    QString FDefaultShift; // of the whole week
};

// A year has 2080 hours of work: leaving one of the fields sets the other.
void KeepInStep(TJexNumEdit &wage, TJexNumEdit &salary);

#include "employees/details/AvailabilityFields.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"

void TAvailabilityFields::DesignFirstDate(Page &page)
{
    page.Add(pdmeFirstDate, "First Date Available", "First_Date_Available").Required();
}

void TAvailabilityFields::DesignConditions(Page &page)
{
    page.Add(pdnumWage, "Wage/Salary Required", "Wage_Required").Length(8).Required().Width(80);
    page.Beside(pdnumSalary, "", "salary_required").Length(10).Required().ErrorLabel("Salary Required").Width(100);
    page.Add(pdneWageDesired, "Wage/Salary Desired", "WageDesired").Length(8).Width(80);
    page.Beside(pdneSalaryDesired, "", "SalaryDesired").Length(10).Width(100);
    for (const auto &[field, caption, column] : {std::tuple(pdnumHour, "Hour Preference", "Weekly_Hour_Preference"),
                                                 std::tuple(pdnumTravel, "Travel Distance", "Maximum_Travel_Mileage")})
        page.Add(field, caption, column).Kind(ntFloat).Rounding(ToWhole).Length(5).Required().Width(60);
    page.Add(pdcbTransport, "Transportation", "Transportation").Required().Codes("io_transportation");
    page.Add(pdcbNotice, "Notice Required", "Notice_Required").Required().Codes("io_noticerequired");
    page.Add(pdcbDuration, "Assignment Duration", "Assignment_Duration").Required().Codes("io_assignmentduration");
    page.Add(pdckOvertime, "Overtime OK", "Overtime");
    page.Add(pdckLayOff, "Layoff / Recall", "Layoff");
    page.Add(pdckStudent, "Student", "Student");
    KeepInStep(*pdnumWage, *pdnumSalary);
    KeepInStep(*pdneWageDesired, *pdneSalaryDesired);
}

void TAvailabilityFields::DesignShifts(Page &page)
{
    const char *const days[] = {"Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday", "Sunday"};
    for (std::size_t day = 0; day < Shifts.size(); ++day) {
        Shifts[day] = Make<TJexCombo>(QByteArray("pdcb") + days[day]);
        page.Add(Shifts[day], days[day], QString(days[day]) + "_Shift").Required().Codes("io_shiftavailability");
    }
}

void TAvailabilityFields::DesignRestrictions(Page &group)
{
    group.Add(pdmemoRestriction, "", "Comment").Length(4096).Lines(8).Width(330);
}

void TAvailabilityFields::SelectDefaultShifts()
{
    QString shift = db1->ExecuteCommand("SELECT Code FROM IO_ShiftAvailability WHERE Code = '#'");
    if (shift.isEmpty())
        shift = db1->ExecuteCommand("SELECT MIN(Code) FROM IO_ShiftAvailability");
    FDefaultShift.clear();
    if (!AnyShiftIsChosen())
        FDefaultShift = shift;
    for (TJexCombo *day : Shifts)
        if (day->GetItemIndex() < 0)
            day->SelectCode(shift);
}

bool TAvailabilityFields::AnyShiftIsChosen() const
{
    return std::ranges::any_of(
        Shifts, [this](const TJexCombo *day) { return day->GetItemIndex() >= 0 && day->GetCDCode() != FDefaultShift; });
}

void KeepInStep(TJexNumEdit &wage, TJexNumEdit &salary)
{
    wage.OnExit = [&] {
        if (wage.CheckChange() && wage.GetValue() != (salary.GetValue() / Decimal(HoursOfYear)).Rounded(2))
            salary.SetValue(wage.GetValue() * Decimal(HoursOfYear));
    };
    salary.OnExit = [&] {
        if (salary.GetValue() != wage.GetValue() * Decimal(HoursOfYear))
            wage.SetValue(salary.GetValue() / Decimal(HoursOfYear));
    };
}

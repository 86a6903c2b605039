/*
 * Builds the screen for the availability row of one employee: dates, pay, preferences and either a
 * shift for each weekday or totals of hours. DesignFields lays out the controls and hangs exit
 * handlers on some, which keep wage and salary in proportion and compare the two dates. The base
 * loads the row and calls PrepareNewRecord when there is none. FormActivate decides, at each
 * activation, which of the two panels is seen.
 */
#include "employees/EmpAvail.h"

#include "controls/Page.h"
#include "employees/employees.h"
#include "foundation/Database.h"
#include "foundation/SqlText.h"
#include "screens/ScreenRegister.h"

static const ScreenEntered Entered{
    {.Loader = "LoadEmployeeAvailabilityForm",
     .ScreenID = "EM12",
     .Open = [](const TOpenRequest &request) { OpenEmployeeDetail<TfrmEmpAvail>(request.Key); },
     .Sample = {.Key = "00000001"}}};
static const DirectedAddStep Step("EM12", MakeEmployeeDetail<TfrmEmpAvail>);

void TfrmEmpAvail::DesignFields(Page &page)
{
    SetCaption("Employee Availability");
    Page &left = page.Column(), &right = page.Column();
    left.Add(pdmeFirstDate, "First Date Available", "First_Date_Available").Required();
    left.Add(pdmeLastDate, "Last Date Available", "Last_Date_Available").Null();
    left.Add(pdnumWage, "Wage/Salary Required", "Wage_Required").Length(8).Required().Width(80);
    // The caption is empty because the field stands beside the wage, so ErrorLabel supplies a name
    // for messages.
    left.Beside(pdnumSalary, "", "salary_required").Length(10).Required().ErrorLabel("Salary Required").Width(100);
    left.Add(pdneWageDesired, "Wage/Salary Desired", "WageDesired").Length(8).Width(80);
    left.Beside(pdneSalaryDesired, "", "SalaryDesired").Length(10).Width(100);
    left.Add(pdnumHour, "Hour Preference", "Weekly_Hour_Preference")
        .Kind(ntFloat)
        .Rounding(ToWhole)
        .Length(5)
        .Width(60);
    left.Add(pdnumTravel, "Travel Distance", "Maximum_Travel_Mileage")
        .Kind(ntFloat)
        .Rounding(ToWhole)
        .Length(5)
        .Width(60);
    left.Add(pdcbTransport, "Transportation", "Transportation").Required().Codes("io_transportation");
    left.Add(pdcbNotice, "Notice Required", "Notice_Required").Required().Codes("io_noticerequired");
    left.Add(pdcbDuration, "Assignment Duration", "Assignment_Duration").Required().Codes("io_assignmentduration");
    left.Add(pdckOvertime, "Overtime OK", "Overtime");
    left.Add(pdckLayOff, "Layoff / Recall", "Layoff");
    left.Add(pdckStudent, "Student", "Student");
    left.Add(pdeUser1, "user-defined", "User_Defined_1").Length(50);
    left.Add(pdeUser2, "user-defined", "User_Defined_2").Length(50);
    LabelUserDefined({{"Availability_UD_1", pdeUser1}, {"Availability_UD_2", pdeUser2}});

    // Both panels share one place; FormActivate shows one and hides the other.
    Page &schedule = right.Stack();
    Page &shifts = schedule.Panel(tsShifts);
    const char *const days[] = {"Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday", "Sunday"};
    // The day name yields control and column: Monday gives pdcbMonday and Monday_Shift. The list
    // must keep the order of Shifts and have a name for each of its places.
    for (std::size_t day = 0; day < Shifts.size(); ++day) {
        Shifts[day] = Own<TJexCombo>((QByteArray("pdcb") + days[day]).constData());
        shifts.Add(Shifts[day], days[day], QString(days[day]) + "_Shift").Required().Codes("io_shiftavailability");
    }
    Page &hours = schedule.Panel(tsMicroAvail);
    hours.Add(lblScheduled);
    hours.Add(lblRemaining);
    hours.Add(btnCalendar, "&Calendar").OnClick([this] { LoadEmployeeMasterForm(FEmployeeID, "Calendar"); });
    // The shifts are the starting view until FormActivate has read the totals.
    SetVisible(tsMicroAvail, false);
    right.Group(" Restrictions ").Add(pdmemoRestriction, "", "Comment").Length(4096).Lines(8).Width(330);

    KeepInStep(pdnumWage, pdnumSalary);
    KeepInStep(pdneWageDesired, pdneSalaryDesired);
    // Each handler passes the field just left, so message and focus fit what the user was editing.
    pdmeFirstDate->OnExit = [this] { CheckDates(pdmeFirstDate); };
    pdmeLastDate->OnExit = [this] { CheckDates(pdmeLastDate); };
    resize(Scaled(900, this), Scaled(620, this));
}

// Links an hourly wage with a yearly salary by the factor HoursOfYear, in both directions. The
// lambdas copy the two pointers, since they outlive this call.
void TfrmEmpAvail::KeepInStep(TJexNumEdit *wage, TJexNumEdit *salary)
{
    wage->OnExit = [=] {
        if (wage->CheckChange())
            salary->SetValue(wage->GetValue() * Decimal(HoursOfYear));
    };
    salary->OnExit = [=] {
        // A salary that already equals wage times HoursOfYear leaves the wage alone, so a value
        // just derived from the wage is not divided back. If HoursOfYear were 2000, a wage of 15
        // would give 30000 and no action here; typing 32000 would set the wage to 16.
        if (salary->GetValue() != wage->GetValue() * Decimal(HoursOfYear))
            wage->SetValue(salary->GetValue() / Decimal(HoursOfYear));
    };
}

void TfrmEmpAvail::CheckDates(TJexxDate *left)
{
    const QDate first = pdmeFirstDate->GetDate(), last = pdmeLastDate->GetDate();
    // With one date missing there is nothing to compare, and equal dates are fine: 3 May to 3 May
    // passes, 4 May to 3 May does not.
    if (!first.isValid() || !last.isValid() || first <= last)
        return;
    ShowMessageBox({.Text = left == pdmeFirstDate ? "Start date cannot be later than the last date available"
                                                  : "Last date available cannot be before the start date",
                    .Type = TMsgType::Error});
    left->SetFocus();
}

void TfrmEmpAvail::PrepareNewRecord()
{
    // The code # is taken if the table has it; an empty answer leads to the lowest code instead.
    QString shift = db1->ExecuteCommand("SELECT Code FROM IO_ShiftAvailability WHERE Code = '#'").trimmed();
    if (shift.isEmpty())
        shift = db1->ExecuteCommand("SELECT MIN(Code) FROM IO_ShiftAvailability").trimmed();
    // Days that already show a choice keep it; the default goes to those with an index below 0.
    for (TJexCombo *day : Shifts)
        if (day->GetItemIndex() < 0)
            day->SelectCode(shift);
}

// The schedule may have changed on another screen meanwhile.
void TfrmEmpAvail::FormActivate()
{
    TEmpDetailForm::FormActivate();
    bool byHours = false;
    // With this setting on, the totals are not read and the shifts are shown.
    if (!db1->ConfigSysYesNo("Korvel\\BackOfficeCompatibility")) {
        const QStringList totals = db1->GetArrayString(Sql("EXECUTE GRID_EMPLOYEE_AVAILABILITY_TOTALS ?", FEmployeeID));
        const double available = totals.value(2).toDouble(), scheduled = totals.value(3).toDouble();
        // Hours take over when the available total is not zero and the first value is not blank.
        byHours = available != 0 && !totals.value(0).trimmed().isEmpty();
        // Totals are divided by 60 to show hours with one decimal: 90 becomes 1.5.
        lblScheduled->setText(QString("Scheduled Hours: %1").arg(scheduled / 60, 0, 'f', 1));
        lblRemaining->setText(QString("Remaining Available Hours: %1").arg(available / 60, 0, 'f', 1));
    }
    SetVisible(tsShifts, !byHours);
    SetVisible(tsMicroAvail, byHours);
}

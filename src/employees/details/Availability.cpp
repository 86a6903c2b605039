#include "controls/fields/JexButton.h"
#include "controls/layout/JexHoverLabel.h"
#include "controls/services/ScreenServices.h"
#include "employees/details/AvailabilityFields.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"
#include "screens/bases/DetailForm.h"
#include "screens/shared/OwnFields.h"

// The availability of an employee. Where the employee has a schedule of single hours, it takes the place of the shifts
// of the week.
static void Availability(TDetailForm &form, Page &page)
{
    form.resize(Scaled(900, &form), Scaled(620, &form));
    const auto fields = std::make_shared<TAvailabilityFields>(form, "");
    Page &left = page.Column(), &right = page.Column();
    TJexxDate *first = fields->pdmeFirstDate;
    fields->DesignFirstDate(left);
    TJexxDate *last = left.New<TJexxDate>("pdmeLastDate", "Last Date Available", "Last_Date_Available").Null();
    const auto inOrder = [=] {
        const QDate from = first->GetDate(), to = last->GetDate();
        return !from.isValid() || !to.isValid() || from <= to;
    };
    const auto check = [=, &form](const char *why, TJexxDate *field) { return inOrder() || form.Refuse(why, field); };
    static constexpr char Late[] = "Start date cannot be later than the last date available",
                          Early[] = "Last date available cannot be before the start date";
    Field(first).OnExit([=] { check(Late, first); });
    Field(last).OnExit([=] { check(Early, last); });
    fields->DesignConditions(left);
    DesignOwnFields(left, "Availability_UD_", 1, 2);

    TJexHoverLabel *use = right.New<TJexHoverLabel>("lblMicroAvail", "Use MicroAvailability");
    SetHint(use, "Set this employee's availability schedule");
    Page &schedule = right.Stack();
    auto *shifts = form.Own<QWidget>("tsShifts"), *byHour = form.Own<QWidget>("tsMicroAvail");
    fields->DesignShifts(schedule.Panel(shifts));
    Page &hours = schedule.Panel(byHour);
    QLabel *scheduled = hours.New<QLabel>("lblScheduled"), *remaining = hours.New<QLabel>("lblRemaining");
    const auto openCalendar = [&form] { LoadEmployeeMasterForm(form.OwnerID(), "Calendar"); };
    hours.New<TJexButton>("btnCalendar", "&Calendar").OnClick(openCalendar);
    const auto show = [=, &form](bool isByHour) {
        SetVisible(shifts, !isByHour);
        SetVisible(byHour, isByHour);
        for (TJexxDate *date : {first, last}) // the calendar says from when to when
            SetEnabled(date, !isByHour);
        SetVisible(use, !isByHour && !form.Wizard() && !db1->ConfigSysYesNo(Setting::BackOfficeCompatibility));
    };
    use->SetOnClick([=] {
        if (!MessageMSG3(
                "Creating a MicroAvailability schedule for this employee will override the Monday to Sunday shift options below.\nYou will not be able to view these fields again unless you choose to Clear All on the employee's MicroAvailability schedule.\nWe suggest that you enter the current shift information into the restrictions field below if you do not want to lose it.\n\nContinue?"))
            return;
        show(true);
        openCalendar();
    });
    fields->DesignRestrictions(right.Group(" Restrictions "));

    form.OnCheck = [=] {
        if (Visible(byHour))
            for (TJexxDate *date : {first, last})
                date->SetDataValueChanged(true); // the schedule's dates are stored along with the rest
        return check(Early, last);
    };
    form.OnNew = [fields] { fields->SelectDefaultShifts(); };
    form.OnRefresh = [=, &form] { // the schedule may have changed on another screen
        bool isByHour = false;
        if (!db1->ConfigSysYesNo(Setting::BackOfficeCompatibility)) {
            const TNamedRow totals = db1->Row(Sql("EXECUTE GRID_EMPLOYEE_AVAILABILITY_TOTALS ?", form.OwnerID()));
            const double available = double(totals.Number("AvailableMinutes"));
            const auto from = ReadDateTime(totals.Text("FirstDate")), to = ReadDateTime(totals.Text("LastDate"));
            isByHour = available != 0 && from;
            if (isByHour) {
                first->SetDate(from->Date());
                last->SetEditText(to ? FormatDateTime("mm/dd/yyyy", *to) : last->GetLEditText());
                first->ClearChange(); // nobody has typed them
                last->ClearChange();
            }
            scheduled->setText(
                QString("Scheduled Hours: %1").arg(double(totals.Number("ScheduledMinutes")) / 60, 0, 'f', 1));
            remaining->setText(QString("Remaining Available Hours: %L1").arg(available / 60, 0, 'f', 1));
        }
        show(isByHour);
    };
}

static const TDetailKind Kinds[] = {
    {.Loader = TLoader::LoadEmployeeAvailabilityForm,
     .ScreenID = "EM12",
     .Name = "frmEmpAvail",
     .Table = "EmployeeAvailability",
     .Owner = "Employee_ID",
     .Design = Availability,
     .Dossier = "frmEmployeeAvailability"},
};
static const bool Entered = EnterDetails(Kinds);

#include "controls/fields/JexButton.h"
#include "employees/details/AvailabilityFields.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/DetailForm.h"
#include "screens/shared/OwnFields.h"

// The availability of an employee. Where the employee has a schedule of single hours, it takes the place of the shifts
// of the week.
static void Availability(TDetailForm &form, Page &page)
{
    form.resize(Scaled(900, &form), Scaled(620, &form));
    const auto fields = std::make_shared<TAvailabilityFields>(form, "");
    Page &left = page.Column(), &right = page.Column();
    fields->DesignFirstDate(left);
    TJexxDate *last = left.New<TJexxDate>("pdmeLastDate", "Last Date Available", "Last_Date_Available").Null();
    fields->DesignConditions(left);
    DesignOwnFields(left, "Availability_UD_", 1, 2);

    Page &schedule = right.Stack();
    auto *shifts = form.Own<QWidget>("tsShifts"), *byHour = form.Own<QWidget>("tsMicroAvail");
    fields->DesignShifts(schedule.Panel(shifts));
    Page &hours = schedule.Panel(byHour);
    QLabel *scheduled = hours.New<QLabel>("lblScheduled"), *remaining = hours.New<QLabel>("lblRemaining");
    hours.New<TJexButton>("btnCalendar", "&Calendar").OnClick([&form] {
        LoadEmployeeMasterForm(form.OwnerID(), "Calendar");
    });
    fields->DesignRestrictions(right.Group(" Restrictions "));

    form.OnNew = [fields] { fields->SelectDefaultShifts(); };
    form.OnCheck = [=, &form] {
        const QDate from = fields->pdmeFirstDate->GetDate(), to = last->GetDate();
        return !from.isValid() || !to.isValid() || from <= to ||
               form.Refuse("Last date available cannot be before the start date", last);
    };
    form.OnRefresh = [=, &form] { // the schedule may have changed on another screen
        bool isByHour = false;
        if (!db1->ConfigSysYesNo("Korvel\\BackOfficeCompatibility")) {
            const QStringList totals =
                db1->GetArrayString(Sql("EXECUTE GRID_EMPLOYEE_AVAILABILITY_TOTALS ?", form.OwnerID()));
            const double available = totals.value(2).toDouble();
            isByHour = available != 0 && !totals.value(0).trimmed().isEmpty();
            scheduled->setText(QString("Scheduled Hours: %1").arg(totals.value(3).toDouble() / 60, 0, 'f', 1));
            remaining->setText(QString("Remaining Available Hours: %1").arg(available / 60, 0, 'f', 1));
        }
        SetVisible(shifts, !isByHour);
        SetVisible(byHour, isByHour);
    };
}

static const TDetailKind Kinds[] = {{TLoader::LoadEmployeeAvailabilityForm, "EM12", "frmEmpAvail",
                                     "EmployeeAvailability", "Employee_ID", "", "", Availability,
                                     "frmEmployeeAvailability"}};
static const bool Entered = EnterDetails(Kinds);

#include "employees/details/EmpAvail.h"

#include "controls/layout/Page.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/register/ScreenRegister.h"

static const ScreenEntered Entered{
    {.Loader = TLoader::LoadEmployeeAvailabilityForm,
     .ScreenID = "EM12",
     .Open = [](const TOpenRequest &request) { OpenEmployeeDetail<TfrmEmpAvail>(request.Key); },
     .Sample = {.Key = "00000001"}}};
static const DirectedAddStep Step("EM12", MakeEmployeeDetail<TfrmEmpAvail>);

void TfrmEmpAvail::DesignFields(Page &page)
{
    SetCaption("Employee Availability");
    Page &left = page.Column(), &right = page.Column();
    DesignFirstDate(left);
    left.Add(pdmeLastDate, "Last Date Available", "Last_Date_Available").Null();
    DesignConditions(left);
    left.Add(pdeUser1, "user-defined", "User_Defined_1").Length(50);
    left.Add(pdeUser2, "user-defined", "User_Defined_2").Length(50);
    LabelUserDefined({{"Availability_UD_1", pdeUser1}, {"Availability_UD_2", pdeUser2}});

    Page &schedule = right.Stack();
    DesignShifts(schedule.Panel(tsShifts));
    Page &hours = schedule.Panel(tsMicroAvail);
    hours.Add(lblScheduled);
    hours.Add(lblRemaining);
    hours.Add(btnCalendar, "&Calendar").OnClick([this] { LoadEmployeeMasterForm(FEmployeeID, "Calendar"); });
    SetVisible(tsMicroAvail, false);
    DesignRestrictions(right.Group(" Restrictions "));

    pdmeFirstDate->OnExit = [this] { CheckDates(pdmeFirstDate); };
    pdmeLastDate->OnExit = [this] { CheckDates(pdmeLastDate); };
    resize(Scaled(900, this), Scaled(620, this));
}

void TfrmEmpAvail::CheckDates(TJexxDate *left)
{
    const QDate first = pdmeFirstDate->GetDate(), last = pdmeLastDate->GetDate();
    if (!first.isValid() || !last.isValid() || first <= last)
        return;
    ShowMessageBox({.Text = left == pdmeFirstDate ? "Start date cannot be later than the last date available"
                                                  : "Last date available cannot be before the start date",
                    .Type = TMsgType::Error});
    left->SetFocus();
}

// The schedule may have changed on another screen meanwhile.
void TfrmEmpAvail::FormActivate()
{
    TEmpDetailForm::FormActivate();
    bool byHours = false;
    if (!db1->ConfigSysYesNo("Korvel\\BackOfficeCompatibility")) {
        const QStringList totals = db1->GetArrayString(Sql("EXECUTE GRID_EMPLOYEE_AVAILABILITY_TOTALS ?", FEmployeeID));
        const double available = totals.value(2).toDouble(), scheduled = totals.value(3).toDouble();
        byHours = available != 0 && !totals.value(0).trimmed().isEmpty();
        lblScheduled->setText(QString("Scheduled Hours: %1").arg(scheduled / 60, 0, 'f', 1));
        lblRemaining->setText(QString("Remaining Available Hours: %1").arg(available / 60, 0, 'f', 1));
    }
    SetVisible(tsShifts, !byHours);
    SetVisible(tsMicroAvail, byHours);
}

#include "backoffice/timecards/WaitingHours.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
#include "screens/register/ScreenRegister.h"

// Payslips: hours that the timesheet service has collected, one for each assignment and week.
class TZozuDudidPayslipForm : public TWaitingHoursForm
{
public:
    TZozuDudidPayslipForm() : TWaitingHoursForm(Payslips) {}

protected:
    void ShowDetails() override
    {
        ShowLines("TC13",
                  QString("Timecard for %1 (%2) with a week ending date of %3")
                      .arg(Cell("Customer"), Cell("Branch"), Cell("Week Ending")),
                  "GRID_ZOZUDUDID_PAYSLIP_DETAIL", Sql("?", Cell("Timecard ID")));
    }
    QString CheckOut(int row) const override
    {
        return Sql("EXECUTE Jex_SET_ZOZUDUDID_PAYSLIP_CHECKOUT @assignment_id = ?, @weekending = ?, @branch_id = ?, "
                   "@status_list = 'A'",
                   Cell("Assignment ID", row), JexStrToDate(Cell("Week Ending", row)), Cell("Branch", row));
    }

private:
    static constexpr Kind Payslips{"TC12", "Timecard - Import - ZozuDudid Payslip", "GRID_ZOZUDUDID_PAYSLIP_SUMMARY",
                                   "Jex_GET_ZOZUDUDID_PAYSLIP_CUSTOMERS", "ZozuDudidPayslipMakeBatches"};
};

static const ScreenEntered Entered{
    {.Loader = TLoader::LoadZozuDudidPayslips,
     .ScreenID = "TC12",
     .Open = [](const TOpenRequest &) { MakeDialog<TZozuDudidPayslipForm>()->ShowModal(); },
     .Needs = {&TUser::IsPennonEdit}}};

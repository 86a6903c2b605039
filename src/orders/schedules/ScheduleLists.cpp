#include "orders/schedules/ScheduleLists.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "orders/assignments/Assignment.h"
#include "orders/orders.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"

#include <QVBoxLayout>

namespace
{
// The context is the assignment.
const ScreenEntered Entered{{.Loader = TLoader::LoadAdvancedScheduleAssigned,
                             .ScreenID = "OA02",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     if (g_wq.NewWindow() >= 0)
                                         MakeDialog<TfrmAdvancedScheduleAssignment>(request.Context)->ShowModal();
                                 },
                             .Sample = {.Key = "00000074", .Context = "00000134"},
                             .Of = KeyOf("OM")}};

void PutAround(QWidget &grid, QLabel *above, QLabel *below)
{
    auto *layout = static_cast<QVBoxLayout *>(grid.parentWidget()->layout());
    for (QLabel *label : {above, below})
        if (label) {
            label->setMargin(Scaled(4, label));
            layout->insertWidget(label == above ? 0 : -1, label);
        }
}
} // namespace

// ---- The people of a day

TfrmAdvancedScheduleAssigned::TfrmAdvancedScheduleAssigned(const QString &orderId, const DateTime &start)
    : FOrderID(orderId), FStart(start),
      FRemove(mnuMain->Insert(2, "Remove<br>Selected<br>Employee", 0, [this] { RemoveEmployee(); }))
{
    SetTitle("Advanced Scheduling Details");
    FSelectMenuItem->SetCaption("Open<br>Assignment");
    resize(Scaled(620, this), Scaled(360, this));
    lblHeading->setText(QString("Employees assigned to order %1 on %2").arg(orderId, DateText(start.Date())));
    viewGridSQL->SetJexSQLProcedure("GRID_ORDER_SCHEDULE_DATE");
    viewGridSQL->SetJexSQLParameters(Sql("?, ?, NULL", orderId, start.Date()));
    viewGridSQL->OnClick = [this] { ShowEmployee(); };
}

void TfrmAdvancedScheduleAssigned::Design()
{
    PutAround(*viewGridSQL, lblHeading, lblEmployee);
}

void TfrmAdvancedScheduleAssigned::FormActivate()
{
    TBaseViewGridForm::FormActivate();
    mnuRefreshClick();
}

void TfrmAdvancedScheduleAssigned::mnuRefreshClick()
{
    viewGridSQL->RefreshSQL();
    ShowEmployee();
}

void TfrmAdvancedScheduleAssigned::EnableDisable()
{
    TBaseViewGridForm::EnableDisable();
    FRemove->SetEnabled(viewGridSQL->GetRowCount() > 0);
}

void TfrmAdvancedScheduleAssigned::ShowEmployee()
{
    const auto cell = [this](const char *column) { return viewGridSQL->CellText(column); };
    lblEmployee->setText(viewGridSQL->GetRow() > 0
                             ? QString("%1 is assigned to %2 of the days in order %3")
                                   .arg(cell("Employee Name"), cell("Day Count"), cell("Order ID"))
                             : "No employees are currently assigned on " + DateText(FStart.Date()));
}

void TfrmAdvancedScheduleAssigned::mnuSelectClick()
{
    const QString assignment = viewGridSQL->GetRow() > 0 ? viewGridSQL->CellText("Assignment ID") : QString();
    if (assignment.isEmpty())
        return;
    for (TForm *form : g_wq.Forms())
        if (const auto *open = dynamic_cast<TfrmAssignment *>(form); open && open->ID() == assignment) {
            ShowMessageBox(
                {.Text =
                     "The assignment screen for this employee is already being\ndisplayed, but it cannot be reached from this screen."});
            return;
        }
    LoadAssignmentForm(assignment);
    if (auto *opened = dynamic_cast<TfrmAssignment *>(g_wq.NewestForm()))
        opened->ScheduleDay = FStart.Date();
}

void TfrmAdvancedScheduleAssigned::RemoveEmployee()
{
    if (!MayChange("OA02"))
        return;
    const QString question = QString("Remove %1 from order %2 on %3 ?")
                                 .arg(viewGridSQL->CellText("Employee Name"), FOrderID, DateText(FStart.Date()));
    if (!Confirmed(question))
        return;
    Act(*viewGridSQL, [this] {
        db1->ExecuteCommand(Sql("EXECUTE ORDER_ASSIGNMENT_SCHEDULE_DELETE ?, ?, ?", FOrderID, FStart,
                                viewGridSQL->CellText("Assignment ID")));
    });
    mnuRefreshClick();
}

// ---- The days of an assignment

TfrmAdvancedScheduleAssignment::TfrmAdvancedScheduleAssignment(const QString &assignmentId)
{
    SetScreenID("OA02");
    resize(Scaled(560, this), Scaled(480, this));
    FSelectMenuItem->SetVisible(false);
    const TNamedRow row =
        db1->Row(Sql("SELECT EM.First_Name, EM.Last_Name, CM.Customer_Name, DV.Division_Name, OA.ORDER_ID "
                     "FROM OrderAssignment OA JOIN CustomerMaster CM ON CM.Customer_ID = OA.Customer_ID "
                     "JOIN DivisionMaster DV ON DV.Division_ID = OA.Division_ID "
                     "JOIN EmployeeMaster EM ON EM.Employee_ID = OA.Employee_ID WHERE OA.Assignment_ID = ?",
                     assignmentId));
    SetTitle(QString("%1 %2 Assignment").arg(row.Text("First_Name"), row.Text("Last_Name")));
    lblTitle->setTextFormat(Qt::PlainText);
    lblTitle->setText(QString("%1 - %2").arg(row.Text("Customer_Name"), row.Text("Division_Name")));
    viewGridSQL->OnAfterReadGridINI =
        [this, heading = QString("Schedule for Order %1 Assignment %2").arg(row.Text("ORDER_ID"), assignmentId)] {
            viewGridSQL->SetCustomColumnNames({"Schedule"}, {heading});
        };
    viewGridSQL->SetSortAllowed(false);
    viewGridSQL->SetSaveCurrentSortOrder(false);
    viewGridSQL->SetJexSQLProcedure("GRID_LIST_ADVANCED_SCHEDULE");
    viewGridSQL->SetJexSQLParameters(Sql("?", assignmentId));
}

void TfrmAdvancedScheduleAssignment::Design()
{
    PutAround(*viewGridSQL, lblTitle, nullptr);
}

void TfrmAdvancedScheduleAssignment::FormShow()
{
    TBaseViewGridForm::FormShow();
    mnuRefreshClick();
}

void TfrmAdvancedScheduleAssignment::mnuRefreshClick()
{
    viewGridSQL->RefreshSQL();
    const int count = viewGridSQL->GetRowCount();
    for (int row = 1; row <= count; ++row)
        viewGridSQL->SetCellText("Date",
                                 FormatDateTime("ddd m/dd", JexStrToDateTime(viewGridSQL->CellText("Date", row))), row);
    StatusBar1->SetText(QString("%1 %2").arg(FormatNumber(",0", count), count == 1 ? "day" : "days"));
}

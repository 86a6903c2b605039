#include "orders/schedules/EmployeeCalendar.h"

#include "controls/layout/Page.h"
#include "customers/customers.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "orders/orders.h"
#include "orders/schedules/TimeSlots.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

namespace
{
constexpr QRgb Scheduled = qRgb(88, 216, 216), Available = qRgb(230, 102, 230);
constexpr int HalfHour = 30; // a character of the masks here

enum Column {
    Date,
    Kind,
    Mask,
    CustomerID,
    Customer,
    DivisionID,
    Division,
    Position,
    BillCode,
    Regular,
    Overtime,
    Double,
    OrderID,
    AssignmentID
};

QString Rate(const QString &text)
{
    return FormatNumber("$0.00", Decimal::FromText(text).value_or(Decimal()));
}

std::vector<std::pair<QString, std::function<void()>>> CommandsOf(const QStringList &row)
{
    const auto id = [&](int column) { return row[column]; };
    return {
        {"View Order " + id(OrderID), [order = id(OrderID)] { LoadOrderMasterForm(order); }},
        {"View Assignment " + id(AssignmentID), [assignment = id(AssignmentID)] { LoadAssignmentForm(assignment); }},
        {"View Customer " + id(Customer), [customer = id(CustomerID)] { LoadCustomerMasterForm(customer); }},
        {"View Division " + id(Division), [division = id(DivisionID)] { LoadDivisionMasterForm(division); }}};
}
// The calendar by itself.
class TfrmEmployeeCalendar : public TBaseOKCancelForm
{
public:
    explicit TfrmEmployeeCalendar(const QString &employeeId) : FEmployeeID(employeeId)
    {
        SetTitle(GetEmployeeFullName(employeeId) + "'s Calendar");
        resize(Scaled(1000, this), Scaled(660, this));
        mnuMain->SaveMenu()->SetVisible(false);
        mnuMain->Insert(1, "&Today", 0, [this] { FCalendar.SelectDay(QDate::currentDate()); });
    }

    void Design() override
    {
        pnlCalendar->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
        Page(Content()).Add(pnlCalendar);
    }

    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        FCalendar.Load(FEmployeeID);
    }

private:
    const QString FEmployeeID;
    QWidget *pnlCalendar = Own<QWidget>("pnlCalendar");
    TEmployeeCalendar FCalendar{*this, pnlCalendar};
};

// The key is the employee.
const ScreenEntered Entered{{.Loader = TLoader::LoadEmployeeCalendar,
                             .ScreenID = "UT01",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     if (!request.Key.isEmpty() && g_wq.NewWindow() >= 0)
                                         MakeDialog<TfrmEmployeeCalendar>(request.Key)->ShowModal();
                                 },
                             .Sample = {.Key = "00000010"}}};
} // namespace

TEmployeeCalendar::TEmployeeCalendar(TForm &screen, QWidget *page)
    : FViews(screen, page, {{"Scheduled", Scheduled}, {"Available", Available}})
{
    FViews.ShowHour(7);
}

void TEmployeeCalendar::Load(const QString &employeeId)
{
    FEmployeeID = employeeId;
    std::vector<TPlannerItem> items;
    for (const QStringList &row : db1->GetRows(Sql("EXECUTE GRID_EMPLOYEE_PLANNER '1', ?", employeeId)))
        Add(row, items);
    std::ranges::stable_sort(items, {}, &TPlannerItem::Start);
    FViews.SetItems(items);
}

// Every run of available half hours is a period.
void TEmployeeCalendar::Add(const QStringList &row, std::vector<TPlannerItem> &items)
{
    const QDate day = JexStrToDate(row[Date]);
    const bool isFree = row[Kind] == u"A";
    const QString mask = row[Mask] + TimeSlotUnAvailable;
    for (auto start = mask.indexOf(TimeSlotAvailable); start >= 0;) {
        const auto end = mask.indexOf(TimeSlotUnAvailable, start);
        TPlannerItem item{.Start = DateTime(day).AddMinutes(start * HalfHour),
                          .End = DateTime(day).AddMinutes(end * HalfHour)};
        const QString hours = FormatDateTime("h:nn AM/PM", item.Start) + " - " + FormatDateTime("h:nn AM/PM", item.End);
        item.Colour = QColor(isFree ? Available : Scheduled);
        if (isFree) {
            item.Text = hours; // the colour says the rest: a month has little room
            item.Commands = {{"Update Availability", [this, day] { ChangeDay(day); }}};
        } else {
            item.Text = QString("%1\n%2 / %3\nOrder %4\nPosition: %5  BillCode: %6\nPayRate Reg: %7  OT: %8  DT: %9")
                            .arg(hours, row[Customer], row[Division], row[OrderID], row[Position], row[BillCode],
                                 Rate(row[Regular]), Rate(row[Overtime]), Rate(row[Double]));
            item.Commands = CommandsOf(row);
        }
        items.push_back(std::move(item));
        start = mask.indexOf(TimeSlotAvailable, end);
    }
}

void TEmployeeCalendar::ChangeDay(QDate day)
{
    OpenScreen(TLoader::LoadEmployeeAvailabilityDetail, {.Key = FEmployeeID, .Context = DateText(day), .Modal = true});
    Load(FEmployeeID);
}

std::function<void(const QString &employeeId)> PlaceEmployeeCalendar(TForm &screen, QWidget *page)
{
    return [calendar = std::make_shared<TEmployeeCalendar>(screen, page)](const QString &employeeId) {
        calendar->Load(employeeId);
    };
}

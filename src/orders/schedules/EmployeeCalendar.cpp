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

QString Rate(const TNamedRow &row, const char *kind)
{
    return FormatNumber("$0.00", row.Money(kind).ToDecimal());
}

QString HoursOf(const DateTime &start, const DateTime &end)
{
    return FormatDateTime("h:nn AM/PM", start) + " - " + FormatDateTime("h:nn AM/PM", end);
}

std::vector<std::pair<QString, std::function<void()>>> CommandsOf(const TNamedRow &row)
{
    const auto id = [&](const char *column) { return row.Text(column); };
    return {{"View Order " + id("Order ID"), [order = id("Order ID")] { LoadOrderMasterForm(order); }},
            {"View Assignment " + id("Assignment ID"),
             [assignment = id("Assignment ID")] { LoadAssignmentForm(assignment); }},
            {"View Customer " + id("Customer"), [customer = id("Customer ID")] { LoadCustomerMasterForm(customer); }},
            {"View Division " + id("Division"), [division = id("Division ID")] { LoadDivisionMasterForm(division); }}};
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
                             .ScreenID = "EM12",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     if (!request.Key.isEmpty() && g_wq.NewWindow() >= 0)
                                         MakeDialog<TfrmEmployeeCalendar>(request.Key)->ShowModal();
                                 },
                             .Sample = {.Key = "00000010"},
                             .Of = KeyOf("EM")}};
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
    for (const TNamedRow &row : db1->Rows(Sql("EXECUTE GRID_EMPLOYEE_PLANNER '1', ?", employeeId)))
        Add(row, items);
    std::ranges::stable_sort(items, {}, &TPlannerItem::Start);
    FViews.SetItems(items);
}

// Every run of available half hours is a period. Of a shift the text tells the hours as they were agreed.
void TEmployeeCalendar::Add(const TNamedRow &row, std::vector<TPlannerItem> &items)
{
    const QDate day = row.Date("Date");
    const bool isFree = row.Text("Type") == u"A";
    const QString mask = row.Text("Mask") + TimeSlotUnAvailable;
    for (auto start = mask.indexOf(TimeSlotAvailable); start >= 0;) {
        const auto end = mask.indexOf(TimeSlotUnAvailable, start);
        TPlannerItem item{.Start = DateTime(day).AddMinutes(start * HalfHour),
                          .End = DateTime(day).AddMinutes(end * HalfHour)};
        item.Colour = QColor(isFree ? Available : Scheduled);
        if (isFree) {
            item.Text = HoursOf(item.Start, item.End); // the colour says the rest: a month has little room
            item.Commands = {{"Update Availability", [this, day] { ChangeDay(day); }}};
        } else {
            item.Key = row.Text("Assignment ID");
            item.Text =
                QString("%1\n%2 / %3\nOrder %4\nPosition: %5  BillCode: %6\nPayRate Reg: %7  OT: %8  DT: %9")
                    .arg(HoursOf(JexStrToDateTime(row.Text("Shift Start")), JexStrToDateTime(row.Text("Shift End"))),
                         row.Text("Customer"), row.Text("Division"), row.Text("Order ID"), row.Text("Position"),
                         row.Text("Bill Code"), Rate(row, "Regular"), Rate(row, "Overtime"), Rate(row, "Double"));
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

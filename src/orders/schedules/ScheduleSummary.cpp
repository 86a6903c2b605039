#include "orders/schedules/ScheduleSummary.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "orders/master/OrderMaster.h"
#include "orders/orders.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QVBoxLayout>

namespace
{
constexpr char All[] = "(ALL)";

const ScreenEntered Entered{
    {.Loader = TLoader::LoadAdvancedSchedulingSummary, .ScreenID = "AS01", .Open = [](const TOpenRequest &) {
         OpenInQueue<TfrmAdvancedScheduleSummary>([](auto &) { return true; }, [](auto &) {});
     }}};
} // namespace

// ---- Whose orders

TOrderOwners::TOrderOwners(TForm &screen)
    : pdcbBranch(screen.Own<TJexCombo>("pdcbBranch")), pdcbUserOwner(screen.Own<TJexCombo>("pdcbUserOwner"))
{
}

void TOrderOwners::Design(Page &page, const std::function<void()> &changed)
{
    Page &row = page.Row();
    row.Add(pdcbBranch, "Branch").Codes("cfg_branchprofile").NotSaved().Width(220).OnClick(changed);
    row.Add(pdcbUserOwner, "User Owner").Codes("cfg_userprofile").NotSaved().Width(220).OnClick(changed);
    row.Add(new QLabel);
}

void TOrderOwners::Select(const QString &branch, const QString &user)
{
    for (const auto &[field, code] : {std::pair(pdcbBranch, branch), {pdcbUserOwner, user}}) {
        field->AddItem(All, 0);
        field->SelectCode(code);
        if (field->GetEditText().isEmpty())
            field->SelectItem(All);
    }
}

QString TOrderOwners::CodeOf(const TJexCombo &field)
{
    return field.GetEditText() == QLatin1String(All) ? QString() : field.GetCDCode();
}

// ---- The calendar

TfrmAdvancedScheduleSummary::TfrmAdvancedScheduleSummary()
    : TScheduleCalendar({{"Short", ShortDay}, {"Full", FullDay}}), FOwners(*this)
{
    SetScreenID("AS01");
    FViews.ShowMonthAlone();
}

void TfrmAdvancedScheduleSummary::Design()
{
    Page page(Content());
    FOwners.Design(page, [this] { Reload(); });
    page.Add(pnlCalendar);
    page.Add(lblDay);
}

// At first the user's own orders.
void TfrmAdvancedScheduleSummary::FormShow()
{
    if (!std::exchange(FEverShown, true))
        FOwners.Select(::User.branch_id, ::User.ID);
    TScheduleCalendar::FormShow();
}

void TfrmAdvancedScheduleSummary::Reload()
{
    std::vector<TPlannerItem> items;
    for (const TNamedRow &row :
         db1->Rows(Sql("EXECUTE GRID_ORDER_SCHEDULE_ALL ?, ?", OrNull(FOwners.Branch()), OrNull(FOwners.User())))) {
        const QDate day = row.Date("start_date");
        const int shortage = int(row.Number("quantity_short"));
        items.push_back(
            {.Start = day,
             .End = day.addDays(1),
             .Text = row.Text("NotesInfo") + (shortage > 0 ? QString("\n%1 short").arg(shortage) : QString()),
             .Colour = QColor(shortage > 0 ? ShortDay : FullDay),
             .Key = row.Text("quantity_needed")}); // how many are needed
    }
    ShowDays(items);
}

QString TfrmAdvancedScheduleSummary::DayText(QDate day) const
{
    const TPlannerItem *item = FViews.ItemOn(day);
    return item ? QString("%1 needed on %2")
                      .arg(FormatNumber(",0", item->Key.toInt()), FormatDateTime("dddd, mmmm d", day))
                : QString();
}

void TfrmAdvancedScheduleSummary::OpenDay(QDate day)
{
    if (g_wq.NewWindow() >= 0)
        MakeDialog<TfrmAdvancedScheduleSummaryDetail>(day, FOwners.Branch(), FOwners.User())->ShowModal();
}

// ---- The orders of a day

TfrmAdvancedScheduleSummaryDetail::TfrmAdvancedScheduleSummaryDetail(QDate day, const QString &branch,
                                                                     const QString &user)
    : FDay(day), FBranch(branch), FUser(user), FOwners(*this)
{
    SetTitle("Advanced Scheduling Orders on " + DateText(day));
    resize(Scaled(820, this), Scaled(460, this));
    FSelectMenuItem->SetCaption("Open<br>Order");
    viewGridSQL->SetJexSQLProcedure("GRID_ORDER_SCHEDULE_ALL_DATE");
}

void TfrmAdvancedScheduleSummaryDetail::Design()
{
    Page owners(new QWidget(this));
    FOwners.Design(owners, [this] { mnuRefreshClick(); });
    owners.Widget()->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    auto *layout = static_cast<QVBoxLayout *>(Content()->layout());
    layout->insertWidget(0, owners.Widget());
    lblTotals->setMargin(Scaled(4, lblTotals));
    lblTotals->setAlignment(Qt::AlignRight);
    layout->addWidget(lblTotals);
}

void TfrmAdvancedScheduleSummaryDetail::FormActivate()
{
    if (FirstActivate())
        FOwners.Select(FBranch, FUser);
    TBaseViewGridForm::FormActivate();
    mnuRefreshClick();
}

void TfrmAdvancedScheduleSummaryDetail::mnuRefreshClick()
{
    viewGridSQL->SetJexSQLParameters(Sql("?, ?, ?", FDay, OrNull(FOwners.Branch()), OrNull(FOwners.User())));
    viewGridSQL->RefreshSQL();
    const auto count = [](int number) { return FormatNumber(",0", number); };
    const auto sum = [&](const char *column) { return count(int(viewGridSQL->ColumnSum(column).ToDouble())); };
    const int orders = viewGridSQL->GetRowCount();
    StatusBar1->SetText(count(orders) + (orders == 1 ? " Order" : " Orders"));
    lblTotals->setText(
        QString("Needed  %1        Assigned  %2        Short  %3").arg(sum("Needed"), sum("Assigned"), sum("Short")));
}

void TfrmAdvancedScheduleSummaryDetail::mnuSelectClick()
{
    if (viewGridSQL->GetRow() == 0)
        return;
    const QString order = viewGridSQL->CellText("Order ID");
    LoadOrderMasterForm(order);
    if (auto *master = g_wq.FindForm<TfrmOrderMaster>([&](auto &open) { return open.ID() == order; }))
        master->ScheduleDay = FDay;
}

#include "orders/ScheduleManager.h"

#include "controls/Hooks.h"
#include "controls/Page.h"
#include "foundation/Database.h"
#include "foundation/Formats.h"
#include "screens/ScreenRegister.h"
#include "screens/WindowQueue.h"

namespace
{
// The key is the order. In the context "ASSIGNMENT" more holds the employee, the assignment, and "MATCHING" to begin
// with all days that suit the employee; in the context "MATCH" the days are those that the order's match assumes.
void LoadAdvancedScheduleManager(const TOpenRequest &request)
{
    if (request.Key.isEmpty()) {
        ShowMessageBox({.Text = "No order ID has been defined yet so the\nadvanced scheduling manager cannot be shown",
                        .Type = TMsgType::Error});
        return;
    }
    if (g_wq.NewWindow() < 0)
        return;
    if (request.Context == u"ASSIGNMENT") {
        const auto manager =
            MakeDialog<TfrmAssignmentScheduleManager>(request.Key, request.More.value(0), request.More.value(1));
        if (request.More.value(2) == u"MATCHING")
            manager->AssignMatchingDays();
        manager->ShowModal();
    } else {
        const auto kind = request.Context == u"MATCH" ? TOrderSchedule::ForMatch : TOrderSchedule::Real;
        MakeDialog<TfrmOrderScheduleManager>(request.Key, kind)->ShowModal();
    }
    UpdateOrderInformation(request.Key);
}

const ScreenEntered Entered{{.Loader = "LoadAdvancedScheduleManager",
                             .ScreenID = "UT01",
                             .Open = LoadAdvancedScheduleManager,
                             .Sample = {.Key = "00000074"}}};
} // namespace

QString TimesOf(const TShift &shift)
{
    return FormatDateTime("h:nn AM/PM", shift.Start) + " - " + FormatDateTime("h:nn AM/PM", shift.End());
}

TfrmAdvancedScheduleManager::TfrmAdvancedScheduleManager(const QString &orderId, const char *instructions,
                                                         std::initializer_list<TCalendarViews::Legend> legend)
    : FOrderID(orderId), FViews(*this, pnlCalendar, legend)
{
    SetScreenID("UT01");
    resize(Scaled(1000, this), Scaled(700, this));
    lblInstructions->setText(instructions);
    pnlCalendar->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    FViews.ShowHour(7);
    FViews.OnSelectDay = [this](QDate day) { lblDay->setText(DayText(day)); };
    FViews.OnOpenDay = [this](QDate day) { OpenDay(day); };
    FViews.OnOpen = [this](const TPlannerItem &item) { OpenDay(item.Start.Date()); };
    PlaceMenu(mnuMain);
    mnuMain->Add("Close", 1, [this] { bExitClick(); });
}

// What all of them have behind their own commands.
void TfrmAdvancedScheduleManager::AddLastCommands()
{
    mnuMain->Add("Details", 0, [this] { ShowDetails(); });
    mnuMain->Add("&Today", 0, [this] { SelectDay(QDate::currentDate()); })->SetHint("Go to today");
    mnuMain->Add("Refresh", 0, [this] { Reload(); });
    mnuMain->Add("Help", 10, [this] { Fire(ControlHooks::ShowHelp, Caption()); });
}

void TfrmAdvancedScheduleManager::Design()
{
    Page page(Content());
    page.Add(lblInstructions, lblInstructions->text());
    page.Add(pnlCalendar);
    page.Add(lblCurrentSchedule, lblCurrentSchedule->text());
    page.Add(lblDay);
    page.Add(lblTotal);
}

void TfrmAdvancedScheduleManager::FormShow()
{
    TBaseScrollForm::FormShow();
    Reload();
}

void TfrmAdvancedScheduleManager::Change(const char *operation, const std::function<void()> &change)
{
    try {
        const QuietErrors quiet(*db1);
        change();
    } catch (const ESQLError &error) {
        ShowMessageBox({.Text = QString("Problem encountered during %1:\n%2").arg(operation, error.Message())});
    }
    Reload();
}

void TfrmAdvancedScheduleManager::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (shift == Qt::NoModifier && key == Qt::Key_Delete)
        ClearDay();
    else if (shift == Qt::AltModifier && key == Qt::Key_N)
        FViews.GoToNext();
    else if (shift == Qt::AltModifier && key == Qt::Key_P)
        FViews.GoToPrevious();
    else
        return TBaseScrollForm::FormKeyDown(key, shift);
    key = 0;
}

#include "orders/schedules/ScheduleManager.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

namespace
{
// The key is the order, the first of More the day to begin with. In the context "ASSIGNMENT" follow the employee, the
// assignment, and "MATCHING" to place the employee on all days that suit at once; in the context "MATCH" the days are
// those that the order's match assumes.
void LoadAdvancedScheduleManager(const TOpenRequest &request)
{
    if (request.Key.isEmpty()) {
        ShowMessageBox({.Text = "No order ID has been defined yet so the\nadvanced scheduling manager cannot be shown",
                        .Type = TMsgType::Error});
        return;
    }
    if (g_wq.NewWindow() < 0)
        return;
    const QDate day = JexStrToDate(request.More.value(0), Today());
    if (request.Context == u"ASSIGNMENT") {
        const auto manager =
            MakeDialog<TfrmAssignmentScheduleManager>(request.Key, request.More.value(1), request.More.value(2));
        if (request.More.value(3) == u"MATCHING")
            manager->AssignMatchingDays();
        manager->SelectDay(day);
        manager->ShowModal();
    } else {
        const auto manager = MakeDialog<TfrmOrderScheduleManager>(
            request.Key, request.Context == u"MATCH" ? TOrderSchedule::ForMatch : TOrderSchedule::Real);
        manager->SelectDay(day);
        manager->ShowModal();
    }
    UpdateOrderInformation(request.Key);
}

const ScreenEntered Entered{{.Loader = TLoader::LoadAdvancedScheduleManager,
                             .ScreenID = "OM01",
                             .Open = LoadAdvancedScheduleManager,
                             .Sample = {.Key = "00000074"},
                             .Of = KeyOf("OM")}};
} // namespace

QString TimesOf(const TShift &shift)
{
    return FormatDateTime("h:nn AM/PM", shift.Start) + " - " + FormatDateTime("h:nn AM/PM", shift.End());
}

TfrmAdvancedScheduleManager::TfrmAdvancedScheduleManager(const char *changes, const QString &orderId,
                                                         const char *instructions,
                                                         std::initializer_list<TCalendarViews::Legend> legend)
    : TScheduleCalendar(legend), FChanges(changes), FOrderID(orderId)
{
    SetScreenID("UT01");
    lblInstructions->setText(instructions);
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

void TfrmAdvancedScheduleManager::Change(const char *operation, const std::function<void()> &change)
{
    if (!MayChangeDays())
        return;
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
    if (key != Qt::Key_Delete)
        return TScheduleCalendar::FormKeyDown(key, shift);
    key = 0;
    ClearDay();
}

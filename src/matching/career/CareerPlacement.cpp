#include "matching/career/CareerPlacement.h"

#include "foundation/database/Database.h"
#include "foundation/database/FullText.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "history/history.h"
#include "matching/Matches.h"
#include "matching/career/CandidateOffer.h"
#include "matching/career/ProcessManager.h"
#include "matching/window/PlacementChecks.h"
#include "matching/window/QuillonOrder.h"
#include "orders/orders.h"
#include "platform/forms/MessageBox.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

namespace
{
constexpr char NEED_TO_CREATE_AGENDA[] = "NOAGENDAID";

void Complete(const QString &employee, const QString &order, const QString &event, const QString &item)
{
    const TCareerCandidate candidate(employee, order);
    if (item == QLatin1String(NEED_TO_CREATE_AGENDA))
        candidate.DoNow(event);
    else
        candidate.Complete(event, item);
}

// An assignment that became a career order: its terms are known.
void PlaceConverted(const TOpenRequest &request)
{
    const TCareerCandidate candidate(request.Context, request.Key);
    if (!candidate.MayBeOffered(true))
        return;
    const auto amount = [&](int place) {
        return Currency(Decimal::FromText(request.More.value(place)).value_or(Decimal()));
    };
    KeepCareerOffer(candidate, {},
                    {.Date = JexStrToDate(request.More.value(2), Today()),
                     .Salary = amount(1),
                     .Fee = amount(0),
                     .Comment = "Career Order converted from assignment",
                     .IsConversion = true});
    HistoryStartJob("1");
    candidate.ShowResult();
}

const bool entered = [] {
    const auto enter = [](TLoader loader, std::function<void(const TOpenRequest &)> run) {
        RegisterScreen({.Loader = loader,
                        .ScreenID = "OM08",
                        .Open = std::move(run),
                        .Of = KeyOf("OM"),
                        .Level = stReadWriteChange,
                        .IsCommand = true});
    };
    const auto complete = [](const TOpenRequest &request) {
        Complete(request.Context, request.Key, request.More.value(0), request.More.value(1));
    };
    enter(TLoader::PLACE_EMPLOYEE, complete);
    enter(TLoader::CompleteAgendaFromTasklist, complete);
    enter(TLoader::PLACE_EMPLOYEE_FROM_CONVERTED_ASSIGN, PlaceConverted);
    enter(TLoader::COMPLETE_FALLOFF,
          [](const TOpenRequest &request) { TCareerCandidate(request.Context, request.Key).DoNow("FO"); });
    return true;
}();

QString ContactOf(const QString &orderId)
{
    TStoredProcedure get("OM_CAREER_GET_CONTACT");
    get.ParamByName("OrderID").SetAsString(orderId);
    get.Execute();
    return get.ParamByName("ContactID").GetAsString().trimmed();
}
} // namespace

void CareerOrderProcessManager(const QString &employeeId, const QString &orderId)
{
    if (g_wq.NewWindow() >= 0)
        MakeDialog<TFormProcessManager>(TCareerCandidate(employeeId, orderId), false)->ShowModal();
}

void SCHEDULE_FALLOFF(const QString &employeeId, const QString &orderId)
{
    if (g_wq.NewWindow() >= 0)
        MakeDialog<TFormProcessManager>(TCareerCandidate(employeeId, orderId), true)->ShowModal();
}

void CREATE_AGENDA(const QString &employeeId, const QString &orderId)
{
    TCareerCandidate(employeeId, orderId).Plan({});
}

void COMPLETE_AGENDA_FROM_UM(const QString &employeeId, const QString &orderId, const QString &event,
                             const QString &item)
{
    Complete(employeeId, orderId, event, item);
}

// ---- One candidate on one order

TCareerCandidate::TCareerCandidate(const QString &employeeId, const QString &orderId)
    : EmployeeID(employeeId), OrderID(orderId), ContactID(ContactOf(orderId))
{
}

void TCareerCandidate::Plan(const QString &event, bool mayFallOff) const
{
    if (LoadCompletePlannerForm({.FormType = mayFallOff ? "CAREERAGENDAFALLOFF" : "CAREERAGENDANOFALLOFF",
                                 .Key = OrderID,
                                 .Context = ctOrder,
                                 .EmployeeID = EmployeeID,
                                 .Event = event}))
        ShowResult(false);
}

QString TCareerCandidate::NewItem(const QString &event) const
{
    TStoredProcedure create("JexOM_CREATE_CAREER_AGENDA");
    const auto set = [&](const char *name, const QString &value) { create.ParamByName(name).SetAsString(value); };
    set("OrderID", OrderID);
    set("EmployeeID", EmployeeID);
    set("ContactID", ContactID);
    set("AgendaDateTime", DateTimeText(DateTime::Now()));
    set("AgendaUser", db1->ExecuteCommand(Sql("SELECT User_Owner FROM OrderMaster WHERE ORDER_ID = ?", OrderID)));
    set("AgendaEvent", event);
    set("AgendaComment", {});
    create.Execute();
    return create.ParamByName("AgendaID").GetAsString().trimmed();
}

void TCareerCandidate::DoNow(const QString &event) const
{
    if (event == u"MO")
        return Complete(event, {});
    const QString item = NewItem(event);
    Complete(event, item);
    // What the user didn't complete was never planned.
    db1->ExecuteDeleteCommand(Sql("DELETE FROM Planner WHERE PlannerKey = ? AND IsCompleted = 0", item));
}

void TCareerCandidate::Complete(const QString &event, const QString &item) const
{
    if (event == u"MO" && !item.isEmpty() && // the other events ask when they are saved
        !db1->DoesTableRowExist("Planner", Sql("PlannerKey = ? AND IsCompleted = 0", item))) {
        ShowMessageBox({.Text = "Someone has since completed or deleted this item."});
        return ShowResult(false);
    }
    const auto invoice = [this] { return db1->ExecuteCommand(Sql("EXECUTE PLACEMENT_INVOICE ?", OrderID)); };
    const QString billed = invoice();
    const bool done = event == u"MO" ? MayBeOffered() && g_wq.NewWindow() >= 0 &&
                                           MakeDialog<TFormCandidateOffer>(*this, item)->ShowModal() == mrOk
                                     : LoadCompletePlannerForm({.FormType = "COMPLETECAREERAGENDA",
                                                                .Context = ctOrder,
                                                                .PlannerID = item,
                                                                .EmployeeID = EmployeeID,
                                                                .Event = event});
    if (!done)
        return;
    ShowResult();
    if (!billed.isEmpty() && invoice().isEmpty())
        ShowMessageBox(
            {.Text = "This placement was invoiced: " + billed + ". Please void that, or credit what is no longer owed.",
             .Type = TMsgType::Warning});
}

// The offer may have been planned weeks ago, and the order's own screen lets the user choose anybody. Whoever works
// there is the customer's choice.
bool TCareerCandidate::MayBeOffered(bool worksThere) const
{
    const QString placed = db1->ExecuteCommand(Sql("SELECT EMPLOYEE_ID FROM OrderCareer WHERE ORDER_ID = ?", OrderID));
    const auto refuse = [](const QString &reason) { ShowMessageBox({.Text = reason, .Type = TMsgType::Error}); };
    if (!placed.isEmpty())
        refuse(
            "There is an employee already placed on this career order.\nPlease remove the employee from the career order before placing another person.");
    const QString refusal = !worksThere                                    ? WhyNotOffered(EmployeeID, OrderID)
                            : TPlacementRules(OrderID).CreditStatusDefault ? CreditNotChecked
                                                                           : QString();
    if (!refusal.isEmpty())
        refuse(refusal);
    return placed.isEmpty() && refusal.isEmpty();
}

void TCareerCandidate::ShowResult(bool answered) const
{
    if (auto *match = g_wq.FindForm<TfrmQuillonOrder>([this](auto &open) { return open.OrderID() == OrderID; })) {
        match->doAgendaSearch();
        if (answered)
            match->ShowResponse(EmployeeID,
                                db1->ExecuteCommand(Sql("SELECT State + ISNULL(' ' + Additional, '') "
                                                        "FROM QuillonResponse WHERE QuillonKey = ? AND EMPLOYEE_ID = ?",
                                                        match->QuillonKey(), EmployeeID)));
    }
    RefreshPlacementInfo(OrderID);
}

// What is done with the candidates: offers, messages, history, documents and the commands for many at once.
#include "matching/window/QuillonOrder.h"

#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Onboarding.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/Security.h"
#include "foundation/values/DomainFormat.h"
#include "foundation/values/TextLib.h"
#include "history/history.h"
#include "matching/CandidateActions.h"
#include "matching/Documents.h"
#include "matching/Matches.h"
#include "matching/career/CareerPlacement.h"
#include "matching/export/CandidateExport.h"
#include "matching/quickview/QuickView.h"
#include "matching/window/Prompts.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "screens/bases/RecordOwner.h"
#include "screens/dialogs/AlertBox.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/Act.h"
#include "screens/shared/GroupMail.h"

// ---- Offers

bool TfrmQuillonOrder::GoodEmployeeAndCustomerStatus(bool showMessages)
{
    const TCandidateFacts who = Facts();
    QStringList notes;
    QString refusal;
    if (!who.EmployeeID.isEmpty()) {
        refusal = PlacementRefusal(who, FRules);
        if (!FRules.DoNotService) {
            if (!who.Alert.isEmpty())
                notes << "Employee Alert: " + who.Alert;
            notes << PlacementWarning(who);
        }
        notes << refusal;
        notes.removeAll(QString());
    }
    FNotes->setPlainText(notes.join('\n'));
    if (showMessages && !who.Alert.isEmpty())
        EmployeeAlert(who.EmployeeID, who.Alert);
    if (showMessages && !refusal.isEmpty())
        ShowMessageBox({.Text = refusal});
    return !who.EmployeeID.isEmpty() && refusal.isEmpty();
}

static bool GoesOn(const QString &name, const char *state)
{
    return Confirmed(QString("Employee %1 is currently %2.\n\nContinue with assignment offer ?").arg(name, state));
}

// The list may be of this morning: what it tells of the current candidate is read again. False when a colleague has
// deleted him.
bool TfrmQuillonOrder::RefreshFacts()
{
    const TNamedRow now =
        db1->Row(Sql("EXECUTE GRID_vwQuillon '', ?, ?, ?", FQuillonKey, OrNull(FOrderID), CurrentEmployee()));
    if (!now.Found())
        return false;
    for (const char *column : {"Employee Name", "City", "Email Address", "Text Number", "DNSB", "Why Not", "Active",
                               "Soft Booked", "Has Payroll", "Has State Tax", "Expired Credentials",
                               "Missing Requirements", "Alert", "Approved", "Is Inactive"})
        viewGridSQL->ShowStored(column, now.Text(column));
    viewGridSQL->ShowStored("Phone", DomainFormatPhone(now.Text("Phone")));
    for (const char *box : {"Email", "Text", "Resume"}) // only who has one can be marked
        if (Cell(box).isEmpty() != now.Text(box).isEmpty())
            viewGridSQL->ShowStored(box, now.Text(box));
    return true;
}

void TfrmQuillonOrder::OfferAssignment(bool allShifts, TPreviousQuillonOfferResponse *previous)
{
    if (FOrderID.isEmpty() ||
        (viewGridSQL->GetRow() > 0 && !RefreshFacts() && !StillAsShown(*viewGridSQL)) || // which tells it
        !GoodEmployeeAndCustomerStatus(true))
        return;
    const TCandidateFacts who = Facts();
    if ((who.ActiveAssignments > 0 && !GoesOn(who.Name, "assigned")) ||
        (!IncludeSoftBooked && who.InProcessing > 0 && !GoesOn(who.Name, "in processing")))
        return;
    if (FRules.IsCareer)
        return OfferCareerOrder(who.EmployeeID);
    ShowResponse(
        who.EmployeeID,
        LoadAssignmentOfferScreen(
            {.OrderID = FOrderID, .EmployeeID = who.EmployeeID, .Previous = previous, .ChooseShifts = allShifts}));
}

void TfrmQuillonOrder::OfferCareerOrder(const QString &employeeId)
{
    const QString placed = db1->ExecuteCommand(Sql("SELECT EMPLOYEE_ID FROM OrderCareer WHERE ORDER_ID = ?", FOrderID));
    if (placed.isEmpty())
        CareerOrderProcessManager(employeeId, FOrderID);
    else if (placed.compare(employeeId, Qt::CaseInsensitive) == 0)
        SCHEDULE_FALLOFF(employeeId, FOrderID);
    else
        ShowMessageBox(
            {.Text =
                 "Someone is already placed on this career order.\nPlease remove this person from the career order\nbefore attempting to place someone else.\n\nWarning Message: 5505 "});
}

// The row tells at once what became of an offer; the list isn't read for that.
void TfrmQuillonOrder::ShowResponse(const QString &employeeId, const QString &response)
{
    if (response.trimmed().isEmpty() || !viewGridSQL->SelectRow({"Employee ID"}, {employeeId}))
        return;
    viewGridSQL->ShowStored("Response", response.trimmed());
    viewGridSQL->ShowStored("Mark", "0");
    const int change = response.startsWith("Accepted") ? 1 : response.startsWith("Fall Off") ? -1 : 0;
    for (const char *count : {"Active", "Previous", "Career Orders"})
        if (change && (FRules.IsCareer || QLatin1String(count) != "Career Orders"))
            viewGridSQL->ShowStored(count, QString::number(std::max(0, Cell(count).toInt() + change)));
    if (const QString reasons = Cell("Why Not"); change > 0 && !FRules.IsCareer && !reasons.contains("Assigned"))
        viewGridSQL->ShowStored("Why Not", reasons.isEmpty() ? "Assigned" : reasons + "; Assigned");
    RowChanged();
}

// Asked before each offer: a colleague may have closed the order meanwhile, or changed what is allowed.
bool TfrmQuillonOrder::OrderIsClosed()
{
    FRules = TPlacementRules(FOrderID);
    if (FRules.IsClosed)
        ShowMessageBox({.Text = "You can't assign someone to a closed order.", .Type = TMsgType::Error});
    return FRules.IsClosed;
}

void TfrmQuillonOrder::Offer()
{
    if (!OrderIsClosed())
        OfferAssignment();
    SetControlFocus(viewGridSQL);
}

void TfrmQuillonOrder::MassAssign()
{
    if (OrderIsClosed())
        return;
    const QString before = CurrentEmployee();
    FPreviousResponse = {};
    for (const QString &employee : TickedValues(*viewGridSQL, "Assign", "Employee ID"))
        if (SelectCandidate(employee)) { // a colleague may delete some of them meanwhile
            OfferAssignment(false, &FPreviousResponse);
            if (SelectCandidate(employee))
                viewGridSQL->Tick("Assign", false);
        }
    SelectCandidate(before);
    Allow();
}

// ---- The calendar items of a career order

void TfrmQuillonOrder::CompleteAgenda()
{
    const auto cell = [this](const char *column) { return viewGridSQLAgenda->CellText(column); };
    if (viewGridSQLAgenda->GetRow() <= 0)
        return;
    const QString item = cell("Planner ID"), event = cell("Event Code"), employee = cell("Employee ID");
    if (cell("Agenda Type").compare(u"Career", Qt::CaseInsensitive) == 0)
        COMPLETE_AGENDA_FROM_UM(employee, FOrderID, event, item);
    else if (LoadCompleteAgendaForm(item, event))
        mnuRefreshClick();
}

// ---- Messages, history and calendars

void TfrmQuillonOrder::Send(bool asText, bool all)
{
    const char *ticks = asText ? "Text" : "Email", *address = asText ? "Text Number" : "Email Address";
    QStringList employees;
    for (const int row : all ? viewGridSQL->TickedRows(ticks) : std::vector{viewGridSQL->GetRow()})
        if (row > 0 && !Cell(address, row).isEmpty())
            employees << Cell("Employee ID", row);
    SendToCandidates(employees, asText, FOrderID);
    if (all)
        TickRows(*viewGridSQL, ticks, false);
}

// The keys come here also when there is nobody.
void TfrmQuillonOrder::ViewHistory()
{
    if (const QString employee = CurrentEmployee(); !employee.isEmpty())
        LoadHistoryView("EM", employee);
}

void TfrmQuillonOrder::AddQuickHistory()
{
    if (const QString employee = CurrentEmployee(); !employee.isEmpty())
        LoadHistoryAddQuick("EM", employee);
}

void TfrmQuillonOrder::AddHistory()
{
    const QString employee = CurrentEmployee();
    if (employee.isEmpty())
        return;
    const bool ofBoth =
        !FOrderID.isEmpty() &&
        db1->ConfigSysReadString(Setting::TypeForOrderQuillon).compare(u"BOTH", Qt::CaseInsensitive) == 0;
    if (ofBoth)
        LoadCompletePlannerForm({.FormType = FRules.IsCareer ? "CREATECAREERHISTORY" : "HISTORY",
                                 .Key = FOrderID,
                                 .Context = ctOrder,
                                 .EmployeeID = employee});
    else
        AddToHistories({employee});
}

void TfrmQuillonOrder::AddCalendar()
{
    const QString employee = CurrentEmployee();
    if (employee.isEmpty())
        ShowMessageBox({.Text = "The candidate grid is empty.  Please first add an employee."});
    else if (FRules.IsCareer)
        CREATE_AGENDA(employee, FOrderID);
    else
        AddToCalendars({employee});
}

void TfrmQuillonOrder::QuickView()
{
    if (CurrentEmployee().isEmpty())
        ShowMessageBox({.Text = "The candidate grid is empty. Please add an employee."});
    else
        DoQuickview(CurrentEmployee(), FOrderID, FQuillonKey);
}

// ---- Resumes

void TfrmQuillonOrder::EditResume()
{
    TCandidateDocument{.EmployeeID = CurrentEmployee()}.Edit();
}

void TfrmQuillonOrder::SendResumes(const QString &method)
{
    const QStringList employees = OfOpenBranches("EM", TickedValues(*viewGridSQL, "Resume", "Employee ID"));
    if (employees.isEmpty())
        return;
    const std::optional<QString> how = method.isEmpty() ? AskHowToSend() : method;
    if (!how)
        return;
    OpenScreen(TLoader::DoSendResume, {.Key = employees.join(','),
                                       .Context = *how,
                                       .More = {FOrderID, FCustomerID, FDivisionID, FQuillonKey},
                                       .Modal = true});
    TickRows(*viewGridSQL, "Resume", false);
    Allow();
}

// ---- Health coverage and benefits

// As on the payroll master, of each of them.
static bool MayChangePayroll(QStringList &employees)
{
    if (!HasPermission(&TUser::IsPayrollEdit) ||
        !MayChange("EM03", "You don't have permission to change employees' payroll information."))
        return false;
    employees = OfOpenBranches("EM", employees);
    return !employees.isEmpty();
}

void TfrmQuillonOrder::ChangeACAClassification(bool all)
{
    QStringList employees = Marked(all);
    if (!AnySelected(employees) || !MayChangePayroll(employees))
        return;
    if (const auto classification = AskACAClassification())
        db1->ExecuteCommand(
            Sql("UPDATE EmployeePRMaster SET aca_classification = ? WHERE Employee_ID IN (", *classification) +
            BuildSQLInList(employees) + ')');
}

// A reversing entry for all that is left of a plan.
void TfrmQuillonOrder::ResetEligibility(bool all)
{
    QStringList employees = Marked(all);
    if (!AnySelected(employees) || !MayChangePayroll(employees))
        return;
    const auto plan = AskBenefitsPlan();
    if (!plan)
        return;
    const QString taxGroup = PRTaxGroupKeyFromBranchID(plan->Branch);
    Transaction transaction(*db1);
    db1->ExecuteCommand(
        Sql("INSERT INTO PRVACSIC (EMPLOYEEKEY, PRTAXGROUPKEY, BRANCHKEY, PLANTYPE, PLANCODE, SOURCE, EARNEDAMOUNT, "
            "UNEARNEDAMOUNT, PRHISTORYKEY, EARNINGSDATE, ENTRYDATE, COMMENT) "
            "SELECT EMPLOYEEKEY, ?, ?, ?, ?, 'RESET', -SUM(EARNEDAMOUNT), -SUM(UNEARNEDAMOUNT), MAX(PRHISTORYKEY), "
            "CONVERT(char(8), GETDATE(), 112), GETDATE(), 'Adjusting Balance' FROM PRVACSIC "
            "WHERE PRTAXGROUPKEY = ? AND BRANCHKEY = ? AND PLANTYPE = ? AND PLANCODE = ? AND EMPLOYEEKEY IN (",
            taxGroup, plan->Branch, plan->PlanType, plan->PlanCode, taxGroup, plan->Branch, plan->PlanType,
            plan->PlanCode) +
        BuildSQLInList(employees) + ") GROUP BY EMPLOYEEKEY HAVING SUM(EARNEDAMOUNT) > 0 OR SUM(UNEARNEDAMOUNT) > 0");
    for (const QString &employee : employees)
        db1->ExecuteCommand(Sql("EXECUTE PR_UPDATE_TOTALS 'S', ?, 0", employee));
    transaction.Commit();
    // Hours belong to the branch where they were earned, and a match finds people by all of them.
    const QStringList left = db1->GetOneColumn(
        Sql("SELECT RTRIM(E.First_Name) + ' ' + RTRIM(E.Last_Name) + ', ' + RTRIM(V.BRANCHKEY) + ': ' + "
            "CONVERT(nvarchar(20), CONVERT(decimal(9,2), SUM(V.EARNEDAMOUNT + V.UNEARNEDAMOUNT))) FROM PRVACSIC V "
            "JOIN EmployeeMaster E ON E.Employee_ID = V.EMPLOYEEKEY WHERE PLANTYPE = ? AND PLANCODE = ? "
            "AND V.EMPLOYEEKEY IN (",
            plan->PlanType, plan->PlanCode) +
            BuildSQLInList(employees) +
            ") GROUP BY E.First_Name, E.Last_Name, V.EMPLOYEEKEY, V.PRTAXGROUPKEY, V.BRANCHKEY "
            "HAVING SUM(V.EARNEDAMOUNT + V.UNEARNEDAMOUNT) > 0 ORDER BY E.Last_Name, E.First_Name",
        1);
    if (!left.isEmpty())
        ShowMessageBox({.Text = "These still have hours of this plan from other branches:\n\n" + Listed(left)});
}

// ---- Other services

void TfrmQuillonOrder::SendToZozuDudid(bool all)
{
    QStringList people;
    for (const int row : all ? viewGridSQL->TickedRows("Select") : std::vector{viewGridSQL->GetRow()})
        people << Cell("Employee ID", row) + '=' + Cell("Employee Name", row);
    if (AnySelected(people))
        OpenScreen(TLoader::ZozuDudid_SendEmployees, {.More = people});
}

void TfrmQuillonOrder::Export()
{
    QList<TExportCandidate> candidates;
    for (int row = 1; row <= viewGridSQL->GetRowCount(); ++row)
        candidates << TExportCandidate{Cell("Employee ID", row), Cell("Response", row)};
    ExportCandidates(FOrderID, FQuillonKey, candidates);
    doQuillonSearch();
}

// ---- The menu of what can be done with one or with all that are marked

void TfrmQuillonOrder::MakeActions()
{
    const auto group = [this](const char *title) {
        auto *menu = new TJexPopupMenu(popCandidate);
        menu->setTitle(title);
        popCandidate->addMenu(menu);
        return menu;
    };
    TJexPopupMenu *actions = group("Perform Action");
    const auto action = [&](const char *caption, std::function<void(bool all)> run) {
        auto *menu = new TJexPopupMenu(actions);
        menu->setTitle(caption);
        menu->Add("This Candidate", [run] { run(false); });
        menu->Add("All Selected Candidates", [run] { run(true); });
        return actions->addMenu(menu);
    };
    const bool canMail = MayOpen(TLoader::LoadMultipleEmailCandidateForm);
    action("Email", [this](bool all) { Send(false, all); })->setEnabled(canMail);
    action("SMS", [this](bool all) { Send(true, all); })->setEnabled(canMail);
    FWithoutOrder = {action("Add To Existing Order's Quillon",
                            [this](bool all) { AddToMatchOfOrder(TOrderLookup::Quillon, Marked(all)); }),
                     action("Create Order", [this](bool all) {
                         CreateOrderFor({"Quillon", FQuillonKey, FQuillonDescription, Marked(all)});
                     })};
    action("Create Calendar Item", [this](bool all) { AddToCalendars(Marked(all)); });
    action("Create History", [this](bool all) { AddToHistories(Marked(all)); });
    FACA = action("Change ACA Classification", [this](bool all) { ChangeACAClassification(all); });
    action("Reset Elig Hrs", [this](bool all) { ResetEligibility(all); });
    action("Send To ZozuDudid", [this](bool all) { SendToZozuDudid(all); })->setVisible(EnableZozuDudidMenu());

    AddCommands(RecordKind::Employee, *group("Employee"), [this](int tag) { DoEmployeePopup(CurrentEmployee(), tag); });
}

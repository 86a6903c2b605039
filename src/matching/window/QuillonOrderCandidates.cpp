// The list of candidates: who is on it, what it tells of them, and its columns.
#include "matching/window/QuillonOrder.h"

#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"
#include "history/history.h"
#include "matching/Matches.h"
#include "matching/criteria/ChangeColumn.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/StringGrid.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/CriterionText.h"
#include "screens/shared/GroupMail.h"

// ---- Who is on it

void TfrmQuillonOrder::AddCandidate()
{
    const auto employee = LookupEmployee();
    if (!employee)
        return;
    if (viewGridSQL->SelectRow({"Employee ID"}, {employee->Key})) {
        ShowMessageBox({.Text = "This employee has already been qualified"});
        return;
    }
    AddCandidates(FQuillonKey, {employee->Key});
    doQuillonSearch();
    SelectCandidate(employee->Key);
}

// A colleague may have closed it since.
bool TfrmQuillonOrder::HoldsList()
{
    if (!Locked())
        SetIDVariablesAndLockRow(FQuillonKey, FQuillonKey);
    return Locked();
}

void TfrmQuillonOrder::DeleteRange(int first, int last)
{
    if (first > last)
        std::swap(first, last);
    if (first < 1 || !HereIAm1->MaySave() || !HoldsList()) // F12 comes here as well
        return;
    const WaitCursor wait;
    QList<TCandidate> candidates;
    for (int row = first; row <= last; ++row)
        candidates << TCandidate{Cell("Employee ID", row), Cell("Employee Name", row)};
    const bool toTheEnd = last == viewGridSQL->GetRowCount();
    try {
        RemoveCandidates(FQuillonKey, candidates);
    } catch (const EAbort &) { // the user has been told; those before it are gone
    }
    doQuillonSearch();
    if (const int next = toTheEnd ? first - 1 : first; next > 0 && next <= viewGridSQL->GetRowCount())
        viewGridSQL->SetRow(next);
}

void TfrmQuillonOrder::MarkBeginning()
{
    viewGridSQL->Mark();
}

void TfrmQuillonOrder::RemoveRange()
{
    if (const int begin = viewGridSQL->MarkedRow(); begin > 0)
        DeleteRange(begin, viewGridSQL->GetRow());
}

QStringList TfrmQuillonOrder::Marked(bool all) const
{
    const QString current = CurrentEmployee();
    return all                 ? TickedValues(*viewGridSQL, "Select", "Employee ID")
           : current.isEmpty() ? QStringList()
                               : QStringList(current);
}

bool TfrmQuillonOrder::SelectCandidate(const QString &employeeId)
{
    return viewGridSQL->SelectRow({"Employee ID"}, {employeeId});
}

bool TfrmQuillonOrder::Step(int by)
{
    return by > 0 ? viewGridSQL->IncRow() : viewGridSQL->DecRow();
}

// ---- What it tells of them

TCandidateFacts TfrmQuillonOrder::Facts(int row) const
{
    const auto is = [&](const char *column) { return Cell(column, row) == u"1"; };
    return {.EmployeeID = Cell("Employee ID", row),
            .Name = Cell("Employee Name", row).trimmed(),
            .Alert = Cell("Alert", row).trimmed(),
            .ExpiredCredentials = Cell("Expired Credentials", row),
            .MissingRequirements = Cell("Missing Requirements", row),
            .HasPayroll = is("Has Payroll"),
            .HasStateTax = is("Has State Tax"),
            .IsApproved = Cell("Approved", row) == u"Yes",
            .IsDNSB = Cell("DNSB", row) == u"DNSB",
            .IsInactive = is("Is Inactive"),
            .ActiveAssignments = Cell("Active", row).toInt(),
            .InProcessing = Cell("Soft Booked", row).toInt()};
}

void TfrmQuillonOrder::RowChanged()
{
    GoodEmployeeAndCustomerStatus(false);
    ShowStatus(0);
    Allow();
}

// The call result under the mouse, else the current candidate.
void TfrmQuillonOrder::ShowStatus(int row, bool ofCalls)
{
    QStringList text;
    if (viewGridSQL->GetRow() > 0 && ofCalls && row > 0) {
        const QString details = FCalls.Value("Type") + " Details", call = Cell("Call Detail", row);
        text << (call.isEmpty() ? "No " + details : details + ":  " + call);
    } else if (viewGridSQL->GetRow() > 0) {
        const auto has = [this](const char *column) { return Cell(column).toInt() != 0; };
        text << Cell("Employee Name");
        if (has("Active") || !has("Career Orders"))
            text << (has("Active") ? "Assigned" : "Not Assigned");
        if (has("Career Orders"))
            text << "On Career Order";
        const int previous = Cell("Previous").toInt();
        text << (previous ? QString("%1 Previous %2").arg(previous).arg(Pluralize("Assignment", "s", true, previous))
                          : "Never Assigned");
        for (const char *column : {"Response", "Status"})
            if (const QString value = Cell(column).trimmed(); !value.isEmpty())
                text << value;
    }
    StatusBar1->SetText(text.join(" / "));
}

// ---- Columns

void TfrmQuillonOrder::ReadColumns()
{
    const std::map<QString, QString> custom = CustomCriteriaNames();
    FColumnTitles = {{}, {}, {}};
    for (const TNamedRow &row : db1->Rows(Sql("SELECT M.Column_Number, M.ColumnKey, K.Label FROM QuillonColumnMaster M "
                                              "JOIN QuillonColumn K ON K.ColumnKey = M.ColumnKey "
                                              "WHERE M.QuillonKey = ? AND M.Column_Number BETWEEN 1 AND 3",
                                              FQuillonKey))) {
        const auto own = custom.find(row.Text("ColumnKey"));
        FColumnTitles[row.Number("Column_Number") - 1] = own == custom.end() ? row.Text("Label") : own->second;
    }
    if (!FColumnTitles.join("").isEmpty())
        db1->ExecuteCommand(Sql("EXECUTE EW_UM_ChangeColumn ?, NULL, NULL", FQuillonKey));
}

// What makes no sense for this match isn't shown.
void TfrmQuillonOrder::NameColumns()
{
    if (viewGridSQL->JexSQLProcedure().isEmpty())
        viewGridSQL->SetJexSQLProcedure("GRID_vwQuillon");
    TJexGridMetrics &columns = viewGridSQL->Metrics();
    columns.ForgetNames();
    for (int i = 0; i < int(FColumnTitles.size()); ++i)
        columns.SetHeading(QString("ChangeColumn ") + QChar('A' + i), FColumnTitles[i]);
    if (FOrderID.isEmpty())
        for (const char *name : {"DNSB", "Response", "Resume"})
            columns.HideColumn(name);
    if (FOrderID.isEmpty() || FRules.IsCareer || FIsAdvancedScheduleOrder)
        columns.HideColumn("Assign");
    if (FCalls.Value("message").isEmpty())
        columns.HideColumn("Call");
    else
        columns.SetHeading("Call", (FCalls.Value("Type").isEmpty() ? "Call" : FCalls.Value("Type")) + " Result");
}

// The headings of the changeable columns offer another one, besides sorting.
void TfrmQuillonOrder::AddToHeadingMenu()
{
    auto *menu = viewGridSQL->findChild<TJexPopupMenu *>();
    menu->addSeparator();
    QAction *change = menu->Add({}, [this, menu] { ChangeColumn(menu->property("column").toInt()); });
    TStringGrid &grid = viewGridSQL->Grid();
    grid.OnContextMenu = [=, this, show = grid.OnContextMenu](int column, int row, const QPoint &place) {
        const int number = column - viewGridSQL->Metrics().IndexByName("ChangeColumn A") + 1;
        const bool changeable = row == 0 && number >= 1 && number <= 3;
        change->setVisible(changeable);
        if (changeable) {
            const QString title = FColumnTitles.value(number - 1);
            change->setText("Change Column " +
                            (title.isEmpty() ? QString(QChar('A' + number - 1)) : '"' + title + '"') + "...");
            menu->setProperty("column", number);
        }
        show(column, row, place);
    };
}

void TfrmQuillonOrder::ChangeColumn(int number)
{
    if (g_wq.NewWindow() < 0)
        return;
    const auto dialog = MakeDialog<TfrmQuillonChangeColumn>(FQuillonKey, FOrderID, number);
    if (dialog->ShowModal() != mrOk)
        return;
    const QString column = QString("ChangeColumn ") + QChar('A' + number - 1);
    if (dialog->pdckClear->GetChecked() && viewGridSQL->IsSortedByColumn(column, sdAny, false))
        viewGridSQL->SetJexSortOrder(QString::number(viewGridSQL->Metrics().IndexByName("Employee Name")));
    doQuillonSearch();
}

// ---- Calls and trail

void TfrmQuillonOrder::ShowCallVendor()
{
    FCalls = db1->GetNameValuesToList(Sql("EXECUTE QUILLON_CALL_STATUS ?", FQuillonKey), false);
    lblCalls->setText(FCalls.Value("message"));
    SetVisible(pnlCalls, !FCalls.Value("message").isEmpty());
    SetVisible(pbBroadcast, FCalls.Value("Type").compare(u"Call-Em-All", Qt::CaseInsensitive) == 0);
}

void TfrmQuillonOrder::ShowAuditTrail()
{
    const TNamedRow created =
        db1->Row(Sql("SELECT CONVERT(varchar(10), Change_DateTime, 101) AS Day, Change_User FROM QuillonAuditTrail "
                     "WHERE QuillonKey = ? AND Action_Performed LIKE '%create%' ORDER BY Change_DateTime",
                     FQuillonKey));
    const auto orNotAvailable = [](const QString &text) { return text.isEmpty() ? QString("Not Available") : text; };
    LoadAuditTrailForm("UM", FQuillonKey,
                       {.Created = orNotAvailable(created.Text("Day")),
                        .Modified = db1->ExecuteCommand(
                            Sql("SELECT CONVERT(varchar(10), MAX(Change_DateTime), 101) FROM QuillonAuditTrail "
                                "WHERE QuillonKey = ? AND Action_Performed NOT LIKE '%create%'",
                                FQuillonKey)),
                        .CreatedBy = orNotAvailable(created.Text("Change_User"))});
}

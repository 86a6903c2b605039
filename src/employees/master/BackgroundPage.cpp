#include "employees/master/BackgroundPage.h"

#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "controls/services/ScreenServices.h"
#include "employees/Hooks.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/CommandLine.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/PageControl.h"
#include "screens/shared/Act.h"

#include <QFile>
#include <QLabel>
#include <QScopeGuard>

TBackgroundPage::TBackgroundPage(TForm &screen, TTabSheet *page) : FScreen(screen)
{
    Design(page);
}

void TBackgroundPage::Design(TTabSheet *sheet)
{
    const auto button = [this](const char *name) { return FScreen.Own<TJexButton>(name); };
    FSend = button("btnSendBackgroundRequest");
    FGetResults = button("btnGetBackgroundResults");
    FView = button("btnViewBackgroundResults");
    FDebug = button("btnDebugBackgroundResults");
    gridBackgroundCheckRequests = FScreen.Own<TJexGridSQL>("gridBackgroundCheckRequests");

    ::Page page(sheet);
    ::Page &buttons = page.Row();
    buttons.Add(FSend, "Send Request").Hint("Send background check request").OnClick([this] { SendRequest(); });
    buttons.Add(FGetResults, "Get Results").Hint("Check for background status results").OnClick([this] {
        GetResults();
    });
    buttons.Add(FView, "View Results").OnClick([this] { ViewResults(); });
    buttons.Add(FDebug, "Debug Get Results").OnClick([this] { DebugGetResults(); });
    SetVisible(FDebug, CLOptions.DeveloperMode);
    buttons.Add(new QLabel); // the buttons stand at the left
    page.Add(gridBackgroundCheckRequests);

    gridBackgroundCheckRequests->SetJexSQLProcedure("GRID_vwEmpBackgroundCheckRequests");
    gridBackgroundCheckRequests->OnClick = [this] { EnableButtons(); };
    auto *menu = new TJexPopupMenu(gridBackgroundCheckRequests);
    QAction *remove = menu->Add("Delete", [this] { Delete(); });
    QAction *view = menu->Add("View Results", [this] { ViewResults(); });
    menu->OnPopup = [this, remove, view] {
        remove->setEnabled(Allows("EM01", stReadWriteChangeDelete) &&
                           Allows("EM01-DELETE-EMPLOYEE", stReadWriteChangeDelete));
        view->setEnabled(Enabled(FView));
    };
    gridBackgroundCheckRequests->PopupMenu = menu;
}

void TBackgroundPage::Load(const QString &employeeId)
{
    FEmployeeID = employeeId;
    if (User.IsBackgroundCheckRequestAllowed || User.IsBackgroundCheckResultsAllowed)
        RefreshGrid();
}

void TBackgroundPage::RefreshGrid()
{
    gridBackgroundCheckRequests->SetJexSQLParameters(Sql("?", FEmployeeID));
    gridBackgroundCheckRequests->RefreshSQL();
    EnableButtons();
}

void TBackgroundPage::EnableButtons()
{
    const bool anyRow = gridBackgroundCheckRequests->GetRowCount() > 0,
               mayRequest = User.IsBackgroundCheckRequestAllowed;
    const QString status = anyRow ? gridBackgroundCheckRequests->CellText("Status").toUpper() : QString();
    const bool hasReport = anyRow && !gridBackgroundCheckRequests->CellText("Report").isEmpty();
    SetEnabled(FSend, mayRequest && !FEmployeeID.isEmpty() && EmployeeHooks::PrepareBackgroundRequest &&
                          EmployeeHooks::ShowBackgroundPage);
    SetEnabled(FGetResults, mayRequest && anyRow);
    SetEnabled(FView, User.IsBackgroundCheckResultsAllowed && EmployeeHooks::ShowBackgroundPage &&
                          (hasReport || status == u"PENDING" || status == u"COMPLETE"));
    SetEnabled(FDebug,
               User.IsBackgroundCheckResultsAllowed && !FEmployeeID.isEmpty() && bool(EmployeeHooks::BackgroundStatus));
}

// What the service answers is stored, and shown if the employee still is; without an answer the check keeps its state.
void TBackgroundPage::AskForStatus(const QString &batch, const std::function<void()> &then)
{
    const auto store = [this, screen = QPointer(&FScreen), batch, then, employee = FEmployeeID](const QString &status) {
        db1->ExecuteCommand(
            Sql("EXECUTE BC_ITW_CheckBatchStatus ?, ?, ?, ?", batch.toInt(), employee, db1->FUserName, OrNull(status)));
        if (!screen || !TakesEvents(screen) || FEmployeeID != employee)
            return;
        RefreshGrid();
        gridBackgroundCheckRequests->SelectRow({"Batch"}, {batch});
        EnableButtons();
        Fire(then);
    };
    if (EmployeeHooks::BackgroundStatus)
        EmployeeHooks::BackgroundStatus(
            db1->ExecuteCommand(
                Sql("SELECT ISNULL(merged_id, EMPLOYEE_ID) FROM BC_Batch WHERE Batch_ID = ?", batch.toInt())),
            store);
    else
        store({});
}

void TBackgroundPage::SendRequest()
{
    const QString file = db1->ReadWritePathConfigUserDSN() + "BC_REQUEST.HTML";
    const auto end = qScopeGuard([&] { // also of a request that did not go out
        QFile::remove(file);
        Guarded([this] { RefreshGrid(); });
    });
    // The user fills it in now: until then the service knows only of earlier checks.
    if (!EmployeeHooks::PrepareBackgroundRequest(file, FEmployeeID).isEmpty())
        EmployeeHooks::ShowBackgroundPage(file, FEmployeeID, EmployeeName ? EmployeeName() : QString(), true);
}

void TBackgroundPage::GetResults()
{
    AskForStatus(CurrentBatch());
}

void TBackgroundPage::ViewResults()
{
    AskForStatus(CurrentBatch(), [this] {
        const QString report = gridBackgroundCheckRequests->CellText("Report");
        if (report.isEmpty())
            ShowMessageBox({.Text = "No Report URL returned from Talent Wise."});
        else
            EmployeeHooks::ShowBackgroundPage(report, FEmployeeID, EmployeeName ? EmployeeName() : QString(), false);
    });
}

void TBackgroundPage::DebugGetResults()
{
    EmployeeHooks::BackgroundStatus(FEmployeeID, [](const QString &status) {
        if (!status.isEmpty())
            ShowMessageBox({.Text = status, .Caption = "Background Check Status"});
    });
}

void TBackgroundPage::Delete()
{
    if (!MessageDelete()) // with it goes the way to its report
        return;
    Act(*gridBackgroundCheckRequests, [this] { // which a colleague may have got since
        db1->ExecuteDeleteCommand(Sql("DELETE FROM BC_Batch WHERE Batch_ID = ?", CurrentBatch().toInt()));
    });
    RefreshGrid();
}

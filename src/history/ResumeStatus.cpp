#include "history/ResumeStatus.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "history/Entries.h"
#include "history/history.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/Style.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"
#include "screens/shared/RecordNames.h"

namespace
{
void Show(TJexContext context, const QString &key)
{
    OpenInQueue<TfrmResumeStatus>([&](auto &open) { return open.Shows(context, key); },
                                  [&](auto &made) { made.Open(context, key); });
}

const ScreenEntered Entered[] = {{{.Loader = TLoader::ShowOrderResumeStatus,
                                   .ScreenID = "OM01",
                                   .Open = [](const TOpenRequest &request) { Show(ctOrder, request.Key.trimmed()); },
                                   .Sample = {.Key = "00000001"},
                                   .Of = KeyOf("OM")}},
                                 {{.Loader = TLoader::ShowEmployeeResumeStatus,
                                   .ScreenID = "EM01",
                                   .Open = [](const TOpenRequest &request) { Show(ctEmployee, request.Key.trimmed()); },
                                   .Sample = {.Key = "00000001"},
                                   .Of = KeyOf("EM")}}};
} // namespace

void ShowOrderResumeStatus(const QString &orderId)
{
    OpenScreen(TLoader::ShowOrderResumeStatus, {.Key = orderId});
}

void ShowEmployeeResumeStatus(const QString &employeeId)
{
    OpenScreen(TLoader::ShowEmployeeResumeStatus, {.Key = employeeId});
}

// ---- The change of a status

TfrmChangeResumeStatus::TfrmChangeResumeStatus(const QString &status) : FStatus(status)
{
    SetTitle("Change Resume Status");
    resize(Scaled(560, this), Scaled(180, this));
}

void TfrmChangeResumeStatus::Design()
{
    Page page(Content());
    page.New<QLabel>("lblCurrentStatus", "Current Status: " + FStatus);
    page.Add(pdcbNewStatus, "New Status:").Codes("CodeResumeStatus");
    page.Add(pdckAddToHistory, "Add to History").CaptionRight();
    pdckAddToHistory->SetStateWithNoEvent(true);
    SetActiveControl(pdcbNewStatus);
}

void TfrmChangeResumeStatus::FormShow()
{
    TBaseOKCancelForm::FormShow();
    pdcbNewStatus->SelectDescription(FStatus);
}

// ---- The list

TfrmResumeStatus::TfrmResumeStatus()
{
    FSelectMenuItem->SetVisible(false);
    FRefreshMenuItem->SetVisible(false);
    resize(Scaled(900, this), Scaled(480, this));
}

void TfrmResumeStatus::Open(TJexContext context, const QString &key)
{
    FContext = context;
    FKey = key;
    const bool ofOrder = context == ctOrder;
    SetScreenID(ofOrder ? "OM01" : "EM01"); // who may change the record changes its resumes' status
    SetTitle("Resume Status - " + (ofOrder ? "Order " + key : GetEmployeeFullName(key)));
    SetScreenContext(JEX_CONTEXT_IDS[context]);
    FJumpToOrder->setVisible(!ofOrder);
    viewGridSQL->SetJexSQLProcedure(ofOrder ? "GRID_RESUMESTATUS" : "GRID_EMPRESUMESTATUS");
    viewGridSQL->SetJexSQLParameters(Sql("?, ?", JEX_CONTEXT_IDS[context], OrNull(key)));
}

void TfrmResumeStatus::FormCreate()
{
    popResume->Add("Change Status", [this] { ChangeStatus(); });
    popResume->Add("Remove from List", [this] { Remove(); });
    popResume->addSeparator();
    popResume->Add("Add Employee History", [this] { AddEntry(ctEmployee, "HISTORY"); });
    popResume->Add("View Employee History", [this] { LoadHistoryView("EM", Cell("Employee ID")); });
    popResume->Add("Add Employee Calendar Item", [this] { AddEntry(ctEmployee, "TASK"); });
    popResume->addSeparator();
    FJumpToOrder = popResume->Add("Jump to Order", [this] { DoOrderPopup(Cell("Order ID"), OpenMaster); });
    FOfOrder = {FJumpToOrder, popResume->Add("Add Order History", [this] { AddEntry(ctOrder, "HISTORY"); }),
                popResume->Add("View Order History",
                               [this] {
                                   const QString order = Cell("Order ID");
                                   LoadHistoryView("OM", order, RecordExists(ctOrderCareer, order));
                               }),
                popResume->Add("Add Order Calendar Item", [this] { AddEntry(ctOrder, "TASK"); })};
    InitializeSmoothMenuFromPopup(*mnuMain->Insert(1, "Options"), viewGridSQL, *popResume);
    viewGridSQL->OnJustBeforePopupMenu = [this](int, int) { OfferCommands(); };
    mnuMain->OnOpen = [this](TMenuItem &) { OfferCommands(); };
    TBaseViewGridForm::FormCreate();
}

void TfrmResumeStatus::FormShow()
{
    TBaseViewGridForm::FormShow();
    mnuRefreshClick();
}

QString TfrmResumeStatus::Cell(const char *column) const
{
    return viewGridSQL->GetRow() > 0 ? viewGridSQL->CellText(column) : QString();
}

void TfrmResumeStatus::OfferCommands()
{
    const bool hasOrder = !Cell("Order ID").isEmpty();
    for (QAction *item : FOfOrder)
        item->setEnabled(hasOrder);
}

void TfrmResumeStatus::AddEntry(TJexContext context, const char *formType)
{
    LoadCompletePlannerForm(
        {.FormType = formType, .Key = Cell(context == ctOrder ? "Order ID" : "Employee ID"), .Context = context});
}

void TfrmResumeStatus::ChangeStatus()
{
    if (Cell("Internal ID").isEmpty() || !MayChange(GetScreenID()))
        return;
    const auto dialog = MakeDialog<TfrmChangeResumeStatus>(Cell("Status"));
    if (dialog->ShowModal() != mrOk)
        return;
    const QString code = dialog->pdcbNewStatus->GetCDCode();
    if (code.isEmpty())
        return;
    Act(*viewGridSQL, [&] {
        db1->ExecuteCommand(Sql("UPDATE resumestatus SET Status = ?, ModifyDateTime = GETDATE(), ModifyUser = ? "
                                "WHERE InternalID = ?",
                                code, User.ID, Cell("Internal ID").toInt()));
        if (dialog->pdckAddToHistory->GetChecked())
            AddHistory(dialog->pdcbNewStatus->CodeOrDescription(dialog->pdcbNewStatus->GetEditText(), true));
    });
    mnuRefreshClick();
}

// The order's division and customer come with it.
void TfrmResumeStatus::AddHistory(const QString &status)
{
    THistoryEntry entry{.Event = "GC", .Method = "P", .Comment = "Resume status updated to " + status, .Mood = "A"};
    entry.Keys[ctEmployee] = Cell("Employee ID");
    entry.Keys[ctContact] = Cell("Contact ID");
    entry.Keys[ctOrder] = Cell("Order ID");
    InsertHistory(entry);
}

void TfrmResumeStatus::Remove()
{
    if (!MayChange(GetScreenID()) ||
        !Confirmed("You are about to remove this resume from the status list.\n\nContinue?", mbYes, TMsgType::Warning))
        return;
    Act(*viewGridSQL, [this] {
        db1->ExecuteCommand(Sql("DELETE FROM resumestatus WHERE InternalID = ?", Cell("Internal ID").toInt()));
    });
    mnuRefreshClick();
}

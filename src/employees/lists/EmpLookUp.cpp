#include "employees/lists/EmpLookUp.h"

#include "controls/services/ScreenServices.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Onboarding.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/Style.h"
#include "screens/bases/RecordOwner.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowList.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/GroupMail.h"

namespace
{
bool KeepListOpen = false; // the last state of the box, for the whole run

const ScreenEntered Entered({.Loader = TLoader::LoadEmployeeLookup,
                             .ScreenID = "EM02",
                             .Open = [](const TOpenRequest &) { LoadEmployeeLookup(); }});
} // namespace

// ---- What other areas call

void LoadEmployeeLookup()
{
    OpenInQueue<TfrmEmpLookUp>([](auto &) { return true; }, [](auto &) {});
}

std::optional<ChosenEmployee> LookupEmployee(bool quickAssign)
{
    if (g_wq.NewWindow() < 0)
        return {};
    const auto dialog =
        MakeDialog<TfrmEmpLookUp>(quickAssign ? TfrmEmpLookUp::Use::QuickAssign : TfrmEmpLookUp::Use::Pick);
    dialog->ShowModal();
    if (dialog->FEmployeeID.isEmpty())
        return {};
    // The list shows "Smith,Ann".
    const QString &listed = dialog->FEmployeeName;
    const QString name = listed.section(u',', 1).trimmed() + u' ' + listed.section(u',', 0, 0).trimmed();
    return ChosenEmployee{dialog->FEmployeeID, name.trimmed()};
}

void RefreshEmployeeLookup(bool always, const QString &key, const QString &firstName, const QString &lastName)
{
    auto *lookup = g_wq.FindForm<TfrmEmpLookUp>();
    if (!lookup)
        return;
    if (lookup->pdeEmpCriteria->GetEditText().isEmpty() && !lastName.isEmpty())
        lookup->pdeEmpCriteria->SetEditText((lastName.left(2) + u' ' + firstName).trimmed());
    if (always || !lookup->pdeEmpCriteria->GetEditText().isEmpty())
        lookup->DoSearch(true);
    if (!key.isEmpty())
        lookup->viewGridSQL->SelectRow({"Employee Key"}, {key});
}

// ---- The screen

TfrmEmpLookUp::TfrmEmpLookUp(Use use) : TEmpSearchForm("S&earch"), FUse(use)
{
    setObjectName("frmEmpLookUp");
    SetScreenID("EM02");
    SetCaption("Employee Lookup");

    chkKeepListOpen->SetOnClick([this] { KeepListOpen = chkKeepListOpen->GetChecked(); });
    resize(Scaled(1000, this), Scaled(600, this));
}

void TfrmEmpLookUp::FormCreate()
{
    viewGridSQL->SetJexSQLProcedure("GRID_LOOKUP_EMPLOYEE");
    MakeMenus();
    TEmpSearchForm::FormCreate();
}

void TfrmEmpLookUp::MakeMenus()
{
    AddCommands(RecordKind::Employee, *popEmployee, [this](int tag) { EmployeeClick(tag); });
    if (QAction *send = popEmployee->ItemByCaption("Send To ZozuDudid"))
        send->setText("Send To ZozuDudid Selected");
    popEmployee->addSeparator();
    popEmployee->Add("View Resume Status", [this] { EmployeeClick(50); })
        ->setEnabled(MayOpen(TLoader::ShowEmployeeResumeStatus));
    popEmployee->addSeparator();
    popEmployee->Add("Select All for Email", [this] { TickRows(*viewGridSQL, "Email ?", true); });
    popEmployee->Add("Unselect All for Email", [this] { TickRows(*viewGridSQL, "Email ?", false); });
    popEmployee->Add("Select All for SMS", [this] { TickRows(*viewGridSQL, "Text ?", true); });
    popEmployee->Add("Unselect All for SMS", [this] { TickRows(*viewGridSQL, "Text ?", false); });
    popEmployee->addSeparator();
    popEmployee
        ->Add("Letter to Everyone Listed...",
              [this] {
                  QStringList everybody;
                  for (int row = 1; row <= viewGridSQL->GetRowCount(); ++row)
                      everybody << viewGridSQL->CellText("Employee Key", row);
                  if (everybody = OfOpenBranches("EM", everybody); !everybody.isEmpty())
                      OpenScreen(TLoader::LoadTemplateLetter, {.Key = everybody.join(','), .Context = "EMPLOYEE"});
              })
        ->setEnabled(IsWordEnabled());

    if (FUse != Use::QuickAssign) {
        viewGridSQL->PopupMenu = popEmployee;
        viewGridSQL->OnJustBeforePopupMenu = [this](int, int row) { BeforeMenu(row); };
        mnuMain->Insert(2, "Options", 3)->SetPopupMenu(popEmployee);
        mnuMain->OnOpen = [this](TMenuItem &) { BeforeMenu(viewGridSQL->GetRow()); };
    }
    const int last = mnuMain->IndexOf(FHelpMenuItem);
    FAddMenuItem = mnuMain->Insert(last, "Add");
    TMenuSection &add = FAddMenuItem->AddSection();
    add.Add("Add", 1, [this] { NewEmployee(); })->SetShortcut(QKeySequence("F4"));
    add.Add("Add - Directed", 2, [] { OpenScreen(TLoader::LoadDirectedAdd); }) // at its end the list shows the new one
        ->SetShortcut(QKeySequence("Shift+F11"));
    add.Add("Add - Résumé Import", 3, [] { OpenScreen(TLoader::LoadSingleResumeImport); });
    const auto send = [this](GroupMessage kind) {
        return [this, kind] { SendToTickedRows(*viewGridSQL, kind, "Employee Key", "EM", "employees have been"); };
    };
    FMailMenuItem = mnuMain->Insert(last + 1, "EMail Selected", 0, send(GroupMessage::EMail));
    FTextMenuItem = mnuMain->Insert(last + 2, "SMS Selected", 0, send(GroupMessage::Text));
    FZozuDudidMenuItem =
        mnuMain->Insert(last + 3, "Send to ZozuDudid Selected", 0, [this] { SendSelectedEmployeesToZozuDudid(); });
    FZozuDudidMenuItem->SetVisible(EnableZozuDudidMenu());
}

void TfrmEmpLookUp::FormShow()
{
    const bool isFirst = !windowlist || windowlist->NotInList(this);
    TEmpSearchForm::FormShow();
    if (isFirst) {
        SetVisible(chkKeepListOpen, FUse == Use::Open && Visible(chkKeepListOpen));
        if (!Docked())
            chkKeepListOpen->SetStateWithNoEvent(FUse == Use::Open &&
                                                 (KeepListOpen || db1->ConfigSysYesNo(Setting::KeepListOpenBox)));
        KeepListOpen = FUse == Use::Open ? chkKeepListOpen->GetChecked() : KeepListOpen;
    }
    EnableDisable();
}

// ---- Searching

bool TfrmEmpLookUp::MaySearch(const QString &text, bool isRefresh)
{
    return isRefresh || DisplayLookupWarningForAllRowsPrompt(text.isEmpty());
}

void TfrmEmpLookUp::EnableDisable()
{
    TEmpSearchForm::EnableDisable();
    const bool anyRow = viewGridSQL->GetRowCount() > 0,
               canWrite = anyRow && MayOpen(TLoader::LoadMultipleEmailCandidateForm);
    FMailMenuItem->SetEnabled(canWrite);
    FTextMenuItem->SetEnabled(canWrite);
    FZozuDudidMenuItem->SetEnabled(anyRow && MayOpen(TLoader::ZozuDudid_SendEmployees));
    const bool canAdd[] = {MayOpen(TLoader::CreateEmployee), MayOpen(TLoader::LoadDirectedAdd),
                           MayOpen(TLoader::LoadSingleResumeImport)};
    for (int i = 0; i < 3; ++i)
        FAddMenuItem->SubMenuItemByTag(i + 1)->SetEnabled(canAdd[i]);
    FAddMenuItem->SetEnabled(FUse == Use::Open && (canAdd[0] || canAdd[1] || canAdd[2]));
    const bool hasMail = HasAny(*viewGridSQL, "Email Address"), hasText = HasAny(*viewGridSQL, "Text Address");
    for (const char *item : {"Select All for Email", "Unselect All for Email"})
        popEmployee->ItemByCaption(item)->setEnabled(hasMail);
    for (const char *item : {"Select All for SMS", "Unselect All for SMS"})
        popEmployee->ItemByCaption(item)->setEnabled(hasText);
}

// ---- The chosen employee

void TfrmEmpLookUp::mnuSelectClick()
{
    if (viewGridSQL->GetRowCount() == 0 || !Allows("EM02"))
        return;
    FEmployeeID = viewGridSQL->CellText("Employee Key");
    FEmployeeName = viewGridSQL->CellText("Name");
    if (FUse != Use::Open) {
        TEmpSearchForm::mnuSelectClick();
        return;
    }
    OpenScreen(TLoader::LoadEmployeeMasterForm, {.Key = FEmployeeID});
    Done();
}

void TfrmEmpLookUp::Done()
{
    if (FUse == Use::Open && !Docked() && !chkKeepListOpen->GetChecked())
        Close();
}

void TfrmEmpLookUp::EmployeeClick(int tag)
{
    if (tag == TagOf(RecordKind::Employee, TLoader::ZozuDudid_SendEmployee)) {
        SendSelectedEmployeesToZozuDudid();
    } else {
        const QString key = viewGridSQL->CellText("Employee Key");
        if (tag == 50)
            OpenScreen(TLoader::ShowEmployeeResumeStatus, {.Key = key});
        else if (!DoEmployeePopup(key, tag))
            return;
    }
    Done();
}

// What a row allows.
void TfrmEmpLookUp::BeforeMenu(int row)
{
    if (row < 1 || row > viewGridSQL->GetRowCount())
        return;
    AllowEmployeeCommands(*popEmployee, viewGridSQL->CellText("Has Payroll", row) != "0",
                          !viewGridSQL->CellText("Status", row).isEmpty());
}

void TfrmEmpLookUp::NewEmployee()
{
    if (g_wq.NewWindow() < 0)
        return;
    OpenScreen(TLoader::CreateEmployee);
    Done();
}

// ---- Messages to ticked rows

void TfrmEmpLookUp::SendSelectedEmployeesToZozuDudid()
{
    const QStringList keys = TickedValues(*viewGridSQL, "Select", "Employee Key"),
                      names = TickedValues(*viewGridSQL, "Select", "Name");
    QStringList people;
    for (int i = 0; i < keys.size(); ++i)
        people << keys[i] + u'=' + names[i];
    OpenScreen(TLoader::ZozuDudid_SendEmployees, {.More = people});
    RefreshEmployeeLookup(true, {});
}

// ---- Keys

void TfrmEmpLookUp::bExitClick()
{
    FEmployeeID.clear();
    FEmployeeName.clear();
    TEmpSearchForm::bExitClick();
}

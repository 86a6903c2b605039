#include "employees/lists/ListView.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"
#include "platform/forms/Style.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/WindowList.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

#include <QVBoxLayout>

struct TRelatedList {
    int Kind;
    const char *ScreenID, *Title;
    enum Of { Employee, Assignment, Order } Owner;
    const char *Procedure, *Key; // the column of the row's key
    TLoader Loader;              // what a row opens
    bool New = false;
};

namespace
{
using Of = TRelatedList;
const TRelatedList Lists[] = {
    {10, "VW68", "Employee Education - ", Of::Employee, "GRID_vwEmployeeEducation", "Education ID",
     TLoader::LoadEducationForm, true},
    {11, "VW69", "Employee Past Employers - ", Of::Employee, "GRID_vwEmployeePastEmployer", "Past Employer ID",
     TLoader::LoadPastEmployerForm, true},
    {12, "VW66", "Employee Assignments - ", Of::Employee, "GRID_vwEmployeeAssignment", "Assignment ID",
     TLoader::LoadAssignmentForm},
    {13, "VW70", "Employee Satisfaction - ", Of::Employee, "GRID_vwEmployeeSatisfaction", "Satisfaction ID",
     TLoader::LoadEmployeeSatisfactionForm},
    {14, "VW72", "Target Skill Match - ", Of::Employee, "GRID_vwEmployeeTargetSkill", "Target Skill ID",
     TLoader::LoadDivisionTargetSkillForm},
    {15, "VW74", "Qualified Quillon - ", Of::Employee, "GRID_vwEmployeeQuillon", "Order ID",
     TLoader::LoadQuillonOrderForm},
    {16, "VW73", "Target DOT Match - ", Of::Employee, "GRID_vwEmployeeTargetDOT", "Target DOT ID",
     TLoader::LoadDivisionTargetDOTForm},
    {17, "VW67", "Career Orders - ", Of::Employee, "GRID_vwEmployeeOrderCareer", "Order ID",
     TLoader::LoadOrderCareerMasterForm},
    {18, "VW71", "Employee Merit - ", Of::Employee, "GRID_vwEmployeeMerit", "Merit ID",
     TLoader::LoadAssignmentMeritForm},
    {19, "VW77", "Employee Credentials - ", Of::Employee, "GRID_vwEmployeeCredential", "Credential Code",
     TLoader::LoadCredentialForm, true},
    {20, "VW60", "Assignment Merit - ", Of::Assignment, "GRID_vwAssignmentMerit", "Merit ID",
     TLoader::LoadAssignmentMeritForm, true},
    {21, "VW61", "Employee Satisfaction - ", Of::Assignment, "GRID_vwAssignmentSatisfaction", "Satisfaction ID",
     TLoader::LoadEmployeeSatisfactionForm, true},
    {40, "VW62", "Order Assignments - ", Of::Order, "GRID_vwOrderAssignment", "Assignment ID",
     TLoader::LoadAssignmentForm},
    {41, "VW64", "Assignment Merit - ", Of::Order, "GRID_vwOrderMerit", "Merit ID", TLoader::LoadAssignmentMeritForm},
    {42, "VW65", "Employee Satisfaction - ", Of::Order, "GRID_vwOrderSatisfaction", "Satisfaction ID",
     TLoader::LoadEmployeeSatisfactionForm},
    {43, "VW63", "Past Orders - ", Of::Order, "GRID_vwCustomerOrderPast", "Order ID", TLoader::LoadOrderMasterForm},
    {46, "VW84", "Order %1 Assignment Requirements - ", Of::Order, "GRID_vwOrderMasterRequirements", "Requirement Code",
     TLoader::LoadOrderMasterAssignmentRequirementsForm, true},
    {50, "VW79", "Employee Requirements Met - ", Of::Employee, "GRID_vwEmployeeRequirements", "Requirement Code",
     TLoader::LoadEmployeeAssignmentRequirementsForm, true},
};

const TRelatedList *FindList(const TOpenRequest &request)
{
    const int kind = request.More.value(request.More.size() - 1).toInt();
    const auto found = std::ranges::find(Lists, kind, &TRelatedList::Kind);
    return found == std::end(Lists) ? nullptr : found;
}

void LoadListForm(const TOpenRequest &request)
{
    if (FindList(request))
        OpenInQueue<TfrmListView>([&](auto &open) { return open.IsFor(request); },
                                  [&](auto &list) { list.Initialize(request); });
}

const ScreenEntered Entered({.Loader = TLoader::LoadListForm,
                             .ScreenID = "VW66",
                             .Open = LoadListForm,
                             .Sample = {.Key = "00000001", .More = {"12"}}});
} // namespace

TfrmListView::TfrmListView()
{
    setMinimumHeight(Scaled(200, this));
    resize(Scaled(900, this), Scaled(450, this));
    FOptions = mnuMain->Insert(2, "Options", 3);
    FNew = mnuMain->Insert(3, "New", 0, [this] { Open({}); });
    chkKeepListOpen->SetLabel("&Keep List Open");
    chkKeepListOpen->SetLabLeft(false);
    chkKeepListOpen->A_IncludeWhenSave = false;
    static_cast<QVBoxLayout *>(Content()->layout())->addWidget(chkKeepListOpen);
}

bool TfrmListView::IsFor(const TOpenRequest &request) const
{
    return FKind == FindList(request) && FKey == request.Key;
}

void TfrmListView::Initialize(const TOpenRequest &request)
{
    FKind = FindList(request);
    FKey = request.Key;
    SetScreenID(FKind->ScreenID);
    QString customer, employee = FKey;
    if (FKind->Owner == Of::Assignment)
        employee = db1->ExecuteCommand(Sql("SELECT EMPLOYEE_ID FROM OrderAssignment WHERE ASSIGNMENT_ID = ?", FKey));
    if (FKind->Owner != Of::Employee)
        customer = db1->ExecuteCommand(
            Sql(FKind->Owner == Of::Order
                    ? "SELECT CM.Customer_Name FROM OrderMaster OM "
                      "JOIN CustomerMaster CM ON CM.CUSTOMER_ID = OM.Customer_ID WHERE OM.ORDER_ID = ?"
                    : "SELECT CM.Customer_Name FROM OrderAssignment OA "
                      "JOIN CustomerMaster CM ON CM.CUSTOMER_ID = OA.Customer_ID WHERE OA.ASSIGNMENT_ID = ?",
                FKey));
    FName = FKind->Owner == Of::Order ? customer : GetEmployeeFullName(employee);
    const QString title = QString(FKind->Title).replace("%1", FKey) + FName;
    SetTitle(FKind->Owner == Of::Assignment ? title + " at " + customer : title);

    if ((FKind->Kind == 12 || FKind->Kind == 40) &&
        !db1->ConfigSysYesNo("Korvel\\OM\\Lookup\\IncludeSoftBookIntoCounts"))
        viewGridSQL->OnAfterReadGridINI = [this] {
            viewGridSQL->SetCustomColumnNames({"Soft Booked"}, {"In Processing"});
        };
    viewGridSQL->SetJexSQLProcedure(FKind->Procedure);
    QString parameters = Sql("?", FKey);
    if (FKind->Kind == 43)
        parameters =
            Sql("?, ?", db1->ExecuteCommand(Sql("SELECT Customer_ID FROM OrderMaster WHERE ORDER_ID = ?", FKey)), FKey);
    viewGridSQL->SetJexSQLParameters(parameters);
    FNew->SetVisible(FKind->New);
    OfferCommands();
}

// Some lists show assignments or orders: their rows have the commands on these.
void TfrmListView::OfferCommands()
{
    const auto offer = [this](RecordKind kind, auto run) {
        AddCommands(kind, *popCommands, [this, run](int tag) {
            run(viewGridSQL->CellText(FKind->Key).trimmed(), tag);
            Done();
        });
    };
    switch (FKind->Kind) {
    case 12:
    case 40:
        offer(RecordKind::Assignment, [](const QString &id, int tag) { DoAssignmentPopup(id, tag); });
        break;
    case 15: // an order for this employee
        for (const auto &[caption, loader] : {std::pair("Quillon", TLoader::LoadQuillonOrderForm),
                                              std::pair("Quick Assign", TLoader::QuickOfferAssignment)}) {
            QAction *item = popCommands->Add(caption, [this, loader = loader] {
                OpenScreen(loader, {.Key = viewGridSQL->CellText(FKind->Key).trimmed(), .Context = FKey});
                Done();
            });
            item->setEnabled(FindScreen(loader));
        }
        break;
    case 17:
    case 43:
        offer(RecordKind::Order, [](const QString &id, int tag) { DoOrderPopup(id, tag); });
        break;
    default:
        FOptions->SetVisible(false);
        return;
    }
    for (const char *print : {"Print Order Statistic Report", "Print Payroll Processing Information"})
        if (QAction *item = popCommands->ItemByCaption(print))
            item->setEnabled(item->isEnabled() && User.IsPrintDossier);
    InitializeSmoothMenuFromPopup(*FOptions, viewGridSQL, *popCommands);
}

void TfrmListView::FormShow()
{
    const bool isFirst = !windowlist || windowlist->NotInList(this);
    TBaseViewGridForm::FormShow();
    if (!isFirst)
        return;
    chkKeepListOpen->SetStateWithNoEvent(db1->ConfigSysYesNo("Korvel\\KeepListOpenBox"));
    RefreshGrid();
    QMetaObject::invokeMethod(this, [this] { FitHeight(); }, Qt::QueuedConnection); // when all has its place
}

void TfrmListView::RefreshGrid()
{
    viewGridSQL->RefreshSQL();
    const int count = viewGridSQL->GetRowCount();
    StatusBar1->SetText(QStringLiteral("%L1 item%2 on file").arg(count).arg(count == 1 ? "" : "s"));
    viewGridSQL->setFocus();
}

// A short list is a low window.
void TfrmListView::FitHeight()
{
    const int last = viewGridSQL->GetRowCount();
    if (last < 1 || last > 10 || Docked() || windowState() != Qt::WindowNoState)
        return;
    const TStringGrid &grid = viewGridSQL->Grid();
    const int unused = std::max(0, grid.height() - grid.CellRect(1, last).bottom());
    resize(width(), std::max(minimumHeight(), height() - unused) + Scaled(80, this));
}

void TfrmListView::EnableDisable()
{
    TBaseViewGridForm::EnableDisable();
    const bool canOpen = FKind && FindScreen(FKind->Loader);
    FSelectMenuItem->SetEnabled(canOpen && viewGridSQL->GetRowCount() > 0);
    FNew->SetEnabled(canOpen);
}

void TfrmListView::mnuSelectClick()
{
    const QString key = viewGridSQL->GetRow() > 0 ? viewGridSQL->CellText(FKind->Key).trimmed() : QString();
    if (!key.isEmpty())
        Open(key);
}

void TfrmListView::Open(const QString &key)
{
    // A past order can be a career order, which has a screen of its own.
    const bool opened = FKind->Kind == 43 ? DoOrderPopup(key, 0)
                        : FKind->Kind == 12 || FKind->Kind == 40
                            ? DoAssignmentPopup(key, 0)
                            : OpenScreen(FKind->Loader, {.Key = key, .Context = FKey, .More = {FName}});
    if (opened)
        Done();
}

void TfrmListView::Done()
{
    if (!Docked() && !chkKeepListOpen->GetChecked())
        Close();
}

void TfrmListView::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (key == Qt::Key_F4 && shift == Qt::NoModifier && FNew->Visible() && FNew->Enabled()) {
        key = 0;
        Open({});
        return;
    }
    TBaseViewGridForm::FormKeyDown(key, shift);
}

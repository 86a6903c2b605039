// "Check Symmetry Data": who keeps the outside tax engine from calculating. Employees and divisions are corrected one
// after the other on their own screens.
#include "controls/fields/JexCombo.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "customers/customers.h"
#include "employees/employees.h"
#include "foundation/database/SqlText.h"
#include "payroll/employee/PayrollMaster.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

namespace
{
class TfrmVerifySymmetry : public TBaseOKCancelForm
{
public:
    TfrmVerifySymmetry();
    void Design() override;
    void FormShow() override;
    void RecordSaved(const QString &screen, const QString &) override
    {
        if (screen == u"DV02")
            Load();
    }

    TJexCombo *pdcbBranch = Own<TJexCombo>("pdcbBranch");
    TPageControl *pcLists = Own<TPageControl>("pcLists");
    TTabSheet *tsEmployees = Own<TTabSheet>("tsEmployees", pcLists, "Employees"),
              *tsDivisions = Own<TTabSheet>("tsDivisions", pcLists, "Divisions");
    TJexGridSQL *gridEmployees = Own<TJexGridSQL>("gridEmployees"), *gridDivisions = Own<TJexGridSQL>("gridDivisions");
    TJexPopupMenu *popEmployee = Own<TJexPopupMenu>("popEmployee");

private:
    TJexGridSQL *Grid() const { return pcLists->ActivePage() == tsDivisions ? gridDivisions : gridEmployees; }
    QString Key() const { return Grid()->GetRow() > 0 ? Grid()->CellText("ID") : QString(); }
    void Load();
    void ShowMaster();
    TMenuItem *FShowMaster;
};

TfrmVerifySymmetry::TfrmVerifySymmetry()
{
    SetTitle("Check Symmetry Data");
    mnuMain->SaveMenu()->SetVisible(false);
    mnuMain->Insert(2, "Refresh", 0, [this] { Load(); });
    FShowMaster = mnuMain->Insert(3, "Show Master<br>Screen", 0, [this] { ShowMaster(); });
    popEmployee->Add("Employee Payroll Master", [this] { ShowMaster(); });
    popEmployee->Add("Employee Master", [this] { LoadEmployeeMasterForm(Key()); });
    popEmployee->Add("Employee Assignments",
                     [this] { OpenScreen(TLoader::LoadEmployeeAssignmentList, {.Key = Key()}); });
}

void TfrmVerifySymmetry::Design()
{
    resize(Scaled(720, this), Scaled(520, this));
    Page page(Content());
    page.Add(pdcbBranch, "Branch").Codes("CFG_BRANCHPROFILE").NoClear().Width(280).OnClick([this] { Load(); });
    page.Add(pcLists);
    for (const auto &[sheet, text, grid] :
         {std::tuple(tsEmployees, "Employees with Unverified or Missing GNIS Data", gridEmployees),
          std::tuple(tsDivisions, "Divisions with Unverified or Missing GNIS Data", gridDivisions)}) {
        Page list(sheet);
        list.Add(new QLabel, text);
        list.Add(grid);
        grid->SetJexSQLProcedure("GRID_JexAIM_CheckGNIS");
        grid->OnDblClick = [this] { ShowMaster(); };
    }
    gridEmployees->PopupMenu = popEmployee;
    gridEmployees->OnJustBeforePopupMenu = [this](int, int) { popEmployee->EnableDisableItems(!Key().isEmpty()); };
    pcLists->OnChange = [this] { FShowMaster->SetEnabled(Grid()->GetRowCount() > 0); };
}

void TfrmVerifySymmetry::FormShow()
{
    TBaseOKCancelForm::FormShow();
    pdcbBranch->AddItem("(ALL) - All Branches", 0);
    pdcbBranch->SetItemIndex(0);
    Load();
    if (gridEmployees->GetRowCount() == 0 && gridDivisions->GetRowCount() > 0)
        pcLists->SetActivePage(tsDivisions);
    Grid()->setFocus();
}

void TfrmVerifySymmetry::Load()
{
    for (const auto &[grid, employees] : {std::pair(gridEmployees, 1), std::pair(gridDivisions, 0)}) {
        grid->SetJexSQLParameters(Sql("?, ?", employees, pdcbBranch->GetCDCode()));
        grid->RefreshSQL();
    }
    pcLists->OnChange();
}

void TfrmVerifySymmetry::ShowMaster()
{
    const QString key = Key();
    if (key.isEmpty())
        return;
    if (Grid() == gridDivisions)
        LoadDivisionMasterForm(key);
    else
        CheckPayrollMaster(key, *gridEmployees);
}

const ScreenEntered Entered{
    {.Loader = TLoader::LoadVerifySymmetry,
     .ScreenID = "EX10",
     .Open = [](const TOpenRequest &) { OpenInQueue<TfrmVerifySymmetry>([](auto &) { return true; }, [](auto &) {}); },
     .Needs = {&TUser::IsPayrollView, &TUser::IsPayrollEdit}}};
} // namespace

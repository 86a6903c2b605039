#include "employees/EmpSkills.h"

#include "controls/Page.h"
#include "controls/ScreenServices.h"
#include "employees/EmpDetail.h"
#include "employees/SkillRows.h"
#include "foundation/Database.h"
#include "foundation/SqlText.h"
#include "foundation/TextLib.h"
#include "platform/forms/Cursor.h"
#include "screens/ScreenRegister.h"
#include "screens/lookups/CodeTree.h"

// What the two lists don't share.
struct TCodeList {
    const char *ScreenID, *Dossier, *Table, *Procedure;
    const char *Name, *Row; // "skill", and how the menu calls one
    TDialogLookupType Codes;
    bool (*Edit)(TJexGridSQL &grid);
    void (*Save)(const QString &employeeId, TJexGridSQL &grid);
};

namespace
{
void SaveDOTRows(const QString &employeeId, TJexGridSQL &grid)
{
    db1->ExecuteCommand(Sql("DELETE FROM EmployeeDOT WHERE EMPLOYEE_ID = ?", employeeId));
    for (int row = 1; row <= grid.GetRowCount(); ++row) {
        const auto cell = [&](const char *column) { return grid.CellText(column, row).trimmed(); };
        if (!cell("DOT Code").isEmpty())
            db1->ExecuteCommand(
                Sql("INSERT INTO EmployeeDOT (EMPLOYEEDOT_ID, EMPLOYEE_ID, DOT_Code, Industry_Code, Years_Experience, "
                    "Confidence, Comment) VALUES (?, ?, ?, ?, ?, ?, ?)",
                    cell("Employee DOT ID"), employeeId, cell("DOT Code"), OrNull(cell("Industry Code")),
                    OrNull(cell("Years")), OrNull(GetFirstToken(cell("Confidence"), " ")), OrNull(cell("Comment"))));
    }
}

const TCodeList Skills = {"EM05",
                          "frmEmployeeSkillCode",
                          "EmployeeSkill",
                          "GRID_vwEmployeeSkill",
                          "skill",
                          "Skill",
                          ltSkillCode,
                          [](TJexGridSQL &grid) { return EditSkill(grid, false); },
                          [](const QString &employeeId, TJexGridSQL &grid) { SaveSkillRows(employeeId, grid); }};
const TCodeList DOTCodes = {
    "EM15",  "frmEmployeeDotCode", "EmployeeDOT", "GRID_vwEmployeeDOT", "DOT code", "DOT", ltDOTCode,
    EditDOT, SaveDOTRows};

const ScreenEntered
    SkillsEntered({.Loader = "LoadSkillForm",
                   .ScreenID = "EM05",
                   .Open = [](const TOpenRequest &request) { OpenEmployeeDetail<TfrmEmpSkills>(request.Key); },
                   .Sample = {.Key = "00000001"}});
const ScreenEntered
    DOTEntered({.Loader = "LoadDOTCodeForm",
                .ScreenID = "EM15",
                .Open = [](const TOpenRequest &request) { OpenEmployeeDetail<TfrmEmpDOTcode>(request.Key); },
                .Sample = {.Key = "00000001"}});
const DirectedAddStep SkillsStep("EM05", MakeEmployeeDetail<TfrmEmpSkills>);
const DirectedAddStep DOTStep("EM15", MakeEmployeeDetail<TfrmEmpDOTcode>);
} // namespace

TfrmEmpSkills::TfrmEmpSkills() : TEmpCodeListForm(Skills)
{
    SetCaption("Employee Skills");
}

TfrmEmpDOTcode::TfrmEmpDOTcode() : TEmpCodeListForm(DOTCodes)
{
    SetCaption("Employee DOT Codes");
}

TEmpCodeListForm::TEmpCodeListForm(const TCodeList &list) : TEmpScreen(list.ScreenID, list.Dossier), FList(list)
{
    resize(Scaled(900, this), Scaled(520, this));
}

void TEmpCodeListForm::Design()
{
    Page page(Content());
    AddEmployee(page);
    page.Add(viewGridSQL);
    viewGridSQL->SetJexSQLProcedure(FList.Procedure);
    viewGridSQL->OnDblClick = [this] { EditCurrent(); };
    viewGridSQL->OnSQLDone = [this] { FGridText = viewGridSQL->GridAsString(); };
    SetActiveControl(viewGridSQL);
    MakeOptions(*MenuRegular->OptionsMenu());
    MakeOptions(*MenuDirectedAdd->Insert(3, "Options"));
}

void TEmpCodeListForm::MakeOptions(TMenuItem &options)
{
    TMenuSection &section = options.AddSection();
    const auto add = [&](const char *caption, auto command) -> TMenuItem & {
        return *section.Add(QString(caption).arg(FList.Row), 0, [this, command] { (this->*command)(); });
    };
    add("Add New %1", &TEmpCodeListForm::AddOne).SetShortcut(Qt::Key_F4);
    add("Add Many %1s", &TEmpCodeListForm::AddMany).SetShortcut(Qt::SHIFT | Qt::Key_F4);
    if (FList.Codes == ltSkillCode)
        section.Add("Add Multi Skills", 0, [this] {
            PickSkills(*viewGridSQL);
            RowsChanged();
        });
    add("Delete Current %1", &TEmpCodeListForm::DeleteCurrent);
    add("Delete All %1s", &TEmpCodeListForm::bDeleteClick);
    add("Edit Current %1", &TEmpCodeListForm::EditCurrent);
}

void TEmpCodeListForm::RowsChanged()
{
    const int count = viewGridSQL->GetRowCount();
    StatusBar1->SetText(QString("%1 %2%3 on file").arg(count).arg(FList.Name, count == 1 ? "" : "s"));
    for (const TJexSmoothMenu *menu : {MenuRegular, MenuDirectedAdd})
        for (const char *caption : {"Delete Current", "Delete All", "Edit"})
            if (TMenuItem *item = menu->OptionsMenu()->SubMenuItemByCaption(caption, true))
                item->SetEnabled(count > 0);
}

// ---- Loading

void TEmpCodeListForm::Open(const QString &employeeId)
{
    SetEmployeeID(employeeId);
    FFormKey = employeeId;
    SetIDVariablesAndLockRow(employeeId, employeeId);
    LoadRows();
}

void TEmpCodeListForm::FormShow()
{
    TEmpScreen::FormShow();
    SetButtons(!WizardMode());
    RowsChanged();
}

void TEmpCodeListForm::LoadRows()
{
    viewGridSQL->SetSortAllowed(true);
    viewGridSQL->SetJexSQLParameters(Sql("?", FEmployeeID));
    viewGridSQL->RefreshSQL();
    RowsChanged();
}

bool TEmpCodeListForm::ChangesMade()
{
    return viewGridSQL->GridAsString() != FGridText;
}

void TEmpCodeListForm::bRefreshClick()
{
    if (ChangesMade() && !MessageMSG3(QString("Refreshing will discard the changes that have been made\nto this "
                                              "employee's %1s.\n\nContinue?")
                                          .arg(FList.Name)))
        return;
    LoadRows();
    TEmpScreen::bRefreshClick();
}

void TEmpCodeListForm::SetButtons(bool updateMode)
{
    TEmpScreen::SetButtons(updateMode);
    if (TMenuItem *skip = MenuDirectedAdd->MenuItemByCaption("Skip", true))
        skip->SetVisible(updateMode);
    for (const char *caption : {"Options", "Delete", "History", "Calendar"})
        if (TMenuItem *item = MenuRegular->MenuItemByCaption(caption))
            item->SetVisible(updateMode);
}

// ---- Rows

void TEmpCodeListForm::AddOne()
{
    if (g_wq.NewWindow() < 0)
        return;
    viewGridSQL->AddBlankRow(); // the dialog takes it away again when it stays empty
    FList.Edit(*viewGridSQL);
    RowsChanged();
}

void TEmpCodeListForm::EditCurrent()
{
    if (viewGridSQL->GetRowCount() > 0)
        FList.Edit(*viewGridSQL);
}

void TEmpCodeListForm::AddMany()
{
    AddManyCodes(*viewGridSQL, FList.Codes);
    RowsChanged();
}

// Sorting loads the rows anew, and would bring it back.
void TEmpCodeListForm::DeleteCurrent()
{
    viewGridSQL->DeleteRow(viewGridSQL->GetRow());
    viewGridSQL->SetSortAllowed(false);
    RowsChanged();
}

void TEmpCodeListForm::bDeleteClick()
{
    if (viewGridSQL->GetRowCount() == 0 || !HereIAm1->MayDelete() || !Locked() || !MessageDelete())
        return;
    const WaitCursor wait;
    db1->ExecuteDeleteCommand(Sql("DELETE FROM ? WHERE EMPLOYEE_ID = ?", SqlName(FList.Table), FEmployeeID));
    LoadRows();
}

void TEmpCodeListForm::bSaveClick()
{
    const WaitCursor wait;
    if (!InitializeSaveVariables())
        return;
    Transaction transaction(*db1);
    FList.Save(FEmployeeID, *viewGridSQL);
    transaction.Commit();
    FGridText = viewGridSQL->GridAsString();
    FSavingSuccess = true;
    if (!WizardMode())
        TEmpScreen::bSaveClick();
}

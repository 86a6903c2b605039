#include "employees/details/EmpSkills.h"

#include "controls/layout/Page.h"
#include "controls/services/ScreenServices.h"
#include "employees/details/EmpDetail.h"
#include "employees/details/SkillRows.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Cursor.h"
#include "screens/register/ScreenRegister.h"

// What the two lists don't share.
struct TCodeList {
    const char *ScreenID, *Dossier, *Table;
    TQualifications::Kind Rows;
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
                          {"GRID_vwEmployeeSkill", "skill", "Skill", ltSkillCode, "employee"},
                          [](const QString &employeeId, TJexGridSQL &grid) { SaveSkillRows(employeeId, grid); }};
const TCodeList DOTCodes = {"EM15",
                            "frmEmployeeDotCode",
                            "EmployeeDOT",
                            {"GRID_vwEmployeeDOT", "DOT code", "DOT", ltDOTCode, "employee"},
                            SaveDOTRows};

const ScreenEntered
    SkillsEntered({.Loader = TLoader::LoadSkillForm,
                   .ScreenID = "EM05",
                   .Open = [](const TOpenRequest &request) { OpenEmployeeDetail<TfrmEmpSkills>(request.Key); },
                   .Sample = {.Key = "00000001"}});
const ScreenEntered
    DOTEntered({.Loader = TLoader::LoadDOTCodeForm,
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

TEmpCodeListForm::TEmpCodeListForm(const TCodeList &list)
    : TEmpScreen(list.ScreenID, list.Dossier), Rows(*this, *viewGridSQL, list.Rows), FList(list)
{
    resize(Scaled(900, this), Scaled(520, this));
}

void TEmpCodeListForm::Design()
{
    Page page(Content());
    AddEmployee(page);
    page.Add(viewGridSQL);
    SetActiveControl(viewGridSQL);
    for (TMenuItem *options : {MenuRegular->OptionsMenu(), MenuDirectedAdd->Insert(3, "Options")})
        Rows.AddCommands(*options, [this] { bDeleteClick(); });
}

// ---- Loading

void TEmpCodeListForm::Open(const QString &employeeId)
{
    SetEmployeeID(employeeId);
    FFormKey = employeeId;
    SetIDVariablesAndLockRow(employeeId, employeeId);
    Rows.Load(employeeId);
}

void TEmpCodeListForm::FormShow()
{
    TEmpScreen::FormShow();
    SetButtons(!WizardMode());
    Rows.Show();
}

void TEmpCodeListForm::bRefreshClick()
{
    if (!Rows.MayDiscard())
        return;
    Rows.Load(FEmployeeID);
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

// ---- Saving and deleting

void TEmpCodeListForm::bDeleteClick()
{
    if (Rows.IsEmpty() || !HereIAm1->MayDelete() || !Locked() || !MessageDelete())
        return;
    const WaitCursor wait;
    db1->ExecuteDeleteCommand(Sql("DELETE FROM ? WHERE EMPLOYEE_ID = ?", SqlName(FList.Table), FEmployeeID));
    Rows.Load(FEmployeeID);
}

void TEmpCodeListForm::bSaveClick()
{
    const WaitCursor wait;
    if (!InitializeSaveVariables())
        return;
    Transaction transaction(*db1);
    FList.Save(FEmployeeID, *viewGridSQL);
    transaction.Commit();
    Rows.Saved();
    FSavingSuccess = true;
    if (!WizardMode())
        TEmpScreen::bSaveClick();
}

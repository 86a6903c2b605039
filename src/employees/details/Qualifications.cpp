#include "screens/shared/Qualifications.h"
#include "employees/details/SkillRows.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"

// Occupations by the codes of the Dictionary of Occupational Titles.
static void SaveDOTRows(const QString &employeeId, const TJexGridSQL &grid)
{
    db1->ExecuteCommand(Sql("DELETE FROM EmployeeDOT WHERE EMPLOYEE_ID = ?", employeeId));
    for (int row = 1; row <= grid.GetRowCount(); ++row) {
        const auto cell = [&](const char *column) { return grid.CellText(column, row).trimmed(); };
        if (!cell("DOT Code").isEmpty())
            db1->ExecuteCommand(Sql("INSERT INTO EmployeeDOT (EMPLOYEEDOT_ID, EMPLOYEE_ID, DOT_Code, Industry_Code, "
                                    "Years_Experience, Confidence, Comment) VALUES (?, ?, ?, ?, ?, ?, ?)",
                                    cell("Employee DOT ID"), employeeId, cell("DOT Code"),
                                    OrNull(cell("Industry Code")), OrNull(cell("Years")),
                                    OrNull(GetFirstToken(cell("Confidence"), " ")), OrNull(cell("Comment"))));
    }
}

static const TQualificationKind Kinds[] = {
    {TLoader::LoadSkillForm, "EM05", "frmEmpSkills", "frmEmployeeSkillCode", "Employee_ID", "EmployeeSkill",
     "GRID_vwEmployeeSkill", "Skill", "skill", ltSkillCode, SaveSkillRows},
    {TLoader::LoadDOTCodeForm, "EM15", "frmEmpDOTcode", "frmEmployeeDotCode", "Employee_ID", "EmployeeDOT",
     "GRID_vwEmployeeDOT", "DOT", "DOT code", ltDOTCode, SaveDOTRows}};
static const bool Entered = EnterQualifications(Kinds);

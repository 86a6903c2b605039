#include "screens/shared/Qualifications.h"
#include "employees/details/SkillRows.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"

// Occupations by the codes of the Dictionary of Occupational Titles.
static void SaveDOTRows(const QString &employeeId, const TJexGridSQL &grid, const QStringList &before)
{
    for (const QString &code : before)
        db1->ExecuteCommand(Sql("DELETE FROM EmployeeDOT WHERE EMPLOYEE_ID = ? AND DOT_Code = ?", employeeId, code));
    for (int row = 1; row <= grid.GetRowCount(); ++row) {
        const auto cell = [&](const char *column) { return grid.CellText(column, row); };
        if (!cell("DOT Code").isEmpty())
            db1->ExecuteCommand(
                SqlInsert("EmployeeDOT", {{"EMPLOYEEDOT_ID", cell("Employee DOT ID")},
                                          {"EMPLOYEE_ID", employeeId},
                                          {"DOT_Code", cell("DOT Code")},
                                          {"Industry_Code", OrNull(cell("Industry Code"))},
                                          {"Years_Experience", OrNull(cell("Years"))},
                                          {"Confidence", OrNull(GetFirstToken(cell("Confidence"), " "))},
                                          {"Comment", OrNull(cell("Comment"))}}));
    }
}

static const TQualificationKind Kinds[] = {
    {TLoader::LoadSkillForm, "EM05", "frmEmpSkills", "frmEmployeeSkillCode", "Employee_ID", "EmployeeSkill",
     "GRID_vwEmployeeSkill", "Skill", "skill", ltSkillCode, SaveSkillRows},
    {TLoader::LoadDOTCodeForm, "EM15", "frmEmpDOTcode", "frmEmployeeDotCode", "Employee_ID", "EmployeeDOT",
     "GRID_vwEmployeeDOT", "DOT", "DOT code", ltDOTCode, SaveDOTRows}};
static const bool Entered = EnterQualifications(Kinds);

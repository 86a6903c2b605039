#include "employees/details/SkillRows.h"

#include "controls/grids/JexGridSQL.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

#include <optional>

void SaveSkillRows(const QString &employeeId, const TJexGridSQL &skills,
                   const std::function<void(const QString &skill)> &onRefused)
{
    db1->ExecuteCommand(Sql("DELETE FROM EmployeeSkill WHERE EMPLOYEE_ID = ?", employeeId));
    const QString status =
        db1->ExecuteCommand(Sql("SELECT Status FROM EmployeeMaster WHERE EMPLOYEE_ID = ?", employeeId)).trimmed();
    for (int row = 1; row <= skills.GetRowCount(); ++row) {
        const auto cell = [&](const char *column) { return skills.CellText(column, row).trimmed(); };
        const QString skill = cell("Skill ID");
        if (skill.isEmpty())
            continue;
        std::optional<QuietErrors> quiet;
        if (onRefused)
            quiet.emplace(*db1);
        try {
            db1->ExecuteCommand(Sql("INSERT INTO EmployeeSkill (Skill_ID, Status, EMPLOYEE_ID, Years_Experience, "
                                    "Actual_Job_Experience, Confidence, Comment) VALUES (?, ?, ?, ?, ?, ?, ?)",
                                    skill, OrNull(status), employeeId, OrNull(cell("Years")),
                                    cell("AJE").compare("Yes", Qt::CaseInsensitive) == 0,
                                    OrNull(cell("Confidence").section(u' ', 0, 0)), OrNull(cell("Comment"))));
        } catch (const ESQLError &) {
            if (!onRefused)
                throw;
            quiet.reset();
            onRefused(skill);
        }
    }
}

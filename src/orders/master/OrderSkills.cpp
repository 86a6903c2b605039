#include "foundation/database/Database.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "screens/shared/Qualifications.h"

// The skills that an order asks for.
static void SaveSkills(const QString &orderId, const TJexGridSQL &skills, const QStringList &before)
{
    for (const QString &skill : before)
        db1->ExecuteCommand(Sql("DELETE FROM OrderSkill WHERE ORDER_ID = ? AND Skill_ID = ?", orderId, skill));
    for (int row = 1; row <= skills.GetRowCount(); ++row) {
        const auto cell = [&](const char *column) { return skills.CellText(column, row); };
        if (!cell("Skill ID").isEmpty())
            db1->ExecuteCommand(SqlInsert(
                "OrderSkill", {{"Skill_ID", cell("Skill ID")},
                               {"ORDER_ID", orderId},
                               {"Years_Experience", OrNull(cell("Years"))},
                               {"Actual_Job_Experience", cell("AJE").compare("Yes", Qt::CaseInsensitive) == 0},
                               {"Confidence", OrNull(cell("Confidence").section(' ', 0, 0))},
                               {"Comment", OrNull(cell("Comment"))}}));
    }
}

static const TQualificationKind Kinds[] = {{TLoader::LoadOrderSkillForm, "OM03", "frmOrderSkillCode", "frmOrderSkill",
                                            "Order_ID", "OrderSkill", "GRID_vwOrderSkill", "Skill", "skill",
                                            ltSkillCode, SaveSkills}};
static const bool Entered = EnterQualifications(Kinds);

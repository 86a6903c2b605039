#include "ledger/ledger.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"

// Why a department cannot be folded into another one, or go; empty when it can.
static QString WhyDepartmentStays(TJexDatabase &database, int department, std::optional<int> newDepartment)
{
    const auto count = [&](const char *table, int number) {
        return JexStrToInt(database.ExecuteCommand(
            Sql("SELECT COUNT(*) FROM ? WHERE DEPARTMENT = ?", SqlName(QLatin1String(table)), number)));
    };
    if (count("GL_TRANSACTION", department) > 0)
        return QString("Department code %1 has been posted to the General Ledger\n"
                       "so this department cannot be deleted.\n")
            .arg(department);
    if (const int pending = count("GL_PENDING_TRANSACTION", department))
        return QString("There %1 %2 %3 using department code %4 in pending (in-process)\n"
                       "GL batches, so this department cannot be deleted.\n\n"
                       "Please delete the pending GL batches that are using this department.")
            .arg(Pluralize("is", "are", false, pending), FormatNumber("0,", pending),
                 Pluralize("transaction", "s", true, pending))
            .arg(department);
    if (count("GL_DEPARTMENT", department) == 0)
        return QString("Department code %1 does not exist\nso this department cannot be deleted.\n").arg(department);
    if (newDepartment && count("GL_DEPARTMENT", *newDepartment) == 0)
        return QString("Department code %1 has not been defined").arg(*newDepartment);
    return {};
}

std::optional<int> RemapDepartment(TJexDatabase &database, int oldDepartment, std::optional<int> newDepartment)
{
    if (const QString why = WhyDepartmentStays(database, oldDepartment, newDepartment); !why.isEmpty()) {
        ShowText(why, mtError);
        return {};
    }
    try {
        const QuietErrors quiet(database);
        Transaction transaction(database);
        const QString uses = database.ExecuteCommand(Sql("EXECUTE GL_DEPARTMENT_MERGE ?, ?, ?", oldDepartment,
                                                         newDepartment.value_or(-1), newDepartment.has_value()));
        transaction.Commit();
        return JexStrToInt(uses);
    } catch (const ESQLError &error) {
        ShowText(error.Message(), mtError);
        return {};
    }
}

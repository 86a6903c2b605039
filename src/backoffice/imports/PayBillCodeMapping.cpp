#include "backoffice/imports/PayBillCodeMapping.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

void TPayBillCodeMapping::Initialize(TJexDatabase &database)
{
    const struct {
        const char *Key;
        QString &Code;
    } codes[] = {
        {"RegularCode", FHourCode},      {"OvertimeCode", FOverCode},     {"DoubletimeCode", FDoubleCode},
        {"Expense", FExpenseCode},       {"HolidayCode", FHolidayCode},   {"SickCode", FSickCode},
        {"VacationCode", FVacationCode}, {"TrainingCode", FTrainingCode}, {"UnitHOUR", FHourCopyCode},
        {"UnitOVER", FOverCopyCode},     {"UnitDOUBLE", FDoubleCopyCode},
    };
    for (const auto &[key, code] : codes)
        code = database.ConfigSysReadString(QString("TimeCardManager\\PayCode\\") + key).trimmed().toUpper();
    const auto feeOf = [&](const QString &code) {
        return database
            .ExecuteCommand(Sql(
                "SELECT MAX(Code) FROM CodePayBill WHERE is_aca_fee_related = 1 AND aca_fee_copy_billunits_code = ?",
                code))
            .trimmed();
    };
    FACAFeeHourCode = feeOf(FHourCode);
    FACAFeeOverCode = feeOf(FOverCode);
    FACAFeeDoubleCode = feeOf(FDoubleCode);
}

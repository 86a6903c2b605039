#include "backoffice/imports/PayBillCodeMapping.h"

#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"

void TPayBillCodeMapping::Initialize(TJexDatabase &database)
{
    const struct {
        TSetting Setting;
        QString &Code;
    } codes[] = {
        {Setting::PayCodeRegular, FHourCode},          {Setting::PayCodeOvertime, FOverCode},
        {Setting::PayCodeDoubletime, FDoubleCode},     {Setting::PayCodeExpense, FExpenseCode},
        {Setting::PayCodeHoliday, FHolidayCode},       {Setting::PayCodeSick, FSickCode},
        {Setting::PayCodeVacation, FVacationCode},     {Setting::PayCodeTraining, FTrainingCode},
        {Setting::PayCodeUnitHOUR, FHourCopyCode},     {Setting::PayCodeUnitOVER, FOverCopyCode},
        {Setting::PayCodeUnitDOUBLE, FDoubleCopyCode},
    };
    for (const auto &[setting, code] : codes)
        code = database.ConfigSysReadString(setting).toUpper();
    const auto feeOf = [&](const QString &code) {
        return database.ExecuteCommand(
            Sql("SELECT MAX(Code) FROM CodePayBill WHERE is_aca_fee_related = 1 AND aca_fee_copy_billunits_code = ?",
                code));
    };
    FACAFeeHourCode = feeOf(FHourCode);
    FACAFeeOverCode = feeOf(FOverCode);
    FACAFeeDoubleCode = feeOf(FDoubleCode);
}

#pragma once

#include <QString>

class TJexDatabase;

// The agency's own pay codes for what timecards of all kinds speak of. A code that isn't set up is empty.
class TPayBillCodeMapping
{
public:
    void Initialize(TJexDatabase &database);

    QString FHourCode, FOverCode, FDoubleCode, FExpenseCode, FHolidayCode, FSickCode, FVacationCode, FTrainingCode;
    QString FHourCopyCode, FOverCopyCode, FDoubleCopyCode;       // take over the units of the first three
    QString FACAFeeHourCode, FACAFeeOverCode, FACAFeeDoubleCode; // fees for health coverage that go with them
};

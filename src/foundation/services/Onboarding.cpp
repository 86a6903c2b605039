#include "foundation/services/Onboarding.h"

#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SettingsAtOnce.h"
#include "foundation/database/SqlText.h"

#include <algorithm>

QString g_sZozuDudidAPIUserName, g_sZozuDudidAPIPassword, g_sZozuDudideeWebURL, g_sZozuDudidAPIKey;
QString g_sZozuDudidHalvernURL, g_sZozuDudidHalvernUsername, g_sZozuDudidHalvernPassword, g_sZozuDudidURL;

namespace
{
struct Value {
    QString &Text;
    TSetting Key;
};

const Value Values[] = {
    {g_sZozuDudidAPIUserName, Setting::TimesheetUsername},
    {g_sZozuDudidAPIPassword, Setting::TimesheetPassword},
    {g_sZozuDudidHalvernURL, Setting::HalvernURL},
    {g_sZozuDudidHalvernPassword, Setting::HalvernPassword},
    {g_sZozuDudidHalvernUsername, Setting::HalvernUsername},
    {g_sZozuDudideeWebURL, Setting::TimesheetURL},
    {g_sZozuDudidAPIKey, Setting::HalvernAPIKey},
    {g_sZozuDudidURL, Setting::TimesheetPagesURL},
};

} // namespace

void GetZozuDudidSystemInfo()
{
    const SettingsAtOnce settings(*db1, "Korvel\\System\\Halvern\\");
    for (const Value &value : Values)
        value.Text = db1->ConfigSysReadString(value.Key);
}

bool EnableZozuDudidMenu()
{
    return std::ranges::none_of(Values, [](const Value &value) { return value.Text.isEmpty(); });
}

void CreateWrenlowRegistrationCode(bool employee, const QString &id)
{
    const SqlName table(employee ? QStringLiteral("EmployeeMaster") : QStringLiteral("ContactMaster"));
    const SqlName key(employee ? QStringLiteral("EMPLOYEE_ID") : QStringLiteral("CONTACT_ID"));
    db1->ExecuteCommand(
        Sql("UPDATE ? "
            "SET WebRegistrationCode = ? + RIGHT(RTRIM(?), 4) + LEFT(CONVERT(VARCHAR(10), CreateDatetime, 101), "
            "2) + '-' + LEFT(?, 4) + LEFT(CONVERT(VARCHAR(10), CreateDatetime, 103), "
            "2) + '-' + RIGHT(CONVERT(VARCHAR(10), CreateDatetime, 110), 4) WHERE ? = ?",
            table, employee ? "E" : "C", key, key, key, id));
}

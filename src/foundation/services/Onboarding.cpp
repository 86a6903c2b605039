#include "foundation/services/Onboarding.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"

#include <algorithm>

QString g_sZozuDudidAPIUserName, g_sZozuDudidAPIPassword, g_sZozuDudideeWebURL, g_sZozuDudidAPIKey;
QString g_sZozuDudidHalvernURL, g_sZozuDudidHalvernUsername, g_sZozuDudidHalvernPassword, g_sZozuDudidURL;

namespace
{

struct Setting {
    QString &value;
    const char *key; // below Korvel\System\Halvern
};

const Setting Settings[] = {
    {g_sZozuDudidAPIUserName, "APIUsername"},
    {g_sZozuDudidAPIPassword, "APIPassword"},
    {g_sZozuDudidHalvernURL, "HalvernURL"},
    {g_sZozuDudidHalvernPassword, "HalvernPassword"},
    {g_sZozuDudidHalvernUsername, "HalvernUsername"},
    {g_sZozuDudideeWebURL, "APIURL"},
    {g_sZozuDudidAPIKey, "HalvernAPIKey"},
    {g_sZozuDudidURL, "ZozuDudid\\ZozuDudidURL"},
};

} // namespace

void GetZozuDudidSystemInfo()
{
    for (const Setting &setting : Settings)
        setting.value =
            db1->ConfigSysReadString(QStringLiteral("Korvel\\System\\Halvern\\") + QLatin1String(setting.key));
}

bool EnableZozuDudidMenu()
{
    return std::none_of(std::begin(Settings), std::end(Settings),
                        [](const Setting &setting) { return setting.value.isEmpty(); });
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

#include "foundation/user/User.h"

#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/UserSecret.h"
#include "foundation/values/TextLib.h"

#include <algorithm>

TUser User;
bool TwitterConfigurationEnabled = false;

namespace
{
constexpr TPermissionColumn Columns[] = {
    {"IsPayrollEdit", &TUser::IsPayrollEdit, "Edit Employee Payroll Settings",
     "to change employees' payroll information"},
    {"IsPayrollView", &TUser::IsPayrollView, "View Employee Pay History", "to view employees' pay history"},
    {"IsBillingEdit", &TUser::IsBillingEdit, "Edit Customer Billing and Credit", "to change billing"},
    {"IsBillingView", &TUser::IsBillingView, "View Customer Sales History", "to view customers' sales"},
    {"Viewable", &TUser::Viewable},
    {"IsWebPublisher", &TUser::IsWebPublisher, "Approve Orders for Web Publishing", "to publish orders"},
    {"IsPennonEdit", &TUser::IsPennonEdit, "Enter and Edit Timecards", "to change timecards"},
    {"IsPennonStatus", &TUser::IsPennonStatus, "Approve Timecard Batches", "to approve timecards"},
    {"IsDynamicsControl", &TUser::IsDynamicsControl},
    {"IsCommission", &TUser::IsCommission},
    {"IsCommAllowed", &TUser::IsCommAllowed},
    {"IsUtilityAllowed", &TUser::IsUtilityAllowed},
    {"IsEnhancedInvoicing", &TUser::IsEnhancedInvoicing},
    {"IsHistoryEdit", &TUser::IsHistoryDelete, "Edit and Delete History"},
    {"IsInternetPasswordEdit", &TUser::IsInternetPasswordEdit, "Edit Internet Passwords"},
    {"IsAdministrator", &TUser::IsAdministrator, "Perform Administrative Operations"},
    {"IsLogViewable", &TUser::IsLogViewable, "Manage System Message Log"},
    {"IsPrintDossier", &TUser::IsPrintDossier, "Print Dossiers", "to print records"},
    {"IsPrintReporter", &TUser::IsPrintReporter, "Print Reports", "to view reports"},
    {"IsFullSSNVisible", &TUser::IsSSNEdit, "Edit/View SSNs"},
    {"IsBackgroundCheckRequestAllowed", &TUser::IsBackgroundCheckRequestAllowed, "Send Background Check Requests"},
    {"IsBackgroundCheckResultsAllowed", &TUser::IsBackgroundCheckResultsAllowed, "View Background Check Results"},
    {"IsChangeRoles", &TUser::IsChangeRoles, "Change Roles"},
    {"IsPersonalRoles", &TUser::IsPersonalRole, "Have a Personal Role"},
    {"IsTwitterUser", &TUser::IsTwitterUser, "Can Use Twitter"},
    {"PrePayrollOnly", &TUser::PrePayrollOnly, "Payroll and Accounting is Pre-Payroll only"},
    {"IsACAFeeEdit", &TUser::IsACAFeeEdit, "Edit ACA Fees"},
    {"IsAutoUpdate", nullptr, "Perform Automatic Update Checks"},
};

struct TextColumn {
    const char *Column;
    QString TUser::*Field;
};
constexpr TextColumn Texts[] = {
    {"RTRIM(First_Name) + ' ' + RTRIM(Last_Name)", &TUser::Name},
    {"branch_id", &TUser::branch_id},
    {"InternetSMTPEmail", &TUser::InternetSMTPEmail},
    {"InternetHTTPWeb", &TUser::InternetHTTPWeb},
    {"LabelGroup", &TUser::LabelGroup},
    {"DataFrenzy_Password", &TUser::DataFrenzyPassword},
    {"twitter_access_token", &TUser::TwitterAccessToken},
    {"twitter_access_secret", &TUser::TwitterAccessSecret},
    {"twitter_auth_pin", &TUser::TwitterAuthorizationPin},
    {"DefaultRoleTab", &TUser::DefaultRoleTab},
};

struct SharedKey {
    TSetting Key;
    QString TUser::*Field;
};
constexpr SharedKey SharedKeys[] = {
    {Setting::TwitterAccessToken, &TUser::TwitterAccessToken},
    {Setting::TwitterAccessSecret, &TUser::TwitterAccessSecret},
    {Setting::TwitterAuthPin, &TUser::TwitterAuthorizationPin},
};
} // namespace

std::span<const TPermissionColumn> Permissions()
{
    return Columns;
}

QString NoPermission(TUser::TPermission permission)
{
    const TPermissionColumn &column = *std::ranges::find(Columns, permission, &TPermissionColumn::Field);
    return QStringLiteral("Your user ID does not currently have the \"%1\"\npermission which is required %2.")
        .arg(QLatin1String(column.Caption), QLatin1String(column.Purpose));
}

bool HasPermission(TUser::TPermission permission)
{
    if (!(User.*permission))
        ShowText(NoPermission(permission), mtError);
    return User.*permission;
}

void TUser::ReadSettings(TJexDatabase &database)
{
    QStringList columns;
    for (const TextColumn &text : Texts)
        columns << QString::fromLatin1(text.Column);
    for (const TPermissionColumn &permission : Columns)
        columns << QString::fromLatin1(permission.Column);
    const QStringList values = database.GetArrayString(QStringLiteral(" SELECT ") + columns.join(QStringLiteral(", ")) +
                                                       Sql(" FROM CFG_UserProfile WHERE USER_ID = ?", ID));
    auto value = values.begin();
    for (const TextColumn &text : Texts) {
        const QString stored = (value++)->trimmed();
        this->*text.Field = stored == u"(set)" ? ReadUserSecret(ID, text.Column, database) : stored;
    }
    for (const TPermissionColumn &permission : Columns)
        if (const QString stored = (value++)->trimmed(); permission.Field)
            this->*permission.Field = stored == u"1";

    TwitterConfigurationEnabled = true;
    if (!database.ConfigSysReadString(SharedKeys[0].Key).isEmpty()) {
        TwitterConfigurationEnabled = IsAdministrator;
        for (const SharedKey &shared : SharedKeys)
            this->*shared.Field = database.ConfigSysReadString(shared.Key);
    }
    CanAddToOtherAgendas = true;
}

QString TUser::VisibleSSN(const QString &number) const
{
    return number.isEmpty() || IsSSNEdit ? number : QStringLiteral("***-**-") + number.right(4);
}

QString TUser::Readable(const QString &table, const QString &column) const
{
    const auto is = [&](const char *otherTable, const char *otherColumn) {
        return table.compare(QLatin1String(otherTable), Qt::CaseInsensitive) == 0 &&
               column.compare(QLatin1String(otherColumn), Qt::CaseInsensitive) == 0;
    };
    if (!IsInternetPasswordEdit && is("EmployeeMaster", "InternetPassword"))
        return QStringLiteral("dbo.ShownPIN('EmployeeMaster', Employee_ID) AS InternetPassword");
    if (!IsInternetPasswordEdit && is("ContactMaster", "InternetPassword"))
        return QStringLiteral("dbo.ShownPIN('ContactMaster', Contact_ID) AS InternetPassword");
    if (!IsSSNEdit && is("EmployeePRMaster", "SocialSecurityNumber"))
        return QStringLiteral("(SELECT F.SSN FROM EmployeePayrollFacts F WHERE F.Employee_ID = "
                              "EmployeePRMaster.Employee_ID) AS SocialSecurityNumber");
    return column;
}

bool TUser::GetTwitterAuthorized() const
{
    return !TwitterAccessToken.isEmpty() && !TwitterAccessSecret.isEmpty() && !TwitterAuthorizationPin.isEmpty();
}

void TUser::SaveTwitterConfigKeys(bool clear)
{
    if (clear)
        for (const SharedKey &shared : SharedKeys)
            (this->*shared.Field).clear();
    else if (!GetTwitterAuthorized()) {
        ShowText(QStringLiteral("This user is not authorized for Twitter access"), mtError);
        return;
    }
    for (const SharedKey &shared : SharedKeys) {
        db1->ExecuteCommand(
            Sql("EXECUTE JexConfigWriteString ?, ?", shared.Key, OrNull((this->*shared.Field).trimmed())));
    }
    if (!clear)
        ShowText(QStringLiteral("The Twitter config keys have been updated"), mtInformation);
}

bool TUser::CheckEmployeeClassification(const QString &classification, bool isActive, TJexDatabase &database) const
{
    QString code = CodeOfText(classification);
    if (code.isEmpty())
        code = GetFirstToken(classification.trimmed(), QStringLiteral(" "));
    const QStringList inactive = database.ConfigSysValueList(Setting::InactiveClassifications);
    if (!inactive.isEmpty() && inactive.contains(code, Qt::CaseInsensitive) == isActive) {
        const TSetting message = isActive ? Setting::ClassificationVsInactiveMsg : Setting::ClassificationVsActiveMsg;
        QString text = database.ConfigSysReadString(message);
        if (text.isEmpty())
            text = isActive ? QStringLiteral("The classification %s is for inactive employees only.")
                            : QStringLiteral("Inactive employees can't have the classification %s.");
        ShowText(text.replace(QStringLiteral("%s"), classification), mtError);
        return true;
    }
    if (database.ConfigSysValueList(Setting::RestrictiveClassifications).contains(code, Qt::CaseInsensitive) &&
        !database.ConfigSysValueList(Setting::RestrictiveClassificationUsers)
             .contains(ID.trimmed(), Qt::CaseInsensitive)) {
        ShowText(QStringLiteral("Your user ID does not have access to change this classification to %1.")
                     .arg(classification),
                 mtError);
        return true;
    }
    return false;
}

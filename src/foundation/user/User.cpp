#include "foundation/user/User.h"

#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/UserSecret.h"
#include "foundation/values/TextLib.h"

TUser User;
bool TwitterConfigurationEnabled = false;

namespace
{
struct RightColumn {
    const char *Column;
    bool TUser::*Field;
};
constexpr RightColumn Rights[] = {
    {"IsPayrollEdit", &TUser::IsPayrollEdit},
    {"IsPayrollView", &TUser::IsPayrollView},
    {"IsBillingEdit", &TUser::IsBillingEdit},
    {"IsBillingView", &TUser::IsBillingView},
    {"Viewable", &TUser::Viewable},
    {"IsWebPublisher", &TUser::IsWebPublisher},
    {"IsPennonEdit", &TUser::IsPennonEdit},
    {"IsPennonStatus", &TUser::IsPennonStatus},
    {"IsDynamicsControl", &TUser::IsDynamicsControl},
    {"IsCommission", &TUser::IsCommission},
    {"IsCommAllowed", &TUser::IsCommAllowed},
    {"IsUtilityAllowed", &TUser::IsUtilityAllowed},
    {"IsEnhancedInvoicing", &TUser::IsEnhancedInvoicing},
    {"IsHistoryEdit", &TUser::IsHistoryDelete},
    {"IsInternetPasswordEdit", &TUser::IsInternetPasswordEdit},
    {"IsAdministrator", &TUser::IsAdministrator},
    {"IsLogViewable", &TUser::IsLogViewable},
    {"IsPrintDossier", &TUser::IsPrintDossier},
    {"IsPrintReporter", &TUser::IsPrintReporter},
    {"IsFullSSNVisible", &TUser::IsSSNEdit},
    {"IsBackgroundCheckRequestAllowed", &TUser::IsBackgroundCheckRequestAllowed},
    {"IsBackgroundCheckResultsAllowed", &TUser::IsBackgroundCheckResultsAllowed},
    {"IsChangeRoles", &TUser::IsChangeRoles},
    {"IsPersonalRoles", &TUser::IsPersonalRole},
    {"IsTwitterUser", &TUser::IsTwitterUser},
    {"PrePayrollOnly", &TUser::PrePayrollOnly},
    {"IsACAFeeEdit", &TUser::IsACAFeeEdit},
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
    {"Social_Security_Number", &TUser::Social_Security_Number},
    {"LabelGroup", &TUser::LabelGroup},
    {"DataFrenzy_Password", &TUser::DataFrenzyPassword},
    {"twitter_access_token", &TUser::TwitterAccessToken},
    {"twitter_access_secret", &TUser::TwitterAccessSecret},
    {"twitter_auth_pin", &TUser::TwitterAuthorizationPin},
    {"DefaultRoleTab", &TUser::DefaultRoleTab},
};

struct SharedKey {
    const char *Key;
    QString TUser::*Field;
};
constexpr SharedKey SharedKeys[] = {
    {"Korvel\\Twitter\\AccessToken", &TUser::TwitterAccessToken},
    {"Korvel\\Twitter\\AccessSecret", &TUser::TwitterAccessSecret},
    {"Korvel\\Twitter\\AuthPIN", &TUser::TwitterAuthorizationPin},
};
} // namespace

void TUser::ReadSettings(TJexDatabase &database)
{
    QStringList columns;
    for (const TextColumn &text : Texts)
        columns << QString::fromLatin1(text.Column);
    for (const RightColumn &right : Rights)
        columns << QString::fromLatin1(right.Column);
    const QStringList values = database.GetArrayString(QStringLiteral(" SELECT ") + columns.join(QStringLiteral(", ")) +
                                                       Sql(" FROM CFG_UserProfile WHERE USER_ID = ?", ID));
    auto value = values.begin();
    for (const TextColumn &text : Texts) {
        const QString stored = (value++)->trimmed();
        this->*text.Field = stored == u"(set)" ? ReadUserSecret(ID, text.Column, database) : stored;
    }
    for (const RightColumn &right : Rights)
        this->*right.Field = (value++)->trimmed() == u"1";

    TwitterConfigurationEnabled = true;
    if (!database.ConfigSysReadString(QString::fromLatin1(SharedKeys[0].Key)).isEmpty()) {
        TwitterConfigurationEnabled = IsAdministrator;
        for (const SharedKey &shared : SharedKeys)
            this->*shared.Field = database.ConfigSysReadString(QString::fromLatin1(shared.Key));
    }
    CanAddToOtherAgendas = true;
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
    const QStringList inactive = database.ConfigSysValueList(QStringLiteral("Employee\\InactiveClassifications"));
    if (!inactive.isEmpty() && inactive.contains(code, Qt::CaseInsensitive) == isActive) {
        const char *key = isActive ? "Employee\\ClassificationVsInactiveMsg" : "Employee\\ClassificationVsActiveMsg";
        ShowText(database.ConfigSysReadString(QString::fromLatin1(key)).replace(QStringLiteral("%s"), classification),
                 mtError);
        return true;
    }
    if (database.ConfigSysValueList(QStringLiteral("Employee\\RestrictiveClassifications"))
            .contains(code, Qt::CaseInsensitive) &&
        !database.ConfigSysValueList(QStringLiteral("Employee\\RestrictiveClassificationUsers"))
             .contains(ID.trimmed(), Qt::CaseInsensitive)) {
        ShowText(QStringLiteral("Your user ID does not have access to change this classification to %1.")
                     .arg(classification),
                 mtError);
        return true;
    }
    return false;
}

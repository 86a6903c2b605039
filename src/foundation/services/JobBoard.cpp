#include "foundation/services/JobBoard.h"

#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/user/UserSecret.h"
#include "foundation/values/TextLib.h"
#include "platform/net/BrowserForm.h"
#include "platform/system/OpenUrl.h"

namespace
{
QString RequiredSetting(TSetting setting)
{
    const QString value = db1->ConfigSysReadString(setting);
    if (value.isEmpty())
        throw Exception(QStringLiteral("Please enter a value into config key %1.").arg(setting));
    return value;
}

// True when the board took the request; else its reason is shown.
bool Accepted(const AdminSoap::Response &response)
{
    if (!response.ErrorMessage.isEmpty())
        ShowText(QStringLiteral("Data Frenzy Error: ") + response.ErrorMessage, mtError);
    return response.ErrorMessage.isEmpty();
}

// The operations of the board's service with their fields, in the order in which it wants them; "#" marks numbers.
// Those below the gap take no account.
constexpr char
    Branch[] =
        "#CompanyID BranchCode BranchName BranchAddress1 BranchAddress2 BranchCity BranchState BranchCountry BranchZip",
    Access[] = "#CompanyID BranchCode ContactCode AccessBranchCode",
    Site[] = "#CompanyID BranchCode #SiteID SiteUsername SitePassword",
    Contact[] =
        "#CompanyID BranchCode ContactCode ContactName ContactTitle ContactPhone ContactPhoneExt ContactFax ContactEmail ContactType ContactUsername ContactPassword";
constexpr struct {
    const char *Name, *Fields;
} Operations[] = {{"Company_Add", "CompanyName #CompanyPackageType"},
                  {"Company_Update", "#CompanyID CompanyName"},
                  {"Company_Jobs", "#CompanyID StartDate EndDate"}, // "2026-12-31T00:00:00"
                  {"Branch_Add", Branch},
                  {"Branch_Update", Branch},
                  {"Branch_Set_Status", "#CompanyID BranchCode strStatus"}, // Active, Inactive
                  {"BranchCode_Get_By_ContactUsername", "#CompanyID ContactUsername"},
                  {"Branch_Access_Add", Access},
                  {"Branch_Access_Delete", Access},
                  {"PremierSite_Add", Site},
                  {"PremierSite_Update", Site},
                  {"PremierSite_Delete", "#CompanyID BranchCode #SiteID"},
                  {"Contact_Add", Contact},
                  {"Contact_Update", Contact},
                  {"Contact_Delete", "#CompanyID BranchCode ContactCode"},
                  {"Job_Inactivate", "#CompanyID BranchCode JobCode"},

                  {"Location_GetZipCode", "City State"},
                  {"Location_IsValidZipCode", "ZipCode"},
                  {"List_Countries", ""},
                  {"List_PostPackages", ""},
                  {"List_Travels", ""},
                  {"List_Statuses", ""},
                  {"List_CompensationTypes", ""},
                  {"List_EmploymentTypes", ""},
                  {"List_YearsofExperiences", ""},
                  {"List_PremierSites", ""},
                  {"List_Categories", ""},
                  {"List_Educations", ""},
                  {"List_ContactTypes", ""}};

// All fields of an operation, also those that the caller has nothing for.
SoapService::Fields Complete(const QString &operation, const SoapService::Fields &given)
{
    const auto found =
        std::ranges::find_if(Operations, [&](const auto &known) { return operation == QLatin1String(known.Name); });
    if (found == std::end(Operations))
        throw Exception("The job board has no operation " + operation);
    SoapService::Fields all;
    qsizetype used = 0;
    for (const QString &field : QString(QLatin1String(found->Fields)).split(u' ', Qt::SkipEmptyParts)) {
        const bool isNumber = field.startsWith(u'#');
        const QString name = field.mid(isNumber);
        const auto value = std::ranges::find_if(given, [&](const auto &each) { return each.first == name; });
        used += value != given.end();
        all.append({name, value != given.end() ? value->second : isNumber ? QStringLiteral("0") : QString()});
    }
    if (used != given.size())
        throw Exception("The job board's " + operation + " takes other fields");
    return all;
}

} // namespace

AdminSoap::Response AdminSoap::Call(const QString &operation, const SoapService::Fields &fields) const
{
    SoapService::Fields all = {{QStringLiteral("Username"), FAccount}, {QStringLiteral("Password"), FPassword}};
    const SoapService::Answer answer = FService.Call(operation, all + Complete(operation, fields));
    return {answer.value(operation + QStringLiteral("Result")), answer.value(QStringLiteral("ErrorMessage")).trimmed()};
}

QString AdminSoap::List(const QString &operation, const SoapService::Fields &fields) const
{
    return FService.Call(operation, Complete(operation, fields)).value(operation + QStringLiteral("Result"));
}

AdminSoap GetAdminSoap()
{
    return {SoapService(RequiredSetting(Setting::DataFrenzyServiceAddress),
                        RequiredSetting(Setting::DataFrenzyServiceNamespace)),
            RequiredSetting(Setting::DataFrenzyServiceUsername), RequiredSetting(Setting::DataFrenzyServicePassword)};
}

bool IsDataFrenzyActivated()
{
    return db1->ConfigSysYesNo(Setting::DataFrenzyActivate);
}

int DataFrenzyCompanyCode()
{
    const int code = JexStrToInt(db1->ConfigSysReadString(Setting::DataFrenzyCompanyCode));
    if (code == 0)
        ShowText(QStringLiteral(
                     "Please enter a valid company code into config key Korvel\\JobPosting\\DataFrenzy\\CompanyCode.\n"
                     "Please contact Data Frenzy if you don't have a valid company code."),
                 mtError);
    return code;
}

void AddCompanyToDataFrenzy(const AdminSoap &service)
{
    Accepted(service.Call(QStringLiteral("Company_Add"),
                          {{"CompanyName", RequiredSetting(Setting::DataFrenzyCompanyName)}}));
}

void SyncBranchToDataFrenzy(const QString &branchId, const AdminSoap &service, int companyCode)
{
    const TNamedRow branch = db1->Row(
        Sql("SELECT Branch_Name, Address1, Address2, City, StateCode, Country, PostalCode, IsBranchInDataFrenzy "
            "FROM CFG_BranchProfile WHERE BRANCH_ID = ?",
            branchId));
    if (companyCode == 0)
        return;
    const bool isNew = branch.Text("IsBranchInDataFrenzy") == u"0";
    if (Accepted(service.Call(isNew ? QStringLiteral("Branch_Add") : QStringLiteral("Branch_Update"),
                              {{"CompanyID", JexIntToStr(companyCode)},
                               {"BranchCode", branchId},
                               {"BranchName", branch.Text("Branch_Name")},
                               {"BranchAddress1", branch.Text("Address1")},
                               {"BranchAddress2", branch.Text("Address2")},
                               {"BranchCity", branch.Text("City")},
                               {"BranchState", branch.Text("StateCode")},
                               {"BranchCountry", branch.Text("Country")},
                               {"BranchZip", branch.Text("PostalCode")}})))
        db1->ExecuteCommand(Sql("EXECUTE BRANCH_AT_JOB_BOARD ?", branchId));
}

bool TellDataFrenzy(const BoardContact &contact, const AdminSoap &service, int companyCode)
{
    const TNamedRow branch = db1->Row(Sql(
        "SELECT Phone, Facsimile, IsBranchInDataFrenzy FROM CFG_BranchProfile WHERE Branch_ID = ?", contact.BranchID));
    if (branch.Text("IsBranchInDataFrenzy") != u"1")
        SyncBranchToDataFrenzy(contact.BranchID, service, companyCode);
    const auto send = [&](const char *operation) {
        return service.Call(operation, {{"CompanyID", JexIntToStr(companyCode)},
                                        {"BranchCode", contact.BranchID},
                                        {"ContactCode", contact.UserID},
                                        {"ContactName", contact.Name},
                                        {"ContactTitle", {}},
                                        {"ContactPhone", branch.Text("Phone")},
                                        {"ContactPhoneExt", {}},
                                        {"ContactFax", branch.Text("Facsimile")},
                                        {"ContactEmail", contact.Email},
                                        {"ContactType", "CPR"},
                                        {"ContactUsername", contact.UserID + u'_' + contact.BranchID},
                                        {"ContactPassword", contact.Password}});
    };
    AdminSoap::Response answer = send(contact.IsKnown ? "Contact_Update" : "Contact_Add");
    if (contact.IsKnown &&
        answer.ErrorMessage.compare(QLatin1String("Contact Code Does Not Exist."), Qt::CaseInsensitive) == 0)
        answer = send("Contact_Add");
    return Accepted(answer);
}

void SyncUserToDataFrenzy(const QString &userId, const AdminSoap &service, int companyCode)
{
    const TNamedRow user = db1->Row(
        Sql("SELECT First_name, Last_Name, Branch_ID, InternetSMTPEmail, DataFrenzy_Password, IsUserInDataFrenzy "
            "FROM CFG_UserProfile WHERE User_ID = ?",
            userId));
    if (companyCode == 0)
        return;
    const QString password = user.Text("DataFrenzy_Password").isEmpty()
                                 ? RequiredSetting(Setting::DataFrenzyDefaultContactPassword)
                                 : ReadUserSecret(userId, "DataFrenzy_Password", *db1);
    if (TellDataFrenzy({.UserID = userId,
                        .Name = user.Text("First_name") + u' ' + user.Text("Last_Name"),
                        .BranchID = user.Text("Branch_ID"),
                        .Email = user.Text("InternetSMTPEmail"),
                        .Password = password,
                        .IsKnown = user.Flag("IsUserInDataFrenzy")},
                       service, companyCode))
        db1->ExecuteCommand(Sql("EXECUTE USER_AT_JOB_BOARD ?, ?", userId, password));
}

void ShowDataFrenzyJob(const QList<std::pair<QString, QString>> &job, int companyCode)
{
    const QUrl page(RequiredSetting(Setting::DataFrenzyJobPageAddress));
    if (page.scheme() != u"https" && page.host() != u"127.0.0.1") // the agency's password goes with it
        throw Exception(
            "The address in config key Korvel\\JobPosting\\DataFrenzy\\JobPageAddress must begin with https://.");
    const QList<std::pair<QString, QString>> account = {
        {"txtPassword", RequiredSetting(Setting::DataFrenzyServicePassword)},
        {"txtCompanyID", JexIntToStr(companyCode)}};
    PostInBrowser(page, account + job);
}

void RefreshDataFrenzyProgress()
{
    if (!IsDataFrenzyActivated()) {
        ShowText(QStringLiteral("Data Frenzy is not activated in this database"), mtInformation);
        return;
    }
    if (!User.IsWebPublisher) {
        ShowText(QStringLiteral("User %1 is not configured for web publishing").arg(User.ID), mtInformation);
        return;
    }
    // The address carries the user's password: it must travel enciphered.
    const auto escaped = [](const QString &text) { return QString::fromLatin1(QUrl::toPercentEncoding(text)); };
    QString address = RequiredSetting(Setting::DataFrenzyAdminPageAddress);
    address.replace(QLatin1String("%UID%"), escaped(User.ID + u'_' + User.branch_id));
    address.replace(QLatin1String("%PWD%"), escaped(User.DataFrenzyPassword));
    if (!address.startsWith(QLatin1String("https://"), Qt::CaseInsensitive))
        throw Exception(QStringLiteral(
            "The address in config key Korvel\\JobPosting\\DataFrenzy\\AdminPageAddress must begin with https://."));
    ShowUrl(QUrl(address));
}

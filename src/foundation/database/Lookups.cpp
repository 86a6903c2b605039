#include "foundation/database/Lookups.h"

#include "foundation/Hooks.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/values/Dates.h"
#include "foundation/values/TextLib.h"

namespace
{
template <typename... Values> QString Ask(const char *question, const Values &...values)
{
    return db1->OKExecuteCommand(Sql(question, values...));
}

bool Is(const QString &text, const char *name)
{
    return text.compare(QLatin1StringView(name), Qt::CaseInsensitive) == 0;
}
} // namespace

QString GetCodeDescription(const QString &code, const QString &table)
{
    if (Is(table, "CFG_BRANCHPROFILE"))
        return Ask("SELECT Branch_Name FROM CFG_BranchProfile WHERE BRANCH_ID = ?", code);
    if (Is(table, "IO_DOTCode"))
        return Ask("SELECT DOT_Title FROM IO_DOTCode (NOLOCK) WHERE DOT_Code = ?", code);
    if (Is(table, "CFG_USERPROFILE"))
        return Ask("SELECT First_Name + ' ' + RTRIM(Last_Name) FROM CFG_UserProfile WHERE USER_ID = ?", code);
    if (Is(table, "CodeGeoState"))
        return Ask("SELECT Description FROM CodeGeoState (NOLOCK) WHERE StateCode = ?", code);
    if (Is(table, "PR_TAX_GROUP"))
        return Ask("SELECT CompanyName1 FROM PR_TAX_GROUP (NOLOCK) WHERE PRTaxGroupKey = ?", code);
    return Ask("SELECT Description FROM ? (NOLOCK) WHERE Code = ?", SqlName(table), code);
}

QString GetCodeInfo(const QString &code, const QString &searchType)
{
    // Some callers hand over the code as it stands in SQL text.
    const QString plain = Unquoted(code);
    if (Is(searchType, "Industry"))
        return Ask("SELECT Description FROM IO_IndustryCode (NOLOCK) WHERE Code = ?", plain);
    if (Is(searchType, "SOC"))
        return Ask("SELECT Description FROM IO_SOCCode (NOLOCK) WHERE Code = ?", plain);
    if (Is(searchType, "DOT"))
        return Ask("SELECT DOT_Title FROM IO_DOTCode (NOLOCK) WHERE DOT_Code = ?", plain);
    if (Is(searchType, "Skill"))
        return Ask("SELECT Description FROM IO_Skill (NOLOCK) WHERE Code = ?", plain);
    if (Is(searchType, "WCCode"))
        return Ask("SELECT Description50 FROM WCCode (NOLOCK) WHERE WCCode = ?", plain);
    if (Is(searchType, "Supplement"))
        return Ask("SELECT Description FROM WorksiteSupplement (NOLOCK) WHERE Supplement_ID = ?", plain);
    return {};
}

QString DescriptionToCode(const QString &description, const QString &table)
{
    const SqlName codeColumn(Is(table, "CODEGEOSTATE") ? QStringLiteral("Statecode") : QStringLiteral("code"));
    return Ask("select ? from ? where description = ?", codeColumn, SqlName(table), description.trimmed());
}

QString CodeOfText(const QString &codeAndDescription)
{
    const qsizetype dash = codeAndDescription.indexOf(u" -");
    return dash < 0 ? QString() : codeAndDescription.left(dash).trimmed();
}

QString GetDefaultOrMin(const QString &table, const QString &whereClause)
{
    const QStringList loaded = Hooks::CodeList ? Hooks::CodeList(table) : QStringList();
    if (!loaded.isEmpty() && loaded.first() != u"NO_DEFAULT")
        if (const QString code = CodeOfText(loaded.first().section(u'=', 1).trimmed()); !code.isEmpty())
            return code;
    const QString where = whereClause.isEmpty() ? QString() : QStringLiteral(" where ") + whereClause;
    return db1->OKExecuteCommand(Sql("select min(code) from ?", SqlName(table)) + where);
}

QString VendorIDToVendorName(const QString &vendorId)
{
    return Ask("SELECT Vendor_Name FROM VendorAffiliated WHERE Vendor_ID = ?", OrNull(vendorId));
}

QString BranchIDToTaxGroup(const QString &branchId)
{
    const QString key = PRTaxGroupKeyFromBranchID(branchId);
    return key.isEmpty() ? key : key + QStringLiteral(" - ") + GetCodeDescription(key, QStringLiteral("PR_TAX_GROUP"));
}

QString TransactionCategoryDescription(int code)
{
    return Ask("SELECT Description FROM GL_CHECKBOOK_CATEGORY WHERE Code = ?", code);
}

int TransactionCategoryCode(const QString &description)
{
    return JexStrToInt(Ask("SELECT Code FROM GL_CHECKBOOK_CATEGORY WHERE Description = ?", description));
}

AddressInfo GeoLocationKeyToAddressInfo(const QString &geoLocationKey)
{
    if (geoLocationKey.trimmed().isEmpty())
        return {};
    const TNamedRow values =
        db1->Row(Sql("SELECT G.City, G.StateCode, G.PostalCode, C.Description AS CountyName, G.Country, G.County "
                     "FROM CodeGeoLocation G JOIN CodeFIPS C ON C.Code = G.County WHERE G.GeoLocationKey = ?",
                     geoLocationKey.trimmed()));
    return {values.Text("City"),       values.Text("StateCode"), values.Text("PostalCode"),
            values.Text("CountyName"), values.Text("Country"),   values.Text("County")};
}

QString AddressInfoText(const AddressInfo &info, const QString &delimiter)
{
    if (info.IsEmpty())
        return {};
    return info.City + QStringLiteral(", ") + info.StateCode + delimiter + info.County + delimiter + info.Country;
}

QString AddressIdToGeoLocationKey(const QString &addressId)
{
    if (addressId.trimmed().isEmpty())
        return {};
    return Ask("SELECT GeoLocationKey FROM Address WHERE ADDRESS_ID = ?", JexStrToInt(addressId));
}

QString PRTaxGroupKeyFromBranchID(const QString &branchId)
{
    return Ask("SELECT PRTaxGroupKey FROM CFG_BranchProfile WHERE BRANCH_ID = ?", OrNull(branchId));
}

QString CheckbookIDToBranchID(const QString &checkbookId)
{
    return Ask("SELECT BranchKey FROM CheckbookNames WHERE CheckbookKey = ?", checkbookId);
}

QString DefaultPaymentAddress(const QString &vendorId)
{
    return Ask("SELECT address_id FROM VendorAffiliated WHERE Vendor_ID = ?", vendorId);
}

CorporationAndDepartment CorporationAndDepartmentFromBillingProfileKey(const QString &billingProfileKey)
{
    const OrNull key(billingProfileKey);
    return {Ask("SELECT b.corporation FROM CustomerBillingProfile a "
                "INNER JOIN PR_Tax_Group b ON (b.PRTaxGroupKey = a.PRTaxGroupKey)  WHERE BillingProfileKey = ?",
                key),
            Ask("SELECT b.department FROM CustomerBillingProfile a "
                "INNER JOIN CFG_BranchProfile b ON (b.Branch_ID = a.ProfitCenterKey)  WHERE BillingProfileKey = ?",
                key)};
}

std::pair<DateTime, DateTime> GetFirstLastAdvancedScheduleAssignmentDates(TJexDatabase &database,
                                                                          const QString &assignmentId,
                                                                          const QString &employeeId)
{
    const QStringList dates = database.GetNColumnsToList(
        Sql("EXECUTE ORDER_ASSIGNMENT_SCHEDULE_GET_FIRST_LAST ?,?", assignmentId, employeeId));
    if (dates.size() != 2)
        return {};
    return {JexStrToDateTime(dates[0]), JexStrToDateTime(dates[1])};
}

bool RecordExists(TJexContext context, const QString &id)
{
    const auto exists = [&](const char *question) { return JexStrToInt(Ask(question, id)) > 0; };
    switch (context) {
    case ctEmployee:
        return exists(" SELECT COUNT(*)  FROM EmployeeMaster (NOLOCK) WHERE EMPLOYEE_ID = ?");
    case ctCustomer:
        return exists(" SELECT COUNT(*)  FROM CustomerMaster (NOLOCK) WHERE CUSTOMER_ID = ?");
    case ctDivision:
        return exists(" SELECT COUNT(*)  FROM DivisionMaster (NOLOCK) WHERE DIVISION_ID = ?");
    case ctContact:
        return exists(" SELECT COUNT(*)  FROM ContactMaster (NOLOCK) WHERE CONTACT_ID = ?");
    case ctOrder:
        return exists(" SELECT COUNT(*)  FROM OrderMaster (NOLOCK) WHERE ORDER_ID = ?");
    case ctAssignment:
        return exists(" SELECT COUNT(*)  FROM OrderAssignment (NOLOCK) WHERE ASSIGNMENT_ID = ?");
    case ctOrderCareer:
        return exists(" SELECT COUNT(*)  FROM OrderCareer (NOLOCK) WHERE ORDER_ID = ?");
    default:
        return false;
    }
}

bool IsActiveUser(const QString &id)
{
    return db1->DoesTableRowExist("CFG_UserProfile", Sql("User_ID = ? AND Active = 1", id));
}

bool EmployeeHasPayrollHistory(const QString &employeeKey)
{
    return db1->DoesTableRowExist(QStringLiteral("PRHISTEMPLOYEE"), Sql("EmployeeKey = ?", OrNull(employeeKey)));
}

bool EmployeeHasPayrollMaster(const QString &employeeId)
{
    return db1->DoesTableRowExist(QStringLiteral("EmployeePayrollFacts"),
                                  Sql("Employee_ID = ? AND HasSettings = 1", OrNull(employeeId)));
}

bool AnyBillingDataForCust(const QString &customerId)
{
    return !Ask(" SELECT DISTINCT CBP.CustomerKey  FROM AR_DOCUMENT AD, CustomerBillingProfile CBP  "
                "WHERE AD.BillingProfileKey = CBP.BillingProfileKey  AND CBP.CustomerKey = ?",
                OrNull(customerId))
                .isEmpty();
}

bool AnyBillingDataForDiv(const QString &divisionId)
{
    return AnyBillingDataForCust(
        Ask("SELECT Customer_ID FROM DivisionMaster WHERE DIVISION_ID = ?", OrNull(divisionId)));
}

bool UsingSTEEngine(TJexDatabase &database)
{
    if (!UsingTaxEngine)
        UsingTaxEngine = database.ConfigSysYesNo(Setting::UseSymmetryEngine);
    return *UsingTaxEngine;
}

bool RemoveInactivesFromHotList()
{
    const QString value =
        Ask("SELECT ValueString FROM JexSYSConfig WHERE ConfigKey = ?", Setting::HotListFilterInactive);
    return value == u"1" || value == u"True" || value == u"Yes";
}

QDate LastDayOfPreviousTimecardWeek()
{
    int lastDay = 1; // Sunday; Saturday is 7
    try {
        const int configured =
            JexStrToInt(Ask("Select ValueString from JexSysConfig where ConfigKey = ?", Setting::DayWeekending));
        if (configured >= 1 && configured <= 7)
            lastDay = configured;
    } catch (const ESQLError &) {
        // Sunday, then.
    }
    const QDate today = Today();
    const int dayOfWeek = today.dayOfWeek() % 7 + 1;
    return today.addDays(-((dayOfWeek - lastDay + 7) % 7));
}

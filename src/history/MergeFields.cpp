#include "history/MergeFields.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/values/DomainFormat.h"
#include "foundation/values/Formats.h"
#include "foundation/values/Money.h"
#include "history/TravelDirections.h"

#include <QRegularExpression>
#include <map>
#include <span>

namespace
{
enum TForm { Text, MayBeEmpty, Date, Time, Phone, SSN, WebPassword, TaxNumber, Rate4, Rate2, Amount, InvoiceAmount };

struct TField {
    const char *Name, *Caption = "", *Column = "";
    TForm Form = Text;
    bool IsOffered = true; // to those who write templates, if it has a caption
};

// The records that a field can come from, in the order in which their keys are found.
enum TSource {
    Vendor,
    Employee,
    Customer,
    Division,
    Contact,
    Order,
    Career,
    Assignment,
    TheUser,
    Branch,
    Evaluation,
    SourceCount
};
using TKeys = std::array<QString, SourceCount>;

// An address as it stands on an envelope, without empty lines; none when the post could do nothing with it.
#define ADDRESS(table)                                                                                                 \
    "CASE WHEN " table "Address1 > '' AND " table "City > '' THEN dbo.AddressLines(" table "Address1, " table          \
    "Address2, " table "City, " table "StateCode, " table "PostalCode, " table "Country) END"

constexpr TField VendorFields[] = {{"VendorName", "Vendor Master Name", "Vendor_Name"},
                                   {"VendorFederalID", "Vendor Master FederalID", "Federal_ID"},
                                   {"VendorContactName", "Vendor Master Contact Name", "Contact_Name"},
                                   {"VendorAddress1", "Vendor Master Address 1", "Address1"},
                                   {"VendorAddress2", "Vendor Master Address 2", "Address2", MayBeEmpty},
                                   {"VendorCity", "Vendor Master City", "City"},
                                   {"VendorState", "Vendor Master State", "StateCode"},
                                   {"VendorPostal", "Vendor Master Postal", "PostalCode"},
                                   {"VendorPostalPlus", "Vendor Master PostalPlus", "PostalCodePlus"},
                                   {"VendorCountry", "Vendor Master Country", "Country"},
                                   {"VendorEmail", "Vendor Master Email Address", "InternetSMTPEmail"},
                                   {"VendorWeb", "Vendor Master Web Address", "InternetHTTPWeb"},
                                   {"VendorPhone", "Vendor Master Phone", "Phone", Phone},
                                   {"VendorFacsimile", "Vendor Master Facsimile", "Facsimile", Phone}};

constexpr TField EmployeeFields[] = {
    {"EmployeeSSN", "Employee Master SSN", "P.SSN", SSN},
    {"EmployeeSSN4", "Employee Master SSN4", "P.SSN4"},
    {"EmployeeSalutation", "Employee Master Salutation", "E.Salutation"},
    {"EmployeeFirstName", "Employee Master First Name", "E.First_Name"},
    {"EmployeeMiddleName", "Employee Master Middle Name", "E.Middle_Name"},
    {"EmployeeLastName", "Employee Master Last Name", "E.Last_Name"},
    {"EmployeeNickName", "Employee Master NickName", "E.NickName"},
    {"EmployeeMailingAddress1", "Employee Master Mailing Address 1", "E.Address1"},
    {"EmployeeMailingAddress2", "Employee Master Mailing Address 2", "E.Address2", MayBeEmpty},
    {"EmployeeMailingCity", "Employee Master Mailing City", "E.City"},
    {"EmployeeMailingState", "Employee Master Mailing State", "E.StateCode"},
    {"EmployeeMailingPostal", "Employee Master Mailing Postal", "E.PostalCode"},
    {"EmployeeMailingPostalPlus", "Employee Master Mailing Postal Plus", "E.PostalCodePlus"},
    {"EmployeeMailingCountry", "Employee Master Mailing Country", "E.Country"},
    {"EmployeeMailingAddress", "Employee Mailing Address", ADDRESS("E."), Text, false},
    {"EmployeeResidenceAddress1", "Employee Master Residence Address 1", "E.ResidenceAddress1"},
    {"EmployeeResidenceAddress2", "Employee Master Residence Address 2", "E.ResidenceAddress2", MayBeEmpty},
    {"EmployeeResidenceCity", "Employee Master Residence City", "E.ResidenceCity"},
    {"EmployeeResidenceState", "Employee Master Residence State", "E.ResidenceStateCode"},
    {"EmployeeResidencePostal", "Employee Master Residence Postal", "E.ResidencePostalCode"},
    {"EmployeeResidencePostalPlus", "Employee Master Residence Postal Plus", "E.ResidencePostalCodePlus"},
    {"EmployeeResidenceCountry", "Employee Master Residence Country", "E.ResidenceCountry"},
    {"EmployeeEmail", "Employee Master Email Address", "E.InternetSMTPEmail"},
    {"EmployeeWeb", "Employee Master Web Address", "E.InternetHTTPWeb"},
    {"EmployeePhone", "Employee Master Phone", "E.Phone", Phone},
    {"EmployeeFacsimile", "", "E.Facsimile", Phone},
    {"EmployeeInternetID", "Employee Master Internet ID", "'E' + E.Employee_ID"},
    {"EmployeeInternetPIN", "Employee Master Internet PIN", "E.InternetPassword", WebPassword}};

constexpr TField CustomerFields[] = {{"CustomerName", "Customer Master Name", "Customer_Name"},
                                     {"CustomerLegalName", "Customer Master Legal Name", "Legal_Name"},
                                     {"CustomerWeb", "Customer Master Web", "InternetHTTPWeb"},
                                     {"CustomerEmail", "Customer Master Email", "InternetSMTPEmail"}};

constexpr TField DivisionFields[] = {
    {"DivisionName", "Division Master Name", "D.Division_Name"},
    {"DivisionAddress1", "Division Master Address 1", "D.Address1"},
    {"DivisionAddress2", "Division Master Address 2", "D.Address2", MayBeEmpty},
    {"DivisionAddress", "Division Address", "REPLACE(" ADDRESS("D.") ", CHAR(10), ', ')", Text,
     false}, // one line: it stands in a sentence
    {"DivisionCity", "Division Master City", "D.City"},
    {"DivisionState", "Division Master State", "D.StateCode"},
    {"DivisionPostal", "Division Master Postal", "D.PostalCode"},
    {"DivisionPostalPlus", "Division Master Postal Plus", "D.PostalCodePlus"},
    {"DivisionCountry", "Division Master Country", "D.Country"},
    {"DivisionEmail", "Division Master Email Address", "D.InternetSMTPEmail"},
    {"DivisionWeb", "Division Master Web Address", "D.InternetHTTPWeb"},
    {"DivisionPhone", "Division Master Phone", "D.Phone", Phone},
    {"DivisionFacsimile", "Division Master Facsimile", "D.Facsimile", Phone},
    {"DivisionUserService", "Division Master User Service", "D.User_Service"},
    {"DivisionUserSales", "Division Master User Sales", "D.User_Sales"},
    {"DivisionTravelDirections", "Division Worksite Master Travel Directions", "W.Travel_Directions"},
    {"DivisionReportingProcedures", "Division Worksite Master Reporting Procedures", "W.Reporting_Procedure"},
    {"DivisionTelephoneGreeting", "Division Worksite Master Telephone Greeting", "W.Telephone_Greeting"},
    {"DivisionDressCode", "Division Worksite Master Dress Code", "W.Dress_Code"},
    {"DivisionJudgingQuality", "Division Worksite Master Judging Quality", "W.Judging_Quality"},
    {"DivisionSelectionComment", "Division Worksite Master Selection Comment", "W.Selection_Comment"},
    {"DivisionOthercomment", "Division Worksite Master Other Comment", "W.Other_Comment"},
    {"DivisionCareerMasterFeeSchedule", "Division Career Master Fee Schedule",
     "(SELECT F.Description FROM CodeCareerFeeSchedule F WHERE F.Code = C.Fee_Schedule)"},
    {"DivisionCareerMasterFeeScheduleSent", "Division Career Master Fee Schedule Sent", "C.Fee_Schedule_Sent", Date},
    {"DivisionCareerMasterFeeScheduleSigned", "Division Career Master Fee Schedule Signed", "C.Fee_Schedule_Signed",
     Date},
    {"DivisionCareerMasterGuarantee", "Division Career Master Guarantee",
     "(SELECT G.Description FROM CodeCareerGuarantee G WHERE G.Code = C.Guarantee)"}};

#define LAST_CALL(method)                                                                                               \
    "(SELECT MAX(H.Actual_DateTime) FROM dbo.History H WHERE H.Contact_ID = C.Contact_ID AND H.SalesClassification IS " \
    "NOT NULL AND H.Event_Method = '" method "')"
constexpr TField ContactFields[] = {
    {"ContactTitle", "Contact Master Title", "C.Title"},
    {"ContactSalutation", "", "C.Salutation"},
    {"ContactFirstName", "Contact Master First Name", "C.First_Name"},
    {"ContactLastName", "Contact Master Last Name", "C.Last_Name"},
    {"ContactNickName", "Contact Master Nick Name", "C.NickName"},
    {"ContactAddress1", "Contact Master Address 1", "C.Address1"},
    {"ContactAddress2", "Contact Master Address 2", "C.Address2", MayBeEmpty},
    {"ContactCity", "Contact Master City", "C.City"},
    {"ContactState", "Contact Master State", "C.StateCode"},
    {"ContactPostal", "Contact Master Postal", "C.PostalCode"},
    {"ContactPostalPlus", "Contact Master Postal Plus", "C.PostalCodePlus"},
    {"ContactCountry", "Contact Master Country", "C.Country"},
    {"ContactMailingAddress", "Contact Mailing Address",
     "(SELECT " ADDRESS("A.") " FROM ContactAddress A WHERE A.Contact_ID = C.Contact_ID)", Text, false},
    {"ContactMailStop", "Contact Master MailStop", "C.Mail_Stop"},
    {"ContactEmail", "Contact Master Email Address", "C.InternetSMTPEmail"},
    {"ContactWeb", "Contact Master Web Address", "C.InternetHTTPWeb"},
    {"ContactPhone", "Contact Master Phone", "C.Phone", Phone},
    {"ContactPhoneExtension", "Contact Master Phone Extension", "C.Phone_Extension"},
    {"ContactFacsimile", "Contact Master Facsimile", "C.Facsimile", Phone},
    {"ContactLastVerbal", "Contact Master Last Verbal Contact Date", LAST_CALL("V"), Date},
    {"ContactLastWritten", "Contact Master Last Written Contact Date", LAST_CALL("W"), Date},
    {"ContactLastPersonal", "Contact Master Last Personal Contact Date", LAST_CALL("P"), Date},
    {"ContactLastEMail", "Contact Master Last EMail Contact Date", LAST_CALL("E"), Date},
    {"ContactInternetID", "Contact Master Internet ID", "'C' + C.Contact_ID"},
    {"ContactInternetPIN", "Contact Master Internet PIN", "C.InternetPassword", WebPassword}};
#undef LAST_CALL

constexpr TField OrderFields[] = {
    {"OrderCallerName", "Order Master Caller Name", "RTRIM(C1.First_Name) + ' ' + RTRIM(C1.Last_Name)"},
    {"OrderCallerPhone", "Order Master Caller Phone", "C1.Phone", Phone},
    {"OrderCallerExtension", "Order Master Caller Extension", "C1.Phone_Extension"},
    {"OrderCallerFacsimile", "Order Master Caller Facsimile", "C1.Facsimile", Phone},
    {"OrderQuanitity", "Order Master Quantity", "O.Quantity_Needed"},
    {"OrderStartDate", "Order Master Start Date", "O.Start_DateTime", Date},
    {"OrderStartTime", "Order Master Start Time", "O.Start_DateTime", Time},
    {"OrderEndEstimate", "Order Master Estimated End Date", "O.End_Estimate_Date", Date},
    {"OrderJobDescription", "Order Master Job Description", "O.Job_Description"},
    {"OrderReportName", "Order Master Report to Name", "RTRIM(C2.First_Name) + ' ' + RTRIM(C2.Last_Name)"},
    {"OrderReportPhone", "Order Master Report to Phone", "C2.Phone", Phone},
    {"OrderReportExtension", "Order Master Report to Extension", "C2.Phone_Extension"},
    {"OrderSupervisorName", "Order Master Supervisor Name", "RTRIM(C3.First_Name) + ' ' + RTRIM(C3.Last_Name)"},
    {"OrderSupervisorPhone", "Order Master Supervisor Phone", "C3.Phone", Phone},
    {"OrderSupervisorExtension", "Order Master Supervisor Extension", "C3.Phone_Extension"},
    {"OrderPayRate", "Order Master PayRate", "O.RateRGPay", Rate2},
    {"OrderBillRate", "Order Master BillRate", "O.RateRGBill", Rate2},
    {"OrderPayRate4", "Order Master PayRate4 (4 decimal places)", "O.RateRGPay", Rate4},
    {"OrderBillRate4", "Order Master BillRate4 (4 decimal places)", "O.RateRGBill", Rate4},
    {"OrderDOTCode", "Order Master DOT Code", "O.DOT_Code"},
    {"OrderSICCode", "Order Master SIC Code", "O.Industry_Code"},
    {"OrderClientUniqueJobTitle", "Order Master Client Unique Job Title", "O.Client_Job_Title"},
    {"OrderDateTaken", "Order Master Date Taken", "O.Taken_DateTime", Date},
    {"OrderTimeTaken", "Order Master Time Taken", "O.Taken_DateTime", Time},
    {"OrderUserTaken", "Order Master User Taken", "O.User_Taken"},
    {"OrderPurchaseOrder", "Order Master Purchase Order Number", "O.PurchaseOrder"},
    {"OrderUserOwner", "Order Master User Owner", "O.User_Owner"},
    {"OrderPositionTitle", "", "O.Position_Title"},
    {"BillingProfileTaxRegistrationNumber", "Billing Profile Tax Registration", "B.TaxRegistrationNumber", TaxNumber},
    {"BillingProfileCompany", "Billing Profile Company",
     "(SELECT G.CompanyName1 FROM PR_TAX_GROUP G WHERE G.PRTaxGroupKey = B.PRTaxGroupKey)", Text, false},
    {"BillingProfileContactName", "Order Master Billing Profile Contact Name", "B.ContactName", MayBeEmpty},
    {"BillingProfileAddress1", "Order Master Billing Profile Address1", "B.Address1"},
    {"BillingProfileAddress2", "Order Master Billing Profile Address2", "B.Address2", MayBeEmpty},
    {"BillingProfileCity", "Order Master Billing Profile City", "B.City"},
    {"BillingProfileState", "Order Master Billing Profile State", "B.StateCode"},
    {"BillingProfilePostal", "Order Master Billing Profile Postal", "B.PostalCode"},
    {"BillingProfilePostalPlus", "Order Master Billing Profile PostalPlus", "B.PostalCodePlus"},
    {"BillingProfileCountry", "Order Master Billing Profile Country", "B.Country"},
    {"BillingProfileAddress", "Billing Profile Address", ADDRESS("B."), Text, false},
    {"BillingProfilePhone", "Order Master Billing Profile Phone", "B.Phone", Phone},
    {"BillingProfileFacsimile", "Order Master Billing Profile Facsimile", "B.Facsimile", Phone},
    {"CareerOrderSupplementFeeSchedule", "Career Order Supplement Fee Schedule",
     "(SELECT F.Description FROM CodeCareerFeeSchedule F WHERE F.Code = S.Fee_Schedule)"},
    {"CareerOrderSupplementFeeScheduleSent", "Career Order Supplement Fee Schedule Sent", "S.Fee_Schedule_Sent", Date},
    {"CareerOrderSupplementFeeScheduleSigned", "Career Order Supplement Fee Schedule Signed", "S.Fee_Schedule_Signed",
     Date},
    {"CareerOrderSupplementGuarantee", "Career Order Supplement Guarantee",
     "(SELECT G.Description FROM CodeCareerGuarantee G WHERE G.Code = S.Guarantee)"}};

constexpr TField CareerFields[] = {
    {"CareerEmployeeName", "Career Master Employee Name", "RTRIM(E.First_Name) + ' ' + RTRIM(E.Last_Name)"},
    {"CareerStartedOnDate", "Career Master Started On Date", "C.StartDate", Date},
    {"CareerSalaryAccepted", "Career Master Salary Accepted", "C.SalaryAccepted", Amount},
    {"CareerActualFee", "Career Master Actual Fee", "C.ActualFee", Amount},
    {"CareerInvoiceReference", "Career Master Invoice Reference", "C.InvoiceReference"},
    {"CareerInvoiceAmount", "Career Master Invoice Amount", "ISNULL(NULLIF(C.InvoiceAmount, 0), C.ActualFee)",
     InvoiceAmount},
    {"CareerInvoiceDate", "Career Master Invoice Date", "C.InvoiceDate", Date},
    {"CareerPositionTitle", "Career Master Position Title", "O.Position_Title"},
    {"CareerPONumber", "Career Master PO Number", "O.PurchaseOrder", MayBeEmpty},
    {"CareerUserOwner", "Career Master User Owner", "O.User_Owner"},
    {"CareerUserTaken", "Career Master User Taken", "O.User_Taken"},
    {"CareerTakenDate", "Career Master Taken Date", "O.Taken_DateTime", Date},
    {"CareerTimeTaken", "Career Master Time Taken", "O.Taken_DateTime", Time}};

constexpr TField AssignmentFields[] = {
    {"AssignmentStartDate", "Assignment Master Start Date", "A.Start_DateTime", Date},
    // Most are entered without a time: then work starts when the order says.
    {"AssignmentStartTime", "Assignment Master Start Time",
     "CASE CONVERT(varchar(8), A.Start_DateTime, 108) WHEN '00:00:00' THEN O.Start_DateTime ELSE A.Start_DateTime END",
     Time},
    {"AssignmentPayRate", "Assignment Master Pay Rate", "A.RateRGPay", Rate2},
    {"AssignmentBillRate", "Assignment Master Bill Rate", "A.RateRGBill", Rate2},
    {"AssignmentOTPayRate", "Assignment Master OTPay Rate", "A.RateOTPay", Rate2},
    {"AssignmentOTBillRate", "Assignment Master OTBill Rate", "A.RateOTBill", Rate2},
    {"AssignmentPayRate4", "Assignment Master PayRate4 (4 decimal places)", "A.RateRGPay", Rate4},
    {"AssignmentBillRate4", "Assignment Master BillRate4 (4 decimal places)", "A.RateRGBill", Rate4},
    {"AssignmentOTPayRate4", "Assignment Master OTPayRate4 (4 decimal places)", "A.RateOTPay", Rate4},
    {"AssignmentOTBillRate4", "Assignment Master OTBillRate4 (4 decimal places)", "A.RateOTBill", Rate4},
    {"AssignmentVendor", "Assignment Master Vendor", "V.Vendor_Name"},
    {"AssignmentVendorChargeRate", "Assignment Master Vendor Charge Rate",
     "CASE WHEN V.Vendor_ID IS NOT NULL THEN A.RateRGVendor END", Rate2},
    {"AssignmentVendorOTChargeRate", "Assignment Master Vendor OTCharge Rate",
     "CASE WHEN V.Vendor_ID IS NOT NULL THEN A.RateOTVendor END", Rate2},
    {"AssignmentEndActualDate", "Assignment Master Actual End Date", "A.End_Actual_Date", Date},
    {"AssignmentEndEstimateDate", "Assignment Master Estimated End Date", "A.End_Estimate_Date", Date},
    {"AssignmentPONumber", "", "A.PurchaseOrder", MayBeEmpty}};

constexpr TField UserFields[] = {{"EUserLastName", "Korvel User Last Name", "Last_Name"},
                                 {"EUserFirstName", "Korvel User First Name", "First_Name"},
                                 {"EUserTeamKey", "Korvel User TeamKey", "TeamKey"},
                                 {"EUserInternetSMTPEmail", "Korvel User Internet Email Address", "InternetSMTPEmail"},
                                 {"EUserInternetHTTPWeb", "Korvel User Internet Web Address", "InternetHTTPWeb"}};

constexpr TField BranchFields[] = {
    {"AuthorizedName", "System Configuration Authorized Name",
     "(SELECT ValueString FROM JexSysConfig WHERE ConfigKey = 'Internet\\Web\\AuthorizedName')"},
    {"BranchCompany", "Branch Company (Manage Branches)", "ISNULL(NULLIF(CompanyName, ''), Branch_Name)", Text, false},
    {"BranchAddress", "Branch Address (Manage Branches)", "REPLACE(" ADDRESS("") ", CHAR(10), ', ')", Text,
     false}, // one line, as in a letterhead
    {"BranchName", "Branch Master Name", "Branch_Name"},
    {"BranchAddress1", "Branch Master Address 1", "Address1"},
    {"BranchAddress2", "Branch Master Address 2", "Address2", MayBeEmpty},
    {"BranchCity", "Branch Master City", "City"},
    {"BranchState", "Branch Master State", "StateCode"},
    {"BranchPostal", "Branch Master Postal", "PostalCode"},
    {"BranchPostalPlus", "Branch Master Postal Plus", "PostalCodePlus"},
    {"BranchCountry", "Branch Master Country", "Country"},
    {"BranchPhone", "Branch Master Phone", "Phone", Phone},
    {"BranchFacsimile", "Branch Master Facsimile", "Facsimile", Phone}};

#undef ADDRESS

// The evaluation forms bring their own values; anywhere else these are missing.
constexpr TField EvaluationFields[] = {
    {"Tamsin_Line_1"},        {"Tamsin_Line_2"},       {"Tamsin_Customer_ID"},      {"Tamsin_Supervisor_Name"},
    {"Tamsin_Address_1"},     {"Tamsin_Address_2"},    {"Tamsin_CityStateZIP"},     {"Tamsin_Employee_ID"},
    {"Tamsin_Employee_Name"}, {"Tamsin_Job_Title"},    {"Tamsin_OAStart_DateTime"}, {"Tamsin_Last_Eval"},
    {"Tamsin_Line_3"},        {"Tamsin_Assignment_ID"}};

struct TSourceTable {
    std::span<const TField> Fields;
    const char *From;
};
const TSourceTable Sources[SourceCount] = {
    {VendorFields, "VendorAffiliated WHERE Vendor_ID = ?"},
    {EmployeeFields,
     "EmployeeMaster E LEFT JOIN EmployeePayrollFacts P ON P.Employee_ID = E.Employee_ID WHERE E.Employee_ID = ?"},
    {CustomerFields, "CustomerMaster WHERE Customer_ID = ?"},
    {DivisionFields,
     "DivisionMaster D LEFT JOIN WorkSite W ON W.Division_ID = D.Division_ID LEFT JOIN DivisionCareerMaster C ON C.Division_ID = D.Division_ID WHERE D.Division_ID = ?"},
    {ContactFields, "ContactMaster C WHERE C.Contact_ID = ?"},
    {OrderFields,
     "OrderMaster O LEFT JOIN ContactMaster C1 ON C1.Contact_ID = O.TakenContactKey LEFT JOIN ContactMaster C2 ON C2.Contact_ID = O.StartContactKey LEFT JOIN ContactMaster C3 ON C3.Contact_ID = O.SupervisorContactKey LEFT JOIN CustomerBillingProfile B ON B.BillingProfileKey = O.BillingProfileKey LEFT JOIN OrderCareerSupplement S ON S.Order_ID = O.Order_ID WHERE O.Order_ID = ?"},
    {CareerFields,
     "OrderMaster O LEFT JOIN OrderCareer C ON C.Order_ID = O.Order_ID LEFT JOIN EmployeeMaster E ON E.Employee_ID = C.Employee_ID WHERE O.Order_ID = ?"},
    {AssignmentFields,
     "OrderAssignment A JOIN OrderMaster O ON O.Order_ID = A.Order_ID LEFT JOIN VendorAffiliated V ON V.Vendor_ID = A.VendorKey WHERE A.Assignment_ID = ?"},
    {UserFields, "CFG_UserProfile WHERE User_ID = ?"},
    {BranchFields, "CFG_BranchProfile WHERE Branch_ID = ?"},
    {EvaluationFields, ""}};

// Links to a map.
struct TWay {
    const char *Name, *Caption;
    TSource To;
    TDirections (*Find)(const QString &from, const QString &to);
};
constexpr TWay Ways[] = {
    {"AssignmentDivisionDrivingDirections", "Assignment Travel Directions from Division", Division, WayToWork},
    {"AssignmentBillingDrivingDirections", "", Order, WayToBilling}};

// The keys of all that belongs to a record, in the order of TSource up to the assignment.
const char *RelatedKeys(TJexContext context)
{
    switch (context) {
    case ctEmployee:
        return "SELECT NULL, Employee_ID FROM EmployeeMaster WHERE Employee_ID = ?";
    case ctCustomer:
        return "SELECT NULL, NULL, Customer_ID FROM CustomerMaster WHERE Customer_ID = ?";
    case ctDivision:
        return "SELECT NULL, NULL, Customer_ID, Division_ID FROM DivisionMaster WHERE Division_ID = ?";
    case ctContact:
        return "SELECT NULL, NULL, D.Customer_ID, C.Division_ID, C.Contact_ID FROM ContactMaster C "
               "JOIN DivisionMaster D ON D.Division_ID = C.Division_ID WHERE C.Contact_ID = ?";
    case ctOrder:
    case ctOrderCareer:
        return "SELECT NULL, C.Employee_ID, O.Customer_ID, O.Division_ID, dbo.OrderContact(O.Order_ID), O.Order_ID, "
               "CASE WHEN O.OrderType = 'C' THEN O.Order_ID END FROM OrderMaster O "
               "LEFT JOIN OrderCareer C ON C.Order_ID = O.Order_ID WHERE O.Order_ID = ?";
    case ctAssignment:
        return "SELECT VendorKey, Employee_ID, Customer_ID, Division_ID, dbo.OrderContact(Order_ID), Order_ID, NULL, "
               "Assignment_ID FROM OrderAssignment WHERE Assignment_ID = ?";
    default:
        return nullptr;
    }
}

TKeys KeysOf(TJexContext context, const QString &key, const QString &employeeId)
{
    TKeys keys;
    if (context == ctLink)
        keys[Vendor] = key;
    if (const char *statement = RelatedKeys(context)) {
        const QStringList row = db1->GetArrayString(Sql(statement, key));
        for (int i = 0; i < row.size() && i <= Assignment; ++i)
            keys[std::size_t(i)] = row[i].trimmed();
    }
    if (!employeeId.isEmpty())
        keys[Employee] = employeeId;
    keys[TheUser] = User.ID;
    keys[Branch] = User.branch_id;
    return keys;
}

QString Expression(const TField &field)
{
    const QString column = QLatin1String(field.Column);
    if (field.Form == WebPassword && !User.IsInternetPasswordEdit)
        return "NULL"; // the server refuses the column
    return field.Form == Date   ? "CONVERT(varchar(10), " + column + ", 101)"
           : field.Form == Time ? "CONVERT(varchar(8), " + column + ", 108)"
                                : column;
}

// Null when it is missing.
QString Shown(const QString &value, TForm form)
{
    if (form == InvoiceAmount && JexStrToCurrency(value) == Currency())
        return {}; // nobody is invoiced $0.00
    if (form == Amount || form == InvoiceAmount)
        return DomainFormatMoney(value);
    if (value.isEmpty())
        return form == MayBeEmpty ? QString("") : QString();
    switch (form) {
    case Phone:
        return DomainFormatPhone(value);
    case SSN:
        return User.VisibleSSN(DomainFormatSSN(value));
    case Time:
        return FormatDateTime("h:nn AM/PM", DateTime(QDate(2000, 1, 1), ReadTime(value).value_or(QTime(0, 0))));
    case TaxNumber:
        return value.left(2) + '-' + value.mid(2, 7);
    case Rate4:
    case Rate2: { // nobody is promised 0.00
        const Currency rate = JexStrToCurrency(value);
        return rate == Currency() ? QString() : rate.ToString(4).chopped(form == Rate2 ? 2 : 0);
    }
    default:
        return value;
    }
}
using TValues = std::map<QString, std::optional<QString>>; // by names in lower case; none: no such field

void ReadValues(TValues &values, TJexContext context, const QString &key, const QString &employeeId)
{
    const TKeys keys = KeysOf(context, key, employeeId);
    for (std::size_t source = 0; source < SourceCount; ++source) {
        std::vector<const TField *> fields;
        QStringList columns;
        for (const TField &field : Sources[source].Fields)
            if (values.contains(QString(field.Name).toLower())) {
                fields.push_back(&field);
                columns << Expression(field);
            }
        if (fields.empty())
            continue;
        const QStringList row = keys[source].isEmpty() ? QStringList()
                                                       : db1->GetArrayString("SELECT " + columns.join(", ") + " FROM " +
                                                                             Sql(Sources[source].From, keys[source]));
        for (std::size_t i = 0; i < fields.size(); ++i)
            values[QString(fields[i]->Name).toLower()] =
                row.isEmpty() ? QString() : Shown(row.value(int(i)).trimmed(), fields[i]->Form);
    }
    if (const auto today = values.find("today"); today != values.end())
        today->second = FormatDateTime("mmmm d, yyyy", DateTime::Now());
    for (const TWay &way : Ways)
        if (const auto found = values.find(QString(way.Name).toLower()); found != values.end()) {
            const QString link = keys[Employee].isEmpty() || keys[way.To].isEmpty()
                                     ? QString()
                                     : way.Find(keys[Employee], keys[way.To]).Link;
            found->second = link.isEmpty() ? QString() : link; // null: missing
        }
}

const QRegularExpression &Token()
{
    static const QRegularExpression token("\\$\\$\\$(\\w+)\\$\\$\\$");
    return token;
}
} // namespace

QSet<QString> MergeFieldsIn(const QString &text)
{
    QSet<QString> names;
    for (auto found = Token().globalMatch(text); found.hasNext();)
        names << found.next().captured(1);
    return names;
}

bool NamesOthers(const QString &text, TJexContext context, const QString &key)
{
    const QSet<QString> names = MergeFieldsIn(text);
    const TKeys keys = KeysOf(context, key, {});
    for (std::size_t source = 0; source < SourceCount; ++source)
        if (keys[source].isEmpty() && std::ranges::any_of(Sources[source].Fields, [&](const TField &field) {
                return names.contains(QLatin1String(field.Name));
            }))
            return true;
    return false;
}

TMergedText MergeMessage(const QString &text, TJexContext context, const QString &key, const QString &employeeId,
                         const std::map<QString, QString> &own)
{
    TValues values;
    for (const QString &name : MergeFieldsIn(text))
        values[name.toLower()];
    if (values.empty())
        return {text, {}};
    ReadValues(values, context, key, employeeId);
    // What travels in the clear: no password, and of a social security number what people know each other by.
    for (const char *password : {"employeeinternetpin", "contactinternetpin"})
        if (const auto found = values.find(password); found != values.end())
            found->second = QString();
    if (const auto number = values.find("employeessn"); number != values.end() && !number->second->isNull())
        number->second = "XXX-XX-" + number->second->right(4);
    for (const auto &[name, value] : own)
        if (const auto found = values.find(name); found != values.end())
            found->second = value;

    TMergedText merged;
    qsizetype at = 0; // one pass: a value that looks like a field stays as it is
    for (auto found = Token().globalMatch(text); found.hasNext();) {
        const QRegularExpressionMatch token = found.next();
        const std::optional<QString> &value = values[token.captured(1).toLower()];
        merged.Text += text.mid(at, token.capturedStart() - at);
        const bool isLine =
            (merged.Text.isEmpty() || merged.Text.endsWith('\n')) && text.mid(token.capturedEnd(), 1) == "\n";
        if (QStringList &named = value ? merged.Missing : merged.Unknown;
            (!value || value->isNull()) && !named.contains(token.captured(1)))
            named << token.captured(1);
        merged.Text += value && !value->isNull() ? *value : token.captured();
        at = token.capturedEnd() + (isLine && value && value->isEmpty() && !value->isNull()); // an empty line closes up
    }
    merged.Text += text.mid(at);
    return merged;
}

void TMergedText::ReplaceMissing(const QString &by)
{
    for (const QString &name : Missing)
        Text.replace("$$$" + name + "$$$", by, Qt::CaseInsensitive);
}

bool FillMergeFields(QString &text, TJexContext context, const QString &key, const QString &employeeId)
{
    TMergedText merged = MergeMessage(text, context, key, employeeId);
    merged.ReplaceMissing(MergeError);
    text = merged.Text;
    return !merged.Missing.isEmpty();
}

std::map<QString, QString> MergeValues(TJexContext context, const QString &key, bool emptyToo)
{
    TValues values;
    values["today"];
    for (const TWay &way : Ways)
        values[QString(way.Name).toLower()];
    for (const TSourceTable &source : Sources)
        for (const TField &field : source.Fields)
            values[QString(field.Name).toLower()];
    ReadValues(values, context, key, {});
    std::map<QString, QString> known;
    for (const auto &[name, value] : values)
        if (emptyToo || !value->isNull())
            known[name] = *value;
    return known;
}

std::vector<TMergeField> MergeFields()
{
    std::vector<TMergeField> fields;
    for (const TSourceTable &source : Sources)
        for (const TField &field : source.Fields)
            if (*field.Caption)
                fields.push_back({field.Name, field.Caption, field.IsOffered});
    for (const TWay &way : Ways)
        if (*way.Caption)
            fields.push_back({way.Name, way.Caption, true});
    return fields;
}

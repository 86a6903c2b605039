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
enum TForm { Text, MayBeEmpty, Date, Time, Phone, SSN, WebPassword, TaxNumber, Rate4, Rate2, Amount };

struct TField {
    const char *Name, *Column = "";
    TForm Form = Text;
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

constexpr TField VendorFields[] = {{"VendorName", "Vendor_Name"},
                                   {"VendorFederalID", "Federal_ID"},
                                   {"VendorContactName", "Contact_Name"},
                                   {"VendorAddress1", "Address1"},
                                   {"VendorAddress2", "Address2", MayBeEmpty},
                                   {"VendorCity", "City"},
                                   {"VendorState", "StateCode"},
                                   {"VendorPostal", "PostalCode"},
                                   {"VendorPostalPlus", "PostalCodePlus"},
                                   {"VendorCountry", "Country"},
                                   {"VendorEmail", "InternetSMTPEmail"},
                                   {"VendorWeb", "InternetHTTPWeb"},
                                   {"VendorPhone", "Phone", Phone},
                                   {"VendorFacsimile", "Facsimile", Phone}};

constexpr TField EmployeeFields[] = {{"EmployeeSSN", "P.SSN", SSN},
                                     {"EmployeeSSN4", "P.SSN4"},
                                     {"EmployeeSalutation", "E.Salutation"},
                                     {"EmployeeFirstName", "E.First_Name"},
                                     {"EmployeeMiddleName", "E.Middle_Name"},
                                     {"EmployeeLastName", "E.Last_Name"},
                                     {"EmployeeNickName", "E.NickName"},
                                     {"EmployeeMailingAddress1", "E.Address1"},
                                     {"EmployeeMailingAddress2", "E.Address2", MayBeEmpty},
                                     {"EmployeeMailingCity", "E.City"},
                                     {"EmployeeMailingState", "E.StateCode"},
                                     {"EmployeeMailingPostal", "E.PostalCode"},
                                     {"EmployeeMailingPostalPlus", "E.PostalCodePlus"},
                                     {"EmployeeMailingCountry", "E.Country"},
                                     {"EmployeeMailingAddress", ADDRESS("E.")},
                                     {"EmployeeResidenceAddress1", "E.ResidenceAddress1"},
                                     {"EmployeeResidenceAddress2", "E.ResidenceAddress2", MayBeEmpty},
                                     {"EmployeeResidenceCity", "E.ResidenceCity"},
                                     {"EmployeeResidenceState", "E.ResidenceStateCode"},
                                     {"EmployeeResidencePostal", "E.ResidencePostalCode"},
                                     {"EmployeeResidencePostalPlus", "E.ResidencePostalCodePlus"},
                                     {"EmployeeResidenceCountry", "E.ResidenceCountry"},
                                     {"EmployeeEmail", "E.InternetSMTPEmail"},
                                     {"EmployeeWeb", "E.InternetHTTPWeb"},
                                     {"EmployeePhone", "E.Phone", Phone},
                                     {"EmployeeFacsimile", "E.Facsimile", Phone},
                                     {"EmployeeInternetID", "'E' + E.Employee_ID"},
                                     {"EmployeeInternetPIN", "E.InternetPassword", WebPassword}};

constexpr TField CustomerFields[] = {{"CustomerName", "Customer_Name"},
                                     {"CustomerLegalName", "Legal_Name"},
                                     {"CustomerWeb", "InternetHTTPWeb"},
                                     {"CustomerEmail", "InternetSMTPEmail"}};

constexpr TField DivisionFields[] = {
    {"DivisionName", "D.Division_Name"},
    {"DivisionAddress1", "D.Address1"},
    {"DivisionAddress2", "D.Address2", MayBeEmpty},
    {"DivisionAddress", "REPLACE(" ADDRESS("D.") ", CHAR(10), ', ')"}, // one line: it stands in a sentence
    {"DivisionCity", "D.City"},
    {"DivisionState", "D.StateCode"},
    {"DivisionPostal", "D.PostalCode"},
    {"DivisionPostalPlus", "D.PostalCodePlus"},
    {"DivisionCountry", "D.Country"},
    {"DivisionEmail", "D.InternetSMTPEmail"},
    {"DivisionWeb", "D.InternetHTTPWeb"},
    {"DivisionPhone", "D.Phone", Phone},
    {"DivisionFacsimile", "D.Facsimile", Phone},
    {"DivisionUserService", "D.User_Service"},
    {"DivisionUserSales", "D.User_Sales"},
    {"DivisionTravelDirections", "W.Travel_Directions"},
    {"DivisionReportingProcedures", "W.Reporting_Procedure"},
    {"DivisionTelephoneGreeting", "W.Telephone_Greeting"},
    {"DivisionDressCode", "W.Dress_Code"},
    {"DivisionJudgingQuality", "W.Judging_Quality"},
    {"DivisionSelectionComment", "W.Selection_Comment"},
    {"DivisionOthercomment", "W.Other_Comment"},
    {"DivisionCareerMasterFeeSchedule",
     "(SELECT F.Description FROM CodeCareerFeeSchedule F WHERE F.Code = C.Fee_Schedule)"},
    {"DivisionCareerMasterFeeScheduleSent", "C.Fee_Schedule_Sent", Date},
    {"DivisionCareerMasterFeeScheduleSigned", "C.Fee_Schedule_Signed", Date},
    {"DivisionCareerMasterGuarantee", "(SELECT G.Description FROM CodeCareerGuarantee G WHERE G.Code = C.Guarantee)"}};

#define LAST_CALL(method)                                                                                              \
    "(SELECT MAX(H.Actual_DateTime) FROM History H WHERE H.Contact_ID = C.Contact_ID AND H.SalesClassification IS "    \
    "NOT NULL AND H.Event_Method = '" method "')"
constexpr TField ContactFields[] = {
    {"ContactTitle", "C.Title"},
    {"ContactSalutation", "C.Salutation"},
    {"ContactFirstName", "C.First_Name"},
    {"ContactLastName", "C.Last_Name"},
    {"ContactNickName", "C.NickName"},
    {"ContactAddress1", "C.Address1"},
    {"ContactAddress2", "C.Address2", MayBeEmpty},
    {"ContactCity", "C.City"},
    {"ContactState", "C.StateCode"},
    {"ContactPostal", "C.PostalCode"},
    {"ContactPostalPlus", "C.PostalCodePlus"},
    {"ContactCountry", "C.Country"},
    {"ContactMailingAddress", "(SELECT " ADDRESS("A.") " FROM ContactAddress A WHERE A.Contact_ID = C.Contact_ID)"},
    {"ContactMailStop", "C.Mail_Stop"},
    {"ContactEmail", "C.InternetSMTPEmail"},
    {"ContactWeb", "C.InternetHTTPWeb"},
    {"ContactPhone", "C.Phone", Phone},
    {"ContactPhoneExtension", "C.Phone_Extension"},
    {"ContactFacsimile", "C.Facsimile", Phone},
    {"ContactLastVerbal", LAST_CALL("V"), Date},
    {"ContactLastWritten", LAST_CALL("W"), Date},
    {"ContactLastPersonal", LAST_CALL("P"), Date},
    {"ContactLastEMail", LAST_CALL("E"), Date},
    {"ContactInternetID", "'C' + C.Contact_ID"},
    {"ContactInternetPIN", "C.InternetPassword", WebPassword}};
#undef LAST_CALL

constexpr TField OrderFields[] = {
    {"OrderCallerName", "RTRIM(C1.First_Name) + ' ' + RTRIM(C1.Last_Name)"},
    {"OrderCallerPhone", "C1.Phone", Phone},
    {"OrderCallerExtension", "C1.Phone_Extension"},
    {"OrderCallerFacsimile", "C1.Facsimile", Phone},
    {"OrderQuanitity", "O.Quantity_Needed"},
    {"OrderStartDate", "O.Start_DateTime", Date},
    {"OrderStartTime", "O.Start_DateTime", Time},
    {"OrderEndEstimate", "O.End_Estimate_Date", Date},
    {"OrderJobDescription", "O.Job_Description"},
    {"OrderReportName", "RTRIM(C2.First_Name) + ' ' + RTRIM(C2.Last_Name)"},
    {"OrderReportPhone", "C2.Phone", Phone},
    {"OrderReportExtension", "C2.Phone_Extension"},
    {"OrderSupervisorName", "RTRIM(C3.First_Name) + ' ' + RTRIM(C3.Last_Name)"},
    {"OrderSupervisorPhone", "C3.Phone", Phone},
    {"OrderSupervisorExtension", "C3.Phone_Extension"},
    {"OrderPayRate", "O.RateRGPay", Rate2},
    {"OrderBillRate", "O.RateRGBill", Rate2},
    {"OrderPayRate4", "O.RateRGPay", Rate4},
    {"OrderBillRate4", "O.RateRGBill", Rate4},
    {"OrderDOTCode", "O.DOT_Code"},
    {"OrderSICCode", "O.Industry_Code"},
    {"OrderClientUniqueJobTitle", "O.Client_Job_Title"},
    {"OrderDateTaken", "O.Taken_DateTime", Date},
    {"OrderTimeTaken", "O.Taken_DateTime", Time},
    {"OrderUserTaken", "O.User_Taken"},
    {"OrderPurchaseOrder", "O.PurchaseOrder"},
    {"OrderUserOwner", "O.User_Owner"},
    {"OrderPositionTitle", "O.Position_Title"},
    {"BillingProfileTaxRegistrationNumber", "B.TaxRegistrationNumber", TaxNumber},
    {"BillingProfileCompany", "(SELECT G.CompanyName1 FROM PR_TAX_GROUP G WHERE G.PRTaxGroupKey = B.PRTaxGroupKey)"},
    {"BillingProfileContactName", "B.ContactName", MayBeEmpty},
    {"BillingProfileAddress1", "B.Address1"},
    {"BillingProfileAddress2", "B.Address2", MayBeEmpty},
    {"BillingProfileCity", "B.City"},
    {"BillingProfileState", "B.StateCode"},
    {"BillingProfilePostal", "B.PostalCode"},
    {"BillingProfilePostalPlus", "B.PostalCodePlus"},
    {"BillingProfileCountry", "B.Country"},
    {"BillingProfileAddress", ADDRESS("B.")},
    {"BillingProfilePhone", "B.Phone", Phone},
    {"BillingProfileFacsimile", "B.Facsimile", Phone},
    {"CareerOrderSupplementFeeSchedule",
     "(SELECT F.Description FROM CodeCareerFeeSchedule F WHERE F.Code = S.Fee_Schedule)"},
    {"CareerOrderSupplementFeeScheduleSent", "S.Fee_Schedule_Sent", Date},
    {"CareerOrderSupplementFeeScheduleSigned", "S.Fee_Schedule_Signed", Date},
    {"CareerOrderSupplementGuarantee", "(SELECT G.Description FROM CodeCareerGuarantee G WHERE G.Code = S.Guarantee)"}};

constexpr TField CareerFields[] = {{"CareerEmployeeName", "RTRIM(E.First_Name) + ' ' + RTRIM(E.Last_Name)"},
                                   {"CareerStartedOnDate", "C.StartDate", Date},
                                   {"CareerSalaryAccepted", "C.SalaryAccepted", Amount},
                                   {"CareerActualFee", "C.ActualFee", Amount},
                                   {"CareerInvoiceReference", "C.InvoiceReference"},
                                   {"CareerInvoiceAmount", "C.InvoiceAmount", Amount},
                                   {"CareerInvoiceDate", "C.InvoiceDate", Date},
                                   {"CareerPositionTitle", "O.Position_Title"},
                                   {"CareerPONumber", "O.PurchaseOrder", MayBeEmpty},
                                   {"CareerUserOwner", "O.User_Owner"},
                                   {"CareerUserTaken", "O.User_Taken"},
                                   {"CareerTakenDate", "O.Taken_DateTime", Date},
                                   {"CareerTimeTaken", "O.Taken_DateTime", Time}};

constexpr TField AssignmentFields[] = {
    {"AssignmentStartDate", "A.Start_DateTime", Date},
    // Most are entered without a time: then work starts when the order says.
    {"AssignmentStartTime",
     "CASE CONVERT(varchar(8), A.Start_DateTime, 108) WHEN '00:00:00' THEN O.Start_DateTime ELSE A.Start_DateTime END",
     Time},
    {"AssignmentPayRate", "A.RateRGPay", Rate2},
    {"AssignmentBillRate", "A.RateRGBill", Rate2},
    {"AssignmentOTPayRate", "A.RateOTPay", Rate2},
    {"AssignmentOTBillRate", "A.RateOTBill", Rate2},
    {"AssignmentPayRate4", "A.RateRGPay", Rate4},
    {"AssignmentBillRate4", "A.RateRGBill", Rate4},
    {"AssignmentOTPayRate4", "A.RateOTPay", Rate4},
    {"AssignmentOTBillRate4", "A.RateOTBill", Rate4},
    {"AssignmentVendor", "V.Vendor_Name"},
    {"AssignmentVendorChargeRate", "CASE WHEN V.Vendor_ID IS NOT NULL THEN A.RateRGVendor END", Rate2},
    {"AssignmentVendorOTChargeRate", "CASE WHEN V.Vendor_ID IS NOT NULL THEN A.RateOTVendor END", Rate2},
    {"AssignmentEndActualDate", "A.End_Actual_Date", Date},
    {"AssignmentEndEstimateDate", "A.End_Estimate_Date", Date},
    {"AssignmentPONumber", "A.PurchaseOrder", MayBeEmpty}};

constexpr TField UserFields[] = {{"EUserLastName", "Last_Name"},
                                 {"EUserFirstName", "First_Name"},
                                 {"EUserTeamKey", "TeamKey"},
                                 {"EUserInternetSMTPEmail", "InternetSMTPEmail"},
                                 {"EUserInternetHTTPWeb", "InternetHTTPWeb"}};

constexpr TField BranchFields[] = {
    {"AuthorizedName", "(SELECT ValueString FROM JexSysConfig WHERE ConfigKey = 'Internet\\Web\\AuthorizedName')"},
    {"BranchCompany", "ISNULL(NULLIF(CompanyName, ''), Branch_Name)"},
    {"BranchAddress", "REPLACE(" ADDRESS("") ", CHAR(10), ', ')"}, // one line, as in a letterhead
    {"BranchName", "Branch_Name"},
    {"BranchAddress1", "Address1"},
    {"BranchAddress2", "Address2", MayBeEmpty},
    {"BranchCity", "City"},
    {"BranchState", "StateCode"},
    {"BranchPostal", "PostalCode"},
    {"BranchPostalPlus", "PostalCodePlus"},
    {"BranchCountry", "Country"},
    {"BranchPhone", "Phone", Phone},
    {"BranchFacsimile", "Facsimile", Phone}};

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
        return "SELECT NULL, C.Employee_ID, O.Customer_ID, O.Division_ID, "
               "COALESCE(O.TakenContactKey, O.StartContactKey, O.SupervisorContactKey), O.Order_ID, CASE "
               "WHEN O.OrderType = 'C' THEN O.Order_ID END FROM OrderMaster O "
               "LEFT JOIN OrderCareer C ON C.Order_ID = O.Order_ID WHERE O.Order_ID = ?";
    case ctAssignment:
        return "SELECT A.VendorKey, A.Employee_ID, A.Customer_ID, A.Division_ID, "
               "COALESCE(O.TakenContactKey, O.StartContactKey, O.SupervisorContactKey), A.Order_ID, NULL, "
               "A.Assignment_ID FROM OrderAssignment A JOIN OrderMaster O ON O.Order_ID = A.Order_ID "
               "WHERE A.Assignment_ID = ?";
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
    if (form == Amount)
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
    const std::tuple<const char *, TSource, TDirections (*)(const QString &, const QString &)> ways[] = {
        {"assignmentdivisiondrivingdirections", Division, WayToWork},
        {"assignmentbillingdrivingdirections", Order, WayToBilling}};
    for (const auto &[name, to, way] : ways)
        if (const auto found = values.find(name); found != values.end()) {
            const QString link =
                keys[Employee].isEmpty() || keys[to].isEmpty() ? QString() : way(keys[Employee], keys[to]).Link;
            found->second = link.isEmpty() ? QString() : link; // null: missing
        }
}

const QRegularExpression &Token()
{
    static const QRegularExpression token("\\$\\$\\$(\\w+)\\$\\$\\$");
    return token;
}
} // namespace

TMergedText MergeMessage(const QString &text, TJexContext context, const QString &key, const QString &employeeId,
                         const std::map<QString, QString> &own)
{
    TValues values;
    for (auto found = Token().globalMatch(text); found.hasNext();)
        values[found.next().captured(1).toLower()];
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
        if (value && value->isNull() && !merged.Missing.contains(token.captured(1)))
            merged.Missing << token.captured(1);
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
    for (const char *name : {"assignmentdivisiondrivingdirections", "assignmentbillingdrivingdirections"})
        values[name];
    for (const TSourceTable &source : Sources)
        for (const TField &field : source.Fields)
            values[QString(field.Name).toLower()];
    ReadValues(values, context, key, {});
    std::map<QString, QString> known;
    known["today"] = FormatDateTime("mmmm d, yyyy", DateTime::Now());
    for (const auto &[name, value] : values)
        if (emptyToo || !value->isNull())
            known[name] = *value;
    return known;
}

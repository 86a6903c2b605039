// What the back office needs to pay an assignment and bill it: a page for each, and who lacks what.
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"
#include "reports/dossier/Dossier.h"
#include "reports/dossier/Sections.h"
#include "screens/register/ScreenRegister.h"

namespace
{
const QString EmployeeColumns =
    QString(FederalCertificate) +
    ", RTRIM(E.First_Name) + ' ' + CASE WHEN E.Middle_Name > '' THEN LEFT(E.Middle_Name, 1) + '. ' ELSE '' END + "
    "RTRIM(E.Last_Name) AS EmpName, N.SSN, E.Address1 AS EmpAddress1, E.Address2 AS EmpAddress2, E.City AS EmpCity, "
    "E.StateCode AS EmpState, RTRIM(E.PostalCode) + ' ' + ISNULL(E.PostalCodePlus, '') AS EmpPostal, E.Phone AS "
    "EmpPhone, E.UserDefined1 AS EmpUser1, E.UserDefined2 AS EmpUser2, E.UserDefined3 AS EmpUser3, "
    "P.CheckHandlingCode, P.HireDate, S.StateCode AS TaxState, S.FilingStatus AS StateFiling, S.AdditionalAmount AS "
    "StateAdditional, L.LocalCode, CONVERT(int, S.IsExemptBlind) + CONVERT(int, S.IsExemptBlindSpouse) + "
    "CONVERT(int, S.IsExemptOver65) + CONVERT(int, S.IsExemptSelf) + CONVERT(int, S.IsExemptSpecial) + CONVERT(int, "
    "S.IsExemptSpouse) + CONVERT(int, S.IsExemptSpouse65) + S.Dependents + S.AdditionalAllowance + "
    "S.EstimatedAllowance AS StateExemptions";
// Who pays taxes in several places is shown with those of the assignment, or else with the first that are active.
QString EmployeeTables(const char *state, const char *local)
{
    return QString("LEFT JOIN dbo.EmployeePRMaster P ON P.Employee_ID = E.Employee_ID "
                   "LEFT JOIN EmployeePayrollFacts N ON N.Employee_ID = P.Employee_ID "
                   "OUTER APPLY (SELECT TOP 1 * FROM dbo.EmployeePRState F WHERE F.EMPLOYEE_ID = E.Employee_ID "
                   "ORDER BY CASE F.StateCode WHEN %1 THEN 0 ELSE 1 END, F.InActive, F.StateCode, F.GNIS) S "
                   "OUTER APPLY (SELECT TOP 1 * FROM dbo.EmployeePRLocal F WHERE F.EMPLOYEE_ID = E.Employee_ID "
                   "ORDER BY CASE F.LocalCode WHEN %2 THEN 0 ELSE 1 END, F.Inactive, F.LocalCode, F.GNIS) L ")
        .arg(state, local);
}
constexpr char BillingColumns[] =
    "C.Customer_ID, C.Customer_Name, D.Division_Name, D.Industry_Code, B.ProfileDescription, B.ContactName, "
    "B.Address1 AS BillAddress1, B.Address2 AS BillAddress2, B.City AS BillCity, B.StateCode AS BillState, "
    "RTRIM(B.PostalCode) + ' ' + ISNULL(B.PostalCodePlus, '') AS BillPostal, B.Phone AS BillPhone, B.UserDefined1 AS "
    "BillUser1, B.UserDefined2 AS BillUser2, B.UserDefined3 AS BillUser3, B.TaxSchedule, B.InvoiceIsOneTemp";

void PrintedOn(TDossier &dossier)
{
    dossier.PrintReportData("Printed on " + QDateTime::currentDateTime().toString("MM-dd-yyyy 'at' HH:mm:ss") +
                            " by user " + dossier.UserName);
    dossier.PrintBlankLines(1);
}

bool BeginProcessing(TDossier &dossier, const QString &title)
{
    dossier.BeginReport(title);
    PrintedOn(dossier);
    return !dossier.Aborted();
}

void PrintAll(TDossier &dossier, const QString &statement)
{
    for (const QString &assignment : dossier.Database().GetOneColumn(statement, 1))
        if (!dossier.Aborted())
            Print_OAProcDetail(dossier, assignment);
}

QString CityLine(const DossierRows &rows, int row, const QString &of)
{
    const QString city = rows.Value(row, of + "City");
    return city.isEmpty() ? QString()
                          : city + ", " + rows.Value(row, of + "State") + ' ' + rows.Value(row, of + "Postal");
}

// What a record lacks as a whole is said in its place.
void DefineMissing(TDossier &dossier, const DossierRows &rows, int row)
{
    const QString handling = rows.Value(row, "CheckHandlingCode"), billing = CityLine(rows, row, "Bill");
    dossier.Define("handling", handling.isEmpty() ? "NO PAYROLL INFORMATION ON FILE."
                                                  : dossier.TranslateCode("CodePRCheckHandling", handling));
    dossier.Define("empcity", CityLine(rows, row, "Emp"));
    dossier.Define("billcity", billing.isEmpty() ? "NO BILLING INFORMATION ON FILE." : billing);
}
} // namespace

void Print_OAProcDetail(TDossier &dossier, const QString &assignment)
{
    if (!MayOpen(TLoader::ShowPrintPayRoll))
        return;
    const DossierRows rows(
        dossier.Database(),
        QString(
            "SELECT %1, %2, A.Assignment_ID, A.Order_ID, A.RateRGBill, A.RateOTBill, A.RateRGPay, A.RateOTPay, "
            "A.TempToHire_Billing, A.Career_Fee, A.Start_DateTime, A.End_Estimate_Date, "
            "COALESCE(NULLIF(A.PurchaseOrder, ''), O.PurchaseOrder) AS PurchaseOrder, "
            "COALESCE(NULLIF(A.InvoiceField01Data, ''), O.InvoiceField01Data) AS Field1, "
            "COALESCE(NULLIF(A.InvoiceField02Data, ''), O.InvoiceField02Data) AS Field2, "
            "COALESCE(NULLIF(A.InvoiceField03Data, ''), O.InvoiceField03Data) AS Field3, O.branch_id, O.User_Owner, "
            "O.Sales_Type, O.Billing_Code, O.WCCode, O.DOT_Code, T.DOT_Title, O.Client_Job_Title, "
            "O.Processing_Comment FROM OrderAssignment A JOIN OrderMaster O ON O.Order_ID = A.Order_ID "
            "JOIN EmployeeMaster E ON E.Employee_ID = A.Employee_ID %3LEFT JOIN DivisionMaster D "
            "ON D.Division_ID = A.Division_ID LEFT JOIN CustomerMaster C ON C.Customer_ID = A.Customer_ID "
            "LEFT JOIN CustomerBillingProfile B ON B.BillingProfileKey = O.BillingProfileKey "
            "LEFT JOIN IO_DOTCode T ON T.DOT_Code = O.DOT_Code WHERE A.Assignment_ID = ")
                .arg(EmployeeColumns, BillingColumns, EmployeeTables("A.EmployeeTaxState", "A.EmployeeTaxLocal")) +
            Sql("?", assignment));
    if (!rows.Count() || !BeginProcessing(dossier, "Assignment Payroll Processing Information"))
        return;
    DefineMissing(dossier, rows, 0);
    dossier.Define("profit", dossier.Ask(Sql("EXECUTE EP_GET_ASSIGNMENT 'GPDOMAIN', ?", assignment)));
    dossier.Lines(rows, 0, {20, 32, 19, 36}, R"(
Employee Information | Customer / Billing Profile Information
Name: EmpName | Customer ID: Customer_ID
Social Security #: ssn(SSN) | Customer Name: Customer_Name
Address 1: EmpAddress1 | Division Name: Division_Name
Address 2: EmpAddress2 | Industry Code: Industry_Code>>IO_IndustryCode
City/State: {empcity} | Profile Description: ProfileDescription
Phone: phone(EmpPhone) | Contact Name: ContactName
=Employee_UD_1: EmpUser1 | Address 1: BillAddress1
=Employee_UD_2: EmpUser2 | Address 2: BillAddress2
=Employee_UD_3: EmpUser3 | City/State: {billcity}
Check Handling: {handling} | Phone: phone(BillPhone)
Hire Date: HireDate | =BillingMaster_UD_1: BillUser1
Marital Status: FederalFiling>CodePRFilingFED | =BillingMaster_UD_2: BillUser2
@FederalClaim: FederalExemptions | =BillingMaster_UD_3: BillUser3
Fed Addtl Withhold: FederalAdditional | Tax Schedule: TaxSchedule>CodeRMSalesTax
State Withholding: TaxState>CodePRState | One Temp: InvoiceIsOneTemp?
State Filing Status: StateFiling
State Exemptions: StateExemptions
State Addtl Withhold: StateAdditional
Local Tax: LocalCode>CodePRLocal

Order Information
Assignment ID: Assignment_ID | Order ID: Order_ID
Branch Name: branch_id>CFG_BranchProfile | PO Number: PurchaseOrder
User Owner: User_Owner>CFG_UserProfile | Invoice Field 1: Field1
Sales Type: Sales_Type>IO_SalesType | Invoice Field 2: Field2
Gross Profit: {profit} | Invoice Field 3: Field3
Bill Rate: RateRGBill | OT Bill Rate: RateOTBill
Pay Rate: RateRGPay | OT Pay Rate: RateOTPay
Temp To Hire Fee: TempToHire_Billing | Start Date/Time: Start_DateTime
Career Fee: Career_Fee | End Estimate Date: End_Estimate_Date
Billing Code: Billing_Code behind(' - ', Billing_Code) billing(Billing_Code) [87]
WC Code: WCCode behind(' - ', WCCode) wc(WCCode) [87]
DOT Code: DOT_Code with(' - ', DOT_Title) [87]
Client Job Title: Client_Job_Title [87]
* Processing Comment: Processing_Comment
)");
    dossier.PrintFooter();
}

void Print_OAProc(TDossier &dossier, const QString &since)
{
    PrintAll(dossier, Sql("EXECUTE EP_VB_GET_OAPROCID ?", since));
}

void Print_OAProcRange(TDossier &dossier, const QString &from, const QString &to)
{
    PrintAll(dossier, Sql("EXECUTE EP_VB_GET_OA_RANGE ?, ?", from, to));
}

// Who works, or is billed, and has no first field of the agency's own, which ties them to the payroll program.
void Print_OAProcExcept(TDossier &dossier)
{
    if (!MayOpen(TLoader::ShowPrintPayRoll))
        return;
    const bool everyBranch =
        dossier.Database().ConfigSysReadString(Setting::BranchFilter).compare("NONE", Qt::CaseInsensitive) == 0;
    const QString branches =
        everyBranch ? "" : " AND %1.Branch_ID IN (SELECT BranchKey FROM SecurityFilterUserBranches)";
    const QString title = "Assignment Processing - Exception Listing";
    if (!BeginProcessing(dossier, title))
        return;
    const DossierRows employees(
        dossier.Database(),
        QString("SELECT %1 FROM EmployeeMaster E %2WHERE E.Assignment_Active_Count > 0 AND E.UserDefined1 IS NULL")
                .arg(EmployeeColumns, EmployeeTables("''", "''")) +
            (everyBranch ? "" : branches.arg("E")) + " ORDER BY E.Last_Name, E.First_Name, E.Employee_ID");
    for (int row = 0; row < employees.Count() && !dossier.Aborted(); ++row) {
        dossier.PrintSubHeading("Employee Information");
        DefineMissing(dossier, employees, row);
        dossier.Lines(employees, row, {21, 38, 21, 38}, R"(
Name: EmpName | =Employee_UD_1: EmpUser1
Social Security #: ssn(SSN) | =Employee_UD_2: EmpUser2
Address 1: EmpAddress1 | =Employee_UD_3: EmpUser3
Address 2: EmpAddress2 | Fed Marital Status: FederalFiling>CodePRFilingFED
City/State: {empcity} | @FederalClaim: FederalExemptions
Phone: phone(EmpPhone) | Addtl Fed Withholding: FederalAdditional
Check Handling: {handling} | State Withholding: TaxState>CodePRState
Hire Date: HireDate | State Filing Status: StateFiling
Local Tax: LocalCode>CodePRLocal | State Exemptions: StateExemptions
 | Addtl St Withholding: StateAdditional
)");
    }
    if (!employees.Count()) {
        dossier.PrintBlankLines(3);
        dossier.PrintReportData("No employee exceptions were found.");
    }
    if (!BeginProcessing(dossier, title))
        return;
    const DossierRows profiles(
        dossier.Database(), QString("SELECT DISTINCT %1 FROM OrderMaster O "
                                    "JOIN CustomerBillingProfile B ON B.BillingProfileKey = O.BillingProfileKey "
                                    "JOIN DivisionMaster D ON D.Division_ID = O.Division_ID "
                                    "JOIN CustomerMaster C ON C.Customer_ID = D.Customer_ID "
                                    "WHERE O.Quantity_Active_Count > 0 AND B.UserDefined1 IS NULL")
                                    .arg(BillingColumns) +
                                (everyBranch ? "" : branches.arg("O")) + " ORDER BY C.Customer_Name, D.Division_Name");
    for (int row = 0; row < profiles.Count() && !dossier.Aborted(); ++row) {
        dossier.PrintSubHeading("Customer/Billing Profile Information");
        DefineMissing(dossier, profiles, row);
        dossier.Lines(profiles, row, {15, 40, 19, 40}, R"(
Customer Name: Customer_Name | Division Name: Division_Name
Contact Name: ContactName | Profile Description: ProfileDescription
Address 1: BillAddress1 | =BillingMaster_UD_1: BillUser1
Address 2: BillAddress2 | =BillingMaster_UD_2: BillUser2
City/State: {billcity} | =BillingMaster_UD_3: BillUser3
Phone: phone(BillPhone) | Tax Schedule: TaxSchedule>CodeRMSalesTax
)");
    }
    if (!profiles.Count()) {
        dossier.PrintBlankLines(3);
        dossier.PrintReportData("No customer exceptions were found.");
    }
    dossier.PrintFooter();
}

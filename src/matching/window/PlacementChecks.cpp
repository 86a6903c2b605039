#include "matching/window/PlacementChecks.h"

#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "orders/orders.h"

TPlacementRules::TPlacementRules(const QString &orderId)
{
    StopDNSBToCustomer = db1->ConfigSysYesNo(Setting::StopDNSBToCustomer);
    AllowHistoryInactiveEmployee = db1->ConfigSysYesNo(Setting::AllowHistoryInactiveEmployee);
    if (orderId.isEmpty())
        return;
    const TNamedRow order =
        db1->Row(Sql("SELECT O.OrderType, O.End_Actual_Reason, C.DoNotService, S.IsDefault FROM OrderMaster O "
                     "LEFT JOIN CustomerMaster C ON C.Customer_ID = O.Customer_ID "
                     "LEFT JOIN CustomerBillingProfile P ON P.BillingProfileKey = O.BillingProfileKey "
                     "LEFT JOIN IO_CreditStatus S ON S.Code = P.CreditStatus WHERE O.Order_ID = ?",
                     orderId));
    IsCareer = order.Text("OrderType") == u"C";
    IsClosed = !order.Text("End_Actual_Reason").isEmpty();
    DoNotService = order.Flag("DoNotService");
    CreditStatusDefault = order.Flag("IsDefault") && db1->ConfigSysYesNo(Setting::StopNoCreditCheck);
}

QString PlacementWarning(const TCandidateFacts &who)
{
    const QString start = "Do not assign " + who.Name + " - ";
    if (!who.HasPayroll)
        return start + "No payroll information on file";
    if (!who.HasStateTax)
        return start + "No state tax information on file";
    if (!who.ExpiredCredentials.isEmpty())
        return start + "Expired Certifications (" + who.ExpiredCredentials + ')';
    if (!who.MissingRequirements.isEmpty())
        return start + "Missing Order Requirements (" + who.MissingRequirements + ')';
    return {};
}

QString PlacementRefusal(const TCandidateFacts &who, const TPlacementRules &rules)
{
    if (rules.DoNotService)
        return CustomerNotServed;
    if (!who.IsApproved)
        return "Employee " + who.Name + " must be approved before being assigned";
    if (rules.StopDNSBToCustomer && who.IsDNSB)
        return "Employee " + who.Name + " is DNSB at this customer so they can't be assigned";
    if (who.IsInactive && !rules.AllowHistoryInactiveEmployee)
        return "Can't assign " + who.Name + " - employee is inactive";
    if (rules.CreditStatusDefault && !rules.IsCareer)
        return CreditNotChecked;
    return {};
}

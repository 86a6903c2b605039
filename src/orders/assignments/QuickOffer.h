#pragma once

#include "orders/orders.h"

// What the database says of the two before the one is offered the other.
struct TEligibility {
    bool ExpiredCredentials = false, MissingRequirements = false;
    bool PayrollOnFile = false, StateTaxOnFile = false;
    bool EmployeeApproved = false;
    bool EmployeeIsDNSBToCustomer = false; // not to be sent back there
    bool StopDNSBToCustomer = false;       // the agency refuses such people
    bool DoNotService = false;             // the customer gets nobody
    bool AllowHistoryInactiveEmployee = false, EmployeeInactive = false;
    bool CreditStatusDefault = false; // nobody has looked at the customer's credit yet, and the agency insists on it
    QString AlertMessage;
};
TEligibility AskEligibility(const QString &employeeId, const QString &orderId);
// Why Quick Assign refuses; empty when nothing speaks against it. The first reason counts. The offer itself asks this
// only for what has changed since it was opened: what must hold for every assignment belongs in its WhyNotAccepted.
QString Refusal(const TEligibility &eligibility);
// The part of it that holds for every offer: what the records of the customer and the employee say.
QString RefusalByRecords(const TEligibility &eligibility);

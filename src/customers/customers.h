#pragma once

#include <QString>

// What other areas ask of the screens of customers, their divisions and contacts. Each opens a record, or comes back to
// the open one; without a key a new one.

void LoadCustomerMasterForm(const QString &customerId);
void LoadDivisionMasterForm(const QString &divisionId, const QString &customerId = {}); // a new one of the customer
// A new contact of a division, or one that takes the data of an employee.
void LoadContactMasterForm(const QString &contactId, const QString &divisionId = {}, const QString &employeeId = {});
void UpdateContactInformation(const QString &contactId); // the next call is planned anew: an open master follows

// What a billing profile, or a customer with all its profiles, owes: one line on the label, the rest in its hint.
void ReceivableSummaryOneLine(const QString &key, bool ofProfile, class QLabel &label);

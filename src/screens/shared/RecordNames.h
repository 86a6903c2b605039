#pragma once

#include <QString>
#include <utility>

class QComboBox;
class QWidget;

// How records are named beside fields: by a memo or a label that shows name, address and telephone. A right click there
// offers an e-mail and a letter.
void GetEmployeeNAP(const QString &id, QWidget &control);
void GetDivisionNAP(const QString &id, QWidget &control);
void GetDivisionCDN(const QString &id, QWidget &control); // customer and division name
void GetCustomerCustName(const QString &id, QWidget &control);
void GetCustomerCustAndBillName(const QString &id, QWidget &control);
void GetOrderCareerSupplement(const QString &id, QWidget &control);
void GetOrderQuillonSummary(const QString &id, QWidget &control);
void GetOrderAssignSummary(const QString &id, QWidget &control); // its first line
void GetVendorNAP(const QString &id, QWidget &control);

QString GetEmployeeFullName(const QString &id, QWidget *control = nullptr);
std::pair<QString, QString> GetEmployeeFirstLastName(const QString &id);
QString GetContactNamePhone(const QString &id, const QString &customerId = {}); // and where else he works now
QString CustomerNameFromID(const QString &id);
QString ContactNameFromID(const QString &id);

// The administrators' names in a list of users ("OWEN - Owen Reyes") are red.
void RefreshAdminUsers();
void MarkAdminUsers(QComboBox &users);

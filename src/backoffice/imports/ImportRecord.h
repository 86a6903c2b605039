#pragma once

#include "foundation/values/Decimal.h"

#include <QDate>
#include <QString>
#include <optional>
#include <vector>

// Hours as a customer's file tells them, on their way into a line of the interchange format.
class TIIFInfo
{
public:
    QString EmployeeName;
    QDate WeekEndingDate;
    QString Job, Project; // customer and assignment number
    Decimal Duration;
    QString Status, PayCode, Note, Reference;
    std::optional<Decimal> Item, BItem;         // pay and bill rate, where the file gives them
    bool FConcatenatedAssignmentNumber = false; // Project is a key made of what the file says: no assignment was found

    QString LineFormat() const;

    // Each looks for the one assignment that the customer's own key means: it fills Project and the customer's name, or
    // notes what was looked for.
    void GetAssignmentNumberFromUserDefined1(const QString &key, QString &customerName,
                                             std::optional<Decimal> billRate = {});
    void GetAssignmentNumberFromEmployeeUserDefined1(const QString &key, const QString &customerId,
                                                     QString &customerName);
    void GetAssignmentNumberFromInvoiceFieldData(const QString &reference, const QString &customerId,
                                                 QString &customerName, const QString &employeeId);
    bool IsValidEmployeeAssignment(const QString &socialSecurityNumber) const;

private:
    void TakeOnlyAssignment(const QString &query, const QString &uniqueId, const QString &composedKey,
                            QString &customerName);
};

// Records in the order in which they came; the same person, assignment, code and week add up.
class TRecordList
{
public:
    void AddValue(const TIIFInfo &record);
    const std::vector<TIIFInfo> &Records() const { return FRecords; }

private:
    std::vector<TIIFInfo> FRecords;
    QHash<QString, std::size_t> FPlaces;
};

inline constexpr char NoAssignment[] = "?"; // in place of a number: it could be a stranger's

QString MonthFirst(QDate date); // "01/09/2010"
QString RoundTo2Decimals(const Decimal &value);

// Each answers an empty text when nothing, or not exactly one, was found.
QString GetCustomerID(const QString &companyName);
QString GetCustomerNameFromAssignmentNumber(const QString &number, const QString &customerName);
QString RecordNumber(const QString &cell); // "14" was shown as 00000014: a sheet's numbers come without their zeros
QString NicknameToEmployeeID(const QString &nickname);
QString GetEmpIDByName(const QString &name); // "Last, First" or "First Last"
QString GetAsgnNumber(const QString &customerId, const QString &employeeId, QDate day);
QString GetAsgnNumberByCustEmpBill(const QString &customerId, const QString &employeeId, const QString &billCode,
                                   QDate weekEnding);
Decimal GetCustStartOT(const QString &assignmentNumber); // weekly hours behind which overtime starts

#pragma once

#include "foundation/Context.h"
#include "foundation/values/DateTime.h"

#include <QString>
#include <QStringList>
#include <utility>

class TJexDatabase;

// Small questions to the main connection: codes and their descriptions, keys of related records, whether something
// exists. An empty answer means that nothing was found.

// --- Codes and descriptions ---
QString GetCodeDescription(const QString &code, const QString &table);
QString GetCodeInfo(const QString &code, const QString &searchType); // "Industry", "SOC", "DOT", "Skill", "WCCode" ...
QString DescriptionToCode(const QString &description, const QString &table);
QString CodeOfText(const QString &codeAndDescription); // "OR" of "OR - Oregon"; empty without " - "
// The table's default code, or its smallest one.
QString GetDefaultOrMin(const QString &table, const QString &whereClause = {});

QString VendorIDToVendorName(const QString &vendorId);
QString BranchIDToTaxGroup(const QString &branchId); // "key - company name"
QString TransactionCategoryDescription(int code);
int TransactionCategoryCode(const QString &description);

// --- Places ---
struct AddressInfo {
    QString City, StateCode, PostalCode, County, Country, CountyCode;
    bool IsEmpty() const { return City.isEmpty() && StateCode.isEmpty() && Country.isEmpty(); }
};
AddressInfo GeoLocationKeyToAddressInfo(const QString &geoLocationKey);
QString AddressInfoText(const AddressInfo &info, const QString &delimiter); // city, state, county, country
QString AddressIdToGeoLocationKey(const QString &addressId);

// --- Keys of related records ---
QString PRTaxGroupKeyFromBranchID(const QString &branchId);
QString CheckbookIDToBranchID(const QString &checkbookId);
QString DefaultPaymentAddress(const QString &vendorId);
struct CorporationAndDepartment {
    QString Corporation, Department;
};
CorporationAndDepartment CorporationAndDepartmentFromBillingProfileKey(const QString &billingProfileKey);
std::pair<DateTime, DateTime> GetFirstLastAdvancedScheduleAssignmentDates(TJexDatabase &database,
                                                                          const QString &assignmentId,
                                                                          const QString &employeeId);

// --- Existence ---
bool RecordExists(TJexContext context, const QString &id); // employees, divisions, orders, career orders
bool IsActiveUser(const QString &id);                      // else he has left
bool EmployeeHasPayrollHistory(const QString &employeeKey);
bool EmployeeHasPayrollMaster(const QString &employeeId);
bool AnyBillingDataForCust(const QString &customerId);
bool AnyBillingDataForDiv(const QString &divisionId);

// --- Configuration ---
bool UsingSTEEngine(TJexDatabase &database); // read once after each login
bool RemoveInactivesFromHotList();
QDate LastDayOfPreviousTimecardWeek(); // today on the week's last day

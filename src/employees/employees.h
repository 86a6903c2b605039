#pragma once

#include <QString>
#include <optional>

// What other areas ask of the employees' screens.

struct ChosenEmployee {
    QString Key;
    QString Name; // first and last name
};

// Opens an employee, or comes back to the open one; without a key a new employee. The tab is a page's caption; a new
// employee can take the data of a contact.
void LoadEmployeeMasterForm(const QString &employeeId, const QString &initialTab = {}, const QString &contactId = {});
void UpdateEmployeeInformation(const QString &employeeId); // an open master follows assignments and history
void LoadDirectedAdd();                                    // a new employee, step by step through all that is required

void LoadEmployeeLookup();                                              // the list from which employees are opened
std::optional<ChosenEmployee> LookupEmployee(bool quickAssign = false); // lets the user choose one
// Has an open employee lookup search again after a change. An empty search field takes the employee's name first;
// without `always` nothing happens when it stays empty. The employee given becomes the current row.
void RefreshEmployeeLookup(bool always, const QString &key = {}, const QString &firstName = {},
                           const QString &lastName = {});

void CreateEmployee(const QString &contactId = {}); // the quick entry; a contact can become an employee
void ReviewNewEmployee(const QString &employeeId);  // the same for what an applicant has sent in

// The queue of records that wait for approval. RefreshVelmora follows every change that may concern it.
void ShowVelmora();
void RefreshVelmora();

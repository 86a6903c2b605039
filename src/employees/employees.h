#pragma once

#include <QString>
#include <optional>

// What other areas ask of the employees' screens.

struct ChosenEmployee {
    QString Key;
    QString Name; // first and last name
};

void LoadEmployeeLookup();                                              // the list from which employees are opened
std::optional<ChosenEmployee> LookupEmployee(bool quickAssign = false); // lets the user choose one
// Has an open employee lookup search again after a change. An empty search field takes the employee's name first;
// without `always` nothing happens when it stays empty. The employee given becomes the current row.
void RefreshEmployeeLookup(bool always, const QString &key = {}, const QString &firstName = {},
                           const QString &lastName = {});

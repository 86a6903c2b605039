#pragma once

#include <QString>
#include <functional>

class TJexPopupMenu;

// The commands on an employee, the same on every screen that names one. Each opens a screen by its loader's name; what
// isn't built yet is disabled.

// Adds them to a menu. The handler gets the command's tag.
void AddEmployeeCommands(TJexPopupMenu &menu, const std::function<void(int tag)> &onClick);

// What the current row's employee allows of them.
void AllowEmployeeCommands(TJexPopupMenu &menu, bool hasPayroll, bool isActive);

// Runs a command by its tag; false for one that isn't an employee's or that the user may not run.
bool DoEmployeePopup(const QString &employeeId, int tag);

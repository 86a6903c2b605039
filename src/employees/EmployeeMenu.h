#pragma once

#include <QString>
#include <functional>

class TJexPopupMenu;

// The commands on an employee, the same on every screen that names one. Each opens a screen by its loader's name; what
// isn't built yet is disabled.

// Adds them to a menu. The handler gets the command's tag.
void AddEmployeeCommands(TJexPopupMenu &menu, const std::function<void(int tag)> &onClick);

// Runs a command by its tag; false for one that isn't an employee's.
bool DoEmployeePopup(const QString &employeeId, int tag);

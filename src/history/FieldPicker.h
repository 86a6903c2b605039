#pragma once

#include <QString>

// Lets the user choose a field of letters and messages: "$$$EmployeeFirstName$$$"; empty when none was chosen.
QString ChooseMergeField();

#pragma once

#include <QStringList>

// Lets the user choose a field of letters and messages: "$$$EmployeeFirstName$$$"; empty when none was chosen.
QString ChooseMergeField();
// As the user knows them: "Employee First Name"; the name itself when it is no such field.
QStringList MergeFieldCaptions(const QStringList &names);

#pragma once

#include <QString>

// The box that warns of a flagged record.
void EmployeeAlert(const QString &employeeId, const QString &message); // "Employee Alert: / Ann Lee: message"
void DivisionAlert(const QString &message);

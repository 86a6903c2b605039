#pragma once

#include <QString>

// What an employee has elected for a state's income tax or for a local tax; without a code a further one is added. True
// when something was saved.
bool EditStateTax(const QString &employee, const QString &state);
bool EditLocalTax(const QString &employee, const QString &tax);

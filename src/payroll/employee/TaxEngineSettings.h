#pragma once

#include <QString>

class TJexGridSQL;

// What an employee has elected for a tax, in the terms of the outside tax engine. The grids are the lists of the
// payroll master, with the tax as their current row. True when something was saved.
bool EditStateSettings(const QString &employee, const QString &state);           // as a list of settings
bool EditStateElections(const QString &employee, const TJexGridSQL &stateTaxes); // a form for each state
bool EditLocalSettings(const QString &employee, const TJexGridSQL &localTaxes);

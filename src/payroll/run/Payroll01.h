#pragma once

#include "payroll/payroll.h"

class TJexDatabase;

// The bridge to the outside payroll library, which calculates taxes and knows tax locations (GNIS codes) when the
// agency has licensed it. Without the library, or without the entry that is asked for, a call does nothing.

inline QString Payroll01Folder; // where it lies; empty: beside the program
bool Payroll01Has(const char *entry);

void Payroll01Calculate(TJexDatabase &database, int processId);
void Payroll01GnisWorksiteSetup(TJexDatabase &database, const QString &employeeId, const QString &assignmentId = {});

// The name of a location, a municipality or a school district; empty when the library can't tell.
QString Payroll01GnisLocationName(TJexDatabase &database, const QString &location);
QString Payroll01GnisMunicipalityName(TJexDatabase &database, const QString &location, const QString &municipality);
QString Payroll01GnisSchoolName(TJexDatabase &database, const QString &location, const QString &school);

// Lets the user pick a location for an employee or a division: the context is a TJexContext. The answer is the modal
// result; the codes are the chosen ones then.
int Payroll01GnisSelect(TJexDatabase &database, int context, const QString &id, TGnisCodes &codes);

// The text of a label that shows a location.
QStringList Payroll01GnisFullLocationHtml(TJexDatabase &database, const TGnisCodes &codes);

// The library's number of a state; -1 for an unknown one.
int StateAbbreviationToCode(const QString &state);

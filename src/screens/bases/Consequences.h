#pragma once

#include "screens/bases/PutFields.h"

#include <vector>

// One click in a setup screen can end or move something for many people: a leave plan, a tax, a branch. The table in
// Consequences.cpp says which values do, and finds those whom it concerns. Every save of a record or a setting looks
// there: it asks once, and only when there is somebody. A new box that does such a thing gets a line there.
struct TConsequence {
    const char *Table, *Column; // a setting has its name here, and no column
    const char *Value;          // when the field gets this one; none: any other than before
    QString Found;              // SQL: what it concerns, with @key of the record and the @new value. No rows: no harm
    const char *Text;           // %1 is what was found, %2 the caption of the field
};
const std::vector<TConsequence> &Consequences();
QStringList Concerned(const TConsequence &consequence, const QString &key, const QString &value); // as SQL

// False when the user would rather not save that.
bool ConsequencesAreMeant(const TForm &form, const QString &table, const TTableRecord &key);
bool ConsequencesAreMeant(const QString &setting, const QString &value);

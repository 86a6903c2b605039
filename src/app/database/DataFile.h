#pragma once

#include "app/database/Scripts.h"

class TJexDatabase;

// Rows in a text file, loaded into the tables that are still empty. Lines: "# remark"; "> Table", a tab and the names
// of its columns, with tabs between them; then a line a row, with tabs between the values. An empty value repeats the
// one above, "~" is NULL, "file:NAME" the bytes of a file beside this one. Dates may be given from the day of loading:
// "@-12", "@3 08:30"; "@w-2" is the Sunday that ended the week two weeks ago, "@w-2+1" the Monday after it.
void LoadDataFile(TJexDatabase &database, const QString &root, const Script &file);

#pragma once

#include <QStringList>

class TJexDatabase;

// Copies all rows of a table from one server to another, keys and all; what stood there goes. The columns are those
// that both have.
void CopyTable(TJexDatabase &from, TJexDatabase &to, const QString &table);

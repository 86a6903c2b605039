#pragma once

#include "app/database/Scripts.h"

#include <QHash>
#include <QString>

class TJexDatabase;

// A column as it is in the database.
struct Column {
    QString Type;
    int Length, Digits, Decimals; // of a text without limit -1
    bool IsNullable;
};

// The type that an older column gets, so that it holds what it held and all that the script's type holds: a longer
// text, a more exact number, letters of every language. Empty when it stays.
QString NewType(const Column &old, const ColumnLine &wanted);

// Changes the columns of a table, by their names, to new types. What stands in the way (keys, indexes, defaults) is
// taken away first and made anew; foreign keys and full-text indexes must be gone.
void ChangeTypes(TJexDatabase &database, const QString &table, const QHash<QString, QString> &types);

#pragma once

#include "foundation/database/Database.h"
#include "foundation/database/NamedRow.h"
#include "foundation/values/TextLib.h"

#include <QHash>
#include <QSet>

// Rows by their column "Found", in capital letters. Many come with one question, in which "?" stands for the keys: on a
// slow line each question counts.
using TFoundRows = QMultiHash<QString, TNamedRow>;

inline TFoundRows FindMany(TJexDatabase &database, const char *statement, const QStringList &keys)
{
    TFoundRows found;
    for (const QString &some : BuildSQLInLists(QSet<QString>(keys.begin(), keys.end()).values()))
        for (const TNamedRow &row : database.Rows(QString::fromLatin1(statement).replace(u'?', some)))
            found.insert(row.Text("Found").toUpper(), row);
    return found;
}

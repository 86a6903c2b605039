#pragma once

#include "foundation/values/Currency.h"

#include <QDate>
#include <QHash>
#include <QStringList>
#include <memory>
#include <vector>

class TRow;

// A row of a query, read by the names of its columns, in any letter case:
//
//     for (const TNamedRow &row : db1->Rows(Sql("EXECUTE JexAIM_TimeCardList ?", batch)))
//         Show(row.Text("Employee"), row.Date("WeekEnding"));
//
// A column that the query doesn't have raises, and so does a text where a number is asked for. NULL is an empty text,
// 0, no and no date.
class TNamedRow
{
public:
    TNamedRow() = default;
    explicit TNamedRow(const TRow &answer); // the names; Read takes the values
    void Read(const TRow &answer);
    bool Found() const { return FFound; } // false: the query had no row, and all values are empty

    QString Text(const char *name) const; // without blanks around it
    qint64 Number(const char *name) const;
    Currency Money(const char *name) const;
    Decimal Exact(const char *name) const; // a number of any size and scale
    bool Flag(const char *name) const;
    QDate Date(const char *name) const;

    // What a later answer to the same query says otherwise: of each such column its name, the value here and the one
    // there.
    struct TDifference {
        QString Column, Here, There;
    };
    std::vector<TDifference> Differences(const TNamedRow &later) const;

private:
    struct TColumns {
        QStringList Names;
        QHash<QString, int> Places; // by name in upper case
    };
    const QString &Value(const char *name) const;
    std::shared_ptr<const TColumns> FColumns;
    QStringList FValues;
    bool FFound = false;
};

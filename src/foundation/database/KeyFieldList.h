#pragma once

#include <QStringList>
#include <vector>

class GridTarget;

struct TKeyField {
    QString FFieldName;
    QString FOperator = QStringLiteral("=");
    QString FValue; // as it stands in the statement: 'O''Brien', 12, NULL
};

// Builds the statements of one table from its key, the names of columns and their values. Names come from the program's
// own code; values are SQL literals: QuotedStr, NULLorQuotedStr or a number.
//
//     TKeyFieldList record(1, "GL_CHECKBOOK");
//     *record.GetKeyFieldAtIndex(1) = {"CheckbookKey", "=", QuotedStr(key)};
//     record.AddFieldNamesAndValues({"Name", "NextCheck"}, {QuotedStr(name), JexIntToStr(number)});
//     db1->ExecuteCommand(record.UpdateStatement());
class TKeyFieldList
{
public:
    explicit TKeyFieldList(int keyFields = 1, const QString &table = {});

    QString FTableName;
    QStringList FFieldNamesList, FValuesList; // in matching order

    TKeyField &AddField();
    TKeyField *GetKeyFieldAtIndex(int index); // from 1; none out of range
    void Clear() { FKeys.clear(); }
    void Reset(); // empties everything, but keeps the number of key fields

    void AddFieldNames(const QStringList &names) { FFieldNamesList += names; }
    void AddValues(const QStringList &values) { FValuesList += values; }
    void AddFieldNamesAndValues(const QStringList &names, const QStringList &values);

    QString FieldNamesListText() const { return FFieldNamesList.join(QLatin1String(", ")); }
    QString ValuesListText() const { return FValuesList.join(QLatin1String(", ")); }
    QString FieldValuePairs() const;           // "Name='Main', NextCheck=1001"
    QString WhereClause() const;               // "CheckbookKey='7' AND Line=2"
    QString NonNullProperty(bool names) const; // the names, or the values, of the key fields that have a name
    QString QuotedFields() const;              // the key's values: "7" + "2"

    // For the list's own table, or another one.
    QString InsertStatement(const QString &table = {}) const;
    QString UpdateStatement(const QString &table = {}) const;
    QString DeleteStatement(const QString &table = {}) const;
    QString SelectStatement(const QString &table = {}) const;

    // The row of a grid that shows this key, found by the headings in row 0; -1 when there is none.
    int FindRow(const GridTarget &grid) const;

private:
    QString Table(const QString &table) const { return table.isEmpty() ? FTableName : table; }
    std::vector<TKeyField> FKeys;
};

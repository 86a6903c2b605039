#pragma once

#include "foundation/values/Currency.h"
#include "foundation/values/DateTime.h"

#include <QString>
#include <concepts>
#include <initializer_list>

// A value as it stands in a statement: quoted and harmless whatever it holds.
class SqlValue
{
public:
    SqlValue(const QString &text);
    SqlValue(const char *text) : SqlValue(QString::fromUtf8(text)) {}
    SqlValue(std::nullptr_t) : FText(QStringLiteral("NULL")) {}
    SqlValue(std::integral auto number) : FText(QString::number(qlonglong(number))) {} // a bool is 1 or 0
    SqlValue(Currency amount) : FText(amount.ToString(4)) {}
    SqlValue(const Decimal &number);
    SqlValue(QDate date);           // '01/31/2009', NULL for no date
    SqlValue(const DateTime &when); // '01/31/2009 16:05:00.000', NULL for none
    const QString &Text() const { return FText; }

protected:
    SqlValue() = default;
    QString FText;
};

// NULL for an empty text.
struct OrNull : SqlValue {
    OrNull(const QString &text) : SqlValue(text)
    {
        if (text.trimmed().isEmpty())
            FText = QStringLiteral("NULL");
    }
};

// The name of a table, a column or a procedure: "CFG_Lock", "dbo.History". Anything unusual in it is bracketed.
struct SqlName : SqlValue {
    explicit SqlName(const QString &name);
};

QString FillSql(const QString &pattern, std::initializer_list<SqlValue> values);

// A statement with values in place of its question marks, in order:
//
//     db1->ExecuteCommand(Sql("UPDATE History SET Subject = ? WHERE HISTORY_ID = ?", subject, id));
//
// Texts from users, files and the database reach a statement in this way or through QuotedStr and its kin, never bare.
template <typename... Values> QString Sql(const char *pattern, const Values &...values)
{
    return FillSql(QString::fromUtf8(pattern), {SqlValue(values)...});
}

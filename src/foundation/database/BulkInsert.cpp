#include "foundation/database/BulkInsert.h"

#include "foundation/database/Database.h"
#include "foundation/database/Odbc.h"
#include "foundation/database/Row.h"
#include "foundation/database/SqlText.h"

namespace
{
constexpr std::size_t MostParameters = 2000, MostRows = 1000; // of a statement, as SQL Server allows

// A value as the driver reads it.
struct Parameter {
    SQLSMALLINT CType, SqlType, Digits;
    SQLULEN Size;
    QByteArray Data;
    SQLLEN Length = SQL_NULL_DATA;

    Parameter(const TBulkInsert::Value &value, std::size_t kind)
    {
        if (kind == 2) {
            CType = SQL_C_SBIGINT, SqlType = SQL_BIGINT, Size = 19, Digits = 0;
            if (const qint64 *whole = std::get_if<qint64>(&value))
                Put(whole, sizeof *whole);
        } else if (kind == 3) {
            CType = SQL_C_CHAR, SqlType = SQL_DECIMAL, Size = 19, Digits = 4;
            if (const Currency *amount = std::get_if<Currency>(&value)) {
                const QByteArray text = amount->ToString(4).toLatin1();
                Put(text.constData(), text.size());
            }
        } else {
            CType = SQL_C_WCHAR, SqlType = SQL_WVARCHAR, Size = 4000, Digits = 0;
            if (const QString *text = std::get_if<QString>(&value))
                Put(text->utf16(), text->size() * 2);
        }
    }

private:
    void Put(const void *value, qsizetype size)
    {
        Data = QByteArray(static_cast<const char *>(value), size);
        Length = size;
    }
};
} // namespace

TBulkInsert::TBulkInsert(TJexDatabase &database, const QString &table, const QStringList &columns)
    : FDatabase(database),
      FInsert(
          QStringLiteral("INSERT INTO %1 (%2) VALUES ").arg(SqlName(table).Text(), columns.join(QStringLiteral(", ")))),
      FColumns(std::size_t(columns.size())), FMostValues(std::min(MostParameters / FColumns, MostRows) * FColumns),
      FKinds(FColumns)
{
}

void TBulkInsert::Add(std::initializer_list<Value> row)
{
    Q_ASSERT(row.size() == FColumns);
    std::size_t column = 0;
    for (const Value &value : row) {
        if (value.index())
            FKinds[column] = value.index();
        ++column;
        FValues.push_back(value);
    }
    if (FValues.size() == FMostValues)
        Send();
}

void TBulkInsert::Finish()
{
    if (!FValues.empty())
        Send();
}

void TBulkInsert::Send()
{
    std::vector<Parameter> parameters; // must not move while the statement lives
    parameters.reserve(FValues.size());
    for (std::size_t i = 0; i < FValues.size(); ++i)
        parameters.emplace_back(FValues[i], FKinds[i % FColumns]);

    TRow row(FDatabase);
    for (std::size_t i = 0; i < parameters.size(); ++i) {
        Parameter &each = parameters[i];
        if (SQLBindParameter(row.Handle(), SQLUSMALLINT(i + 1), SQL_PARAM_INPUT, each.CType, each.SqlType, each.Size,
                             each.Digits, each.Data.data(), each.Data.size(), &each.Length) == SQL_ERROR)
            FDatabase.CheckODBCError(row.Handle());
    }
    const QString marks = u'(' + QStringList(qsizetype(FColumns), QStringLiteral("?")).join(u',') + u')';
    row.InitializeSQL(FInsert + QStringList(qsizetype(FValues.size() / FColumns), marks).join(u','));
    row.Finish();
    FValues.clear();
}

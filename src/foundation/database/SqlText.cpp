#include "foundation/database/SqlText.h"

#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/Exception.h"

#include <algorithm>

SqlValue::SqlValue(const QString &text) : FText(QuotedStr(text)) {}

SqlValue::SqlValue(const Decimal &number) : FText(number.ToString()) {}

SqlValue::SqlValue(QDate date)
    : FText(date.isValid() ? u'\'' + date.toString(QStringLiteral("MM/dd/yyyy")) + u'\'' : QStringLiteral("NULL"))
{
}

SqlValue::SqlValue(const DateTime &when)
    : FText(when.IsNull() ? QStringLiteral("NULL")
                          : u'\'' + when.Date().toString(QStringLiteral("MM/dd/yyyy ")) +
                                when.Time().toString(QStringLiteral("HH:mm:ss.zzz")) + u'\'')
{
}

SqlName::SqlName(const QString &name)
{
    const auto plain = [](QChar c) { return c.isLetterOrNumber() || QStringView(u"_#@$.").contains(c); };
    if (!name.isEmpty() && std::all_of(name.begin(), name.end(), plain) && !name[0].isDigit())
        FText = name;
    else
        FText = u'[' + QString(name).replace(u']', QStringLiteral("]]")) + u']';
}

QString FillSql(const QString &pattern, std::initializer_list<SqlValue> values)
{
    QString sql;
    sql.reserve(pattern.size() + qsizetype(values.size()) * 16);
    auto value = values.begin();
    bool inQuotes = false;
    for (const QChar c : pattern) {
        if (c == u'\'')
            inQuotes = !inQuotes;
        if (c != u'?' || inQuotes) {
            sql += c;
            continue;
        }
        if (value == values.end())
            throw Exception(QStringLiteral("A statement has more question marks than values: ") + pattern);
        sql += (value++)->Text();
    }
    if (value != values.end())
        throw Exception(QStringLiteral("A statement has more values than question marks: ") + pattern);
    return sql;
}

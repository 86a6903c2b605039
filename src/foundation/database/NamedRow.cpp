#include "foundation/database/NamedRow.h"

#include "foundation/database/Row.h"
#include "foundation/values/Dates.h"
#include "platform/Exception.h"

namespace
{
template <class T> T Known(const std::optional<T> &value, const QString &text, const char *kind)
{
    if (!value)
        throw EConvertError(QStringLiteral("'%1' is not %2").arg(text, QLatin1StringView(kind)));
    return *value;
}
} // namespace

TNamedRow::TNamedRow(const TRow &answer)
{
    auto columns = std::make_shared<TColumns>();
    for (int column = 1; column <= answer.ColumnCount(); ++column) {
        columns->Names << answer.GetColumnName(column).trimmed();
        columns->Places.insert(columns->Names.last().toUpper(), column - 1);
    }
    FColumns = std::move(columns);
    FValues.resize(answer.ColumnCount());
}

void TNamedRow::Read(const TRow &answer)
{
    FValues = answer.GetColumnsData();
    FFound = true;
}

const QString &TNamedRow::Value(const char *name) const
{
    const int place = FColumns ? FColumns->Places.value(QString::fromLatin1(name).toUpper(), -1) : -1;
    if (place < 0)
        throw Exception(QStringLiteral("The database did not return the column %1").arg(QLatin1StringView(name)));
    return FValues[place];
}

std::vector<TNamedRow::TDifference> TNamedRow::Differences(const TNamedRow &later) const
{
    std::vector<TDifference> differences;
    for (qsizetype column = 0; column < std::min(FValues.size(), later.FValues.size()); ++column)
        if (FValues[column] != later.FValues[column])
            differences.push_back({FColumns->Names[column], FValues[column], later.FValues[column]});
    return differences;
}

QString TNamedRow::Text(const char *name) const
{
    return Value(name).trimmed();
}

qint64 TNamedRow::Number(const char *name) const
{
    const QString text = Text(name);
    bool isWhole = text.isEmpty();
    const qint64 number = isWhole ? 0 : text.toLongLong(&isWhole);
    return Known(isWhole ? std::optional(number) : std::nullopt, text, "a whole number");
}

Currency TNamedRow::Money(const char *name) const
{
    const QString text = Text(name);
    return text.isEmpty() ? Currency() : Known(Currency::FromText(text), text, "an amount");
}

Decimal TNamedRow::Exact(const char *name) const
{
    const QString text = Text(name);
    return text.isEmpty() ? Decimal() : Known(Decimal::FromText(text), text, "a number");
}

bool TNamedRow::Flag(const char *name) const
{
    return Number(name) != 0;
}

QDate TNamedRow::Date(const char *name) const
{
    const QString text = Text(name);
    const QDate date = JexStrToDate(text);
    return Known(text.isEmpty() || date.isValid() ? std::optional(date) : std::nullopt, text, "a date");
}

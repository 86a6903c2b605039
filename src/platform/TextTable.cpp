#include "platform/TextTable.h"
#include <QDate>
#include <algorithm>
#include <numeric>

void TextTable::SetColCount(int count)
{
    if (count < FColCount)
        for (Row &row : FRows) {
            if (int(row.texts.size()) > count)
                row.texts.resize(count);
            row.objects.removeIf([count](const auto &object) { return object.key() >= count; });
        }
    FColCount = std::max(0, count);
}

void TextTable::SetRowCount(int count)
{
    FRows.resize(std::size_t(std::max(0, count)));
}

QString TextTable::Cell(int column, int row) const
{
    return row < 0 || row >= RowCount() ? QString() : FRows[std::size_t(row)].texts.value(column);
}

void TextTable::KeepAsRead()
{
    for (Row &row : FRows)
        row.read = row.texts; // one list for both until a cell is changed
}

void TextTable::ForgetRead()
{
    for (Row &row : FRows)
        row.read.clear();
}

QString TextTable::CellAsRead(int column, int row) const
{
    return row < 0 || row >= RowCount() ? QString() : FRows[std::size_t(row)].read.value(column);
}

void TextTable::SetCell(int column, int row, const QString &text)
{
    if (row < 0 || row >= RowCount() || column < 0 || column >= FColCount)
        return;
    auto &texts = FRows[std::size_t(row)].texts;
    if (int(texts.size()) <= column) {
        if (text.isEmpty())
            return;
        texts.reserve(FColCount);
        texts.resize(column + 1);
    }
    texts[column] = text;
}

QVariant TextTable::Object(int column, int row) const
{
    return row < 0 || row >= RowCount() ? QVariant() : FRows[std::size_t(row)].objects.value(column);
}

void TextTable::SetObject(int column, int row, const QVariant &object)
{
    if (row < 0 || row >= RowCount() || column < 0 || column >= FColCount)
        return;
    if (object.isValid())
        FRows[std::size_t(row)].objects[column] = object;
    else
        FRows[std::size_t(row)].objects.remove(column);
}

void TextTable::DeleteRow(int row)
{
    if (row >= 0 && row < RowCount())
        FRows.erase(FRows.begin() + row);
}

void TextTable::Clear()
{
    for (Row &row : FRows)
        row = {};
}

namespace
{
// What a cell sorts by: blank cells first, then values, then texts.
struct SortKey {
    int kind = 0;
    double value = 0;
    QString text;

    explicit SortKey(const QString &cell) : text(cell.trimmed())
    {
        if (text.isEmpty())
            return;
        kind = 2;
        QString number = text;
        const bool negative = number.startsWith('(') && number.endsWith(')');
        number.remove('$').remove(',').remove('(').remove(')').remove('%');
        bool readable = false;
        value = number.toDouble(&readable);
        if (!readable) {
            const qsizetype blank = text.indexOf(' ');
            const QDate date = QDate::fromString(blank < 0 ? text : text.left(blank), "M/d/yyyy");
            readable = date.isValid();
            value = double(date.toJulianDay());
            // The time of day sorts within the day: as text of equal length it would not.
            const QTime time = blank < 0 ? QTime() : QTime::fromString(text.mid(blank + 1), "h:mm:ss AP");
            if (time.isValid())
                value += time.msecsSinceStartOfDay() / 86400000.0;
        } else if (negative) {
            value = -value;
        }
        if (readable)
            kind = 1;
    }
    bool operator<(const SortKey &other) const
    {
        if (kind != other.kind)
            return kind < other.kind;
        if (kind == 1)
            return value < other.value;
        return text.compare(other.text, Qt::CaseInsensitive) < 0;
    }
};
} // namespace

std::vector<int> TextTable::Sort(int column, bool descending)
{
    const int first = std::min(FFixedRows, RowCount());
    std::vector<SortKey> keys;
    keys.reserve(FRows.size());
    for (int row = first; row < RowCount(); ++row)
        keys.emplace_back(Cell(column, row));
    std::vector<std::size_t> order(keys.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(),
                     [&](std::size_t a, std::size_t b) { return descending ? keys[b] < keys[a] : keys[a] < keys[b]; });
    std::vector<Row> sorted;
    sorted.reserve(FRows.size());
    std::move(FRows.begin(), FRows.begin() + first, std::back_inserter(sorted));
    std::vector<int> former(FRows.size());
    std::iota(former.begin(), former.end(), 0);
    for (std::size_t position : order) {
        former[sorted.size()] = int(position) + first;
        sorted.push_back(std::move(FRows[position + std::size_t(first)]));
    }
    FRows = std::move(sorted);
    return former;
}

int TextTable::FindRow(int column, const QString &text) const
{
    for (int row = FFixedRows; row < RowCount(); ++row)
        if (Cell(column, row).compare(text, Qt::CaseInsensitive) == 0)
            return row;
    return -1;
}

QString TextTable::ToCsv(bool quoteAll) const
{
    QString csv;
    for (int row = 0; row < RowCount(); ++row) {
        for (int column = 0; column < FColCount; ++column) {
            QString text = Cell(column, row);
            if (column)
                csv += ',';
            if (quoteAll || text.contains(',') || text.contains('"') || text.contains('\n') || text.contains('\r'))
                text = '"' + text.replace("\"", "\"\"") + '"';
            csv += text;
        }
        csv += "\r\n";
    }
    return csv;
}

// Where a quoted value ends: before a delimiter or at the end of a line. It may hold other quotes, as in
// "Miller, "Bud" John", but then it ends on its line. -1 when the quote that begins it is a sign like others, as in
// "Bud" Miller: else it would swallow the lines that follow.
static qsizetype EndOfQuoted(const QString &text, qsizetype begin, QChar delimiter)
{
    qsizetype limit = text.size();
    for (qsizetype end = text.indexOf(u'"', begin); end >= 0 && end < limit; end = text.indexOf(u'"', end + 1)) {
        if (end + 1 < text.size() && text[end + 1] == u'"') {
            ++end;
            continue;
        }
        qsizetype next = end + 1;
        while (next < text.size() && text[next] == u' ')
            ++next;
        if (next >= text.size() || text[next] == delimiter || text[next] == u'\n' || text[next] == u'\r')
            return end;
        if (text[end - 1] == delimiter) // the next value begins
            return -1;
        if (const qsizetype line = text.indexOf(u'\n', begin); line >= 0)
            limit = line;
    }
    return -1;
}

void TextTable::FromCsv(const QString &text, QChar delimiter)
{
    FRows.clear();
    FColCount = 0;
    QString value;
    QStringList row;
    auto endValue = [&] { row.push_back(std::exchange(value, {})); };
    auto endRow = [&] {
        endValue();
        FColCount = std::max(FColCount, int(row.size()));
        FRows.push_back({.texts = std::exchange(row, {})});
    };
    for (qsizetype i = 0; i < text.size(); ++i) {
        const QChar c = text[i];
        const qsizetype end = c == '"' && value.trimmed().isEmpty() ? EndOfQuoted(text, i + 1, delimiter) : -1;
        if (end >= 0) {
            value = text.mid(i + 1, end - i - 1).replace("\"\"", "\"");
            i = end;
        } else if (c == delimiter) {
            endValue();
        } else if (c == '\n') {
            endRow();
        } else if (c != '\r') {
            value += c;
        }
    }
    if (!value.isEmpty() || !row.empty())
        endRow();
}

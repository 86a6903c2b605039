#include "controls/grids/JexGridSQL.h"
#include "foundation/database/Database.h"
#include "foundation/database/Shown.h"
#include "foundation/services/Onboarding.h"
#include "platform/forms/StringGrid.h"

#include <QRegularExpression>
#include <ranges>

// Rows that somebody acts on are compared with what the list's procedure answers now.

namespace
{
// A copy of a grid's columns, for rows that are read only to compare them.
class SameColumns : public GridColumns
{
public:
    explicit SameColumns(const TJexGridMetrics &columns)
    {
        for (int i = 0; i < columns.GetColumnCount(); ++i)
            FColumns.push_back(*columns.GetColumn(i));
    }
    int GetColumnCount() const override { return int(FColumns.size()); }
    TGridColumn *GetColumn(int index) override
    {
        return index < 0 || index >= GetColumnCount() ? nullptr : &FColumns[std::size_t(index)];
    }

private:
    std::vector<TGridColumn> FColumns;
};

bool HasHeading(const TGridColumn &column)
{
    return !column.FHidden && !column.FCaption.trimmed().isEmpty();
}

// "Employee ID" holds the key of a record that the audit trail calls "EM".
QString ContextOf(const QString &column)
{
    static const std::pair<const char *, const char *> contexts[] = {
        {"Employee", "EM"}, {"Customer", "CM"}, {"Billing", "BP"}, {"Division", "DV"},
        {"Contact", "CT"},  {"Vendor", "AV"},   {"Order", "OM"},   {"Assignment", "OA"}};
    for (const auto &[name, context] : contexts)
        if (column.startsWith(QLatin1StringView(name), Qt::CaseInsensitive))
            return context;
    return "??";
}

// A few words that tell a reader which row it is: its number or name, or what stands first.
QString NameOf(const TextTable &shown, int row, const TJexGridMetrics &columns)
{
    static const QRegularExpression names("number|name|document|description|employee|customer|vendor|\\bid$",
                                          QRegularExpression::CaseInsensitiveOption);
    QString first;
    for (int i = 1; i < columns.GetColumnCount(); ++i) {
        const TGridColumn &column = *columns.GetColumn(i);
        const QString text = shown.CellAsRead(i, row).trimmed();
        if (!HasHeading(column) || column.FIsCheckbox || text.isEmpty())
            continue;
        if (names.match(column.FName).hasMatch())
            return text;
        if (first.isEmpty())
            first = text;
    }
    return first.isEmpty() ? "it" : first;
}

QStringList TextsOf(const TextTable &table, int row, const std::vector<int> &columns)
{
    QStringList texts;
    for (const int column : columns)
        texts << table.CellAsRead(column, row);
    return texts;
}
} // namespace

std::vector<int> TJexGridSQL::ChosenRows() const
{
    std::vector<int> rows;
    const TextTable &table = GridVisible->Table();
    const bool anyEntered = !FEntered.isEmpty() && FRecords.size() == GetRowCount();
    for (int row = 1; row <= GetRowCount(); ++row) {
        bool chosen = false;
        if (anyEntered)
            for (const auto &[column, text] : FEntered.value(FRecords[row - 1]).asKeyValueRange())
                chosen |= text != u"0" && text != table.CellAsRead(column, row).trimmed();
        for (int column = 1; column < GridVisible->ColCount() && !chosen; ++column)
            chosen = GridVisible->Cell(column, row) == u"1" && GridVisible->MayTick(column, row);
        if (chosen)
            rows.push_back(row);
    }
    return rows;
}

int TJexGridSQL::ReadNow(TextTable &now) const
{
    now.SetFixedRows(1);
    now.SetColCount(GridVisible->ColCount());
    SameColumns columns(FMetrics);
    const HoldWhatIsRead hold(*FDatabase);
    FDatabase->ExecuteToGridEx(FReadCommand, now, EnableZozuDudidMenu(), true, columns);
    now.KeepAsRead();
    return columns.FSQLRowCount;
}

// Which of these rows of another reading is this one: the one that differs least. Rows without keys that differ in most
// columns are others.
TJexGridSQL::TSameRow TJexGridSQL::SameRow(int row, const TextTable &now, const QList<int> &places, bool hasKeys) const
{
    TSameRow same;
    for (const int place : places) {
        std::vector<int> differing = Differing(row, now, place);
        if (!hasKeys && int(differing.size()) > GridVisible->ColCount() / 2)
            continue;
        if (same.Place == 0 || differing.size() < same.Differing.size())
            same = {place, std::move(differing)};
        if (same.Differing.empty())
            break;
    }
    return same;
}

void TJexGridSQL::ExpectAsShown(const std::vector<int> &rows) const
{
    const TextTable &shown = GridVisible->Table();
    const auto wasRead = [&](int row) { return row > 0 && shown.WasRead(row); }; // others were added here
    if (std::ranges::none_of(rows, wasRead))
        return;
    TextTable now;
    const int count = ReadNow(now);

    std::vector<int> keys; // the columns that tell rows apart: some lists have none
    for (const QString &name : FKeyColumns.isEmpty() ? FMetrics.KeyColumns() : FKeyColumns)
        keys.push_back(FMetrics.IndexByName(name));
    QMultiHash<QStringList, int> places;
    for (int row = count; row > 0; --row)
        places.insert(TextsOf(now, row, keys), row);

    std::vector<TValueChanged> changes;
    QStringList records;
    for (const int row : rows | std::views::filter(wasRead)) {
        const QStringList record = TextsOf(shown, row, keys);
        const TSameRow same = SameRow(row, now, places.values(record), !keys.empty());
        if (same.Place > 0 && same.Differing.empty())
            continue;
        for (std::size_t key = 0; key < keys.size(); ++key)
            records << ContextOf(FMetrics.GetColumn(keys[key])->FName) + record[qsizetype(key)].trimmed();
        const QString name = NameOf(shown, row, FMetrics);
        const std::size_t before = changes.size();
        for (const int column : same.Differing)
            if (const TGridColumn &what = *FMetrics.GetColumn(column); HasHeading(what))
                changes.push_back(
                    {what.FCaption + " of " + name, shown.CellAsRead(column, row), now.Cell(column, same.Place)});
        if (changes.size() == before)
            changes.push_back({.What = name, .Gone = same.Place == 0});
    }
    if (!changes.empty())
        RaiseNotAsShown(changes, WhoHasChanged(*FDatabase, records, FSinceRead), SeeItNow);
}

void TJexGridSQL::ForgetShown()
{
    GridVisible->ForgetRead();
}

// The columns in which another reading of a row differs. A box that can be ticked is the user's.
std::vector<int> TJexGridSQL::Differing(int row, const TextTable &now, int place) const
{
    std::vector<int> columns;
    for (int column = 1; column < GridVisible->ColCount(); ++column)
        if (GridVisible->Table().CellAsRead(column, row) != now.Cell(column, place) &&
            !GridVisible->MayTick(column, row) &&
            !FMayChange.contains(FMetrics.GetColumn(column)->FName, Qt::CaseInsensitive))
            columns.push_back(column);
    return columns;
}

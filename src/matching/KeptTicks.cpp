#include "matching/KeptTicks.h"

#include "controls/grids/JexGridSQL.h"

TKeptTicks::TKeptTicks(TJexGridSQL &grid, const QString &key, const QStringList &columns)
    : FGrid(grid), FKey(key), FColumns(columns)
{
}

void TKeptTicks::Tick(const QString &column, bool tick, int row)
{
    if (FGrid.GetRowCount() == 0 || FGrid.CellText(column, row).isEmpty())
        return;
    FGrid.SetCellText(column, tick ? "1" : "0", row);
    const QString key = FGrid.CellText(FKey, row);
    if (tick)
        FTicked[column].insert(key);
    else
        FTicked[column].remove(key);
}

void TKeptTicks::TickAll(const QString &column, bool tick)
{
    for (int row = 1; row <= FGrid.GetRowCount(); ++row)
        Tick(column, tick, row);
}

std::vector<int> TKeptTicks::Rows(const QString &column) const
{
    std::vector<int> rows;
    for (int row = 1; row <= FGrid.GetRowCount(); ++row)
        if (FGrid.CellText(column, row) == u"1")
            rows.push_back(row);
    return rows;
}

bool TKeptTicks::Any(const QString &column) const
{
    const auto ticked = FTicked.find(column);
    return ticked != FTicked.end() && !ticked->second.isEmpty();
}

QStringList TKeptTicks::Keys(const QString &column) const
{
    QStringList keys;
    for (const int row : Rows(column))
        if (const QString key = FGrid.CellText(FKey, row); !keys.contains(key))
            keys << key;
    return keys;
}

void TKeptTicks::Clicked(bool ticked, int column, int row)
{
    for (const QString &name : FColumns)
        if (FGrid.Metrics().IndexByName(name) == column)
            Tick(name, ticked, row);
}

// Who has left the list is forgotten.
void TKeptTicks::Restore()
{
    for (const QString &column : FColumns) {
        const QSet<QString> before = std::exchange(FTicked[column], {});
        for (int row = 1; row <= FGrid.GetRowCount() && !before.isEmpty(); ++row)
            if (before.contains(FGrid.CellText(FKey, row)))
                Tick(column, true, row);
    }
}

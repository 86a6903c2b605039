#pragma once

#include <QSet>
#include <QStringList>
#include <map>

class TJexGridSQL;

// The ticks of a list, kept by the key of their row: they stay when the list is sorted, refined or read anew.
class TKeptTicks
{
public:
    TKeptTicks(TJexGridSQL &grid, const QString &key, const QStringList &columns);

    void Tick(const QString &column, bool tick, int row = 0); // the current row; one without a box stays as it is
    void TickAll(const QString &column, bool tick);
    QStringList Keys(const QString &column) const; // of the ticked rows, in their order
    std::vector<int> Rows(const QString &column) const;
    bool Any(const QString &column) const;

    void Clicked(bool ticked, int column, int row); // the user has clicked a box
    void Restore();                                 // after a load

private:
    TJexGridSQL &FGrid;
    const QString FKey;
    const QStringList FColumns;
    std::map<QString, QSet<QString>> FTicked;
};

#pragma once

#include "foundation/values/Currency.h"

#include <QPointer>
#include <QString>
#include <functional>

class QAction;
class QMenu;
class TJexGridSQL;
class TJexPopupMenu;

// Ticks many rows of a list at once: all, those down to the current one, or those from a marked row to the current one.
class TRangeSelection
{
public:
    // The item that ticks all down to the current row, what a row is called, how the user knows it again, how much it
    // is.
    void Design(TJexGridSQL &grid, TJexPopupMenu &menu, const QString &toCurrent, const QString &row,
                std::function<QString(int row)> name, std::function<Currency(int row)> amount,
                std::function<void()> changed);

private:
    void Tick(bool tick);
    void ShowItems(); // with what they would choose
    TJexGridSQL *FGrid = nullptr;
    QString FRow;
    std::function<QString(int row)> FName;
    std::function<Currency(int row)> FAmount;
    std::function<void()> FChanged;
    QMenu *FRange = nullptr;
    QAction *FSelect = nullptr, *FUnselect = nullptr;
};

QAction *AddCopyRow(TJexPopupMenu &menu, TJexGridSQL &grid); // the current row goes to the clipboard

// An entry is a deposit or a check: the amount that it doesn't have stays empty.
void HideZeroAmounts(TJexGridSQL &entries);

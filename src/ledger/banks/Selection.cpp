#include "ledger/banks/Selection.h"

#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/values/Money.h"
#include "ledger/payables/Fields.h"
#include "platform/forms/Component.h"
#include "platform/forms/Handler.h"
#include "platform/forms/StringGrid.h"

void TRangeSelection::Design(TJexGridSQL &grid, TJexPopupMenu &menu, const QString &toCurrent, const QString &row,
                             std::function<QString(int row)> name, std::function<Currency(int row)> amount,
                             std::function<void()> changed)
{
    FGrid = &grid;
    FRow = row;
    FName = std::move(name);
    FAmount = std::move(amount);
    FChanged = std::move(changed);
    AddSelectionMenu(grid, menu, toCurrent, FChanged);
    const auto add = [&](QMenu &place, const QString &caption, int key, std::function<void()> work) {
        QAction *item = place.addAction(caption);
        On(item, &QAction::triggered, std::move(work));
        SetKey(item, grid, QKeySequence(key));
        return item;
    };
    add(menu, "Current " + row + " = &Beginning of Selection Range", Qt::Key_F10, [this] { FGrid->Mark(); });
    FRange = menu.addMenu(QString());
    FSelect = add(*FRange, "&Select", Qt::Key_F12, [this] { Tick(true); });
    FUnselect = add(*FRange, "&Unselect", Qt::Key_F11, [this] { Tick(false); });
    ShowItems();
    menu.OnPopup = [this] { ShowItems(); };
}

void TRangeSelection::ShowItems()
{
    const int current = FGrid->GetRow(), begin = FGrid->MarkedRow();
    const int first = std::min(begin, current), last = std::max(begin, current);
    const bool any = begin > 0 && begin != current;
    Currency total;
    for (int row = first; any && row <= last; ++row)
        total += FAmount(row);
    const auto name = [this](int row) { return '[' + FName(row).trimmed().replace("&", "&&") + ']'; };
    FRange->setTitle(any ? "&From " + name(first) + " to " + name(last)
                         : "&From Beginning of Selection Range to Current " + FRow);
    FRange->setEnabled(any);
    const QString what = any ? QString("  %L1 entries totaling  $ %2")
                                   .arg(last - first + 1)
                                   .arg(JexFormatCurr(total < Currency() ? -total : total))
                             : QString();
    FSelect->setText("&Select" + what);
    FUnselect->setText("&Unselect" + what);
}

void TRangeSelection::Tick(bool tick)
{
    const int current = FGrid->GetRow(), begin = FGrid->MarkedRow();
    if (begin == 0 || begin == current)
        return;
    for (int row = std::min(begin, current); row <= std::max(begin, current); ++row)
        FGrid->SetCellText("Select", tick ? "1" : "0", row);
    FGrid->Unmark();
    Fire(FChanged);
}

QAction *AddCopyRow(TJexPopupMenu &menu, TJexGridSQL &grid)
{
    return menu.Add("Copy current grid row to the Windows clipboard", [&grid] { grid.CopyCurrentRowToClipboard(); });
}

void HideZeroAmounts(TJexGridSQL &entries)
{
    entries.Grid().OnCellLook = [](int, int, TCellLook &look) {
        if (look.Text == u"$0.00")
            look.Text.clear();
    };
}

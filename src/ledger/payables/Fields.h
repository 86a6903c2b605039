#pragma once

#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "foundation/values/Money.h"

#include <QDate>
#include <functional>

class QLabel;
class TJexGridSQL;
class TJexPopupMenu;

// What the documents of vendors have in common.

// A vendor's key with his name beside it; the change is told for another vendor only. His record can be visited.
Field<TJexxEditKey> AddVendor(Page &page, TJexxEditKey *vendor, QLabel *name, std::function<void()> changed,
                              const QString &column = "vendor_id", std::function<void()> visited = {});
// A number of digits alone has to fit into the check numbers of payables. False after telling why not.
bool ValidDocumentNumber(TJexxEdit &number);
// A bill that is entered twice is paid twice: false if the vendor has one like it, and the user doesn't mean a second.
// The type is that of AP_DOCUMENT; the last is the bill's own key if it is stored already.
bool BillMayComeTwice(const QString &vendor, const QString &type, const QString &number, QDate date, Currency amount,
                      int document = 0);

// Gives a command of a grid's menu its key, wherever the cursor is in the grid.
void SetKey(QAction *item, TJexGridSQL &grid, const QKeySequence &key);

// The rows' own menu: select all, none, or down to the current one. The screen adds what it does with them.
void AddSelectionMenu(TJexGridSQL &grid, TJexPopupMenu &menu, const QString &toCurrent, std::function<void()> changed);

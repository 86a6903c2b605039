#pragma once

#include <QString>
#include <span>

class QAction;
class TJexGridSQL;
class TJexPopupMenu;

// The shared commands on a record, as one menu offers them: only these, in this order and under these names. They are
// its first items, up to a line.
struct TCommandName {
    int Tag; // of the shared command
    const char *Caption;
    const char *Shortcut = "";
};
void OfferOnly(TJexPopupMenu &menu, std::span<const TCommandName> commands);

// The commands on the order in the current row of a list. Call BeforeOpen each time before the menu is shown: temporary
// orders have commands that career orders lack.
class TOrderMenu
{
public:
    TOrderMenu(TJexPopupMenu &menu, TJexGridSQL &orders);
    void BeforeOpen();

private:
    QString Key() const;
    bool IsCareer() const;
    bool AnybodyWorks() const;
    void AddHistory();
    void Convert();

    TJexPopupMenu &FMenu;
    TJexGridSQL &FOrders;
    QAction *FConvert;
};

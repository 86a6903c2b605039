#pragma once

#include <QString>

class QAction;
class TJexGridSQL;
class TJexPopupMenu;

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

    TJexPopupMenu &FMenu;
    TJexGridSQL &FOrders;
    QAction *FConvert;
};

#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexxDate.h"
#include "controls/layout/JexGroupBox.h"

class Page;
class TOrderForm;

// Publishes an order at the job board Data Frenzy: its page for the job opens in the user's browser, filled in. The
// board is told when the job is over.
class TBoardPosting
{
public:
    explicit TBoardPosting(TOrderForm &order) : FOrder(order) {}
    void Design(Page &column, bool withCompany); // and the way to make the agency known there
    void Show();                                 // what is known of the posting, and what may be done
    void Forget();                               // the board doesn't know this order
    bool IsOnBoard() const;                      // people can still apply there

private:
    bool HasEnd(); // asks for the usual one when none was entered
    QList<std::pair<QString, QString>> Job() const;
    void Send();
    void Inactivate();
    QString OfOwner(const char *column) const; // whose name the board knows

    TOrderForm &FOrder;
    TJexGroupBox *FGroup = nullptr;
    std::array<TJexCheckbox *, 4> FSites{};
    TJexxDate *FPosted = nullptr, *FUpdated = nullptr, *FInactivated = nullptr, *FEnd = nullptr;
    QLabel *FState = nullptr;
    TJexButton *FSend = nullptr, *FInactivate = nullptr, *FCompany = nullptr;
};

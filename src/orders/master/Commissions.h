#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"

#include <array>

class Page;
class QLabel;
class TForm;

// Who shares the commission of an assignment or of a career order: two recruiters and two sales people, each with the
// branch that it counts for.
class TCommissions
{
public:
    explicit TCommissions(TForm &screen);
    void Design(Page &group);
    void BecomeNew(); // on a copied order: not approved yet, and without those who have left
    void Show();      // after a load
    // What is wrong with the shares; empty when all is well. Shares without a person are taken back.
    QString Problem();

private:
    struct Share {
        TJexCombo *User, *Branch;
        TJexNumEdit *Percent;
    };
    void UserChanged(const Share &share);
    void Clear(const Share &share);
    void Reset();
    Decimal Total() const;
    void ShowTotal();
    std::array<Share, 4> FShares;
    TJexCheckbox *pdckApproved;
    TJexButton *pbReset;
    QLabel *lblTotal;
};

#include "orders/master/Commissions.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Form.h"

#include <QLabel>

namespace
{
struct Part {
    const char *Caption, *User, *Columns; // the columns of branch and percentage begin with the last
};
constexpr Part Parts[] = {{"Recruiter 1", "Recruiter1", "Recruit1"},
                          {"Recruiter 2", "Recruiter2", "Recruit2"},
                          {"Sales 1", "Sales1", "Sales1"},
                          {"Sales 2", "Sales2", "Sales2"}};
} // namespace

TCommissions::TCommissions(TForm &screen)
    : pdckApproved(screen.Own<TJexCheckbox>("pdckCommissionApproved")),
      pbReset(screen.Own<TJexButton>("pbResetCommissions")), lblTotal(screen.Own<QLabel>("lblCommissionTotal"))
{
    for (std::size_t i = 0; i < FShares.size(); ++i) {
        const QByteArray name = Parts[i].User;
        FShares[i] = {screen.Own<TJexCombo>(("pdcb" + name).constData()),
                      screen.Own<TJexCombo>(("pdcb" + name + "Branch").constData()),
                      screen.Own<TJexNumEdit>(("pdne" + name).constData())};
    }
}

void TCommissions::Design(Page &group)
{
    for (std::size_t i = 0; i < FShares.size(); ++i) {
        const Share &share = FShares[i];
        const QString columns = Parts[i].Columns;
        group.Add(share.User, Parts[i].Caption, Parts[i].User).Codes("cfg_userprofile").Null().OnClick([this, share] {
            UserChanged(share);
        });
        group.Beside(share.Branch, "Branch", columns + "Branch").Codes("cfg_branchProfile").Null();
        // Where it is required the caption is bolder: room for that keeps the rows in line.
        share.Branch->SetCaptionWidth(share.Branch->CaptionWidth() + Scaled(6, share.Branch));
        group.Beside(share.Percent, "Percent", columns + "Pct")
            .Kind(ntFloat)
            .Rounding(ToThousandths)
            .Format(",0.000;-,0.000")
            .Length(7)
            .Width(70)
            .OnChange([this] { ShowTotal(); });
    }
    Page &line = group.Row();
    line.Add(lblTotal);
    line.Add(pbReset, "Reset").Hint("Reset the commission setup").OnClick([this] { Reset(); });
    line.Add(pdckApproved, "Approved", "IsCommApproved");
}

void TCommissions::BecomeNew()
{
    pdckApproved->SetChecked(false);
    for (const Share &share : FShares)
        if (db1->DoesTableRowExist("CFG_UserProfile", Sql("User_ID = ? AND Active = 0", share.User->GetCDCode())))
            Clear(share);
}

void TCommissions::Show()
{
    for (const Share &share : FShares)
        share.Branch->SetRequired(!share.User->GetEditText().isEmpty());
    ShowTotal();
}

void TCommissions::UserChanged(const Share &share)
{
    const QString user = share.User->GetCDCode();
    if (user.isEmpty())
        return Clear(share);
    share.Branch->SelectCode(db1->ExecuteCommand(Sql("SELECT branch_id FROM CFG_UserProfile WHERE User_ID = ?", user)));
    share.Branch->SetRequired(true);
}

void TCommissions::Clear(const Share &share)
{
    share.Branch->SetRequired(false);
    share.User->ClearItemIndex();
    share.Branch->ClearItemIndex();
    share.Percent->SetValue(0);
}

void TCommissions::Reset()
{
    for (const Share &share : FShares)
        Clear(share);
}

Decimal TCommissions::Total() const
{
    Decimal total;
    for (const Share &share : FShares)
        total += share.Percent->GetValue();
    return total;
}

void TCommissions::ShowTotal()
{
    lblTotal->setText("Percent Total  " + Total().ToString(3));
}

QString TCommissions::Problem()
{
    bool anyone = false;
    for (const Share &share : FShares) {
        if (share.User->GetEditText().isEmpty())
            Clear(share);
        else
            anyone = true;
    }
    return anyone && Total() != Decimal(100) ? "Commission total must equal 100.000 for the selected users" : QString();
}

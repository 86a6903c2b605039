#include "receivables/EmailRecipients.h"

#include "controls/fields/JexCheckListBox.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"

namespace
{
constexpr int MostRecipients = 9;

class TfrmEmailRecipients : public TBaseOKCancelForm
{
public:
    void Initialize(const QString &customerId, const QString &billingProfile, const QString &present)
    {
        SetScreenID("BP03");
        FBillingProfileKey = billingProfile;
        const QStringList chosen = present.split(u';', Qt::SkipEmptyParts);
        QStringList known = db1->GetOneColumn(Sql("SELECT DISTINCT InternetSMTPEmail FROM V_INVOICE_EMAIL_CANDIDATES "
                                                  "WHERE CUSTOMER_ID = ? ORDER BY 1",
                                                  customerId),
                                              1);
        for (const QString &address : chosen) // also one that nobody at the customer has any more
            if (!known.contains(address, Qt::CaseInsensitive))
                known << address;
        for (const QString &address : known)
            pdlbMain->AddItem(address, chosen.contains(address, Qt::CaseInsensitive));
    }

    void Design() override
    {
        SetTitle("Additional Recipients");
        resize(Scaled(520, this), Scaled(420, this));
        Page page(Content());
        page.Add(pdlbMain);
        page.New<QLabel>("lblNote", "Note: a maximum of nine additional recipients may be specified");
        AddCheckMenu(*pdlbMain, "Recipients");
    }

protected:
    bool MayBeSaved() override
    {
        return pdlbMain->CheckedCount() <= MostRecipients ||
               Refuse(
                   "More than 9 additional recipients have been selected. \n\nPlease inspect your selections, then try again.",
                   pdlbMain);
    }
    bool Save() override
    {
        db1->ExecuteCommand(
            Sql("EXEC CUST_BILL_PROFILE_RECIPIENTS_UPDATE ?, ?", pdlbMain->CheckedItems(u','), FBillingProfileKey));
        return true;
    }

private:
    TJexCheckListBox *pdlbMain = Own<TJexCheckListBox>("pdlbMain");
    QString FBillingProfileKey;
};
} // namespace

bool ChooseRecipients(const QString &customerId, const QString &billingProfile, const QString &present)
{
    return OpenModalInQueue<TfrmEmailRecipients>(
               [&](auto &screen) { screen.Initialize(customerId, billingProfile, present); }) == mrOk;
}

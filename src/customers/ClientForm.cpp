#include "customers/ClientForm.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Onboarding.h"
#include "foundation/user/User.h"
#include "platform/system/OpenUrl.h"
#include "screens/shared/RecordNames.h"

TClientForm::TClientForm(const Kind &kind, const char *related, std::span<const TCommandName> commands)
    : TRecordMaster(kind), FRelated(related)
{
    OfferOnly(*popCommands, commands);
    if (QAction *summary = popCommands->ItemByCaption("Billing Summary"))
        popCommands->OnPopup = [this, summary] {
            summary->setEnabled(User.IsBillingView && AnyBillingDataForCust(CustomerID()));
        };
}

bool TClientForm::MayBeDeleted()
{
    QString related;
    for (const QString &kind : QString(FRelated).split(", "))
        related += "Any related " + kind + " items.\n";
    return Confirmed("You are about to remove this record.  Removing this record will also remove the following:\n" +
                         related + "\nContinue with delete?",
                     mbNo);
}

void TClientForm::AddWebButtons(Page &page)
{
    Page &buttons = page.Row();
    buttons.Add(pbZozuDudid, "Send To ZozuDudid").OnClick([this] {
        const QString number =
            db1->ExecuteCommand(Sql("SELECT ZozuDudidId FROM CustomerMaster WHERE Customer_ID = ?", CustomerID()));
        ShowUrl(g_sZozuDudidURL + "/web/rec/displayClient/" + number.trimmed() + '/');
    });
    buttons.Add(btnLinkedInCompanyProfile, "LinkedIn").Hint("View Customer LinkedIn Profile").OnClick([this] {
        SearchLinkedIn("companies", CustomerNameFromID(CustomerID()));
    });
}

void TClientForm::SearchLinkedIn(const QString &kind, const QString &words)
{
    QUrl page(db1->ConfigSysReadString(Setting::LinkedInURL) + "/search/results/" + kind + '/');
    page.setQuery("keywords=" + QUrl::toPercentEncoding(words));
    ShowUrl(page);
}

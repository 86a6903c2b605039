#include "customers/Receivables.h"

#include "controls/layout/Page.h"
#include "customers/customers.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/StringGrid.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

// The key is the customer; the context a billing profile of it, when only that one is meant.
static const ScreenEntered Entered{{.Loader = TLoader::LoadReceivableAging,
                                    .ScreenID = "AR01",
                                    .Open =
                                        [](const TOpenRequest &request) {
                                            const bool ofProfile = !request.Context.isEmpty();
                                            OpenModalInQueue<TfrmReceivableSummary>([&](auto &screen) {
                                                screen.CreateID(request.Key, ofProfile ? request.Context : request.Key,
                                                                ofProfile);
                                            });
                                        },
                                    .Sample = {.Key = "00000001", .Modal = true},
                                    .Needs = {&TUser::IsBillingView},
                                    .Of =
                                        [](const TOpenRequest &request) {
                                            return TRecordOfBranch{"CBP", request.Context};
                                        }}};

static QStringList Summary(const QString &key, bool ofProfile)
{
    return db1->GetNRowSetsToList(Sql("EXECUTE JexCUS_RMSummaryQuick ?, ?", key, ofProfile ? "BP" : "CM"));
}

void ReceivableSummaryOneLine(const QString &key, bool ofProfile, QLabel &label)
{
    const QStringList lines = key.isEmpty() ? QStringList("Select Billing Profile") : Summary(key, ofProfile);
    label.setText(lines.value(0).trimmed());
    label.setToolTip(lines.mid(1).join(u'\n'));
}

TfrmReceivableSummary::TfrmReceivableSummary()
{
    SetScreenID("AR01");
    resize(Scaled(480, this), Scaled(320, this));
}

void TfrmReceivableSummary::CreateID(const QString &customerId, const QString &summaryId, bool ofProfile)
{
    FCustomerID = customerId;
    FSummaryID = summaryId;
    FOfProfile = ofProfile;
}

void TfrmReceivableSummary::Design()
{
    SetCaption("Receivable Summary");
    Page page(Content());
    page.Add(gridSummary);
    gridSummary->SetFixedRows(0);
    gridSummary->SetColCount(2);
    gridSummary->SetColWidth(0, Scaled(220, this));
    gridSummary->SetColAlignment(1, Qt::AlignRight);
}

void TfrmReceivableSummary::FormShow()
{
    TBaseScrollForm::FormShow();
    SetCaption(FCaptionHeader + " - " + CustomerNameFromID(FCustomerID));
    gridSummary->SetRowCount(0);
    for (const QString &line : Summary(FSummaryID, FOfProfile)) { // "31 to 60 days old     $12.00"
        const QString text = line.trimmed();
        const qsizetype amount = text.lastIndexOf(u' ') + 1;
        gridSummary->AddRow({text.left(amount).trimmed(), text.mid(amount)});
    }
}

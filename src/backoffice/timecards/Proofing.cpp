#include "backoffice/timecards/Proofing.h"

#include "backoffice/timecards/Batches.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/LoginSettings.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "reports/reports.h"

namespace
{
void Print(const QString &templateFile, const QString &title, const QStringList &batches, bool preview)
{
    try {
        TJexReport report(templateFile, title);
        report.SetParams(0, batches.join(','));
        if (preview)
            report.PrintToWindow();
        else
            report.PrintToPrinter();
    } catch (const Exception &error) { // the other reports still come
        ShowMessageBox({.Text = error.Message(), .Type = TMsgType::Error});
    }
}

bool HasWarnings(const QString &batch)
{
    return db1->DoesTableRowExist("AID_BatchError", Sql("BatchKey = ?", batch.toInt()));
}
} // namespace

bool ProofAndPrint(const QStringList &batches, bool preview, const QString &title)
{
    const WaitCursor wait;
    bool passed = true;
    for (const QString &batch : batches)
        passed = ProcessBatch(batch) && passed;
    if (NoProofPrint && passed)
        return true;
    Print(ProofingTemplateForDetails, "Proof report for " + title, batches, preview);
    if (db1->ConfigSysYesNo(Setting::ProofDeductionReport))
        Print(ProofingTemplateForDeductions, "Proof deduction report for " + title, batches, preview);
    if (!passed ||
        (!db1->ConfigSysYesNo(Setting::SuppressWarningReportIfNoError) && std::ranges::any_of(batches, HasWarnings)))
        Print(ProofingTemplateForErrors, "Error report for " + title, batches, preview);
    return passed;
}

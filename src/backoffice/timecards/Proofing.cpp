#include "backoffice/timecards/Proofing.h"

#include "backoffice/timecards/Batches.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/LoginSettings.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "reports/reports.h"

#include <QApplication>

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

bool HasFound(const QStringList &batches, const char *severity)
{
    return std::ranges::any_of(batches, [&](const QString &batch) {
        return db1->DoesTableRowExist("AID_BatchError",
                                      Sql("BatchKey = ? AND Severity LIKE ?", batch.toInt(), severity));
    });
}
} // namespace

bool ProofAndPrint(const QStringList &batches, bool preview, const QString &title)
{
    const WaitCursor wait;
    bool passed = true;
    for (const QString &batch : batches)
        passed = ProcessBatch(batch) && passed;
    const bool hasErrors = !passed || HasFound(batches, "F"); // what only billing needs doesn't stop payroll
    if (NoProofPrint && !hasErrors)
        return true;
    std::vector<std::pair<QString, QString>> reports{{ProofingTemplateForDetails, "Proof report for " + title}};
    if (db1->ConfigSysYesNo(Setting::ProofDeductionReport))
        reports.emplace_back(ProofingTemplateForDeductions, "Proof deduction report for " + title);
    if (hasErrors || (!db1->ConfigSysYesNo(Setting::SuppressWarningReportIfNoError) && HasFound(batches, "%")))
        reports.emplace_back(ProofingTemplateForErrors, "Error report for " + title);
    // Errors are seen first: the last preview lies on top, but from a dialog each one waits for the one before.
    if (preview && QApplication::activeModalWidget())
        std::ranges::reverse(reports);
    for (const auto &[templateFile, caption] : reports)
        Print(templateFile, caption, batches, preview);
    return passed;
}

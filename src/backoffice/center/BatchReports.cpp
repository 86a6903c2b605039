// The transactions of a payables or ledger batch on paper, to be checked before it is approved or posted.
#include "platform/forms/Cursor.h"
#include "reports/reports.h"
#include "screens/register/ScreenRegister.h"

namespace
{
// The context: "AP PREVIEW", "AP PRINT", "GL PREVIEW", "GL PRINT".
void PrintBatch(const TOpenRequest &request)
{
    const bool payables = request.Context.startsWith("AP"), preview = request.Context.endsWith("PREVIEW");
    if (request.Key.isEmpty())
        return;
    const WaitCursor wait;
    TJexReport report(payables ? "AP003.RPT" : "GL002.RPT",
                      (payables ? "Payables proofing report for batch " : "GL transaction report for batch ") +
                          request.Key);
    report.Landscape = true;
    report.StartWithSubreports(preview, payables ? QStringList{request.Key} : QStringList{"W", request.Key});
}

const ScreenEntered Entered{
    {.Loader = TLoader::PrintAccountingBatch, .ScreenID = "EX04", .Open = PrintBatch, .IsCommand = true}};
} // namespace

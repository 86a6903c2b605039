#include "controls/fields/DateRange.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxDate.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/values/Formats.h"
#include "foundation/values/Money.h"
#include "ledger/batches/ImportTransactions.h"
#include "ledger/payables/Fields.h"
#include "platform/forms/Cursor.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

// What payroll owes to others, and what other agencies' people have earned, becomes documents of vendors.

namespace
{
class TfrmImportPayrollDeductions : public TBaseOKCancelForm
{
public:
    TfrmImportPayrollDeductions() { SetScreenID("AP02"); }

    void Design() override
    {
        SetCaption("Import Payroll Deductions");
        resize(Scaled(720, this), Scaled(360, this));
        mnuMain->Insert(2, "Show<br>Transactions", 0, [this] { ShowTransactions(); })
            ->SetEnabled(Allows("GL02TRANSACTIONS"));
        Page page(Content());
        page.Add(pdeDescription, "Description").Length(100).Width(380).Required();
        page.Add(pdcbTaxGroup, "Tax Group").Codes("PR_TAX_GROUP").Width(300).Required();
        page.Add(pdcbGroupBy, "Group By").Codes("AP_IMPORT_DEDUCTION_GROUP").Width(300).Required();
        page.Add(DateRange);
        DateRange->ThisMonth();
        TakeWhatWaits();
        DescribeImport(*pdeDescription, *DateRange, "Payroll deductions");
        SetActiveControl(pdeDescription->GetEdt());
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        pdcbGroupBy->SelectDefault();
        if (pdcbTaxGroup->Count() == 1)
            pdcbTaxGroup->SetItemIndex(0);
    }

protected:
    // A voucher that came back, or a payee who was entered late: nobody thinks of these days any more.
    bool MayBeSaved() override
    {
        const QDate start = DateRange->GetStartDate(), end = DateRange->GetEndDate();
        const QString group = pdcbTaxGroup->GetCDCode();
        const auto notePaid = [&](QDate first, QDate last, bool paid) {
            db1->ExecuteCommand(Sql("EXECUTE AP_NOTE_PAID_DEDUCTIONS ?, ?, ?, ?", group, first, last, paid));
        };
        QStringList waiting;
        for (const TNamedRow &payee :
             db1->Rows(Sql("SELECT V.Vendor_Name, SUM(O.Amount) AS Amount, MIN(O.EventDate) AS Day "
                           "FROM AP_OWED_DEDUCTION O JOIN VendorAffiliated V ON V.Vendor_ID = O.Vendor_ID "
                           "WHERE O.Amount <> 0 AND O.EventDate < ? AND O.IsPaidOtherwise = 0 "
                           "AND ? IN ('(ALL)', O.PRTaxGroupKey) GROUP BY V.Vendor_ID, V.Vendor_Name "
                           "ORDER BY V.Vendor_Name",
                           start, group)))
            waiting << QString("%1: %2 since %3")
                           .arg(payee.Text("Vendor_Name"), JexFormatCurr(payee.Money("Amount")),
                                DateText(payee.Date("Day")));
        FEarlier = false;
        if (!waiting.isEmpty()) {
            const int answer = ShowMessageBox(
                {.Text = "This was withheld before this date range, and no payable has it yet:\n\n" + Listed(waiting) +
                         "\n\nImport it as well? Choose No only if all of it was paid in another way. To see each "
                         "deduction first, choose Cancel, then Show Transactions.",
                 .Type = TMsgType::Confirmation,
                 .Buttons = mbYes | mbNo | mbCancel});
            if (answer == mrCancel)
                return false;
            FEarlier = answer == mrYes;
            if (!FEarlier)
                notePaid(QDate(1900, 1, 1), start.addDays(-1), true);
        }
        // Whoever has said so by mistake chooses the days again.
        const TNamedRow paid = db1->Row(Sql("SELECT SUM(Amount) AS Amount FROM AP_OWED_DEDUCTION WHERE Amount <> 0 "
                                            "AND EventDate >= ? AND EventDate < ? AND IsPaidOtherwise = 1 "
                                            "AND ? IN ('(ALL)', PRTaxGroupKey) HAVING COUNT(*) > 0",
                                            start, end.addDays(1), group));
        if (paid.Found() && Confirmed(QString("%1 of this date range counts as paid in another way.\n\n"
                                              "Import it all the same?")
                                          .arg(JexFormatCurr(paid.Money("Amount"))),
                                      mbNo))
            notePaid(start, end, false);
        return true;
    }
    bool Save() override
    {
        const WaitCursor wait;
        db1->ExecuteCommand(Sql("EXECUTE AP_IMPORT_DEDUCTIONS ?, ?, ?, ?, ?, ?", pdeDescription->GetEditText(),
                                pdcbTaxGroup->GetCDCode(), pdcbGroupBy->GetCDCode(), DateRange->GetStartDate(),
                                DateRange->GetEndDate(), FEarlier));
        return true;
    }

private:
    // The last paydays of a month are often imported in the next one.
    void TakeWhatWaits()
    {
        const QDate month = DateRange->GetStartDate();
        const QDate first = db1->Row(Sql("SELECT MIN(EventDate) AS Day FROM AP_OWED_DEDUCTION "
                                         "WHERE Amount <> 0 AND IsPaidOtherwise = 0 "
                                         "AND EventDate >= ? AND EventDate < ?",
                                         month.addMonths(-1), month))
                                .Date("Day");
        if (first.isValid())
            DateRange->SetRange(first, DateRange->GetEndDate());
    }
    void ShowTransactions() // what waits, whatever its date
    {
        const QString group = pdcbTaxGroup->GetCDCode();
        if (group.isEmpty())
            return void(Refuse("Please select a tax group", pdcbTaxGroup));
        ShowUnprocessedTransactions(
            {.Procedure = "AP_GRID_IMPORT_DEDUCTION",
             .Heading = "Payroll Deductions",
             .TaxGroup = group,
             .TaxGroupName = pdcbTaxGroup->CodeOrDescription(pdcbTaxGroup->GetEditText(), true)},
            *DateRange);
    }
    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription");
    TJexCombo *pdcbTaxGroup = Own<TJexCombo>("pdcbTaxGroup"), *pdcbGroupBy = Own<TJexCombo>("pdcbGroupBy");
    TDateRange *DateRange = Own<TDateRange>("DateRange");
    bool FEarlier = false; // what waits from before comes as well
};

class TfrmImportVendorTimecards : public TBaseOKCancelForm
{
public:
    TfrmImportVendorTimecards() { SetScreenID("AP12"); }

    void Design() override
    {
        SetCaption("Select Batches with Vendor Timecards to Import");
        resize(Scaled(900, this), Scaled(620, this));
        Page page(Content());
        page.Add(pdeDescription, "Description").Length(50).Required();
        page.Add(pdeDate, "Document Date").Required();
        page.Add(pdcbGroupBy, "Group By").Codes("AP_IMPORT_TIMECARD_GROUP").Width(300).Required();
        page.New<QLabel>("lblBatches", "Completed Timecard Batches with Unimported Vendor Timecards");
        page.Add(gridBatches);
        page.New<QLabel>("lblTimecards", "Vendor Timecard Details in the Selected Batch");
        page.Add(gridTimecards);
        gridBatches->SetJexSQLProcedure("AP_GRID_IMPORT_TIMECARD_BATCHES");
        gridTimecards->SetJexSQLProcedure("AP_GRID_IMPORT_TIMECARD_TIMECARDS");
        gridBatches->OnClick = [this] { ShowTimecards(); };
        AddSelectionMenu(*gridBatches, *popBatches, "Select Batches 1 to Cu&rrent", {});
        pdeDate->SetDate(QDate::currentDate());
        SetActiveControl(pdeDescription->GetEdt());
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        pdcbGroupBy->SelectDefault();
        gridBatches->RefreshSQL();
        ShowTimecards();
    }

protected:
    bool MayBeSaved() override
    {
        return (gridBatches->GetRowCount() > 0 && gridBatches->ColumnCheckCount("Select") > 0) ||
               Refuse("Please select at least one batch to import", gridBatches);
    }
    bool Save() override
    {
        const WaitCursor wait;
        QStringList batches;
        for (int row = 1; row <= gridBatches->GetRowCount(); ++row)
            if (gridBatches->CellText("Select", row) == u"1")
                batches << gridBatches->CellText("Batch ID", row);
        db1->ExecuteCommand(Sql("EXECUTE AP_IMPORT_TIMECARD ?, ?, ?, ?", batches.join(','),
                                pdeDescription->GetEditText(), pdeDate->GetDate(), pdcbGroupBy->GetCDCode()));
        return true;
    }

private:
    void ShowTimecards()
    {
        gridTimecards->SetJexSQLParameters(
            gridBatches->GetRowCount() ? Sql("?", gridBatches->CellText("Batch ID").toInt()) : QString("NULL"));
        gridTimecards->RefreshSQL();
    }

    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription");
    TJexxDate *pdeDate = Own<TJexxDate>("pdeDocumentDate");
    TJexCombo *pdcbGroupBy = Own<TJexCombo>("pdcbGroupBy");
    TJexGridSQL *gridBatches = Own<TJexGridSQL>("gridBatches"), *gridTimecards = Own<TJexGridSQL>("gridTimecards");
    TJexPopupMenu *popBatches = Own<TJexPopupMenu>("popBatches");
};

const ScreenEntered Deductions{
    {.Loader = TLoader::LoadImportDeductions,
     .ScreenID = "AP02",
     .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmImportPayrollDeductions>([](auto &) {}); },
     .Sample = {.Modal = true}}};
const ScreenEntered Timecards{
    {.Loader = TLoader::LoadImportVendorTimecards,
     .ScreenID = "AP12",
     .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmImportVendorTimecards>([](auto &) {}); },
     .Sample = {.Modal = true},
     .Needs = SeesBooks}};
} // namespace

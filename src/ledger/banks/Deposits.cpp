#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxDate.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/ExecuteMany.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/BillingRoutines.h"
#include "foundation/values/Formats.h"
#include "foundation/values/Money.h"
#include "ledger/banks/Selection.h"
#include "ledger/banks/banks.h"
#include "ledger/payables/Fields.h"
#include "platform/forms/Cursor.h"
#include "reports/reports.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/MeantDate.h"

void PrintGLPaymentDepositReport(const QString &batch, const QString &checkbook, bool preview, QDate date)
{
    const QDate day = date.isValid() ? date : QDate::currentDate();
    TJexReport report("GL006.RPT", "Deposit Slip - " + DateText(day) + " - " + checkbook);
    report.Modal = true;
    report.StartWithSubreports(preview, {batch});
}

namespace
{
const QString SelectCheckText = "Select Current Check";

// Payments of customers wait here for the way to the bank.
class TfrmGLPaymentDeposit : public TBaseOKCancelForm
{
public:
    TfrmGLPaymentDeposit()
    {
        SetScreenID("GL20");
        CheckForChanges();
    }

    void Design() override;
    void FormShow() override;
    bool ChangesMade() override { return Ticked() > 0; }

protected:
    bool MayBeSaved() override { return IsMeant(pdeDate->GetDate()); }
    bool Save() override;
    void Saved() override
    {
        ExecuteGLBatchPrepare({}, {}, FBatch, btCMtoGL);
        if (pdckSlip->GetChecked())
            PrintGLPaymentDepositReport(FBatch, pdcbCheckbook->GetEditText().section("  [", 0, 0),
                                        pdckPreview->GetChecked(), pdeDate->GetDate());
    }

private:
    struct Check {
        int First, Last;
        Currency Total;
    };
    int Ticked() const { return gridPayments->GetRowCount() ? gridPayments->ColumnCheckCount("Select") : 0; }
    bool IsTicked(int row) const { return gridPayments->CellText("Select", row) == u"1"; }
    QString CheckOf(int row) const
    {
        return gridPayments->CellText("Customer Name", row) + '\n' + gridPayments->CellText("Check Number", row);
    }
    bool HasCheck() const; // rows of one check stand together
    Check CurrentCheck() const;
    void SelectCheck();
    void NextCheck();
    void Refresh();
    void ShowTotals();

    TJexCombo *pdcbTaxGroup = Own<TJexCombo>("pdcbTaxGroup"), *pdcbCheckbook = Own<TJexCombo>("pdcbCheckbook"),
              *pdcbUser = Own<TJexCombo>("pdcbUser"), *pdcbDescription = Own<TJexCombo>("pdcbDescription");
    TJexxDate *pdeDate = Own<TJexxDate>("pdeDepositDate");
    TJexCheckbox *pdckSlip = Own<TJexCheckbox>("pdckPrintSlip"), *pdckPreview = Own<TJexCheckbox>("pdckPreview");
    TJexGridSQL *gridPayments = Own<TJexGridSQL>("gridPayments");
    TJexPopupMenu *popPayments = Own<TJexPopupMenu>("popPayments");
    QLabel *lblCheck = Own<QLabel>("lblCurrentCheck"), *lblTotal = Own<QLabel>("lblTotalDeposit");
    TMenuItem *FSelectCheck, *FNextCheck;
    QAction *FSelectCheckItem, *FNextCheckItem; // the same in the grid's menu
    TRangeSelection FRange;
    QString FBatch;
};

void TfrmGLPaymentDeposit::Design()
{
    SetCaption("Deposit Approved Payments");
    resize(Scaled(1120, this), Scaled(680, this));
    FSelectCheck = mnuMain->Insert(2, "Select<br>Current<br>Check", 0, [this] { SelectCheck(); });
    FNextCheck = mnuMain->Insert(3, "Next Check", 0, [this] { NextCheck(); });
    Page page(Content());
    Page &left = page.Column(), &right = page.Column();
    left.Add(pdcbTaxGroup, "Tax Group").Codes("PR_TAX_GROUP").NoClear().Required().OnClick([this] { Refresh(); });
    left.Add(pdcbCheckbook, "Checkbook")
        .NoClear()
        .Required()
        .Width(330)
        .Hint("The number in brackets is the number of\nundeposited payments in that checkbook")
        .OnClick([this] { Refresh(); });
    left.Add(pdcbUser, "User").Codes("CFG_UserProfile").NoClear().Required().OnClick([this] { Refresh(); });
    left.Add(pdeDate, "Date of Deposit").Required();
    left.Add(pdcbDescription, "Description").Width(330);
    pdcbDescription->SetStyleDropDown(true);
    right.Add(pdckSlip, "Print Deposit Slip").OnClick([this] {
        SetEnabled(pdckPreview, pdckSlip->GetChecked());
        if (!pdckSlip->GetChecked())
            pdckPreview->SetStateWithNoEvent(false);
    });
    right.Add(pdckPreview, "Preview").Disabled();
    right.Group(" Current Check ").Add(lblCheck);
    page.Add(gridPayments);
    page.Add(lblTotal);

    gridPayments->SetJexSQLProcedure("GRID_AR_PAYMENT_DEPOSIT");
    gridPayments->OnClick = [this] { ShowTotals(); };
    gridPayments->OnSQLDone = [this] { ShowTotals(); }; // a sorted list keeps its ticks
    gridPayments->AfterCheckboxEvent = [this](bool, int, int) { ShowTotals(); };
    gridPayments->OnDblClick = [this] {
        if (!HasCheck())
            return;
        SelectCheck();
        NextCheck();
    };
    FSelectCheckItem = popPayments->Add(SelectCheckText, [this] { SelectCheck(); });
    SetKey(FSelectCheckItem, *gridPayments, QKeySequence("Ctrl+T"));
    FNextCheckItem = popPayments->Add("Next Check", [this] { NextCheck(); });
    SetKey(FNextCheckItem, *gridPayments, QKeySequence("Ctrl+N"));
    FRange.Design(
        *gridPayments, *popPayments, "Select Payment 1 to Cu&rrent Payment", "Payment",
        [this](int row) {
            return gridPayments->CellText("Amount", row) + " on " + gridPayments->CellText("Payment Date", row);
        },
        [this](int row) { return gridPayments->CellCurrency("Amount", row); }, [this] { ShowTotals(); });
    popPayments->Add("Use Default Sort Order", [this] {
        gridPayments->SetJexSortOrder("2,3,4");
        Refresh();
    });
}

void TfrmGLPaymentDeposit::FormShow()
{
    TBaseOKCancelForm::FormShow();
    pdcbCheckbook->FillComboCommand( // one that was hidden meanwhile stays until its payments are deposited
        "SELECT RTRIM(K.CheckbookKey) + ' - ' + RTRIM(K.Description50) + '  [' + CONVERT(varchar(10), W.Payments) + "
        "']' FROM GL_CHECKBOOK K CROSS APPLY (SELECT COUNT(*) AS Payments FROM AR_PAYMENT P "
        "WHERE P.Checkbook = K.CheckbookKey AND P.checkbook_register_id IS NULL) W "
        "WHERE K.IsVisible = 1 OR W.Payments > 0 ORDER BY K.CheckbookKey");
    pdcbUser->AddItem("(ALL) - All Users", 0);
    pdcbDescription->FillComboCommand(RecentTexts("PAYEE", 200, "Type = 'AR' AND Amount > 0"));
    for (TJexCombo *combo : {pdcbTaxGroup, pdcbCheckbook, pdcbUser})
        combo->SetItemIndex(0);
    pdeDate->SetDate(QDate::currentDate());
    Refresh();
    SetControlFocus(gridPayments);
}

void TfrmGLPaymentDeposit::Refresh()
{
    if (MissingRequired(this))
        return;
    gridPayments->SetJexSQLParameters(
        Sql("?, ?, ?", pdcbCheckbook->GetCDCode(), pdcbTaxGroup->GetCDCode(), pdcbUser->GetCDCode()));
    gridPayments->RefreshSQL();
    ShowTotals();
}

void TfrmGLPaymentDeposit::ShowTotals()
{
    const int count = gridPayments->GetRowCount(), ticked = Ticked();
    Currency total;
    for (int row = 1; row <= count; ++row)
        if (IsTicked(row))
            total += gridPayments->CellCurrency("Amount", row);
    lblTotal->setText("Total Deposit:  $" + JexFormatCurr(total));
    StatusBar1->SetText(
        QString("%L1 of %L2 %3 selected").arg(ticked).arg(count).arg(count == 1 ? "payment" : "payments"));
    for (TJexCombo *combo : {pdcbTaxGroup, pdcbCheckbook, pdcbUser})
        combo->SetIsReadOnly(ticked > 0);
    mnuMain->SaveMenu()->SetEnabled(ticked > 0);

    const bool check = HasCheck();
    FNextCheck->SetEnabled(check);
    FSelectCheck->SetEnabled(check);
    FNextCheckItem->setEnabled(check);
    FSelectCheckItem->setEnabled(check);
    FSelectCheckItem->setText(SelectCheckText);
    if (!check)
        return lblCheck->setText("<big><b>N/A</b></big><br>0 entries totaling $0.00");
    const Check current = CurrentCheck();
    const int rows = current.Last - current.First + 1;
    FSelectCheck->SetCaption(
        QString("%1<br>Current<br>Check").arg(IsTicked(gridPayments->GetRow()) ? "Unselect" : "Select"));
    FSelectCheckItem->setText(QString("%1 %2 %3 for check %4 %5 $%6")
                                  .arg(IsTicked(gridPayments->GetRow()) ? "Unselect" : "Select")
                                  .arg(rows)
                                  .arg(rows == 1 ? "entry" : "entries",
                                       gridPayments->CellText("Check Number").replace("&", "&&"),
                                       rows == 1 ? "for" : "totaling",
                                       JexFormatCurr(current.Total < Currency() ? -current.Total : current.Total)));
    lblCheck->setText(QString("<big><b>%1</b></big><br>%2 %3 $%4")
                          .arg(gridPayments->CellText("Check Number").toHtmlEscaped())
                          .arg(rows)
                          .arg(rows == 1 ? "entry for" : "entries totaling", JexFormatCurr(current.Total)));
}

// ---- Rows of one check

bool TfrmGLPaymentDeposit::HasCheck() const
{
    if (gridPayments->GetRowCount() == 0 || gridPayments->CellText("Check Number").isEmpty())
        return false;
    // Sorted otherwise, the rows of a check lie anywhere.
    const QString current = CheckOf(gridPayments->GetRow());
    int groups = 0;
    for (int row = 1; row <= gridPayments->GetRowCount(); ++row)
        groups += CheckOf(row) == current && (row == 1 || CheckOf(row - 1) != current);
    return groups == 1;
}

TfrmGLPaymentDeposit::Check TfrmGLPaymentDeposit::CurrentCheck() const
{
    const int row = gridPayments->GetRow();
    Check check{row, row, {}};
    while (check.First > 1 && CheckOf(check.First - 1) == CheckOf(row))
        --check.First;
    while (check.Last < gridPayments->GetRowCount() && CheckOf(check.Last + 1) == CheckOf(row))
        ++check.Last;
    for (int i = check.First; i <= check.Last; ++i)
        check.Total += gridPayments->CellCurrency("Amount", i);
    return check;
}

void TfrmGLPaymentDeposit::SelectCheck()
{
    if (!HasCheck())
        return;
    const Check check = CurrentCheck();
    const bool tick = !IsTicked(gridPayments->GetRow());
    for (int row = check.First; row <= check.Last; ++row)
        gridPayments->SetCellText("Select", tick ? "1" : "0", row);
    gridPayments->SetRow(tick ? check.Last : check.First);
    ShowTotals();
}

void TfrmGLPaymentDeposit::NextCheck()
{
    if (!HasCheck())
        return;
    const QString current = CheckOf(gridPayments->GetRow());
    for (int row = gridPayments->GetRow() + 1; row <= gridPayments->GetRowCount(); ++row)
        if (CheckOf(row) != current && !IsTicked(row) && !gridPayments->CellText("Check Number", row).isEmpty())
            return gridPayments->SetRow(row);
}

// ---- The deposit

bool TfrmGLPaymentDeposit::Save()
{
    const RecordLock lock(*db1, "GL_CHECKBOOK", pdcbCheckbook->GetCDCode());
    db1->ExecuteCommand("UPDATE AR_PAYMENT SET checkout_spid = NULL WHERE checkout_spid = @@SPID");
    QStringList takes;
    for (int row = 1; row <= gridPayments->GetRowCount(); ++row)
        if (IsTicked(row))
            takes << Sql("UPDATE AR_PAYMENT SET checkout_spid = @@SPID "
                         "WHERE document_id = ? AND checkbook_register_id IS NULL",
                         gridPayments->CellText("Payment ID", row));
    ExecuteMany(*db1, takes);
    const QStringList found =
        db1->GetOneColumn("SELECT RTRIM(document_id) FROM AR_PAYMENT WHERE checkout_spid = @@SPID", 1);
    const QSet<QString> taken(found.begin(), found.end());
    for (int row = 1; row <= gridPayments->GetRowCount(); ++row)
        if (IsTicked(row) && !taken.contains(gridPayments->CellText("Payment ID", row).trimmed())) {
            gridPayments->SetRow(row);
            return Refuse("This payment has since been deposited or voided. Please refresh the list.", gridPayments);
        }
    FBatch = db1->ExecuteCommand(Sql("EXECUTE AR_PAYMENT_DEPOSIT ?", pdeDate->GetDate()));
    if (const QString description = pdcbDescription->GetEditText(); !description.isEmpty())
        db1->ExecuteCommand(Sql("UPDATE GL_CHECKBOOK_REGISTER SET PAYEE = ? WHERE BatchKey = ?", description.left(100),
                                FBatch.toInt()));
    return true;
}

const ScreenEntered Entered{{.Loader = TLoader::LoadDepositPayments,
                             .ScreenID = "GL20",
                             .Open =
                                 [](const TOpenRequest &) {
                                     if (!db1->DoesTableRowExist("GL_CHECKBOOK", "IsVisible = 1"))
                                         ShowMessageBox({.Text = "No checkbooks were found"});
                                     else
                                         OpenModalInQueue<TfrmGLPaymentDeposit>([](auto &) {});
                                 },
                             .Sample = {.Modal = true},
                             .Needs = SeesBooks}};
} // namespace

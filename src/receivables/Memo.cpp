#include "receivables/Memo.h"

#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Money.h"
#include "platform/forms/Cursor.h"
#include "platform/system/SysInfoApps.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/lookups/BillingCode.h"
#include "screens/lookups/List.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

namespace
{
const char *const Columns[] = {"Branch ID",
                               "AR Amount",
                               "Sales Amount",
                               "Bill Code",
                               "Earnings Code",
                               "Discount Amount",
                               "Discount Type",
                               "Tax Amount",
                               "Tax Type",
                               "Taxable Sales Amount",
                               "Finance Charge Amount"};

// A line of a memo: what the customer owes less or more, and what it is made of.
class TfrmARMemoEdit : public TBaseOKCancelForm
{
public:
    explicit TfrmARMemoEdit(const QString &title, const TJexGridSQL &grid, int row, const QString &branch,
                            const QString &taxGroup, Currency total)
    {
        SetScreenID("AR03EDIT");
        SetTitle(title);
        FDefaultBranch = branch;
        FTaxGroup = taxGroup;
        FTotal = total;
        for (const char *column : Columns)
            if (row > 0)
                FValues[column] = QLatin1StringView(column).endsWith(QLatin1StringView("Amount"))
                                      ? grid.CellCurrency(column, row).ToString()
                                      : grid.CellText(column, row);
    }
    const QMap<QString, QString> &Values() const { return FValues; }

    void Design() override
    {
        resize(Scaled(620, this), Scaled(620, this));
        Page page(Content());
        page.Add(pdcbBranch, "Branch").Codes("cfg_branchprofile").Required();
        Page &debit = page.Group(" Accounts Receivable + Discount ");
        Amount(debit, pdneAR, "Accounts Receivable");
        Amount(debit, pdneDiscount, "Discount");
        debit.Add(pdcbDiscountType, "Discount Type").Codes("AR_DISCOUNT_TYPE");
        page.New<QLabel>("lblEqual", "must equal");
        Page &credit = page.Group(" Sales + Tax + Finance Charge ");
        Amount(credit, pdneSales, "Sales");
        credit.Add(pdedBillCode, "Billing Code")
            .Length(10)
            .Lookup([this] {
                BillingCodeLookUp(*pdedBillCode, pdcbBranch->GetCDCode());
                ShowBillingCode();
            })
            .Jump([this] { ::ShowBillingCode(pdedBillCode->GetEditText(), pdcbBranch->GetCDCode()); })
            .OnExit([this] { ShowBillingCode(); });
        credit.Beside(lblBillCode);
        credit.Add(pdcbEarningsCode, "Earnings Code").Codes("CodePayBill").NotSaved();
        Amount(credit, pdneSalesTax, "Tax");
        Amount(credit, pdedTaxableSales, "Taxable Sales");
        credit.Add(pdcbSalesTaxType, "Tax Type").Codes("CodeRMSalesTax");
        Amount(credit, pdneFinanceCharge, "Finance Charge");
        page.Add(lblDifference);
        const std::pair<TJexNumEdit *, const char *> amounts[] = {{pdneAR, "AR Amount"},
                                                                  {pdneDiscount, "Discount Amount"},
                                                                  {pdneSales, "Sales Amount"},
                                                                  {pdneSalesTax, "Tax Amount"},
                                                                  {pdedTaxableSales, "Taxable Sales Amount"},
                                                                  {pdneFinanceCharge, "Finance Charge Amount"}};
        for (const auto &[field, column] : amounts)
            field->SetValue(Currency::FromText(FValues[column]).value_or(Currency()));
        pdedBillCode->SetEditText(FValues["Bill Code"]);
        if (FTotal > Currency()) // the only line has all of it
            pdneAR->SetValue(FTotal);
        ShowBillingCode();
    }
    void FormShow() override // the lists are filled by now
    {
        TBaseOKCancelForm::FormShow();
        pdcbBranch->FillComboCommand(Sql("SELECT RTRIM(Branch_ID) + ' - ' + RTRIM(Branch_Name) "
                                         "FROM CFG_BranchProfile WHERE PRTaxGroupKey = ? ORDER BY 1",
                                         FTaxGroup));
        pdcbBranch->LoadCode(FValues["Branch ID"].isEmpty() ? FDefaultBranch : FValues["Branch ID"]);
        LoadCombo(*pdcbEarningsCode, FValues["Earnings Code"]);
        LoadCombo(*pdcbDiscountType, FValues["Discount Type"]);
        LoadCombo(*pdcbSalesTaxType, FValues["Tax Type"]);
        Follow();
    }

protected:
    // The context menu of an amount offers to fill in what the other amounts leave open.
    bool eventFilter(QObject *box, QEvent *event) override
    {
        const auto amount = std::ranges::find(FAmounts, box, &TJexNumEdit::Box);
        if (event->type() != QEvent::ContextMenu || amount == FAmounts.end())
            return TBaseOKCancelForm::eventFilter(box, event);
        Guarded([&] { ShowAmountMenu(**amount, static_cast<QContextMenuEvent *>(event)->globalPos()); });
        return true;
    }
    bool MayBeSaved() override
    {
        for (TJexNumEdit *amount : FAmounts)
            if (amount->GetValue() < Decimal(0))
                return Refuse(amount == pdedTaxableSales
                                  ? "Please enter a taxable sales amount greater than or equal to 0."
                                  : "Please enter an amount greater than or equal to 0.",
                              amount);
        const QString code = pdedBillCode->GetEditText();
        if (!code.isEmpty() && lblBillCode->text().isEmpty())
            return Refuse(
                '"' + code +
                    "\" is not a valid billing code.\nYou may use F2 or the lookup button to view the valid billing codes.\n\nPlease enter a valid code.",
                pdedBillCode);
        return Difference() == Currency() ||
               Refuse("The transaction amounts must sum to $0.00.\n\nPlease adjust one or more of the amounts.",
                      pdneAR);
    }
    bool Save() override
    {
        FValues = {{"Branch ID", pdcbBranch->GetCDCode()},
                   {"AR Amount", pdneAR->GetCurrencyText()},
                   {"Sales Amount", pdneSales->GetCurrencyText()},
                   {"Bill Code", pdedBillCode->GetEditText()},
                   {"Earnings Code", pdcbEarningsCode->GetCDCode()},
                   {"Discount Amount", pdneDiscount->GetCurrencyText()},
                   {"Discount Type", pdcbDiscountType->GetCDCode()},
                   {"Tax Amount", pdneSalesTax->GetCurrencyText()},
                   {"Tax Type", pdcbSalesTaxType->GetCDCode()},
                   {"Taxable Sales Amount", pdedTaxableSales->GetCurrencyText()},
                   {"Finance Charge Amount", pdneFinanceCharge->GetCurrencyText()}};
        return true;
    }

private:
    void Amount(Page &page, TJexNumEdit *field, const char *caption)
    {
        page.Add(field, caption).Format("$,0.00;($,0.00)").Length(13).NotSaved().OnChange([this] { Follow(); });
        FAmounts << field;
        field->Box()->installEventFilter(this);
    }
    void ShowAmountMenu(TJexNumEdit &amount, const QPoint &place)
    {
        const Currency difference = Difference() < Currency() ? -Difference() : Difference(), now(amount.GetValue());
        const QString text = '$' + JexFormatCurr(difference);
        TJexPopupMenu menu(this);
        const auto add = [&](const char *sign, Currency value) {
            menu.Add(sign + text, [&amount, value] { amount.SetValue(value); })->setEnabled(difference != Currency());
        };
        add("Enter  ", difference);
        menu.Add("Clear", [&amount] { amount.SetValue(0); });
        add("+  ", now + difference);
        add("-   ", std::max(Currency(), now - difference));
        menu.addSeparator();
        menu.Add("Calculator", [] { TSysInfoApps::ShowCalculator(); });
        menu.exec(place);
    }
    static Currency Of(const TJexNumEdit *field) { return Currency(field->GetValue()).RoundedToCents(); }
    Currency Difference() const
    {
        return Of(pdneSales) + Of(pdneSalesTax) + Of(pdneFinanceCharge) - Of(pdneAR) - Of(pdneDiscount);
    }
    // A kind is asked for exactly when there is an amount of it.
    void Follow()
    {
        const auto follow = [](bool needed, auto *kind) {
            kind->SetRequired(needed);
            return needed;
        };
        if (!follow(Of(pdneSales) > Currency(), pdedBillCode)) {
            pdedBillCode->SetEditText({});
            lblBillCode->clear();
        }
        if (!follow(Of(pdneSalesTax) > Currency() || Of(pdedTaxableSales) > Currency(), pdcbSalesTaxType))
            pdcbSalesTaxType->ClearItemIndex();
        if (!follow(Of(pdneDiscount) > Currency(), pdcbDiscountType))
            pdcbDiscountType->ClearItemIndex();
        const Currency difference = Difference();
        lblDifference->setText("Amount Difference: $" +
                               (difference < Currency() ? -difference : difference).ToString());
        lblDifference->setStyleSheet(difference == Currency() ? QString() : "color: #C00000; font-weight: bold");
    }
    void ShowBillingCode()
    {
        lblBillCode->setText(db1->ExecuteCommand(
            Sql("SELECT Billing_Description FROM JobBillCode WHERE Billing_Code = ?", pdedBillCode->GetEditText())));
    }

    TJexCombo *pdcbBranch = Own<TJexCombo>("pdcbBranch"), *pdcbSalesTaxType = Own<TJexCombo>("pdcbSalesTaxType"),
              *pdcbDiscountType = Own<TJexCombo>("pdcbDiscountType"),
              *pdcbEarningsCode = Own<TJexCombo>("pdcbEarningsCode");
    TJexNumEdit *pdneAR = Own<TJexNumEdit>("pdneAR"), *pdneSales = Own<TJexNumEdit>("pdneSales"),
                *pdneSalesTax = Own<TJexNumEdit>("pdneSalesTax"), *pdneDiscount = Own<TJexNumEdit>("pdneDiscount"),
                *pdneFinanceCharge = Own<TJexNumEdit>("pdneFinanceCharge"),
                *pdedTaxableSales = Own<TJexNumEdit>("pdedTaxableSales");
    TJexxEdit *pdedBillCode = Own<TJexxEdit>("pdedBillCode");
    QLabel *lblBillCode = Own<QLabel>("lblBillCode"), *lblDifference = Own<QLabel>("lblDifference");
    QList<TJexNumEdit *> FAmounts;
    QMap<QString, QString> FValues;
    QString FDefaultBranch, FTaxGroup;
    Currency FTotal;
};

class TfrmARMemo : public TBaseOKCancelForm
{
public:
    explicit TfrmARMemo(TEnumBatchType type, const QString &document, const QString &batch)
    {
        SetScreenID("AR03");
        CheckForChanges();
        FCredit = type == btCreditMemo;
        FDocumentId = document;
        FBatchId = batch;
    }

    void Design() override;
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        LoadMemo();
    }
    bool ChangesMade() override { return !CommitEdit() || FChanged || AnyChangesInsertModeOnly(this); }

protected:
    bool MayBeSaved() override;
    bool Save() override;
    bool Finish() override;

private:
    const char *Table() const { return FCredit ? "AR_PENDING_CREDIT_MEMO" : "AR_PENDING_DEBIT_MEMO"; }
    const char *DetailTable() const
    {
        return FCredit ? "AR_PENDING_CREDIT_MEMO_DETAIL" : "AR_PENDING_DEBIT_MEMO_DETAIL";
    }
    void LoadMemo();
    void ProfileExit();
    void MoveLines(const QString &branch, const QString &taxGroup);
    void EditLine(bool isNew);
    void EnableDisable();
    bool UnequalTotals();

    TJexxEdit *pdedBillingProfile = Own<TJexxEdit>("pdedBillingProfile"),
              *pdedReference = Own<TJexxEdit>("pdedReference");
    TJexxDate *pdxdDate = Own<TJexxDate>("pdxdDate");
    TJexNumEdit *pdneTotalAmount = Own<TJexNumEdit>("pdneTotalAmount");
    TJexGridSQL *gridAR = Own<TJexGridSQL>("gridAR");
    QLabel *lblProfile = Own<QLabel>("lblProfile"), *lblTaxGroup = Own<QLabel>("lblTaxGroup"),
           *lblCount = Own<QLabel>("lblCount");
    TMenuItem *FNewLine, *FEditLine, *FDeleteLine;
    QString FDocumentId, FBatchId, FDefaultBranch, FTaxGroupKey, FLastValidProfile;
    Currency FLastValidAmount;
    bool FCredit = false, FWasNewMemo = true, FChanged = false;
};

void TfrmARMemo::Design()
{
    SetCaption(FCredit ? "Credit Memo" : "Debit Memo");
    resize(Scaled(1000, this), Scaled(560, this));
    mnuMain->SaveMenu()->SetCaption("Apply");
    FNewLine = mnuMain->Insert(2, "New<br>Transaction", 0, [this] { EditLine(true); });
    FEditLine = mnuMain->Insert(3, "Edit<br>Transaction", 0, [this] { EditLine(false); });
    FDeleteLine = mnuMain->Insert(4, "Delete<br>Transaction", 0, [this] {
        gridAR->DeleteRow(gridAR->GetRow());
        FChanged = true;
        EnableDisable();
    });
    FNewLine->SetShortcut(Qt::Key_F4);
    FEditLine->SetShortcut(Qt::Key_F3);
    mnuMain->Insert(5, "Refresh", 0, [this] {
        if (!ChangesMade() || RefreshPrompt())
            LoadMemo();
    });
    Page page(Content(), Table());
    page.Add(pdedBillingProfile, "Billing Profile", "billing_id")
        .Length(8)
        .Required()
        .Lookup([this] {
            TBillingProfileChoice chosen;
            if (LookUpBillingProfile(*pdedBillingProfile, chosen))
                ProfileExit();
        })
        .Jump([this] { OpenScreen(TLoader::LoadBillingProfileForm, {.Key = pdedBillingProfile->GetEditText()}); })
        .OnExit([this] { ProfileExit(); });
    page.Beside(lblProfile);
    page.Add(lblTaxGroup);
    page.Add(pdxdDate, "Date", "document_date").Required();
    page.Add(pdneTotalAmount, "Total  Amount", "Amount").Format("$,0.00;($,0.00)").Required().OnExit([this] {
        if (pdneTotalAmount->GetValue() < Decimal(0)) {
            pdneTotalAmount->SetValue(FLastValidAmount);
            Refuse("The total amount cannot be negative. Please adjust your entry.", pdneTotalAmount);
        }
        FLastValidAmount = Currency(pdneTotalAmount->GetValue());
    });
    page.Add(pdedReference, "Reference", "Reference").Length(50);
    page.Add(gridAR);
    page.Add(lblCount);
    gridAR->SetJexSQLProcedure("GRID_AR_CREDITDEBITMEMO");
    gridAR->OnClick = [this] { EnableDisable(); };
    gridAR->OnDblClick = [this] { mnuMain->Click(FEditLine); };
}

void TfrmARMemo::LoadMemo()
{
    FWasNewMemo = GetFields(Sql("SELECT * FROM ? WHERE document_id = ?", SqlName(Table()), FDocumentId), {}, this);
    gridAR->SetJexSQLParameters(Sql("?, ?", FCredit ? "C" : "D", FDocumentId));
    gridAR->RefreshSQL();
    pdedBillingProfile->SetIsReadOnly(!FWasNewMemo);
    pdedBillingProfile->SetJump(!FWasNewMemo);
    if (FWasNewMemo)
        pdxdDate->SetDate(QDate::currentDate());
    FLastValidProfile.clear();
    FTaxGroupKey.clear();
    FLastValidAmount = Currency(pdneTotalAmount->GetValue());
    ProfileExit();
    FChanged = false;
    ClearChanges(this);
    SetControlFocus(FWasNewMemo ? static_cast<QWidget *>(pdedBillingProfile) : pdneTotalAmount);
}

void TfrmARMemo::ProfileExit()
{
    const QString profile = TypedBillingProfile(*pdedBillingProfile);
    if (profile.isEmpty()) {
        lblProfile->clear();
        lblTaxGroup->clear();
        FLastValidProfile.clear();
        return EnableDisable();
    }
    const TNamedRow row =
        db1->Row(Sql("SELECT P.ProfitCenterKey, P.PRTaxGroupKey, G.CompanyName1, C.Customer_Name, P.ProfileDescription "
                     "FROM CustomerBillingProfile P JOIN CustomerMaster C ON C.Customer_ID = P.CustomerKey "
                     "LEFT JOIN PR_TAX_GROUP G ON G.PRTaxGroupKey = P.PRTaxGroupKey WHERE P.BillingProfileKey = ?",
                     profile));
    if (!row.Found()) {
        pdedBillingProfile->SetEditText(FLastValidProfile);
        Refuse("This Billing Profile doesn't exist. Please use F2 to activate the lookup.", pdedBillingProfile);
        return;
    }
    FLastValidProfile = profile;
    MoveLines(row.Text("ProfitCenterKey"), row.Text("PRTaxGroupKey"));
    lblTaxGroup->setText("Tax Group: " + FTaxGroupKey + " - " + row.Text("CompanyName1"));
    lblProfile->setText(row.Text("Customer_Name") + " - " + row.Text("ProfileDescription"));
    EnableDisable();
}

// Lines that were entered for another profile follow to this one's branch, but for those that the clerk has given to
// another branch of the same company.
void TfrmARMemo::MoveLines(const QString &branch, const QString &taxGroup)
{
    for (int row = 1; !FTaxGroupKey.isEmpty() && row <= gridAR->GetRowCount(); ++row)
        if (taxGroup != FTaxGroupKey || gridAR->CellText("Branch ID", row) == FDefaultBranch)
            gridAR->SetCellText("Branch ID", branch, row);
    FDefaultBranch = branch;
    FTaxGroupKey = taxGroup;
}

void TfrmARMemo::EnableDisable()
{
    const int count = gridAR->GetRowCount(), row = gridAR->GetRow();
    SetEnabled(gridAR, !FLastValidProfile.isEmpty());
    FEditLine->SetEnabled(count > 0);
    FDeleteLine->SetEnabled(count > 0);
    mnuMain->SaveMenu()->SetEnabled(count > 0);
    lblCount->setText(
        count == 0 ? QString(" A memo is applied with its transactions: F4 enters the first one.")
                   : QString(" %1 of %2  %3").arg(row).arg(count).arg(count == 1 ? "Transaction" : "Transactions"));
}

void TfrmARMemo::EditLine(bool isNew)
{
    if (pdedBillingProfile->GetEditText() != FLastValidProfile) // typed just now
        ProfileExit();
    if (MissingRequired(this) || g_wq.NewWindow() < 0)
        return;
    const Currency total(pdneTotalAmount->GetValue());
    const auto line = MakeDialog<TfrmARMemoEdit>(FCredit ? "Credit Memo Item" : "Debit Memo Item", *gridAR,
                                                 isNew ? 0 : gridAR->GetRow(), FDefaultBranch, FTaxGroupKey,
                                                 gridAR->GetRowCount() < (isNew ? 1 : 2) ? total : Currency());
    if (line->ShowModal() != mrOk)
        return;
    const int row = isNew ? gridAR->AddBlankRow() : gridAR->GetRow();
    for (const auto &[column, value] : line->Values().asKeyValueRange())
        gridAR->SetCellText(column, value, row);
    gridAR->SetRow(row);
    if (total == Currency())
        pdneTotalAmount->SetValue(gridAR->CellCurrency("AR Amount", row));
    FChanged = true;
    EnableDisable();
}

bool TfrmARMemo::UnequalTotals()
{
    const Currency debit = gridAR->ColumnSum("Sales Amount") + gridAR->ColumnSum("Tax Amount") +
                           gridAR->ColumnSum("Finance Charge Amount"),
                   receivable = gridAR->ColumnSum("AR Amount"),
                   credit = receivable + gridAR->ColumnSum("Discount Amount"), total(pdneTotalAmount->GetValue());
    if (debit != credit)
        return !Refuse("The debit and credit totals do not balance: \n\nCredit Sum = " + JexFormatCurr(credit) +
                       "\nDebit  Sum = " + JexFormatCurr(debit));
    // Lines may hold parts of a cent.
    return std::max(receivable - total, total - receivable) >= *Currency::FromText("0.005") &&
           !Refuse(
               QString("The distributed amount for accounts receivable [%1] doesn't match the document amount [%2].")
                   .arg(JexFormatCurr(receivable), JexFormatCurr(total)),
               pdneTotalAmount);
}

bool TfrmARMemo::MayBeSaved()
{
    return gridAR->GetRowCount() > 0 && !UnequalTotals();
}

// The next memo of the batch is entered.
bool TfrmARMemo::Finish()
{
    FDocumentId.clear();
    LoadMemo();
    return false;
}

bool TfrmARMemo::Save()
{
    if (FWasNewMemo) {
        FDocumentId =
            QString("%1%2")
                .arg(FCredit ? "CRM" : "DRM")
                .arg(db1->ExecuteCommand(Sql("EXEC NEXTKEYINTEGER ?", FCredit ? "AR_CREDIT_MEMO" : "AR_DEBIT_MEMO"))
                         .toLongLong(),
                     12, 10, QChar(u'0'));
        db1->ExecuteCommand(Sql("INSERT ? (document_id, batch_id, billing_id) VALUES (?, ?, ?)", SqlName(Table()),
                                FDocumentId, FBatchId.toInt(), FLastValidProfile));
    }
    db1->ExecuteCommand(Sql("UPDATE ? SET document_date = ?, Amount = ?, Reference = ? WHERE document_id = ?",
                            SqlName(Table()), pdxdDate->GetDate(), pdneTotalAmount->GetValue(),
                            OrNull(pdedReference->GetEditText()), FDocumentId));
    db1->ExecuteCommand(Sql("DELETE ? WHERE document_id = ?", SqlName(DetailTable()), FDocumentId));
    for (int row = 1; row <= gridAR->GetRowCount(); ++row) {
        const auto text = [&](const char *column) { return OrNull(gridAR->CellText(column, row)); };
        const auto amount = [&](const char *column) { return gridAR->CellCurrency(column, row); };
        db1->ExecuteCommand(SqlInsert(DetailTable(), {{"document_id", FDocumentId},
                                                      {"branch_id", text("Branch ID")},
                                                      {"ar_amount", amount("AR Amount")},
                                                      {"sls_amount", amount("Sales Amount")},
                                                      {"sls_bill_code", text("Bill Code")},
                                                      {"sls_earn_code", text("Earnings Code")},
                                                      {"dis_amount", amount("Discount Amount")},
                                                      {"dis_type", text("Discount Type")},
                                                      {"tax_amount", amount("Tax Amount")},
                                                      {"tax_code", text("Tax Type")},
                                                      {"tax_taxable_amount", amount("Taxable Sales Amount")},
                                                      {"fin_amount", amount("Finance Charge Amount")}}));
    }
    return true;
}
} // namespace

void EnterMemos(TEnumBatchType type, const QString &document, const QString &batch)
{
    OpenModalInQueue<TfrmARMemo>([](auto &) {}, type, document, batch);
}

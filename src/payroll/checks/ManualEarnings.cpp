#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "orders/orders.h"
#include "payroll/checks/ManualLines.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/lookups/BillingCode.h"
#include "screens/register/WindowQueue.h"

// "Insert Manual Earnings Record"
class TfrmAddEarnings : public TBaseOKCancelForm
{
public:
    TfrmAddEarnings(TEarningsLine &line, const QString &taxGroup, const QString &branch);
    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexCombo *pdcbpaycode = Own<TJexCombo>("pdcbpaycode"), *pdcbStateUC = Own<TJexCombo>("pdcbStateUC"),
              *pdcbStateWith = Own<TJexCombo>("pdcbStateWith");
    TJexxDate *pdmeCheckDate = Own<TJexxDate>("pdmeCheckDate");
    TJexNumEdit *pdnumUnits = Own<TJexNumEdit>("pdnumUnits"), *pdnumRate = Own<TJexNumEdit>("pdnumRate"),
                *pdnumCheckAmount = Own<TJexNumEdit>("pdnumCheckAmount"), *pdnumCalc = Own<TJexNumEdit>("pdnumCalc");
    TJexButton *ButtonRateCalculator = Own<TJexButton>("ButtonRateCalculator");
    QLabel *WarningLabel = Own<QLabel>("WarningLabel"), *BillCodeDecription = Own<QLabel>("BillCodeDecription"),
           *lblWCCode = Own<QLabel>("lblWCCode");
    TJexxEdit *pdeBillingCode = Own<TJexxEdit>("pdeBillingCode"), *pdeWCCode = Own<TJexxEdit>("pdeWCCode");

protected:
    bool Save() override;

private:
    Currency Product() const { return (Currency(pdnumUnits->GetValue()) * pdnumRate->GetValue()).RoundedToCents(); }
    void Compare();
    void Calculate();
    void BillingCodeEntered();
    void LookUpWCCode();
    TEarningsLine &FLine;
    const QString FTaxGroup, FBranch;
    QString FOriginalBillingCode;
};

bool EditEarnings(TEarningsLine &line, const QString &taxGroup, const QString &branch)
{
    return g_wq.NewWindow() >= 0 && MakeDialog<TfrmAddEarnings>(line, taxGroup, branch)->ShowModal() == mrOk;
}

TfrmAddEarnings::TfrmAddEarnings(TEarningsLine &line, const QString &taxGroup, const QString &branch)
    : FLine(line), FTaxGroup(taxGroup), FBranch(branch)
{
    SetScreenID("EM26");
    SetTitle(line.EARNINGSKEY.isEmpty() ? "Insert Manual Earnings Record" : "Edit Manual Earnings Record");
}

void TfrmAddEarnings::Design()
{
    resize(Scaled(860, this), Scaled(360, this));
    Page page(Content());
    page.Add(pdcbpaycode, "Pay Code").Codes("CodePayBill").Sorted().NoClear().Required().Width(260);
    page.Add(pdmeCheckDate, "Week Ending").Required();
    const auto money = [&](TJexNumEdit *field, const char *caption) {
        page.Add(field, caption).Format("$,0.00;($,0.00)").Required().Width(100).OnChange([this] { Compare(); });
    };
    page.Add(pdnumUnits, "Units").Format(",0.00##;-,0.00##").Required().Width(100).OnChange([this] { Compare(); });
    money(pdnumRate, "Rate");
    money(pdnumCheckAmount, "Amount");
    page.Beside(pdnumCalc).Format("$,0.00;($,0.00)").Width(80).ReadOnly().Hint("Units * Rate");
    page.Beside(ButtonRateCalculator, "Units * Rate").Hint("Calculate Amount (F10)").OnClick([this] { Calculate(); });
    page.Beside(WarningLabel, "Warning:  Amount does not equal Units * Rate");
    page.Add(pdeBillingCode, "Billing Code")
        .Length(10)
        .Required()
        .Lookup([this] {
            BillingCodeLookUp(*pdeBillingCode, FBranch);
            BillingCodeEntered();
        })
        .Jump([this] { ShowBillingCode(pdeBillingCode->GetEditText(), FBranch); })
        .OnExit([this] { BillingCodeEntered(); });
    page.Beside(BillCodeDecription);
    page.Add(pdeWCCode, "WC Code").Length(10).Lookup([this] { LookUpWCCode(); });
    pdeWCCode->SetBoxIsReadOnly(true);
    page.Beside(lblWCCode);
    page.Add(pdcbStateUC, "UC State").NoClear().Required().Width(200);
    page.Add(pdcbStateWith, "Withholding State").NoClear().Required().Width(200);
    for (TJexCombo *states : {pdcbStateUC, pdcbStateWith})
        states->A_JexLookupType = ioCodeDescription;
    SetActiveControl(pdcbpaycode);
}

void TfrmAddEarnings::FormShow()
{
    TBaseOKCancelForm::FormShow();
    pdcbStateUC->FillComboCommand(
        Sql("SELECT RTRIM(S.StateCode) + ' - ' + C.Description FROM PR_TAX_STATE S "
            "JOIN CodePRState C ON C.Code = S.StateCode WHERE S.IsActive = 1 AND S.PRTaxGroupKey = ? "
            "ORDER BY S.StateCode",
            FTaxGroup));
    pdcbStateWith->SetItems(pdcbStateUC->GetItems());
    for (const auto &[field, state] :
         {std::pair(pdcbStateUC, FLine.STATEUC), std::pair(pdcbStateWith, FLine.STATEWITH)})
        if (field->Count() == 1)
            field->SetItemIndex(0);
        else
            field->LoadCode(state);
    pdcbpaycode->LoadCode(FLine.EARNINGSKEY);
    pdmeCheckDate->SetEditText(FLine.WEEKENDING);
    pdnumUnits->SetValue(FLine.Units);
    pdnumRate->SetValue(FLine.Rate);
    pdnumCheckAmount->SetValue(FLine.Amount);
    pdeWCCode->SetEditText(FLine.WCCode);
    pdeBillingCode->SetEditText(FLine.JobBillCode);
    FOriginalBillingCode = FLine.JobBillCode;
    DisplayOrderBillingInfo(FLine.JobBillCode, FBranch, *BillCodeDecription);
    if (!FLine.WCCode.isEmpty())
        lblWCCode->setText(GetCodeInfo(FLine.WCCode, "WCCode"));
    Compare();
}

void TfrmAddEarnings::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (key == Qt::Key_F10 && shift == Qt::NoModifier) {
        key = 0;
        Calculate();
        return;
    }
    TBaseOKCancelForm::FormKeyDown(key, shift);
}

// It only tells: a flat amount is nobody's error.
void TfrmAddEarnings::Compare()
{
    pdnumCalc->SetValue(Product());
    SetVisible(WarningLabel, Currency(pdnumCheckAmount->GetValue()) != Product());
}

void TfrmAddEarnings::Calculate()
{
    if (!CommitEdit())
        return;
    pdnumCheckAmount->SetValue(Product());
    Compare();
}

void TfrmAddEarnings::LookUpWCCode()
{
    if (const auto chosen = LookUpWorkerComp(FBranch)) {
        pdeWCCode->SetEditText(chosen->Code);
        lblWCCode->setText(chosen->Description);
    }
}

// A code that the branch has no rate for gives way to the one before.
void TfrmAddEarnings::BillingCodeEntered()
{
    const QString code = pdeBillingCode->GetEditText();
    if (code == FOriginalBillingCode)
        return;
    if (!db1->DoesTableRowExist("JobBillRate", Sql("Billing_Code = ? AND branch_id = ?", code, FBranch))) {
        ShowMessageBox(
            {.Text =
                 "This billing code is not valid for this branch.\nPlease use the lookup to find the correct billing code.",
             .Type = TMsgType::Error});
        pdeBillingCode->SetEditText(FOriginalBillingCode);
        pdeBillingCode->SetFocus();
        return;
    }
    FOriginalBillingCode = code;
    DisplayOrderBillingInfo(code, FBranch, *BillCodeDecription);
}

bool TfrmAddEarnings::Save()
{
    FLine = {.EARNINGSKEY = pdcbpaycode->GetCDCode(),
             .Description = pdcbpaycode->CodeOrDescription(pdcbpaycode->GetEditText(), true),
             .WEEKENDING = pdmeCheckDate->GetEditText(),
             .Units = Currency(pdnumUnits->GetValue()),
             .Rate = Currency(pdnumRate->GetValue()),
             .Amount = Currency(pdnumCheckAmount->GetValue()),
             .JobBillCode = pdeBillingCode->GetEditText(),
             .WCCode = pdeWCCode->GetEditText(),
             .STATEUC = pdcbStateUC->GetCDCode(),
             .STATEWITH = pdcbStateWith->GetCDCode()};
    return true;
}

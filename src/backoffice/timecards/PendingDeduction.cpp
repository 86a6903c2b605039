#include "backoffice/timecards/SideDialogs.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/lookups/List.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

#include <QLabel>

static constexpr char TakenMeanwhile[] = "This deduction has since been taken or deleted.";

// "Pending Deduction": what the employee's standing deduction of that kind says is proposed, else the deduction's own
// defaults.
class TfrmPendingDeductions : public TBaseOKCancelForm
{
public:
    explicit TfrmPendingDeductions(const TPendingDeduction &deduction);
    void Design() override;
    void FormShow() override;

    TJexxEdit *pdeEmployeeID = Own<TJexxEdit>("pdeEmployeeID"), *pdeComment = Own<TJexxEdit>("pdeComment"),
              *pdeVendor = Own<TJexxEdit>("pdeVendor"), *pdeVendorReference = Own<TJexxEdit>("pdeVendorReference");
    TJexCombo *pdcmbDeduction = Own<TJexCombo>("pdcmbDeduction"),
              *pdcmbPRTaxGroupKey = Own<TJexCombo>("pdcmbPRTaxGroupKey"),
              *pdcmbBranchKey = Own<TJexCombo>("pdcmbBranchKey");
    TJexNumEdit *pdnumAmount = Own<TJexNumEdit>("pdnumAmount"),
                *pdnumEmployerCost = Own<TJexNumEdit>("pdnumEmployerCost");
    TJexCheckbox *pdcbIsTrackArrears = Own<TJexCheckbox>("pdcbIsTrackArrears");
    QLabel *lblVendor = Own<QLabel>("lblVendor");

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    struct TStanding {
        QString Comment, Vendor, Reference;
        Decimal Amount, Percent, EmployerCost;
    };
    TStanding Standing() const;
    void DeductionChosen();
    bool ShowKindOfAmount(); // false: a percentage
    void ShowVendor();

    const TPendingDeduction FDeduction;
    const bool FIsNewRow;
    Decimal FProposed; // by the deduction that was chosen last
};

bool EditPendingDeduction(const TPendingDeduction &deduction)
{
    return g_wq.NewWindow() >= 0 && MakeDialog<TfrmPendingDeductions>(deduction)->ShowModal() == mrOk;
}

TfrmPendingDeductions::TfrmPendingDeductions(const TPendingDeduction &deduction)
    : FDeduction(deduction), FIsNewRow(deduction.RowKey.toInt() <= 0)
{
    SetScreenID("EM14");
    resize(Scaled(560, this), Scaled(400, this));
    SetTitle("Pending Deduction - " + GetEmployeeFullName(deduction.Employee));
}

void TfrmPendingDeductions::Design()
{
    Page page(Content(), "PR_DEDUCTION_EMPLOYEE_PENDING");
    page.Add(pdeEmployeeID, "Employee ID", "EmployeeKey").Length(8).Required().ReadOnly().Jump([this] {
        OpenScreen(TLoader::LoadEmployeeMasterForm, {.Key = FDeduction.Employee, .Modal = true});
    });
    const auto chosen = [this] { DeductionChosen(); };
    page.Add(pdcmbDeduction, "Deduction", "DeductionKey").Codes("PR_DEDUCTION").Required().OnClick(chosen);
    page.Add(pdcmbPRTaxGroupKey, "Tax Group", "PRTaxGroupKey").Codes("PR_TAX_GROUP").Required().OnClick(chosen);
    page.Add(pdnumAmount, "Amount", "Amount").Format("$,0.00;($,0.00)").Required();
    page.Add(pdeComment, "Comment", "Comment50").Length(50).Null();
    page.Add(pdcmbBranchKey, "Branch ID", "BranchKey").Codes("CFG_BranchProfile").Null();
    page.Add(pdcbIsTrackArrears, "Track Arrears", "IsTrackArrears").Numeric();
    page.Add(pdeVendor, "Vendor", "AP_VENDOR_ID").Length(8).Null().OnExit([this] { ShowVendor(); }).Lookup([this] {
        if (QString name; LookUpVendor(*pdeVendor, name))
            lblVendor->setText(name);
    });
    page.Beside(lblVendor);
    page.Add(pdeVendorReference, "Vendor Reference", "AP_VENDOR_REFERENCE").Length(30).Null();
    page.Add(pdnumEmployerCost, "Employer Cost").Format("$,0.00;($,0.00)").NotSaved().ReadOnly();
}

void TfrmPendingDeductions::FormShow()
{
    TBaseOKCancelForm::FormShow();
    if (FIsNewRow) {
        pdeEmployeeID->setLEditText(FDeduction.Employee);
        pdcmbBranchKey->LoadCode(FDeduction.Branch);
        if (pdcmbPRTaxGroupKey->Count() == 1)
            pdcmbPRTaxGroupKey->SetItemIndex(0);
        else
            pdcmbPRTaxGroupKey->LoadCode(FDeduction.Company);
        ShowKindOfAmount();
        return pdcmbDeduction->SetFocus();
    }
    if (GetFields(Sql("SELECT PRTaxGroupKey, EmployeeKey, DeductionKey, Amount, Comment50, BranchKey, "
                      "IsTrackArrears, AP_VENDOR_ID, AP_VENDOR_REFERENCE FROM PR_DEDUCTION_EMPLOYEE_PENDING "
                      "WHERE RowKey = ?",
                      FDeduction.RowKey.toInt()),
                  {}, this))
        throw Exception(TakenMeanwhile);
    const bool isAmount = ShowKindOfAmount();
    const TStanding standing = Standing();
    // A void check may have been asked for another amount than the next one will be.
    if (db1->DoesTableRowExist("PR_DEDUCTION_EMPLOYEE_PENDING",
                               Sql("RowKey = ? AND Frequency <> 'N'", FDeduction.RowKey.toInt())))
        pdnumAmount->SetValue(isAmount ? standing.Amount : standing.Percent);
    pdnumEmployerCost->SetLValue(standing.EmployerCost);
    ShowVendor();
    pdcmbDeduction->SetIsReadOnly(true);
    pdcmbPRTaxGroupKey->SetIsReadOnly(true);
    pdnumAmount->SetFocus();
}

TfrmPendingDeductions::TStanding TfrmPendingDeductions::Standing() const
{
    const TNamedRow row = db1->Row(Sql("EXECUTE TIMECARD_DEDUCTION ?, ?, ?", FDeduction.Employee,
                                       pdcmbPRTaxGroupKey->GetCDCode(), pdcmbDeduction->GetCDCode()));
    if (!row.Found())
        return {};
    return {row.Text("Comment"), row.Text("Vendor"),     row.Text("Reference"),
            row.Exact("Amount"), row.Exact("PercentOf"), row.Exact("EmployerCost")};
}

void TfrmPendingDeductions::DeductionChosen()
{
    const bool isAmount = ShowKindOfAmount();
    if (!FIsNewRow || pdcmbDeduction->GetCDCode().isEmpty() || pdcmbPRTaxGroupKey->GetCDCode().isEmpty())
        return;
    const TStanding standing = Standing();
    pdeComment->SetEditText(standing.Comment);
    pdeVendor->SetEditText(standing.Vendor); // also none: the one before was another deduction's
    pdeVendorReference->SetEditText(standing.Reference);
    ShowVendor();
    pdnumEmployerCost->SetLValue(standing.EmployerCost);
    const Decimal amount = isAmount ? standing.Amount : standing.Percent;
    if (amount > 0 || pdnumAmount->GetValue() == FProposed) { // what was typed stays when nothing else is proposed
        pdnumAmount->SetValue(amount);
        FProposed = pdnumAmount->GetValue();
    }
}

// How a deduction is calculated decides whether its amount is one, or a percentage.
bool TfrmPendingDeductions::ShowKindOfAmount()
{
    const QString method =
        db1->ExecuteCommand(Sql("SELECT M.Method FROM PR_DEDUCTION D "
                                "JOIN PR_DEDUCTION_CLASSIFICATION_CALCULATION M "
                                "ON M.Classification = D.Classification AND M.CalculationKey = D.Step01 "
                                "WHERE D.DeductionKey = ?",
                                pdcmbDeduction->GetCDCode()));
    const bool isAmount = method.isEmpty() || method == u"A";
    pdnumAmount->SetLabel(isAmount ? "Amount" : "Percent");
    pdnumAmount->SetNumberEditType(isAmount ? ntCurrency : ntFloat);
    pdnumAmount->SetRoundingType(isAmount ? ToHundredths : ToThousandths);
    pdnumAmount->SetDisplayFormat(isAmount ? "$,0.00;($,0.00)" : ",0.000;-,0.000");
    return isAmount;
}

void TfrmPendingDeductions::ShowVendor()
{
    const QString vendor = pdeVendor->GetEditText();
    lblVendor->setText(vendor.isEmpty() ? QString() : VendorIDToVendorName(vendor));
}

// A payroll run takes it and deletes it.
bool TfrmPendingDeductions::MayBeSaved()
{
    return FIsNewRow ||
           db1->DoesTableRowExist("PR_DEDUCTION_EMPLOYEE_PENDING", Sql("RowKey = ?", FDeduction.RowKey.toInt())) ||
           Refuse(TakenMeanwhile);
}

bool TfrmPendingDeductions::Save()
{
    const char *const table = "PR_DEDUCTION_EMPLOYEE_PENDING";
    SqlColumns row{{"Amount", pdnumAmount->GetValue()},
                   {"Frequency", "N"},
                   {"Comment50", OrNull(pdeComment->GetEditText())},
                   {"BranchKey", OrNull(pdcmbBranchKey->GetCDCode())},
                   {"IsTrackArrears", pdcbIsTrackArrears->GetChecked()},
                   {"AP_VENDOR_ID", OrNull(pdeVendor->GetEditText())},
                   {"AP_VENDOR_REFERENCE", OrNull(pdeVendorReference->GetEditText())}};
    if (FIsNewRow) {
        row.insert(row.end(), {{"PRTaxGroupKey", pdcmbPRTaxGroupKey->GetCDCode()},
                               {"EmployeeKey", FDeduction.Employee},
                               {"DeductionKey", pdcmbDeduction->GetCDCode()},
                               {"Origin", "M"},
                               {"WEEKENDING", FDeduction.WeekEnding}});
        db1->ExecuteCommand(SqlInsert(table, row));
    } else {
        db1->ExecuteCommand(SqlUpdate(table, row, Sql("RowKey = ?", FDeduction.RowKey.toInt())));
    }
    return true;
}

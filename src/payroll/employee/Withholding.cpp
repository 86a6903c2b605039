#include "payroll/employee/Withholding.h"

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Money.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/PutFields.h"
#include "screens/register/WindowQueue.h"

namespace
{
// What the two dialogs share: the tax, which stays once it is saved, and those of its filing statuses.
class TWithholdingForm : public TBaseOKCancelForm
{
public:
    void FormShow() override;

    TJexCombo *pdcbFilingStatus = Own<TJexCombo>("pdcbFilingStatus");

protected:
    struct Tax {
        const char *ScreenID, *Title, *Table, *Column, *Field;
    };
    TWithholdingForm(const Tax &tax, const QString &employee, const QString &code)
        : FTax(tax), FEmployeeID(employee), FCode(code.trimmed())
    {
        SetScreenID(tax.ScreenID);
        SetTitle(tax.Title);
    }
    void DesignTax(Page &page, const char *caption, const char *codes);
    virtual TTableRecord Key() const { return {{"EMPLOYEE_ID", FEmployeeID}, {FTax.Column, FCodes->GetCDCode()}}; }
    // Fewer exemptions than none would be taxed, and less than nothing isn't withheld.
    bool MayBeSaved() override { return !InvalidNumEditBoxes(this, inNonNegative); }
    bool Save() override { return PutFields(FWasNew, Key(), *this); }
    virtual void FillStatuses();
    const Tax &FTax;
    TJexCombo *const FCodes = Own<TJexCombo>(FTax.Field);

private:
    void LeaveOutTaxesThere();
    const QString FEmployeeID, FCode;
};

void TWithholdingForm::DesignTax(Page &page, const char *caption, const char *codes)
{
    page.Add(FCodes, caption).Codes(codes).Sorted().Required().Width(260).OnClick([this] { FillStatuses(); });
    page.Add(pdcbFilingStatus, "Filing Status", "FilingStatus").Codes({}).Sorted().Null().Required().Width(260);
}

void TWithholdingForm::FormShow()
{
    TBaseOKCancelForm::FormShow();
    FCodes->SelectCode(FCode);
    FillStatuses();
    FWasNew =
        GetFields(JexPanelFieldNames(this, FTax.Table,
                                     Sql("EMPLOYEE_ID = ? AND ? = ?", FEmployeeID, SqlName(FTax.Column), FCode), true),
                  {}, this);
    FCodes->SelectCode(FCode);
    FCodes->SetIsReadOnly(!FWasNew);
    if (FWasNew)
        LeaveOutTaxesThere();
    (FWasNew ? FCodes : pdcbFilingStatus)->SetFocus();
}

void TWithholdingForm::LeaveOutTaxesThere()
{
    QStringList free = FCodes->GetItems();
    for (const QString &code : db1->GetOneColumn(Sql("SELECT DISTINCT ? FROM ? WHERE EMPLOYEE_ID = ?",
                                                     SqlName(FTax.Column), SqlName(FTax.Table), FEmployeeID),
                                                 1))
        free.removeIf([&](const QString &item) {
            return FCodes->CodeOrDescription(item, false).compare(code.trimmed(), Qt::CaseInsensitive) == 0;
        });
    FCodes->SetItems(free);
}

void TWithholdingForm::FillStatuses()
{
    pdcbFilingStatus->FillComboCommand(Sql("SELECT RTRIM(FilingStatus) + ' - ' + RTRIM(Description) "
                                           "FROM CodePRFilingStatus WHERE TaxCode = ? ORDER BY FilingStatus",
                                           FCodes->GetCDCode()));
    pdcbFilingStatus->Count() == 1 ? pdcbFilingStatus->SetItemIndex(0) : pdcbFilingStatus->ClearItemIndex();
}

// "State Tax"
class TfrmStateTax : public TWithholdingForm
{
public:
    TfrmStateTax(const QString &employee, const QString &state) : TWithholdingForm(StateTax, employee, state) {}
    void Design() override;

    TJexxEdit *pdeDeductionKey = Own<TJexxEdit>("pdeDeductionKey"), *pdeGNIS = Own<TJexxEdit>("pdeGNIS");

protected:
    // The tax engine's rows keep their own keys.
    TTableRecord Key() const override
    {
        TTableRecord key = TWithholdingForm::Key();
        for (const auto &[column, field] : {std::pair("DeductionKey", pdeDeductionKey), std::pair("GNIS", pdeGNIS)})
            key.push_back({column, FWasNew ? "???" : field->GetEditText()});
        return key;
    }

private:
    static constexpr Tax StateTax{"EM19", "State Tax", "EmployeePRState", "StateCode", "pdcbState"};
};

void TfrmStateTax::Design()
{
    resize(Scaled(820, this), Scaled(400, this));
    Page page(Content(), "EmployeePRState");
    Page &left = page.Column(), &right = page.Column();
    DesignTax(left, "State", "CodePRState");
    const auto number = [&](const char *name, const char *caption, const char *column) {
        return left.New<TJexNumEdit>(name, caption, column).Required().Width(110);
    };
    const char *const money = "$,0.00;($,0.00)";
    number("pdnumDependents", "Number of Dependents", "dependents").Kind(ntInteger);
    number("pdnumAdditionalAllowance", "Additional Allowances", "additionalAllowance").Kind(ntInteger);
    number("pdnumAdditionalAmount", "Additional State Withholding", "AdditionalAmount").Format(money);
    number("pdnumEstimatedWithholding", "Estimated State Withholding", "EstimatedWithholding").Format(money);
    number("pdnumWithPercent", "Withholding Percentage", "ETPRAdditionalWithPercent")
        .Kind(ntFloat)
        .Rounding(ToTenths)
        .Format(",0.0;-,0.0")
        .Length(7);
    number("pdnumEstimatedAllowance", "Estimated Deduction Allowances", "EstimatedAllowance").Kind(ntInteger);
    number("pdnumExemptionAmount", "Special Exemption Amount", "ExemptionAmount").Format(money);
    Page &exemptions = right.Group(" Personal Exemptions ");
    for (const auto &[column, caption] :
         {std::pair("ISexemptSelf", "Self"), std::pair("IsExemptSpouse", "Spouse"), std::pair("ISExemptBlind", "Blind"),
          std::pair("ISExemptBlindSpouse", "Blind Spouse"), std::pair("ISExemptOver65", "Over 65"),
          std::pair("ISExemptSpouse65", "Spouse Over 65"), std::pair("ISExemptSpecial", "Special Allowance")})
        exemptions.New<TJexCheckbox>(QString("pdcb") + column, caption, column);
    right.New<TJexCheckbox>("pdcbInactive", "Inactive", "Inactive");
    auto *note = Own<QLabel>("lblNotUsed");
    note->setWordWrap(true);
    right.Add(note,
              "Estimated State Withholding, Withholding Percentage and Special Exemption Amount are kept for outside "
              "payroll services. Payroll doesn't calculate with them.");
    page.Unseen(pdeDeductionKey, "DeductionKey").NotSaved();
    page.Unseen(pdeGNIS, "GNIS").NotSaved();
}

// "Local Tax"
class TfrmLocalTax : public TWithholdingForm
{
public:
    TfrmLocalTax(const QString &employee, const QString &tax) : TWithholdingForm(LocalTax, employee, tax) {}
    void Design() override;

    TJexCheckbox *pdcbIsAutomatic = Own<TJexCheckbox>("pdcbIsAutomatic");
    QLabel *lblExemption = Own<QLabel>("lblExemption");

protected:
    // A tax that knows only residents is due wherever they work.
    void FillStatuses() override
    {
        TWithholdingForm::FillStatuses();
        pdcbIsAutomatic->SetChecked(pdcbFilingStatus->GetCDCode() == u"R");
        const Currency each = JexStrToCurrency(db1->ExecuteCommand(
            Sql("SELECT MAX(PEAmount) FROM PR_DEDUCTION_FILING WHERE DeductionKey = ?", FCodes->GetCDCode())));
        lblExemption->setText(QString("Each exemption leaves $%1 a year untaxed.").arg(JexFormatCurr(each)));
        SetVisible(lblExemption, each > Currency());
    }

private:
    static constexpr Tax LocalTax{"EM20", "Local Tax", "EmployeePRLocal", "LocalCode", "pdcbLocal"};
};

void TfrmLocalTax::Design()
{
    resize(Scaled(560, this), Scaled(240, this));
    Page page(Content(), "EmployeePRLocal");
    DesignTax(page, "Local Code", "CodePRLocal");
    page.Add(pdcbIsAutomatic, "Auto Calculate", "IsAutomatic");
    SetHint(pdcbIsAutomatic, "Withhold this tax wherever the employee works.\n"
                             "Otherwise, it is withheld only for assignments that have it as their Local Tax.");
    page.New<TJexNumEdit>("pdnumExemptions", "Exemptions", "exemptions")
        .Kind(ntInteger)
        .Format(",0;-,0")
        .Required()
        .Width(110);
    page.Add(lblExemption);
    page.New<TJexNumEdit>("pdnumAdditionalAmount", "Additional Withholding", "AdditionalAmount")
        .Format("$,0.00;($,0.00)")
        .Width(110);
    page.New<TJexCheckbox>("pdcbInactive", "Inactive", "Inactive");
}

template <class T> bool Edit(const QString &employee, const QString &code)
{
    return OpenModalInQueue<T>([](T &) {}, employee, code) == mrOk;
}
} // namespace

bool EditStateTax(const QString &employee, const QString &state)
{
    return Edit<TfrmStateTax>(employee, state);
}

bool EditLocalTax(const QString &employee, const QString &tax)
{
    return Edit<TfrmLocalTax>(employee, tax);
}

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "payroll/checks/ManualLines.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"

// "Insert Manual Tax Record", "Insert Manual Deduction Record". The code decides who pays it and what is reported with
// it.
class TfrmAddDeductions : public TBaseOKCancelForm
{
public:
    TfrmAddDeductions(TDeductionLine &line, bool isTax);
    void Design() override;
    void FormShow() override;

    TJexCombo *pdcbdeductions = Own<TJexCombo>("pdcbdeductions"),
              *pdcbJurisdiction = Own<TJexCombo>("pdcbJurisdiction");
    TJexxDate *pdmeCheckDate = Own<TJexxDate>("pdmeCheckDate");
    struct Amount {
        TJexNumEdit *Field;
        const char *Caption;
        Currency TDeductionLine::*Value;
    };
    const std::array<Amount, 6> Amounts{{
        {Own<TJexNumEdit>("pdnumAmount"), "Amount", &TDeductionLine::Amount},
        {Own<TJexNumEdit>("pdnumEarnings"), "Earnings", &TDeductionLine::Earnings},
        {Own<TJexNumEdit>("pdnumEarningsTaxed"), "Earnings Taxed", &TDeductionLine::EARNINGSTAXED},
        {Own<TJexNumEdit>("pdnumEarningsUsed"), "Earnings Used", &TDeductionLine::EARNINGSUSED},
        {Own<TJexNumEdit>("pdnumAmountRequired"), "Amount Required", &TDeductionLine::AMOUNTREQUIRED},
        {Own<TJexNumEdit>("pdnumHealthCareCost"), "Healthcare Cost", &TDeductionLine::HEALTHCARECOST},
    }};
    TJexCheckbox *InArrearsCheckBox = Own<TJexCheckbox>("InArrearsCheckBox");
    TJexRadioButton *EmployerBtn = Own<TJexRadioButton>("EmployerBtn"),
                    *EmployeeBtn = Own<TJexRadioButton>("EmployeeBtn");

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    void CodeChosen();
    void FillJurisdictions(QChar kind);
    void ShowHealthCareCost();
    void Choose(TJexRadioButton *party);
    TDeductionLine &FLine;
    const bool FIsTax;
    QChar FLastType;
    bool FIsHealthCare = false;
};

bool EditDeduction(TDeductionLine &line, bool isTax)
{
    return g_wq.NewWindow() >= 0 && MakeDialog<TfrmAddDeductions>(line, isTax)->ShowModal() == mrOk;
}

TfrmAddDeductions::TfrmAddDeductions(TDeductionLine &line, bool isTax) : FLine(line), FIsTax(isTax)
{
    SetScreenID("EM29");
    SetTitle(QString("%1 Manual %2 Record")
                 .arg(line.DeductionKey.isEmpty() ? "Insert" : "Edit", isTax ? "Tax" : "Deduction"));
}

void TfrmAddDeductions::Design()
{
    resize(Scaled(620, this), Scaled(400, this));
    Page page(Content());
    page.Add(pdcbdeductions, "Code").NoClear().Required().Width(260).OnClick([this] { CodeChosen(); });
    page.Add(pdcbJurisdiction, "Jurisdiction").Width(260);
    Page &party = page.Group(" Responsible Party ");
    party.Add(EmployerBtn, "Employe&r").CaptionRight().InGroup(1).OnClick([this] { ShowHealthCareCost(); });
    party.Beside(EmployeeBtn, "Employe&e").CaptionRight().InGroup(1).OnClick([this] { ShowHealthCareCost(); });
    page.Add(pdmeCheckDate, "Week Ending").Required();
    for (const Amount &amount : Amounts)
        page.Add(amount.Field, amount.Caption).Format("$,0.00;($,0.00)").Required().Width(100);
    page.Add(InArrearsCheckBox, "In Arrears?");
    for (TJexCombo *codes : {pdcbdeductions, pdcbJurisdiction})
        codes->A_JexLookupType = ioCodeDescription;
    SetActiveControl(pdcbdeductions);
}

void TfrmAddDeductions::FormShow()
{
    TBaseOKCancelForm::FormShow();
    pdcbdeductions->FillComboCommand(
        QString("SELECT RTRIM(DeductionKey) + ' - ' + RTRIM(Description50) FROM PR_DEDUCTION "
                "WHERE IsVisible = 1 AND IsActive = 1 AND DeductionKey <> 'EIC' AND LEFT(Classification, 1) IN (%1) "
                "ORDER BY DeductionKey")
            .arg(FIsTax ? "'F', 'S', 'W', 'L'" : "'O'"));
    pdcbdeductions->LoadCode(FLine.DeductionKey);
    SetVisible(pdcbJurisdiction, false);
    CodeChosen();
    pdcbJurisdiction->LoadCode(FLine.MAGMEDIA01);
    pdmeCheckDate->SetEditText(FLine.WEEKENDING);
    for (const Amount &amount : Amounts)
        amount.Field->SetValue(FLine.*amount.Value);
    InArrearsCheckBox->SetStateWithNoEvent(FLine.IsArrears);
    if (!FLine.Responsible.isEmpty())
        Choose(FLine.Responsible == u"M" ? EmployerBtn : EmployeeBtn);
}

void TfrmAddDeductions::CodeChosen()
{
    static const QStringList ofStates = {"FUTA", "SOP1", "SOP2", "SOP3", "SDI", "SUI"};
    static const QStringList ofBoth = {"SOP1", "SOP2", "SOP3", "OASDI", "SDI", "SUI", "WC", "MEDICARE"};
    const QString code = pdcbdeductions->GetCDCode().toUpper();
    FillJurisdictions(ofStates.contains(code) ? u'S' : code == u"WC" ? u'W' : QChar());

    const TNamedRow deduction =
        db1->Row(Sql("SELECT DEDEFF, is_healthcare_deduction FROM PR_DEDUCTION WHERE DeductionKey = ?", code));
    const QString counts = UsingSTEEngine(*db1) ? deduction.Text("DEDEFF").toUpper() : code;
    FIsHealthCare = deduction.Text("is_healthcare_deduction") == u"1";
    const bool both = code != u"FUTA" && (ofBoth.contains(code) || ofBoth.contains(counts));
    SetEnabled(EmployerBtn, both || code == u"FUTA");
    SetEnabled(EmployeeBtn, both || code != u"FUTA");
    if (!both)
        Choose(code == u"FUTA" ? EmployerBtn : EmployeeBtn);
    ShowHealthCareCost();
}

// What is reported with the code: a state, a workers' compensation code, or nothing to choose.
void TfrmAddDeductions::FillJurisdictions(QChar kind)
{
    if (FLastType == kind)
        return;
    FLastType = kind;
    pdcbJurisdiction->Clear();
    if (!kind.isNull())
        pdcbJurisdiction->FillComboCommand(
            kind == u'S' ? "SELECT RTRIM(Code) + ' - ' + RTRIM(Description) FROM CodePRState ORDER BY Code"
                         : "SELECT RTRIM(WCCode) + ' - ' + RTRIM(Description50) FROM WCCode WHERE IsVisible = 1 "
                           "ORDER BY WCCode");
    pdcbJurisdiction->SetRequired(!kind.isNull());
    SetVisible(pdcbJurisdiction, !kind.isNull());
}

void TfrmAddDeductions::Choose(TJexRadioButton *party)
{
    party->SetChecked(true);
    ShowHealthCareCost();
}

void TfrmAddDeductions::ShowHealthCareCost()
{
    SetVisible(Amounts.back().Field, FIsHealthCare && !EmployerBtn->GetChecked());
}

bool TfrmAddDeductions::MayBeSaved()
{
    return EmployerBtn->GetChecked() || EmployeeBtn->GetChecked() || Refuse("Please select the responsible party");
}

bool TfrmAddDeductions::Save()
{
    static const QStringList withoutReport = {"MEDICARE", "OASDI", "FIT"};
    const QString chosen = pdcbdeductions->GetCDCode(), code = chosen == u"FIT2020" ? "FIT" : chosen; // one tax
    FLine = {.DeductionKey = code,
             .Description = pdcbdeductions->CodeOrDescription(pdcbdeductions->GetEditText(), true),
             .MAGMEDIA01 = Visible(pdcbJurisdiction)                           ? pdcbJurisdiction->GetCDCode()
                           : withoutReport.contains(code, Qt::CaseInsensitive) ? QString()
                                                                               : code,
             .WEEKENDING = pdmeCheckDate->GetEditText(),
             .IsHealthCareCostRelated = Visible(Amounts.back().Field),
             .IsArrears = InArrearsCheckBox->GetChecked(),
             .Responsible = EmployerBtn->GetChecked() ? "M" : "E"};
    for (const Amount &amount : Amounts)
        FLine.*amount.Value = Currency(amount.Field->GetValue());
    return true;
}

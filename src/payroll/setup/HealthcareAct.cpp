// "Healthcare Act Information": how a company measures its employees' hours in a year, and for how long they are
// insured by that.
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "payroll/setup/Setup.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/Consequences.h"
#include "screens/bases/PutFields.h"
#include "screens/register/WindowQueue.h"

namespace
{
constexpr char Table[] = "HEALTHCARE_TAX_GROUPS";

class TfrmTaxGroupACAHealthCare : public TBaseOKCancelForm
{
public:
    TfrmTaxGroupACAHealthCare(const QString &taxGroup, int year) : FTaxGroup(taxGroup), FYear(year)
    {
        SetScreenID("EX24");
        SetTitle("Healthcare Act Information - Tax Group " + taxGroup);
    }
    void Design() override;
    void FormShow() override;

    TJexCombo *pdcbYear = Own<TJexCombo>("pdcbCalendarYear"),
              *pdcbMeasurement = Own<TJexCombo>("pdcbMeasurementPeriod"),
              *pdcbStability = Own<TJexCombo>("pdcbStabilityPeriod"),
              *pdcbLongTerm = Own<TJexCombo>("pdcbLongTermThreshold"),
              *pdcbDefault = Own<TJexCombo>("pdcbDefaultClassification"),
              *pdcbBaseline = Own<TJexCombo>("pdcbBaselineDate"), *pdcbBasedUpon = Own<TJexCombo>("pdcbBasedUponDate");
    TJexCheckbox *pdcbIsActive = Own<TJexCheckbox>("pdcbIsActive"), *pdcbMaster = Own<TJexCheckbox>("pdcbMaster");
    TJexNumEdit *pdnumHours = Own<TJexNumEdit>("pdnumMeasurementHours"),
                *pdnumWarning = Own<TJexNumEdit>("pdnumWarning"), *pdnumBreak = Own<TJexNumEdit>("pdnumBreakInService"),
                *pdnumParity = Own<TJexNumEdit>("pdnumParity"), *pdnumNew = Own<TJexNumEdit>("pdnumAdministrativeNew"),
                *pdnumOngoing = Own<TJexNumEdit>("pdnumAdministrativeOngoing");

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    void MeasurementChosen();
    bool PeriodsAreAllowed();
    const QString FTaxGroup;
    const int FYear;
};

void TfrmTaxGroupACAHealthCare::Design()
{
    resize(Scaled(900, this), Scaled(460, this));
    Page page(Content(), Table);
    Page &left = page.Column(), &right = page.Column();
    QStringList years;
    for (int year = 2010; year <= std::max(2025, QDate::currentDate().year() + 1); ++year)
        years << QString::number(year);
    const auto codes = [](Page &column, TJexCombo *field, const char *caption, const char *bound, const char *table) {
        return column.Add(field, caption, bound).Codes(table).Required().Width(230);
    };
    const auto number = [](Page &column, TJexNumEdit *field, const char *caption, const char *bound, int digits) {
        return column.Add(field, caption, bound).Kind(ntInteger).Format("0").Length(digits).Required();
    };
    left.Add(pdcbIsActive, "Status", "is_active");
    left.Add(pdcbYear, "Calendar Year").Items(years).NotSaved().Required().Width(80);
    left.New<TJexxEdit>("pdeDescription", "Description", "description").Length(50).Required();
    codes(left, pdcbMeasurement, "Measurement Period", "measurement_period", "HEALTHCARE_MEASUREMENT_PERIODS")
        .OnClick([this] {
            MeasurementChosen();
            PeriodsAreAllowed();
        });
    number(left, pdnumHours, "Measurement Hours", "measurement_hours", 6);
    codes(left, pdcbStability, "Stability Period", "stability_period", "HEALTHCARE_STABILITY_PERIODS");
    number(left, pdnumWarning, "Warning Threshold for ACA Eligibility", "eligibility_warning_threshold", 6);
    codes(left, Own<TJexCombo>("pdcbStrategy"), "ACA Strategy", "strategy", "HEALTHCARE_STRATEGIES");
    left.New<TJexxDate>("pddtBegin", "Measurement Period Begin", "measurement_period_begin").Required();
    left.New<TJexxDate>("pddtEnd", "Measurement Period End", "measurement_period_end").Required();
    codes(right, pdcbLongTerm, "Long Term Assignment Threshold", "long_term_assignment_threshold",
          "HEALTHCARE_ASSIGNMENT_THRESHOLDS");
    number(right, pdnumBreak, "Break in Service, Weeks", "break_in_service", 2);
    number(right, pdnumParity, "Rule of Parity, Weeks", "rule_of_parity", 2);
    codes(right, pdcbDefault, "Default ACA Classification", "default_aca_classification",
          "HEALTHCARE_ACA_CLASSIFICATIONS");
    number(right, pdnumNew, "Administrative Period New, Days", "administrative_period_new", 2).OnExit([this] {
        PeriodsAreAllowed();
    });
    number(right, pdnumOngoing, "Administrative Period Ongoing, Days", "administrative_period_ongoing", 2)
        .OnExit([this] { PeriodsAreAllowed(); });
    codes(right, pdcbBaseline, "Baseline Date", "baseline_date", "HEALTHCARE_ACA_BASELINE_DATE");
    codes(right, pdcbBasedUpon, "Based Upon Date", "based_upon_date", "HEALTHCARE_ACA_BASEDUPON_DATE");
    right.Add(pdcbMaster, "Combined Tax Group Master", "aca_tax_group_master");
}

void TfrmTaxGroupACAHealthCare::FormShow()
{
    TBaseOKCancelForm::FormShow();
    FWasNew = GetFields(
        JexPanelFieldNames(this, Table, Sql("tax_group = ? AND calendar_year = ?", FTaxGroup, FYear), true), {}, this);
    pdcbYear->SetLEditText(FWasNew ? QString() : QString::number(FYear));
    pdcbYear->SetIsReadOnly(!FWasNew);
    pdcbIsActive->SetFocus();
    if (!FWasNew)
        return;
    for (const auto &[field, value] : {std::pair(pdnumWarning, 1400), std::pair(pdnumBreak, 13),
                                       std::pair(pdnumParity, 4), std::pair(pdnumNew, 30), std::pair(pdnumOngoing, 90)})
        field->SetLValue(value);
    for (const auto &[field, code] : {std::pair(pdcbLongTerm, "006"), std::pair(pdcbDefault, "1"),
                                      std::pair(pdcbBaseline, "1"), std::pair(pdcbBasedUpon, "1")})
        field->SelectComboBoxItem(code);
    if (pdcbMeasurement->GetItemIndex() >= 0)
        MeasurementChosen();
}

// 130 hours a month; nobody is insured for less than half a year.
void TfrmTaxGroupACAHealthCare::MeasurementChosen()
{
    const QString period = pdcbMeasurement->GetCDCode();
    pdnumHours->SetValue(period.toInt() * 130);
    pdcbStability->SelectCode(std::max(period, QString("006")));
}

bool TfrmTaxGroupACAHealthCare::PeriodsAreAllowed()
{
    const bool year = pdcbMeasurement->GetCDCode() == u"012";
    if (pdnumNew->GetValue() > Decimal(year ? 30 : 90))
        return Refuse(year ? "Period New Days must be less than or equal to 30 days if measurement period is 12 months."
                           : "Period New Days must be less than or equal to 90 days.",
                      pdnumNew);
    return pdnumOngoing->GetValue() <= Decimal(90) ||
           Refuse("Period Ongoing Days must be less than or equal to 90 days.", pdnumOngoing);
}

bool TfrmTaxGroupACAHealthCare::MayBeSaved()
{
    if (!PeriodsAreAllowed())
        return false;
    const int year = pdcbYear->GetEditText().toInt();
    if (year == 0)
        return Refuse("Please choose a calendar year.", pdcbYear);
    if (FWasNew && db1->DoesTableRowExist(Table, Sql("tax_group = ? AND calendar_year = ?", FTaxGroup, year)))
        return Refuse(
            QString("Calendar Year - %1 already exists for tax group - %2. Please choose a different calendar year.")
                .arg(year)
                .arg(FTaxGroup),
            pdcbYear);
    if (!ConsequencesAreMeant(*this, Table, {{"tax_group", FTaxGroup}}))
        return false;
    if (!pdcbIsActive->GetChecked() ||
        !db1->DoesTableRowExist(Table, Sql("tax_group = ? AND is_active = 1 AND calendar_year <> ?", FTaxGroup, year)))
        return true;
    if (ShowMessageBox({.Text = "This tax group - " + FTaxGroup +
                                " already has an active record. Would you like to Save as Inactive?",
                        .Type = TMsgType::Confirmation,
                        .Buttons = mbYes | mbNo | mbCancel}) != mrYes)
        return false;
    pdcbIsActive->SetStateWithNoEvent(false);
    pdcbIsActive->SetDataValueChanged(true);
    return true;
}

// One company is the master of all.
bool TfrmTaxGroupACAHealthCare::Save()
{
    if (pdcbMaster->GetChecked()) {
        db1->ExecuteCommand("UPDATE HEALTHCARE_TAX_GROUPS SET aca_tax_group_master = 0");
        pdcbMaster->SetDataValueChanged(true);
    }
    return PutFields(FWasNew, {{"tax_group", FTaxGroup}, {"calendar_year", pdcbYear->GetEditText(), true}}, *this);
}
} // namespace

bool EditHealthcareAct(const QString &taxGroup, int year)
{
    return OpenModalInQueue<TfrmTaxGroupACAHealthCare>([](auto &) {}, taxGroup, year) == mrOk;
}

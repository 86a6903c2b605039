// Workers' compensation: the codes that assignments carry, and what each costs a company.
#include "controls/fields/GLControls.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexGLAccountCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/SetupForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

namespace
{
// "Worker's Compensation Codes"
class TfrmWCCode : public TSetupForm
{
public:
    TfrmWCCode() : TSetupForm("AD03", "Worker's Compensation Codes", "GRID_LIST_WCCODES", "Code") {}
    void FormCreate() override
    {
        TSetupForm::FormCreate();
        InitializeGLControls(*this, *db1);
    }

    TJexxEdit *pdeWCCode = Own<TJexxEdit>("pdeWCCode");

protected:
    void DesignRecord(QWidget *place) override;
    TJexxEdit *KeyField() const override { return pdeWCCode; }
    QString KeyFault(const QString &key) const override
    {
        return IsAlphanumeric(key) ? QString() : "Only alphabetic and numeric characters are allowed in code IDs";
    }
    void Loaded() override
    {
        SetCaption(!FKey.isEmpty()  ? "Manage Code - " + FKey
                   : AddingRecord() ? "Manage Code - New"
                                    : "No Codes currently entered");
    }
    QString DeleteQuestion() const override { return "Delete this code ?"; }
    void DeleteRecord() override
    {
        for (const char *table : {"WCCODE_RATE", "WCCODE"})
            db1->ExecuteDeleteCommand(Sql("DELETE FROM ? WHERE WCCode = ?", SqlName(table), FKey));
    }
};

void TfrmWCCode::DesignRecord(QWidget *place)
{
    resize(Scaled(900, this), Scaled(480, this));
    Page page(place, "WCCODE");
    page.Add(pdeWCCode, "WC Code", "WCCode").Length(8).NotSaved();
    page.New<TJexxEdit>("pdeDescription50", "Description", "Description50").Length(50).Required();
    page.New<TJexCheckbox>("pdcbIsVisible", "Visible", "IsVisible");
    page.New<TJexCombo>("pdcbCalculationState", "Calculation State", "CalculationState")
        .Codes("CodePRState")
        .NoClear()
        .Required()
        .Width(220);
    for (const auto &[name, caption, posting] :
         {std::tuple("wc_expense_", "Expense ", "PR-WC-DR"), std::tuple("wc_payable_", "Payable ", "PR-WC-CR")}) {
        const QString column = name, label = caption;
        page.New<TJexGLAccountCombo>("pdcb" + column + "account", label + "Account", column + "account")
            .Width(220)
            ->SetPostingID(posting);
        page.New<TJexxEdit>("pde" + column + "subaccount", label + "Subaccount", column + "subaccount")
            .Null()
            .Width(96);
    }
    FParts.push_back({.Table = "WCCODE", .Fields = place, .Key = [this] { return TTableRecord{{"WCCode", FKey}}; }});
}

// "Worker's Compensation Rates": how the premium of a code is reckoned in a company.
class TfrmWCRate : public TSetupForm
{
public:
    TfrmWCRate() : TSetupForm("AD04", "Worker's Compensation Rates", "GRID_LIST_WCCODES", "Code")
    {
        FAdd->SetVisible(false); // the first edit of a code adds its rate
    }
    void FormShow() override
    {
        pdcbTaxGroup->SetItemIndex(0);
        TSetupForm::FormShow();
    }

    TJexCombo *pdcbTaxGroup = Own<TJexCombo>("pdcbTaxGroup"), *pdcbType = Own<TJexCombo>("pdcbType");
    TJexxEdit *pdeWCCode = Own<TJexxEdit>("pdeWCCode"), *pdeCalculation = Own<TJexxEdit>("pdeCalculation");
    QWidget *pnlRate = Own<QWidget>("pnlRate");
    TJexCheckbox *pdcbIsVisible = Own<TJexCheckbox>("pdcbIsVisible");

protected:
    void DesignRecord(QWidget *place) override;
    void Loaded() override;
    void ShowMode() override
    {
        SetEnabled(pdcbTaxGroup, Browsing());
        FDelete->SetEnabled(FDelete->Enabled() && !FParts[0].IsNew);
    }
    bool MayBeSaved(int) override
    {
        for (const Value &value : FValues) // what another calculation doesn't use is stored as zero
            if (pdeCalculation->CheckChange() && !Visible(value.Field))
                value.Field->SetValue(0);
        return true;
    }
    QString DeleteQuestion() const override { return "Delete this worker comp rate ?"; }
    void DeleteRecord() override
    {
        db1->ExecuteDeleteCommand("DELETE FROM WCCODE_RATE WHERE " + WhereKey(FParts[0].Key()));
    }

private:
    void ShowCalculation();
    struct Value {
        TJexNumEdit *Field;
        char Calculation; // that uses it
    };
    std::vector<Value> FValues;
};

void TfrmWCRate::DesignRecord(QWidget *place)
{
    resize(Scaled(900, this), Scaled(480, this));
    Page page(place);
    page.Add(pdcbTaxGroup, "Tax Group").Codes("PR_TAX_GROUP").NoClear().Width(260).OnClick([this] { LoadRecord(); });
    page.Add(pdeWCCode, "WCCode").Length(8).ReadOnly();
    Page &rate = page.Panel(pnlRate);
    rate.Table("WCCODE_RATE");
    rate.Add(pdcbType, "Calculation Type").Codes({}).NoClear().NotSaved().Width(220).OnClick([this] {
        pdeCalculation->SetEditText(pdcbType->GetCDCode());
        ShowCalculation();
    });
    const auto value = [&](char calculation, const char *caption, const char *column, int places) {
        TJexNumEdit *field = rate.New<TJexNumEdit>(QString("pdnum") + column, caption, column).Width(110).Required();
        field->SetNumberEditType(ntFloat);
        field->SetRoundingType(places == 3 ? ToThousandths : places == 2 ? ToHundredths : ToWhole);
        field->SetMaxLength(places ? 10 : 2);
        FValues.push_back({field, calculation});
    };
    value('E', "Percentage %", "PercentRate", 3);
    value(db1->ConfigSysYesNo(Setting::WCHasOfficeRates) ? 'E' : '-', "Insurance Rate %", "insurance_rate", 3);
    value('H', "Per Hour", "HoursAmount", 3);
    value('H', "Employee Amount", "EmployeeAmount", 3);
    value('F', "Fixed Amount", "FixedAmount", 2);
    value('F', "Weeks Per Year", "FixedFrequency", 0);
    value('D', "Per Day", "DaysAmount", 2);
    value('*', "Wage Limit Per Year", "WageLimitYTD", 2);
    rate.New<TJexCheckbox>("pdcbIsRiskOT", "Overtime Rate", "IsRiskOT");
    rate.New<TJexCheckbox>("pdcbIsRiskDT", "Double Time Rate", "IsRiskDT");
    rate.Add(pdcbIsVisible, "Visible", "IsVisible");
    rate.Unseen(pdeCalculation, "Calculation");
    FParts.push_back({.Table = "WCCODE_RATE", .Fields = pnlRate, .Key = [this] {
                          return TTableRecord{{"WCCode", FKey}, {"PRTaxGroupKey", pdcbTaxGroup->GetCDCode()}};
                      }});
}

void TfrmWCRate::Loaded()
{
    pdeWCCode->SetEditText(FKey);
    if (FParts[0].IsNew)
        pdeCalculation->setLEditText("E");
    QStringList types{"E - Percent of Earnings", "H - Number of Units/Hours"};
    const QString calculation = pdeCalculation->GetEditText();
    if (calculation == u"F")
        types << "F - Fixed Amount";
    else if (calculation == u"D")
        types << "D - Per Day";
    pdcbType->SetItems(types);
    pdcbType->SelectCode(calculation);
    ShowCalculation();
}

void TfrmWCRate::ShowCalculation()
{
    const QString calculation = pdeCalculation->GetEditText();
    for (const Value &value : FValues)
        SetVisible(value.Field, value.Calculation == '*' || calculation == QLatin1Char(value.Calculation));
}

const ScreenEntered Entered[] = {{{.Loader = TLoader::LoadWCPolicyForm,
                                   .ScreenID = "AD03",
                                   .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmWCCode>([](auto &) {}); },
                                   .Sample = {.Modal = true},
                                   .Needs = SeesBooks}},
                                 {{.Loader = TLoader::LoadWCRateForm,
                                   .ScreenID = "AD04",
                                   .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmWCRate>([](auto &) {}); },
                                   .Sample = {.Modal = true},
                                   .Needs = SeesBooks}}};
} // namespace

// What an employee has elected for a state's income tax, in the terms of the outside tax engine: each state asks for
// something else.
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "payroll/employee/TaxEngineSettings.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/PutFields.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

namespace
{
enum class Answer {
    Number,
    YesNo,        // "True", "False"
    FilingStatus, // one of the state's
    Code,         // of a code table
    Text,         // one of a few
    Bonus         // "BONUS" or nothing
};

struct Election {
    const char *Caption, *Code; // its MISC_CODE
    Answer Kind = Answer::Number;
    const char *List = ""; // a code table, or the texts parted by commas
    int Digits = 0;        // of a number, at most
};

constexpr Election FilingStatus{"Filing Status", "FILINGSTATUS", Answer::FilingStatus},
    TotalAllowances{"Total Allowances", "TOTALALLOWANCES"},
    AdditionalAllowances{"Additional Allowances", "ADDITIONALALLOWANCES"};

struct StateElections {
    const char *States; // parted by blanks
    std::vector<Election> Elections;
};

const std::vector<StateElections> States{
    {"AK FL NV NH PA SD TN TX WA WY", {}}, // no income tax, or none that asks
    {"AS DE DC GU HI ID IA KS MD ME MN MP MT NM NC ND OK OR RI SC UT VI WI", {FilingStatus, TotalAllowances}},
    {"KY MI OH", {TotalAllowances}},
    {"PR",
     {{"Personal Exemption", "PERSONALEXEMPTION", Answer::Text,
       "SingleComplete,MarriedComplete,HeadComplete,MarriedHalf,SingleNone - MarriedNone - HeadNone"},
      {"Allowance Based On Deductions", "ALLOWANCEBASEDONDEDUCTIONSAUTOMATIC", Answer::Text,
       "GovEmpComplete,PrivateEmpComplete,GovEmpNone,PrivateEmpNone"},
      {"Optional Allowances", "ALLOWANCEBASEDONDEDUCTIONSOPTIONAL", Answer::Number, "", 2},
      {"Number of Dependents", "NUMBERDEPENDENTS", Answer::Number, "", 2},
      {"Optional Married", "OPTIONALMARRIED", Answer::YesNo}}},
    {"AL", {FilingStatus, {"Dependents", "DEPENDENTS"}}},
    {"AZ", {{"Percent of Taxable Wages", "PERCENTSTATE", Answer::Code, "CodePRPercFedAZ"}}},
    {"AR", {FilingStatus, {"Low Income Tax Rates", "LOWINCOMETAXRATES", Answer::YesNo}, TotalAllowances}},
    {"CA",
     {FilingStatus,
      {"Regular Allowances", "REGULARALLOWANCES"},
      AdditionalAllowances,
      {"Supplemental Payments (Taxed At Bonus Rate)", "SUPPLEMENTAL", Answer::Bonus}}},
    {"CO", {FilingStatus, TotalAllowances, {"Political Subdivision", "POLITICALSUBDIVISION", Answer::YesNo}}},
    {"CT", {{"Withholding Code", "WITHHOLDINGCODE", Answer::Code, "CodePRWithholdCT"}}},
    {"GA",
     {FilingStatus,
      {"Personal Allowances", "PERSONALALLOWANCES"},
      {"Dependent Allowances", "DEPENDENTALLOWANCES"},
      AdditionalAllowances,
      TotalAllowances}},
    {"IL", {{"Basic Allowances", "BASICALLOWANCES"}, AdditionalAllowances}},
    {"IN", {{"Personal Exemptions", "PERSONALEXEMPTIONS"}, {"Dependent Exemptions", "DEPENDENTEXEMPTIONS"}}},
    {"LA", {FilingStatus, TotalAllowances, {"Total Dependents", "TOTALDEPENDENTS"}}},
    {"MA",
     {{"Full Time Student", "FULLTIMESTUDENT", Answer::YesNo},
      {"Head of Household", "HEADOFHOUSEHOLD", Answer::YesNo},
      {"Self Blind", "PERSONALBLINDNESS", Answer::YesNo},
      {"Spouse Blind", "SPOUSEBLINDNESS", Answer::YesNo},
      TotalAllowances}},
    {"MS", {FilingStatus, {"Total Exemptions", "TOTALEXEMPTIONAMT"}}},
    {"MO", {FilingStatus, {"Spouse Works", "SPOUSEWORKS", Answer::YesNo}, TotalAllowances}},
    {"NE",
     {FilingStatus,
      TotalAllowances,
      {"NonResident Percentage", "NONRESPERCENTAGE"},
      {"Minimum Rate", "MINIMUMRATE", Answer::YesNo}}},
    {"VT", {FilingStatus, TotalAllowances, {"NonResident Percentage", "NONRESPERCENTAGE"}}},
    {"NJ", {FilingStatus, {"Rate Table", "RATETABLE", Answer::Code, "CodePRRateNJ"}, TotalAllowances}},
    {"NY",
     {FilingStatus,
      {"Total Allowances", "TOTALALLOWANCES", Answer::Number, "", 3},
      {"Additional Allowances - Yonkers", "ADDITIONALWH-YONKERS", Answer::Number, "", 2},
      {"Additional Allowances - NYC", "ADDITIONALWH-NYC", Answer::Number, "", 2},
      {"Total Allowances - NYC", "TOTALALLOWANCESNYC", Answer::Number, "", 2}}},
    {"VA",
     {{"Personal Exemptions", "PERSONALEXEMPTIONS"},
      TotalAllowances,
      {"Age and Blindness Exemptions", "AGEANDBLINDNESSEXEMPTIONS", Answer::Number, "", 2}}},
    {"WV", {FilingStatus, TotalAllowances, {"Two Earner", "TWOEARNERPERCENT", Answer::YesNo}}},
};

const std::vector<Election> *ElectionsOf(const QString &state)
{
    for (const StateElections &each : States)
        if (QString(each.States).split(u' ').contains(state))
            return &each.Elections;
    return nullptr;
}

class TfrmSTEStateTaxEdit : public TBaseOKCancelForm
{
public:
    TfrmSTEStateTaxEdit(const TTableRecord &key, const QString &state, const QString &deduction,
                        const std::vector<Election> &elections)
        : FKey(key), FState(state), FDeductionKey(deduction), FElections(elections)
    {
        SetScreenID("EM19");
        SetTitle(GetEmployeeFullName(key[0].Value));
    }
    void Design() override;
    void FormShow() override;

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    TJexPanel *Add(Page &page, const Election &election);
    void Load(TJexPanel &field, const Election &election, const QString &value);
    QString Value(const TJexPanel &field, const Election &election) const;
    // Unemployment and disability insurance have no filing status.
    bool IsIncomeTax() const
    {
        return !FDeductionKey.contains(u'-') && FDeductionKey != u"SUI" && FDeductionKey != u"SDI";
    }
    const TTableRecord FKey; // of the employee's row of the state
    const QString FState, FDeductionKey;
    const std::vector<Election> &FElections;
    std::vector<TJexPanel *> FFields; // of the elections, in their order
};

TJexPanel *TfrmSTEStateTaxEdit::Add(Page &page, const Election &election)
{
    const QString name = "pd" + QString(election.Code).remove(u'-');
    switch (election.Kind) {
    case Answer::Number: {
        TJexNumEdit *number = page.New<TJexNumEdit>(name, election.Caption).Kind(ntInteger).Width(80);
        number->SetMaxLength(election.Digits);
        return number;
    }
    case Answer::YesNo:
    case Answer::Bonus:
        return page.New<TJexCheckbox>(name, election.Caption);
    default:
        break;
    }
    TJexCombo *list = page.New<TJexCombo>(name, election.Caption).Codes({}).Width(280);
    if (election.Kind == Answer::Text)
        list->SetItems(QString(election.List).split(u','));
    else if (election.Kind == Answer::Code)
        list->FillComboCommand(
            Sql("SELECT Code + ' - ' + RTRIM(description) FROM ? ORDER BY Code", SqlName(election.List)));
    else
        list->FillComboCommand(Sql("SELECT RTRIM(FILINGSTATUS) + ' - ' + RTRIM(Description50) "
                                   "FROM PR_DEDUCTION_FILING WHERE DeductionKey = ? ORDER BY 1",
                                   FState));
    SetVisible(list, election.Kind == Answer::Text || IsIncomeTax());
    list->SetRequired(Visible(list));
    return list;
}

void TfrmSTEStateTaxEdit::Design()
{
    resize(Scaled(560, this), Scaled(420, this));
    Page page(Content(), "EmployeePRState");
    page.New<QLabel>(
        "lblDeduction",
        db1->ExecuteCommand(Sql("SELECT Description50 FROM PR_DEDUCTION WHERE DeductionKey = ?", FDeductionKey)));
    page.New<TJexCheckbox>("pdcbIsStateReside", "State Resident", "IsStateReside");
    page.New<TJexCheckbox>("pdcbHasNonRes", "Non-Resident Certificate", "HasNonRes");
    page.New<TJexCheckbox>("pdcbIsStateExempt", "Exempt", "IsStateExempt");
    page.New<TJexNumEdit>("pdnumAdditionalAmount", "Additional Amount", "AdditionalAmount")
        .Format("$,0.00;($,0.00)")
        .Width(110);
    for (const Election &election : FElections)
        FFields.push_back(Add(page, election));
}

void TfrmSTEStateTaxEdit::FormShow()
{
    TBaseOKCancelForm::FormShow();
    GetFields(JexPanelFieldNames(this, "EmployeePRState", WhereKey(FKey), true), {}, this);
    NameValues values = db1->GetNameValuesToList(
        Sql("SELECT MISC_CODE, MISC_VALUE FROM PROP_STATE_MISC WHERE EMPLOYEE_ID = ? AND StateCode = ?", FKey[0].Value,
            FState),
        true);
    values.Set("FILINGSTATUS", db1->ExecuteCommand("SELECT FILINGSTATUS FROM EmployeePRState WHERE " + WhereKey(FKey)));
    for (std::size_t i = 0; i < FFields.size(); ++i) {
        Load(*FFields[i], FElections[i], values.Value(FElections[i].Code).trimmed());
        FFields[i]->ClearChange();
    }
    Find<TJexCheckbox>("pdcbIsStateReside")->SetFocus();
}

void TfrmSTEStateTaxEdit::Load(TJexPanel &field, const Election &election, const QString &value)
{
    if (auto *box = dynamic_cast<TJexCheckbox *>(&field))
        box->SetStateWithNoEvent(
            value.compare(election.Kind == Answer::Bonus ? u"BONUS" : u"True", Qt::CaseInsensitive) == 0);
    else if (auto *list = dynamic_cast<TJexCombo *>(&field))
        election.Kind == Answer::Text ? list->SelectItem(value) : list->SelectCode(value);
    else
        field.LoadValue(value);
}

QString TfrmSTEStateTaxEdit::Value(const TJexPanel &field, const Election &election) const
{
    if (const auto *box = dynamic_cast<const TJexCheckbox *>(&field))
        return election.Kind == Answer::Bonus ? QString(box->GetChecked() ? "BONUS" : "")
                                              : QString(box->GetChecked() ? "True" : "False");
    if (const auto *list = dynamic_cast<const TJexCombo *>(&field))
        return election.Kind == Answer::Text           ? list->GetEditText()
               : election.Kind == Answer::FilingStatus ? FState + list->GetCDCode()
                                                       : list->GetCDCode();
    return static_cast<const TJexNumEdit &>(field).GetValue().ToString();
}

bool TfrmSTEStateTaxEdit::MayBeSaved()
{
    for (std::size_t i = 0; i < FFields.size(); ++i)
        if (qstrcmp(FElections[i].Code, "PERSONALALLOWANCES") == 0) {
            const Decimal allowances = static_cast<TJexNumEdit *>(FFields[i])->GetValue();
            if (allowances.IsNegative() || allowances > Decimal(2))
                return Refuse(FFields[i]->GetLabel() + " must be 0, 1, or 2", FFields[i]);
        }
    return true;
}

bool TfrmSTEStateTaxEdit::Save()
{
    if (!PutFields(false, FKey, *this))
        return false;
    for (std::size_t i = 0; i < FFields.size(); ++i) {
        const TJexPanel &field = *FFields[i];
        if (!Visible(&field) || !field.GetDataValueChanged())
            continue;
        if (FElections[i].Kind == Answer::FilingStatus)
            db1->ExecuteCommand(Sql("UPDATE EmployeePRState SET FILINGSTATUS = ? WHERE ",
                                    static_cast<const TJexCombo &>(field).GetCDCode()) +
                                WhereKey(FKey));
        const QString value = Value(field, FElections[i]);
        db1->ExecuteCommand(
            Sql("UPDATE PROP_STATE_MISC SET MISC_VALUE = ? WHERE EMPLOYEE_ID = ? AND StateCode = ? AND MISC_CODE = ? "
                "IF @@ROWCOUNT = 0 INSERT INTO PROP_STATE_MISC (EMPLOYEE_ID, StateCode, MISC_CODE, MISC_VALUE) "
                "VALUES (?, ?, ?, ?)",
                OrNull(value), FKey[0].Value, FState, FElections[i].Code, FKey[0].Value, FState, FElections[i].Code,
                OrNull(value)));
    }
    db1->ExecuteCommand(
        Sql("EXECUTE STE_COPY_TO_STATE_WORKSITES ?, ?, ?", FKey[0].Value, FKey[2].Value, FKey[3].Value));
    return true;
}
} // namespace

bool EditStateElections(const QString &employee, const TJexGridSQL &stateTaxes)
{
    const QString state = stateTaxes.CellText("Code").toUpper(), deduction = stateTaxes.CellText("Deduction");
    const std::vector<Election> *elections = ElectionsOf(state);
    if (!elections) {
        ShowMessageBox({.Text = "Unknown state code \"" + state + "\"", .Type = TMsgType::Error});
        return false;
    }
    const TTableRecord key{{"EMPLOYEE_ID", employee},
                           {"StateCode", state},
                           {"DeductionKey", deduction},
                           {"GNIS", stateTaxes.CellText("GNIS")}};
    return OpenModalInQueue<TfrmSTEStateTaxEdit>([](auto &) {}, key, state, deduction, *elections) == mrOk;
}

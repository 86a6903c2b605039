#include "payroll/employee/TaxEngineSettings.h"

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/ElementGrid.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

#include <set>

namespace
{
int AskToSaveSettings()
{
    return ShowMessageBox({.Text = "Changes were made to state payroll settings. Would you like to save them?",
                           .Type = TMsgType::Confirmation,
                           .Buttons = mbYes | mbNo});
}

// "State Tax Setup": the settings that the engine knows of a state, as a list of names and values.
class TfrmEmpStateTaxSetupSTE : public TBaseOKCancelForm
{
public:
    TfrmEmpStateTaxSetupSTE(const QString &employee, const QString &state) : FEmployeeID(employee), FState(state)
    {
        SetScreenID("EM37");
        SetTitle("State Tax Setup");
        CheckForChanges();
    }
    void Design() override
    {
        resize(Scaled(640, this), Scaled(480, this));
        Page page(Content());
        page.New<QLabel>("lblState", GetCodeDescription(FState, "CodePRState") + "\nState Settings for " +
                                         GetEmployeeFullName(FEmployeeID));
        page.Add(FSettings);
        FSettings->SetColWidth(0, Scaled(240, this));
        FSettings->SetColWidth(1, Scaled(280, this));
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        db1->ExecuteCommand(Sql("EXECUTE STE_INSERT_MISSING_STATE_TAX ?, ?", FEmployeeID, FState));
        FSettings->Load(db1->GetRows(Sql("EXECUTE GRID_STE_PAYROLL_EMPLOYEE '1', ?, ?", FEmployeeID, FState)));
    }
    bool ChangesMade() override { return FSettings->Changed(); }

protected:
    int AskToSave() override { return AskToSaveSettings(); }
    bool Save() override
    {
        for (int row : FSettings->ChangedRows())
            db1->ExecuteCommand(Sql("UPDATE PAYROLL_EMPLOYEE_STATE_SETTINGS SET Value = ? "
                                    "WHERE Employee_ID = ? AND State_Code = ? AND Setting_ID = ?",
                                    OrNull(FSettings->Value(row)), FEmployeeID, FState, FSettings->Cell(0, row)));
        return true;
    }

private:
    const QString FEmployeeID, FState;
    TValueGrid *FSettings = Own<TValueGrid>("gridSettings", QStringList{"Setting", "Value"}, 1);
};

// "Symmetry Local Tax Setup": where the employee counts as a resident, and which part is exempt.
class TfrmEmpLocalTaxSetupSTE : public TBaseOKCancelForm
{
public:
    TfrmEmpLocalTaxSetupSTE(const QString &employee, const TJexGridSQL &taxes);
    void Design() override;
    void FormShow() override;

    TJexCheckbox *pdckResident = Own<TJexCheckbox>("pdckResident"), *pdckExempt = Own<TJexCheckbox>("pdckExempt");
    TJexNumEdit *pdnumExemptions = Own<TJexNumEdit>("pdnumExemptions");
    TJexxEdit *pdeSchoolCode = Own<TJexxEdit>("pdeSchoolCode"), *pdeMunicCode = Own<TJexxEdit>("pdeMunicCode");

protected:
    int AskToSave() override { return AskToSaveSettings(); }
    bool Save() override;

private:
    const TTableRecord FKey;
    const QString FDescription;
    bool FHasSchool, FHasMunicipality;
};

// The engine's numbers of the taxes that depend on a school district or a municipality.
const std::set<int> OhioSchoolTaxCodes{8261787}, PennsylvaniaCodes{8261784, 100000550, 100000551, 100000552};

TfrmEmpLocalTaxSetupSTE::TfrmEmpLocalTaxSetupSTE(const QString &employee, const TJexGridSQL &taxes)
    : FKey{{"EMPLOYEE_ID", employee}, {"LocalCode", taxes.CellText("Code")}, {"GNIS", taxes.CellText("GNIS")}},
      FDescription(taxes.CellText("Description")),
      FHasMunicipality(PennsylvaniaCodes.contains(taxes.CellText("IntegerCode").toInt()))
{
    FHasSchool = FHasMunicipality || OhioSchoolTaxCodes.contains(taxes.CellText("IntegerCode").toInt());
    SetScreenID("EM38");
    SetTitle("Symmetry Local Tax Setup - " + GetEmployeeFullName(employee));
    CheckForChanges();
}

void TfrmEmpLocalTaxSetupSTE::Design()
{
    resize(Scaled(620, this), Scaled(300, this));
    Page page(Content(), "EmployeePRLocal");
    page.New<QLabel>("lblDescription", FDescription);
    page.Add(pdckResident, "Resident");
    page.New<TJexCheckbox>("pdckInactive", "Inactive", "Inactive");
    page.New<QLabel>("lblInactive", "The tax will not be calculated. No wages and no tax amount will be recorded.");
    page.Add(pdckExempt, "Exempt");
    page.New<QLabel>("lblExempt", "The tax amount will be zero and wages will be recorded.");
    page.Add(pdnumExemptions, "Exemptions", "exemptions").Kind(ntInteger).Width(80);
    page.Add(pdeSchoolCode, "School District", "SchoolCode").Length(20).ReadOnly();
    page.Add(pdeMunicCode, "Municipality", "MunicCode").Length(20).ReadOnly();
    SetVisible(pdnumExemptions, !FHasSchool);
    SetVisible(pdeSchoolCode, FHasSchool);
    SetVisible(pdeMunicCode, FHasMunicipality);
}

void TfrmEmpLocalTaxSetupSTE::FormShow()
{
    TBaseOKCancelForm::FormShow();
    GetFields(JexPanelFieldNames(this, "EmployeePRLocal", WhereKey(FKey), true), {}, this);
    const QStringList flags = db1->GetArrayString(
        "SELECT CASE WHEN 1 IN (IsCountyReside, IsCityReside, IsSchoolReside) THEN 1 ELSE 0 "
        "END, CASE WHEN 1 IN (IsCountyExempt, IsCityExempt, IsSchoolExempt) THEN 1 ELSE 0 END FROM EmployeePRLocal "
        "WHERE " +
        WhereKey(FKey));
    pdckResident->SetLChecked(flags[0] == u"1");
    pdckExempt->SetLChecked(flags[1] == u"1");
}

bool TfrmEmpLocalTaxSetupSTE::Save()
{
    const bool resident = pdckResident->GetChecked(), exempt = pdckExempt->GetChecked();
    db1->ExecuteCommand(
        Sql("UPDATE EmployeePRLocal "
            "SET IsCountyReside = ?, IsCityReside = ?, IsSchoolReside = ?, IsCountyExempt = ?, IsCityExempt = ?, "
            "IsSchoolExempt = ?, CountyExempts = ?, CityExempts = ? WHERE ",
            resident, resident, resident, exempt, exempt, exempt, pdnumExemptions->GetValue(),
            pdnumExemptions->GetValue()) +
        WhereKey(FKey));
    if (!FHasSchool)
        db1->ExecuteCommand("UPDATE EmployeePRLocal SET SchoolCode = NULL, MunicCode = NULL WHERE " + WhereKey(FKey));
    return PutFields(false, FKey, *this);
}
} // namespace

bool EditStateSettings(const QString &employee, const QString &state)
{
    return OpenModalInQueue<TfrmEmpStateTaxSetupSTE>([](auto &) {}, employee, state) == mrOk;
}

bool EditLocalSettings(const QString &employee, const TJexGridSQL &localTaxes)
{
    return OpenModalInQueue<TfrmEmpLocalTaxSetupSTE>([](auto &) {}, employee, localTaxes) == mrOk;
}

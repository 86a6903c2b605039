#include "payroll/employee/TaxPages.h"

#include "controls/layout/Page.h"
#include "foundation/Context.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "payroll/employee/EmployeeDeduction.h"
#include "payroll/employee/TaxEngineSettings.h"
#include "payroll/employee/Withholding.h"
#include "payroll/run/Payroll01.h"
#include "platform/forms/Cursor.h"

#include <QScopedValueRollback>

namespace
{
bool ShowInactiveTaxes = false; // from one payroll master to the next

bool HasRow(const TJexGridSQL &grid, const char *what)
{
    if (grid.GetRow() > 0)
        return true;
    ShowMessageBox({.Text = QString("The select table is empty; there is nothing to %1\n\nInformational Message 5037")
                                .arg(QLatin1String(what))});
    return false;
}
} // namespace

TTaxPages::TTaxPages(TRecordForm &form, TPageControl *pages)
    : FForm(form), tsStateLocalTaxes(form.Own<TTabSheet>("tsStateLocalTaxes", pages, "State / Local Taxes")),
      tsDeductions(form.Own<TTabSheet>("tsDeductions", pages, "Deductions / Benefits")), FUsingSTE(UsingSTEEngine(*db1))
{
}

TTaxPages::List TTaxPages::MakeList(const char *name)
{
    const auto named = [&](const char *before) { return QByteArray(before) + name; };
    return {FForm.Own<TJexGridSQL>(named("grid").constData()), FForm.Own<TJexButton>(named("btnAdd").constData()),
            FForm.Own<TJexButton>(named("btnEdit").constData()), FForm.Own<TJexButton>(named("btnDelete").constData())};
}

// ---- Design

void TTaxPages::DesignList(Page &page, const List &list, const char *procedure, std::function<void(bool)> edit,
                           std::function<void()> remove)
{
    page.Add(list.Grid);
    Page &buttons = page.Row();
    buttons.Add(list.Add, "Add").OnClick([edit] { edit(true); });
    buttons.Add(list.Edit, "Edit").OnClick([edit] { edit(false); });
    buttons.Add(list.Delete, "Delete").OnClick(remove);
    list.Grid->SetJexSQLProcedure(procedure);
    list.Grid->OnDblClick = [edit, button = list.Edit] {
        if (Enabled(button))
            edit(false);
    };
}

void TTaxPages::Design()
{
    Page taxes(tsStateLocalTaxes, "EmployeePRMaster");
    Page &engine = taxes.Group(gbSymmetry, " Symmetry ");
    Page &residence = engine.Row();
    residence.Add(lblGNIS);
    residence.Add(btnSetupGNIS, "Setup").OnClick([this] { ChooseLocation(); });
    residence.Add(shortClearReset, "Clear and Reset State and Local Taxes").OnClick([this] { ClearTaxes(); });
    residence.Add(lblSetupComplete, "Symmetry Setup is Complete");
    lblSetupComplete->setStyleSheet("background: rgb(218, 255, 218); color: black; padding: 4px");
    lblGNIS->setTextFormat(Qt::RichText);
    for (const auto &[field, column] : {std::pair(pdedGNIS, "BaseGNIS"), std::pair(pdedGNISMunic, "GNIS_Reside_Munic"),
                                        std::pair(pdedGNISSchool, "GNIS_Reside_School")})
        engine.Unseen(field, FUsingSTE ? column : "").Null();
    SetVisible(gbSymmetry, FUsingSTE);

    Page &options = taxes.Row();
    options
        .Add(pdckShowInactiveTaxes,
             FUsingSTE ? "Show Inactive Taxes and Taxes for &Inactive Assignments" : "Show &Inactive Taxes")
        .NotSaved()
        .OnClick([this] {
            ShowInactiveTaxes = pdckShowInactiveTaxes->GetChecked();
            ShowTaxes();
        });
    FForm.StaysUsable(pdckShowInactiveTaxes);
    (FUsingSTE ? residence : options)
        .Add(pdcbPSD, "Pennsylvania PSD", "pa_psd_code")
        .Codes("CODEPRPAPSD")
        .Null()
        .Width(200);

    if (!FUsingSTE) { // what only the engine tells
        States.Grid->OnAfterReadGridINI = [this] {
            for (const char *column : {"Deduction", "GNIS", "Location", "Exempt"})
                States.Grid->HideColumn(column);
            States.Grid->SetCustomColumnNames({"Description"}, {"Filing Status"});
        };
        Locals.Grid->OnAfterReadGridINI = [this] { Locals.Grid->HideColumn("Exempt"); };
    }
    DesignList(
        taxes.Group(" State Taxes "), States, "GRID_EMP_PRListStateTax", [this](bool isNew) { EditState(isNew); },
        [this] {
            if (!HasRow(*States.Grid, "select") || !Confirmed("Delete this state tax information ?"))
                return;
            db1->ExecuteCommand(
                Sql("EXECUTE JexAIM_DELETE_STATE_CODE ?, ?", FForm.ID(), States.Grid->CellText("Code")));
            ShowTaxes();
        });
    DesignList(
        taxes.Group(" Local Taxes "), Locals, "GRID_EMP_PRListLocalTax", [this](bool isNew) { EditLocal(isNew); },
        [this] {
            if (!HasRow(*Locals.Grid, "select") || !Confirmed("Delete this local tax information ?"))
                return;
            db1->ExecuteCommand(
                Sql("EXECUTE JexAIM_DELETE_LOCAL_CODE ?, ?", FForm.ID(), Locals.Grid->CellText("Code")));
            ShowTaxes();
        });

    Page other(tsDeductions, "EmployeePRMaster");
    DesignList(
        other.Group(" Deductions "), Deductions, "GRID_EMP_PRListDeduction",
        [this](bool isNew) { EditDeduction(isNew); },
        [this] {
            if (!HasRow(*Deductions.Grid, "delete") || !Confirmed("Delete this deduction information ?"))
                return;
            db1->ExecuteDeleteCommand(Sql(
                "DELETE FROM PR_DEDUCTION_EMPLOYEE WHERE EmployeeKey = ? AND DeductionKey = ? AND PRTaxGroupKey = ?",
                FForm.ID(), Deductions.Grid->CellText("Deduction"), Deductions.Grid->CellText("Tax Group")));
            ShowDeductions();
        });
    Page &benefits = other.Group(" Benefits ");
    benefits.New<TJexCombo>("pdcbVacationPlan", "Vacation Accrual", "VacationPlan")
        .Codes("CODEVACATION_ACTIVE_ONLY")
        .Required()
        .Width(260);
    benefits.New<TJexCombo>("pdcbSickPlan", "Sick Time Accrual", "SickPlan")
        .Codes("CODESICK_ACTIVE_ONLY")
        .Required()
        .Width(260);
}

// ---- Loading

void TTaxPages::Loaded()
{
    pdckShowInactiveTaxes->SetStateWithNoEvent(ShowInactiveTaxes);
    pdckShowInactiveTaxes->ClearChange();
    ShowLocation();
    ShowTaxes();
    ShowDeductions();
}

void TTaxPages::ShowTaxes()
{
    for (const List *list : {&States, &Locals}) {
        list->Grid->SetJexSQLParameters(
            Sql("?, ?, ?", FForm.ID(), OrNull(pdedGNIS->GetEditText()), pdckShowInactiveTaxes->GetChecked()));
        list->Grid->RefreshSQL();
    }
    SetHint(States.Grid,
            States.Grid->GetRowCount() > 0 ? QString() : "No SIT (State Income Tax) records found for this employee");
    AllowCommands();
}

void TTaxPages::ShowDeductions()
{
    Deductions.Grid->SetJexSQLParameters(Sql("?", FForm.ID()));
    Deductions.Grid->RefreshSQL();
    AllowCommands();
}

bool TTaxPages::HasUnchecked(const TJexGridSQL &grid)
{
    for (int row = 1; row <= grid.GetRowCount(); ++row)
        if (grid.CellText("Change Checked", row) == u"No")
            return true;
    return false;
}

void TTaxPages::AllowCommands()
{
    const bool locked = FForm.Locked();
    const auto allow = [&](const List &list, const char *screen) {
        const bool rows = list.Grid->GetRowCount() > 0, mayChange = locked && Allows(screen, stReadWriteChange);
        SetVisible(list.Add, !FUsingSTE && mayChange);
        SetVisible(list.Delete, !FUsingSTE && locked && Allows(screen, stReadWriteChangeDelete));
        SetEnabled(list.Delete, rows);
        SetEnabled(list.Edit, locked && rows && Allows(screen));
        return mayChange;
    };
    const bool mayStates = allow(States, "EM19"), mayLocals = allow(Locals, "EM20");
    SetEnabled(btnSetupGNIS, mayStates && mayLocals);
    SetEnabled(shortClearReset, mayStates && mayLocals);
    SetVisible(lblSetupComplete,
               !pdedGNIS->GetEditText().isEmpty() && !HasUnchecked(*States.Grid) && !HasUnchecked(*Locals.Grid));

    const bool rows = Deductions.Grid->GetRowCount() > 0;
    SetEnabled(Deductions.Add, locked && Allows("EM41", stReadWriteChange));
    SetEnabled(Deductions.Edit, locked && rows && Allows("EM41"));
    SetEnabled(Deductions.Delete, locked && rows && Allows("EM41", stReadWriteChangeDelete));
}

void TTaxPages::GoToUnchecked()
{
    for (const List *list : {&States, &Locals})
        list->Grid->SelectRow({"Change Checked"}, {"No"});
    (pdedGNIS->GetEditText().isEmpty() ? btnSetupGNIS
     : HasUnchecked(*States.Grid)      ? States.Edit
                                       : Locals.Edit)
        ->setFocus();
}

// ---- Taxes

void TTaxPages::MarkChecked(const char *table, const QString &where)
{
    db1->ExecuteCommand(Sql("UPDATE ? SET ChangeChecked = 1 WHERE EMPLOYEE_ID = ? AND ", SqlName(table), FForm.ID()) +
                        where);
    ShowTaxes();
}

void TTaxPages::EditState(bool isNew)
{
    const TJexGridSQL &grid = *States.Grid;
    if (!isNew && !HasRow(grid, "select"))
        return;
    const QString state = isNew ? QString() : grid.CellText("Code");
    const bool saved = !FUsingSTE                                             ? EditStateTax(FForm.ID(), state)
                       : db1->ConfigSysYesNo(Setting::SymmetryNewStateConfig) ? EditStateSettings(FForm.ID(), state)
                                                                              : EditStateElections(FForm.ID(), grid);
    if (saved && isNew)
        ShowTaxes();
    else if (saved)
        MarkChecked("EmployeePRState", Sql("StateCode = ? AND DeductionKey = ? AND GNIS = ?", state,
                                           grid.CellText("Deduction"), grid.CellText("GNIS")));
}

void TTaxPages::EditLocal(bool isNew)
{
    const TJexGridSQL &grid = *Locals.Grid;
    if (!isNew && !HasRow(grid, "select"))
        return;
    const QString tax = isNew ? QString() : grid.CellText("Code");
    const bool saved = FUsingSTE ? EditLocalSettings(FForm.ID(), grid) : EditLocalTax(FForm.ID(), tax);
    if (saved && isNew)
        ShowTaxes();
    else if (saved)
        MarkChecked("EmployeePRLocal", Sql("LocalCode = ?", tax));
}

void TTaxPages::EditDeduction(bool isNew)
{
    const TJexGridSQL &grid = *Deductions.Grid;
    if (!isNew && !HasRow(grid, "select"))
        return;
    if (EditEmployeeDeduction(FForm.ID(), isNew ? QString() : grid.CellText("Tax Group"),
                              isNew ? QString() : grid.CellText("Deduction")))
        ShowDeductions();
}

// ---- Where the employee lives

void TTaxPages::ShowLocation()
{
    if (!FUsingSTE)
        return;
    const QString location = pdedGNIS->GetEditText();
    lblGNIS->setText("Residence GNIS: " +
                     TaxPlaceHtml({location, pdedGNISMunic->GetEditText(), pdedGNISSchool->GetEditText()}));
    btnSetupGNIS->setText(location.isEmpty() ? "Setup" : "Edit");
}

bool TTaxPages::HasLibrary()
{
    if (Payroll01Has("DllPayroll01GnisSelect"))
        return true;
    ShowMessageBox({.Text = "The payroll library for tax locations is not installed on this computer."});
    return false;
}

// The outside library has a window of its own; meanwhile this one stays.
void TTaxPages::ChooseLocation()
{
    if (!HasLibrary())
        return;
    TGnisCodes codes{pdedGNIS->GetEditText(), pdedGNISMunic->GetEditText(), pdedGNISSchool->GetEditText()};
    bool chosen = false;
    {
        const QScopedValueRollback choosing(FChoosingLocation, true);
        const WaitCursor wait;
        SetEnabled(btnSetupGNIS, false);
        chosen = Payroll01GnisSelect(*db1, ctEmployee, FForm.ID(), codes) == mrOk;
    }
    if (chosen) {
        pdedGNIS->setLEditText(codes.Location);
        pdedGNISMunic->setLEditText(codes.Municipality);
        pdedGNISSchool->setLEditText(codes.School);
        db1->ExecuteCommand(
            Sql("UPDATE EmployeePRMaster SET BaseGNIS = ?, GNIS_Reside_Munic = ?, GNIS_Reside_School = ? "
                "WHERE Employee_ID = ?",
                codes.Location, codes.Municipality, codes.School, FForm.ID()));
    }
    ShowLocation();
    ShowTaxes();
    if (chosen && db1->ConfigSysYesNo(Setting::PromptStateLocalTaxes))
        EditUnchecked();
    FForm.BringToFront();
}

void TTaxPages::EditUnchecked()
{
    for (const List *list : {&States, &Locals}) {
        const int before = list->Grid->GetRow(), rows = list->Grid->GetRowCount();
        for (int row = 1; row <= std::min(rows, list->Grid->GetRowCount()); ++row) {
            list->Grid->SetRow(row);
            if (list->Grid->CellText("Change Checked") != u"Yes")
                list == &States ? EditState(false) : EditLocal(false);
        }
        list->Grid->SetRow(before);
    }
}

void TTaxPages::ClearTaxes()
{
    if (!HasLibrary() ||
        !Confirmed("Delete all state and local taxes of this employee?\n\n"
                   "They are added again when you choose the tax location. Until then the employee can't be paid.",
                   mbNo))
        return;
    {
        const WaitCursor wait;
        db1->ExecuteCommand(Sql("EXECUTE STE_CLEAR_EMPLOYEE_STATE_AND_LOCAL ?", FForm.ID()));
        ShowTaxes();
    }
    btnSetupGNIS->setFocus();
    ChooseLocation();
}

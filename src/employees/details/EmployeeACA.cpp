#include "employees/details/EmployeeACA.h"

#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "employees/master/EmpMaster.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "screens/bases/RecordOwner.h"
#include "screens/register/WindowQueue.h"

namespace
{
const ScreenEntered Entered({.Loader = TLoader::LoadEmployeeACASummaryForm,
                             .ScreenID = "EM39",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     OpenInQueue<TfrmEmployeeACASummary>(
                                         [&](auto &open) { return open.EmployeeID() == request.Key; },
                                         [&](auto &screen) { screen.Open(request.Key); });
                                 },
                             .Sample = {.Key = "00000001"},
                             .Of = KeyOf("EM")});

constexpr int Current = 1, Trending = 2; // the tags of the fields of an evaluation

// Leaves of the usual menu what a screen needs that only shows something.
void KeepOnly(const QStringList &items, const TJexSmoothMenu &menu)
{
    for (const auto &item : menu.Items())
        if (!items.contains(item->PlainCaption()))
            item->SetVisible(false);
}
} // namespace

// ---- All companies

TfrmEmployeeACASummary::TfrmEmployeeACASummary()
{
    SetScreenID("EM39");
    SetTitle("Employee ACA Summary");
    resize(Scaled(960, this), Scaled(400, this));
    FView = MenuRegular->Insert(1, "View", 0, [this] { View(); });
}

void TfrmEmployeeACASummary::Design()
{
    Page page(Content());
    DesignOwner(page, RecordOwner("Employee_ID"));
    page.Add(lblLegend, "(C) = Current and (T) = Trending");
    page.Add(viewGridSQL);
    viewGridSQL->SetJexSQLProcedure("GRID_vwEmployeeACASummary");
    viewGridSQL->OnDblClick = [this] { View(); };
    SetActiveControl(viewGridSQL);
}

void TfrmEmployeeACASummary::Open(const QString &employeeId)
{
    FEmployeeID = employeeId;
    SetTitle("Employee ACA Summary - " + RecordOwner("Employee_ID").NameOf(employeeId));
    ShowOwner(*this, RecordOwner("Employee_ID"), employeeId);
    viewGridSQL->SetJexSQLParameters(Sql("?", employeeId));
    SetIDVariablesAndLockRow(employeeId, employeeId);
    bRefreshClick();
}

void TfrmEmployeeACASummary::SetButtons(bool updateMode)
{
    TBaseForm::SetButtons(updateMode);
    KeepOnly({"close", "view", "refresh", "help"}, *MenuRegular);
}

void TfrmEmployeeACASummary::bRefreshClick()
{
    viewGridSQL->RefreshSQL();
    const bool anyRow = viewGridSQL->GetRowCount() > 0;
    SetHint(viewGridSQL, anyRow ? QString() : "No ACA Healthcare information found for this employee");
    FView->SetEnabled(anyRow);
}

void TfrmEmployeeACASummary::View()
{
    if (viewGridSQL->GetRowCount() == 0)
        return (void)ShowMessageBox({.Text = "The selected table is empty; there is nothing to select.\n\n"
                                             "Informational Message 5037"});
    const QString taxGroup = viewGridSQL->CellText("Tax Group Code");
    const QString combined = viewGridSQL->CellText("Is Combined");
    OpenModalInQueue<TfrmEmployeeACADetail>(
        [&](auto &dialog) { dialog.Initialize(FEmployeeID, taxGroup, !combined.isEmpty() && combined != u"0"); });
}

// ---- One of them

TfrmEmployeeACADetail::TfrmEmployeeACADetail()
{
    SetScreenID("EM40");
    resize(Scaled(900, this), Scaled(760, this));
}

void TfrmEmployeeACADetail::Design()
{
    Page page(Content());
    Page &general = page.Group(" General ");
    DesignOwner(general, RecordOwner("Employee_ID"));
    general.Add(pdcmbPRTaxGroupKey, "Tax Group").Codes("PR_TAX_GROUP_ALL_COMBINED").ReadOnly();
    general.Add(Own<TJexxDate>("pdeACAHireDateTrending"), "ACA Hire/Rehire Date", "aca_hire_date").Tag(Trending);
    general.Add(Own<TJexCombo>("pdcmbACAClassificationTrending"), "ACA Classification", "ACA_Classification")
        .Codes("HEALTHCARE_ACA_CLASSIFICATIONS")
        .Tag(Trending);
    general.Add(Own<TJexCombo>("pdcmbAdminStatusTrending"), "Administrative Status", "ACA_Admin_Status")
        .Codes("HEALTHCARE_ACA_ADMIN_STATUSES")
        .Tag(Trending);
    DesignEvaluation(page.Column().Group(" Current "), "Current", Current);
    DesignEvaluation(page.Column().Group(" Trending "), "Trending", Trending);
    for (TJexPanel *field : All<TJexPanel>()) {
        field->SetIsReadOnly(true);
        field->A_IncludeWhenSave = false;
    }
}

void TfrmEmployeeACADetail::DesignEvaluation(Page &group, const QString &which, int tag)
{
    const auto name = [&](const char *control) { return (control + which).toLatin1(); };
    const auto date = [&](Page &page, const char *control, const char *label, const char *column) {
        page.Add(Own<TJexxDate>(name(control)), label, column).Tag(tag);
    };
    date(group, tag == Current ? "pddtLastEvaluation" : "pddtEvalDue",
         tag == Current ? "Last Evaluation" : "Evaluation Due", "Last_ACA_Eval");
    group.Add(Own<TJexCombo>(name("pdcmbEligibilityStatus")), "Eligibility Status", "eligibility_status")
        .Codes("HEALTHCARE_ELIGIBILITY_STATUSES")
        .Tag(tag);
    group.Add(Own<TJexNumEdit>(name("pdnumEligibilityHours")), "ACA Eligible Hours", "eligibility_hours")
        .Kind(ntInteger)
        .Length(10)
        .Tag(tag);
    group.Add(Own<TJexCombo>(name("pdcmbCoverageStatus")), "Coverage Status", "coverage_status")
        .Codes("HEALTHCARE_COVERAGE_STATUSES")
        .Tag(tag);
    date(group, "pdeCoverageDateBegin", "Coverage Begin", "coverage_date_begin");
    date(group, "pdeCoverageDateEnd", "Coverage End", "coverage_date_end");
    const struct {
        const char *Title, *Control, *Begin, *End;
    } periods[] = {
        {" Measurement Period ", "pdeMeasurementPeriod", "measurement_period_begin", "measurement_period_end"},
        {" Administrative Period ", "pdeAdminPeriod", "Admin_Period_Begin", "Admin_Period_End"},
        {" Stability Period ", "pdeStabilityPeriod", "Stability_Period_Begin", "stability_period_end"}};
    for (const auto &period : periods) {
        Page &dates = group.Group(period.Title);
        date(dates, (QByteArray(period.Control) + "Begin").constData(), "Begin", period.Begin);
        date(dates, (QByteArray(period.Control) + "End").constData(), "End", period.End);
    }
    date(group, "pddtmodifytimestamp", "Last Updated", "modify_timestamp");
}

void TfrmEmployeeACADetail::Initialize(const QString &employeeId, const QString &taxGroup, bool isCombined)
{
    FEmployeeID = employeeId;
    ShowOwner(*this, RecordOwner("Employee_ID"), employeeId);
    FTaxGroup = taxGroup;
    FIsCombined = isCombined;
    LoadEvaluation("C", Current);
    LoadEvaluation("T", Trending);
    ShowLastUpdate();
    pdcmbPRTaxGroupKey->LoadCode(isCombined ? "(CMB)" : taxGroup);
    SetTitle("ACA Details - " + (isCombined ? QString("Combined") : taxGroup) + " - " +
             RecordOwner("Employee_ID").NameOf(employeeId));
    if (g_wq.FindForm<TfrmEmpMaster>([&](auto &open) { return open.ID() == employeeId; }))
        Find<TJexxEdit>("pdeEmployeeID")->SetJump(false); // it would come forward behind this window
    SetIDVariablesAndLockRow(employeeId, employeeId);
}

void TfrmEmployeeACADetail::LoadEvaluation(const char *period, int tag)
{
    GetFields(Sql("SELECT * FROM HEALTHCARE_EMPLOYEE_SUMMARIES "
                  "WHERE employee_id = ? AND tax_group = ? AND IsCombinedTaxGroups = ? AND ACA_Report_Period = ?",
                  FEmployeeID, FTaxGroup, FIsCombined, period),
              QString::number(-tag), this);
}

// Of both evaluations only the later one tells.
void TfrmEmployeeACADetail::ShowLastUpdate()
{
    auto *current = Find<TJexxDate>("pddtmodifytimestampCurrent");
    auto *trending = Find<TJexxDate>("pddtmodifytimestampTrending");
    const bool trendIsLater = trending->GetDate() > current->GetDate();
    SetVisible(trending, trendIsLater);
    SetVisible(current, !trendIsLater);
}

void TfrmEmployeeACADetail::SetButtons(bool updateMode)
{
    TBaseForm::SetButtons(updateMode);
    KeepOnly({"close", "help"}, *MenuRegular);
}

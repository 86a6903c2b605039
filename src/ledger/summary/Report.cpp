#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "ledger/summary/Summary.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "reports/reports.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/SaveOnEnter.h"
#include "screens/bases/SetupForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

namespace
{
class TfrmAccountingSummaryReport : public TBaseOKCancelForm
{
public:
    explicit TfrmAccountingSummaryReport(const QString &department) : FDepartment(department) { SetScreenID("PEO05"); }
    void Design() override
    {
        SetCaption("Accounting Summary Report");
        mnuMain->Delete(mnuMain->SaveMenu());
        mnuMain->Insert(1, "View Report", 0, [this] { View(); });
        Page page(Content());
        page.Add(pdcbDepartment, "Department").Codes("GL_DEPARTMENT").Required().Width(300);
        page.Add(pdcbPrinter, "Print To").Width(300);
        SetActiveControl(pdcbDepartment);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        FillPrinterCombo(*pdcbPrinter);
        if (!FDepartment.isEmpty())
            pdcbDepartment->SelectCode(FDepartment);
    }

private:
    void View()
    {
        const QString department = pdcbDepartment->GetEditText();
        if (department.isEmpty()) {
            Refuse("Please choose a department", pdcbDepartment);
            return;
        }
        const WaitCursor wait;
        TJexReport report("EXPACCSUM.RPT",
                          "Accounting Summary for Department " + pdcbDepartment->CodeOrDescription(department, true));
        report.Landscape = true;
        report.FCurrentPrinter = pdcbPrinter->GetEditText();
        try {
            report.StartWithSubreports(
                true, {pdcbDepartment->GetCDCode(), QDate::currentDate().toString("yyyy,MM,dd 00:00:00"), "0"});
        } catch (const Exception &error) {
            ShowMessageBox({.Text = error.what(), .Type = TMsgType::Error});
        }
    }
    TJexCombo *pdcbDepartment = Own<TJexCombo>("pdcbDepartment"), *pdcbPrinter = Own<TJexCombo>("pdcbPrinter");
    QString FDepartment;
};

// What adjustments and transfers are often commented with.
class TfrmStandardAdjustmentComments : public TSetupForm
{
public:
    TfrmStandardAdjustmentComments()
        : TSetupForm("PEO08", "Standard Adjustment Comments", "GRID_List_Code_Description", "Code")
    {
        viewGridSQL->SetJexSQLParameters("'CodeAccountingSummaryComments'");
    }

protected:
    void DesignRecord(QWidget *place) override
    {
        FListWidth = 420;
        resize(Scaled(1000, this), Scaled(420, this));
        Page page(place, "CodeAccountingSummaryComments");
        page.Add(pdeComment, "Comment", "Description").Length(100).Width(360).Required();
        SaveOnEnter(*pdeComment, *mnuMain);
        FParts.push_back(
            {.Table = "CodeAccountingSummaryComments", .Fields = place, .Key = [this] { return NumberKey("Code"); }});
        viewGridSQL->OnAfterReadGridINI = [this] { viewGridSQL->SetCustomColumnNames({"Description"}, {"Comment"}); };
    }
    void EditBegins(int) override { pdeComment->SetFocus(); }
    QString DeleteQuestion() const override { return "Delete comment \"" + pdeComment->GetEditText() + "\" ?"; }
    void DeleteRecord() override
    {
        db1->ExecuteDeleteCommand(Sql("DELETE FROM CodeAccountingSummaryComments WHERE Code = ?", FKey.toInt()));
    }

private:
    TJexxEdit *pdeComment = Own<TJexxEdit>("pdeComment");
};

const ScreenEntered Summary{{.Loader = TLoader::LoadAccountingSummaryReport,
                             .ScreenID = "PEO05",
                             .Open = [](const TOpenRequest &) { ShowAccountingSummary(); },
                             .Sample = {.Modal = true}}};
const ScreenEntered Comments{
    {.Loader = TLoader::LoadStandardAdjustmentComments,
     .ScreenID = "PEO08",
     .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmStandardAdjustmentComments>([](auto &) {}); },
     .Sample = {.Modal = true}}};
} // namespace

void ShowAccountingSummary(const QString &department)
{
    OpenModalInQueue<TfrmAccountingSummaryReport>([](auto &) {}, department);
}

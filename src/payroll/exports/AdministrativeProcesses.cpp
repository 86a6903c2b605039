#include "controls/fields/DateRange.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxDate.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "payroll/exports/Exports.h"
#include "platform/forms/Cursor.h"
#include "screens/bases/BForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

// "Administrative Processes": runs one of the server's processes, which says itself what it has to be told.
class TfrmAdministrativeProcesses : public TBForm
{
public:
    explicit TfrmAdministrativeProcesses(bool afterPayroll);
    void Design() override;
    void FormShow() override;

    TJexCombo *pdcbProcess = Own<TJexCombo>("pdcbProcess"), *pdcbTaxGroup = Own<TJexCombo>("pdcbTaxGroup");
    TDateRange *DateRange = Own<TDateRange>("DateRange");
    TJexxDate *pddtDate = Own<TJexxDate>("pddtDate");
    TJexButton *btnRun = Own<TJexButton>("btnRun"), *btnCancel = Own<TJexButton>("btnCancel");

private:
    void ProcessChosen();
    QString Missing() const;
    void Run();
    const bool FCalledFromPostPayroll;
};

namespace
{
constexpr char HealthCare[] = "PRHCUPD01", Rollover[] = "BNROLLOVER";

const ScreenEntered Entered{{.Loader = TLoader::LoadAdministrativeProcessesForm,
                             .ScreenID = "EX04-RUNACAPROCESS",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     OpenModalInQueue<TfrmAdministrativeProcesses>([](auto &) {},
                                                                                   request.Context == u"POSTPAYROLL");
                                 },
                             .Sample = {.Modal = true}}};
} // namespace

TfrmAdministrativeProcesses::TfrmAdministrativeProcesses(bool afterPayroll) : FCalledFromPostPayroll(afterPayroll)
{
    SetCaption("Administrative Processes");
}

void TfrmAdministrativeProcesses::Design()
{
    resize(Scaled(480, this), Scaled(300, this));
    Page page(this);
    page.Add(pdcbProcess, "Process").Codes("ADMINISTRATIVE_PROCESSES").Required().Width(300).OnClick([this] {
        ProcessChosen();
    });
    page.Add(pdcbTaxGroup, "Tax Group").Codes("PR_TAX_GROUP_ALL").Required().Width(300);
    page.Add(pddtDate, "Date");
    page.Add(DateRange);
    Page &buttons = page.Buttons();
    buttons.Add(btnRun, "&Run").OnClick([this] { Run(); });
    buttons.Add(btnCancel, "&Cancel").OnClick([this] { Close(); });
    SetCancelButton(btnCancel);
}

void TfrmAdministrativeProcesses::FormShow()
{
    TBForm::FormShow();
    if (FCalledFromPostPayroll)
        pdcbProcess->SelectCode(HealthCare);
    else
        pdcbProcess->SetItemIndex(0);
    ProcessChosen();
}

void TfrmAdministrativeProcesses::ProcessChosen()
{
    const QString process = pdcbProcess->GetCDCode();
    const QStringList labels = db1->GetArrayString(
        Sql("SELECT tax_group, date_range, date_field FROM ADMINISTRATIVE_PROCESSES WHERE process_id = ?", process));
    const auto offer = [&](QWidget *field, int label, auto show) {
        SetVisible(field, !labels.value(label).isEmpty());
        show(labels.value(label));
    };
    offer(pdcbTaxGroup, 0, [&](const QString &label) {
        const bool combined =
            process == HealthCare &&
            db1->DoesTableRowExist("HEALTHCARE_TAX_GROUPS", "aca_tax_group_master = 1 AND is_active = 1");
        pdcbTaxGroup->SetLabel(label);
        pdcbTaxGroup->SetCodes(combined ? "PR_TAX_GROUP_ALL_COMBINED" : "PR_TAX_GROUP_ALL", ioCodeDescription);
        pdcbTaxGroup->FillCombo();
    });
    offer(DateRange, 1, [&](const QString &label) { DateRange->SetLabel(label); });
    offer(pddtDate, 2, [&](const QString &label) {
        pddtDate->SetLabel(label);
        pddtDate->Clear();
        pddtDate->SetRequired(!label.isEmpty());
    });
}

QString TfrmAdministrativeProcesses::Missing() const
{
    if (Visible(pddtDate) && !pddtDate->GetDate().isValid())
        return "Please enter an Rollover Date before running process.";
    if (Visible(pddtDate) && std::abs(pddtDate->GetDate().year() - QDate::currentDate().year()) > 1)
        return "Date must be within the current year, the previous year, or the next year.";
    if (Visible(DateRange) && !DateRange->GetStartDate().isValid())
        return "Please enter a Start Date before running process.";
    if (Visible(DateRange) && !DateRange->GetEndDate().isValid())
        return "Please enter an End Date before running process.";
    if (Visible(pdcbTaxGroup) && pdcbTaxGroup->GetCDCode().isEmpty())
        return "Please enter a tax group before running process.";
    return {};
}

void TfrmAdministrativeProcesses::Run()
{
    if (const QString missing = Missing(); !missing.isEmpty()) {
        ShowMessageBox({.Text = missing, .Type = TMsgType::Error});
        return;
    }
    const QString process = pdcbProcess->GetCDCode(), group = pdcbTaxGroup->GetCDCode();
    QString done;
    {
        const WaitCursor wait;
        const TLongQueries patient;
        done = db1->ExecuteCommand(process == HealthCare ? Sql("EXECUTE ADMIN_PROCESS ?, ?, ?, ?", process, group,
                                                               DateRange->GetStartDate(), DateRange->GetEndDate())
                                   : process == Rollover
                                       ? Sql("EXECUTE ADMIN_PROCESS ?, ?, ?", process, group, pddtDate->GetDate())
                                       : Sql("EXECUTE ADMIN_PROCESS ?", process));
    }
    if (!done.isEmpty())
        ShowMessageBox({.Text = done});
    if (FCalledFromPostPayroll)
        Close();
}

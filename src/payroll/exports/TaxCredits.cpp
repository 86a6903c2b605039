#include "controls/fields/DateRange.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"
#include "payroll/exports/Exports.h"
#include "platform/forms/Cursor.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QDir>
#include <QFileInfo>

// "Create Tax Credit Export File(s)" for the service that claims tax credits for newly hired people.
class TfrmMarwickExport : public TBaseOKCancelForm
{
public:
    TfrmMarwickExport();
    void Design() override;
    void FormShow() override;

    struct Choice {
        const char *Caption, *RecordSet, *FileName;
        TJexCheckbox *Box;
    };
    const std::array<Choice, 5> Choices{{
        {"Client Customer Directory", "CLIENTS", "Clients.txt", Own<TJexCheckbox>("cbClients")},
        {"Client Paycheck Data", "CHECKS", "Checks.txt", Own<TJexCheckbox>("cbChecks")},
        {"&Employee Payroll Data", "PAYDATA", "Paydata.txt", Own<TJexCheckbox>("cbPaydata")},
        {"Employer Location Data  (All Years)", "ELOCATION", "EmpLocationL2.txt", Own<TJexCheckbox>("cbLocation")},
        {"Payroll Detail Data", "PAYDETAIL", "PayrollDetailP5.txt", Own<TJexCheckbox>("cbPaydetail")},
    }};
    TJexCombo *pdcbTaxGroup = Own<TJexCombo>("pdcbTaxGroup");
    TJexRadioButton *rbRange = Own<TJexRadioButton>("rbRange"), *rbYear = Own<TJexRadioButton>("rbYear");
    TJexxEdit *pdeYear = Own<TJexxEdit>("pdeYear");
    TDateRange *DateRange = Own<TDateRange>("DateRange");

protected:
    bool MayBeSaved() override { return !rbYear->GetChecked() || YearIsValid(); }
    bool Finish() override;

private:
    void ShowChoices();
    bool YearIsValid();
    bool Export(const Choice &choice);
    QString FFolder; // of the last file: the next one belongs there, too
};

static const ScreenEntered Entered{
    {.Loader = TLoader::ShowMarwickExport,
     .ScreenID = "NP01",
     .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmMarwickExport>([](auto &) {}); },
     .Sample = {.Modal = true},
     .Needs = {&TUser::IsSSNEdit}}}; // the files have everybody's whole number

TfrmMarwickExport::TfrmMarwickExport()
{
    SetScreenID("NP01");
    SetCaption("Create Tax Credit Export File(s)");
}

void TfrmMarwickExport::Design()
{
    resize(Scaled(600, this), Scaled(560, this));
    Page page(Content());
    const auto add = [this](Page &group, int choice) {
        group.Add(Choices[std::size_t(choice)].Box, Choices[std::size_t(choice)].Caption)
            .CaptionRight()
            .OnClick([this] { ShowChoices(); });
    };
    Page &other = page.Group(" Other Data ");
    add(other, 0);
    add(other, 3);
    add(other, 4);
    Page &dependent = page.Group(" Tax Group Dependent Data ");
    add(dependent, 1);
    add(dependent, 2);
    dependent.Add(pdcbTaxGroup, "Tax Group").Codes("PR_TAX_GROUP").Width(260);
    Page &dates = page.Group(" Date Range ");
    dates.Add(rbYear, "By &Year").CaptionRight().InGroup(1).OnClick([this] { ShowChoices(); });
    dates.Beside(pdeYear, "Year").Length(4).OnExit([this] { YearIsValid(); });
    dates.Add(rbRange, "&By Custom Range").CaptionRight().InGroup(1).OnClick([this] { ShowChoices(); });
    dates.Add(DateRange);
    rbYear->SetStateWithNoEvent(true);
    SetActiveControl(Choices[0].Box);
}

void TfrmMarwickExport::FormShow()
{
    TBaseOKCancelForm::FormShow();
    pdcbTaxGroup->AddItem("(ALL) - All Tax Groups", 0);
    pdeYear->SetEditText(QString::number(QDate::currentDate().year()));
    DateRange->LastMonth();
    ShowChoices();
}

void TfrmMarwickExport::ShowChoices()
{
    const bool ofTaxGroup = Choices[1].Box->GetChecked() || Choices[2].Box->GetChecked();
    SetEnabled(pdcbTaxGroup, ofTaxGroup);
    pdcbTaxGroup->SetRequired(ofTaxGroup);
    if (!ofTaxGroup)
        pdcbTaxGroup->ClearItemIndex();
    else if (pdcbTaxGroup->GetCDCode().isEmpty())
        pdcbTaxGroup->SetItemIndex(0);
    SetEnabled(pdeYear, rbYear->GetChecked());
    pdeYear->SetRequired(rbYear->GetChecked());
    SetEnabled(DateRange, rbRange->GetChecked());
    mnuMain->SaveMenu()->SetEnabled(
        std::ranges::any_of(Choices, [](const Choice &choice) { return choice.Box->GetChecked(); }));
}

bool TfrmMarwickExport::YearIsValid()
{
    const QString year = pdeYear->GetEditText();
    return year.isEmpty() || (year.toInt() >= 1900 && year.toInt() <= 2100) ||
           Refuse("Please enter a year between 1900 and 2100", pdeYear);
}

// The screen stays open until every chosen file is written.
bool TfrmMarwickExport::Finish()
{
    bool all = true;
    for (const Choice &choice : Choices)
        if (choice.Box->GetChecked())
            all &= Export(choice);
    ShowChoices();
    return all;
}

bool TfrmMarwickExport::Export(const Choice &choice)
{
    const bool byYear = rbYear->GetChecked();
    const QString start = byYear ? "1/1/" + pdeYear->GetEditText() : DateText(DateRange->GetStartDate());
    const QString end = byYear ? "12/31/" + pdeYear->GetEditText() : DateText(DateRange->GetEndDate());
    const QString statement = Sql("EXECUTE JexEXP_GenerateMarwickFile ?, ?, ?, ?", choice.RecordSet,
                                  &choice == &Choices[0] ? SqlValue(nullptr) : SqlValue(pdcbTaxGroup->GetCDCode()),
                                  start + " 00:00:00.000", end + " 23:59:00.000");
    const QString caption = QString(choice.Caption).remove(u'&');
    int rows;
    {
        const WaitCursor wait;
        rows = RowsToExport(statement);
    }
    if (rows == 0) {
        ShowMessageBox({.Text = "No " + caption + " records were found to export"});
        return false;
    }
    const QString file = AskExportFile(this, QString("Save %1 %2 Records").arg(QLocale::c().toString(rows), caption),
                                       "Text Files (*.txt)", FFolder + choice.FileName);
    if (file.isEmpty())
        return false;
    FFolder = QFileInfo(file).path() + u'/';
    QDir().mkpath(FFolder);
    const WaitCursor wait;
    return ExportRows(statement, file, {.FixedPlaces = true}) > 0;
}

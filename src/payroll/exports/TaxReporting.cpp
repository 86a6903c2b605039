#include "controls/fields/DateRange.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/values/Formats.h"
#include "payroll/exports/Exports.h"
#include "platform/forms/Cursor.h"
#include "platform/system/AppExec.h"
#include "platform/system/IniFile.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QDir>
#include <QFileDialog>
#include <QListWidget>

namespace
{
constexpr char UnemploymentClaims[] = "TALXUC", TaxCredits[] = "TALXTCI", StaffCare[] = "ESSENTSC",
               Coverage[] = "ESSENTMEC";

TIniFile Settings()
{
    return TIniFile(GetReadWritePathUser() + "GREENSHADES.INI");
}
} // namespace

// "Tax and Payroll Export/Import Type": what is to be reported, and to whom.
class TfrmTaxPayrollExportChoices : public TBaseOKCancelForm
{
public:
    TfrmTaxPayrollExportChoices();
    void Design() override;
    void FormShow() override;

    TJexCombo *pdcbExportType = Own<TJexCombo>("pdcbExportType");
    QListWidget *lbTypes = Own<QListWidget>("lbTypes");

protected:
    bool Finish() override;
};

// "Tax and Payroll Reporting": one of those files.
class TfrmBrevaneGreenshades : public TBaseOKCancelForm
{
public:
    explicit TfrmBrevaneGreenshades(const QString &type);
    void Design() override;
    void FormShow() override;

    TDateRange *DateRange = Own<TDateRange>("DateRange");
    TJexxEdit *pdeOutputFile = Own<TJexxEdit>("pdeOutputFile"), *pdeProgram = Own<TJexxEdit>("pdeProgram");
    TJexCheckbox *chkDontGenerate = Own<TJexCheckbox>("chkDontGenerate"),
                 *chkPerTaxGroup = Own<TJexCheckbox>("chkPerTaxGroup");
    TJexCombo *pdcbLocationType = Own<TJexCombo>("pdcbLocationType");

protected:
    bool MayBeSaved() override;
    bool Finish() override;

private:
    bool IsTalx() const { return FType == UnemploymentClaims || FType == TaxCredits; }
    bool IsStaffCare() const { return FType == StaffCare; }
    void ReadSettings();
    void WriteSettings() const;
    void LookUpOutput();

    void RunGreenshades();
    void StartGreenshadesCenter(const QString &file);
    void RunTalx();
    bool RunStaffCare(const char *type, bool coverage);

    const QString FType;
};

static const ScreenEntered Entered{
    {.Loader = TLoader::LoadTaxPayrollExports,
     .ScreenID = "EX16",
     .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmTaxPayrollExportChoices>([](auto &) {}); },
     .Sample = {.Modal = true},
     .Level = stReadWriteChange}};

// ---- The choice

TfrmTaxPayrollExportChoices::TfrmTaxPayrollExportChoices()
{
    SetCaption("Tax and Payroll Export/Import Type");
}

void TfrmTaxPayrollExportChoices::Design()
{
    resize(Scaled(480, this), Scaled(320, this));
    Page page(Content());
    page.Add(new QLabel, "Select the desired export/import type");
    page.Add(lbTypes);
    page.Unseen(pdcbExportType, {});
    pdcbExportType->SetCodes("PR_GREENSHADES_OPTION", ioCodeDescription);
    On(lbTypes, &QListWidget::itemActivated, [this] { bSaveClick(); });
    SetActiveControl(lbTypes);
}

void TfrmTaxPayrollExportChoices::FormShow()
{
    TBaseOKCancelForm::FormShow();
    pdcbExportType->FillCombo();
    lbTypes->clear();
    lbTypes->addItems(pdcbExportType->GetItems());
    lbTypes->setCurrentRow(0);
}

bool TfrmTaxPayrollExportChoices::Finish()
{
    if (!lbTypes->currentItem())
        return false;
    const QString type = lbTypes->currentItem()->text().section(" - ", 0, 0).trimmed();
    return mrOk == (type == u"HCOST"    ? ImportHealthCareCosts()
                    : type == u"ACAEXP" ? ExportHealthCoverage()
                                        : OpenModalInQueue<TfrmBrevaneGreenshades>([](auto &) {}, type));
}

// ---- One report

TfrmBrevaneGreenshades::TfrmBrevaneGreenshades(const QString &type) : FType(type)
{
    SetScreenID("EX16");
    const QString description =
        db1->ExecuteCommand(Sql("SELECT Description FROM PR_GREENSHADES_OPTION WHERE Code = ?", type));
    SetTitle("Tax and Payroll Reporting (" + description + ")");
    mnuMain->Insert(2, "Refresh", 0, [this] { ReadSettings(); });
}

void TfrmBrevaneGreenshades::Design()
{
    resize(Scaled(620, this), Scaled(330, this));
    Page page(Content());
    page.Add(DateRange);
    DateRange->SetLabel(" Date Range ");
    page.Add(pdeOutputFile, "Output File").Wide().Lookup([this] { LookUpOutput(); });
    if (IsStaffCare()) {
        page.Add(pdcbLocationType, "Location Type")
            .Codes("ESSENTIALSTAFFCARE_LOCATION_TYPES")
            .Required()
            .NotSaved()
            .OnClick([this] {
                const bool offered = pdcbLocationType->GetCDCode() != u"B";
                SetVisible(chkPerTaxGroup, offered);
                if (!offered)
                    chkPerTaxGroup->SetChecked(false);
            });
        page.Add(chkPerTaxGroup, "Create File per Tax Group");
    } else if (!IsTalx()) {
        page.Add(pdeProgram, "Greenshades Program").Wide().Lookup([this] {
            if (const QString file = QFileDialog::getOpenFileName(this, "Greenshades Program", PathProgramFiles());
                !file.isEmpty())
                pdeProgram->SetEditText(file);
        });
        page.Add(chkDontGenerate, "Do not generate a new Greenshades file");
    }
    // What the other kinds of reports ask for.
    if (!IsStaffCare())
        for (TJexPanel *field : std::initializer_list<TJexPanel *>{pdcbLocationType, chkPerTaxGroup})
            page.Unseen(field, {});
    if (IsStaffCare() || IsTalx())
        for (TJexPanel *field : std::initializer_list<TJexPanel *>{pdeProgram, chkDontGenerate})
            page.Unseen(field, {});
}

void TfrmBrevaneGreenshades::FormShow()
{
    TBaseOKCancelForm::FormShow();
    ReadSettings();
}

void TfrmBrevaneGreenshades::ReadSettings()
{
    const TIniFile &settings = Settings();
    const QString section = "TAXREPORTING-" + FType;
    const QDate today = QDate::currentDate();
    const auto date = [&](const char *name, QDate otherwise) {
        return ReadDate(settings.ReadString(section, name)).value_or(otherwise);
    };
    if (FType == TaxCredits)
        DateRange->SetYear(today.year());
    else
        DateRange->SetRange(date("BeginDate", today), date("EndDate", today.addDays(1)));
    pdeProgram->SetEditText(settings.ReadString(section, "EXECUTABLE"));
    pdeOutputFile->SetEditText(settings.ReadString(section, "FOLDER"));
}

void TfrmBrevaneGreenshades::WriteSettings() const
{
    TIniFile settings(GetReadWritePathUser() + "GREENSHADES.INI");
    const QString section = "TAXREPORTING-" + FType;
    settings.WriteString(section, "BeginDate", DateText(DateRange->GetStartDate()));
    settings.WriteString(section, "EndDate", DateText(DateRange->GetEndDate()));
    settings.WriteString(section, "EXECUTABLE", pdeProgram->GetEditText());
    settings.WriteString(section, "FOLDER", pdeOutputFile->GetEditText());
}

void TfrmBrevaneGreenshades::LookUpOutput()
{
    QString path = pdeOutputFile->GetEditText();
    if (!IsTalx() && !BrowseForPath(path))
        return;
    if (IsTalx())
        path = AskExportFile(this, "Output File", "Text Files (*.txt)", path);
    if (!path.isEmpty())
        pdeOutputFile->SetEditText(path);
}

bool TfrmBrevaneGreenshades::MayBeSaved()
{
    if (IsStaffCare() && pdcbLocationType->GetCDCode().isEmpty())
        return Refuse("Please choose a location type.", pdcbLocationType);
    return !pdeOutputFile->GetEditText().isEmpty() ||
           Refuse(IsTalx() ? "Required export information missing: \n* Export File"
                           : "Please choose a folder for the file.",
                  pdeOutputFile);
}

bool TfrmBrevaneGreenshades::Finish()
{
    WriteSettings();
    if (IsTalx())
        RunTalx();
    else if (!IsStaffCare())
        RunGreenshades();
    else
        return RunStaffCare(StaffCare, false) &&
               (db1->ConfigSysReadString(Setting::MECDeductionCodes).isEmpty() || RunStaffCare(Coverage, true));
    return true;
}

void TfrmBrevaneGreenshades::RunGreenshades()
{
    const QString file = QDir(pdeOutputFile->GetEditText()).filePath("greenshades.xml");
    try {
        if (!chkDontGenerate->GetChecked())
            ExportRows(Sql("EXECUTE PR_GREENSHADES ?, ?, ?", DateRange->GetStartDate(), DateRange->GetEndDate(), FType),
                       file);
        StartGreenshadesCenter(file);
    } catch (const Exception &fault) {
        ShowMessageBox({.Text = "The tax reporting file was not prepared correctly\n\n" + fault.Message(),
                        .Type = TMsgType::Warning});
    }
}

// The program reads the file and knows the agency by what it gets on its command line.
void TfrmBrevaneGreenshades::StartGreenshadesCenter(const QString &file)
{
    const QString folder = QFileInfo(pdeProgram->GetEditText()).path();
    const QString program = QDir(folder).filePath("GreenshadesCenter.exe");
    if (!QFileInfo::exists(program)) {
        ShowMessageBox(
            {.Text = "The Mag.NET file 'GreenshadesCenter.exe' could not be located in the folder " + folder + "."});
        return;
    }
    const QString group = db1->ExecuteCommand("SELECT MIN(PRTaxGroupKey) FROM PR_GREENSHADES_TAX_GROUP "
                                              "WHERE ELEMENTTAG = 'IsSubmitter' AND VALUE = '1'");
    const auto value = [&](const char *tag) {
        return db1->ExecuteCommand(
            Sql("SELECT VALUE FROM PR_GREENSHADES_TAX_GROUP WHERE PRTaxGroupKey = ? AND ELEMENTTAG = ?", group, tag));
    };
    const QString zip = value("cZip");
    TAppExec center;
    center.SetExePath(folder);
    center.ExeName = program;
    center.ExeParams = {
        "Korvel",
        "False",
        value("CompanyID"),
        db1->ExecuteCommand(Sql("SELECT CompanyName1 FROM PR_TAX_GROUP WHERE PRTaxGroupKey = ?", group)),
        zip.isEmpty() ? QString("0") : zip,
        file};
    center.Execute();
}

void TfrmBrevaneGreenshades::RunTalx()
{
    const QString file = pdeOutputFile->GetEditText();
    try {
        if (ExportRows(Sql("EXECUTE TALX_PREPARE_UC_FILE ?, ?, ?, 1", DateRange->GetStartDate(),
                           DateRange->GetEndDate(), FType),
                       file, {.FixedPlaces = true}))
            ShowMessageBox({.Text = "TALX output file generated successfully\n\n" + file});
        else
            ShowMessageBox({.Text = "No employees were paid within the given date range. No file was generated."});
    } catch (const Exception &fault) {
        ShowMessageBox(
            {.Text = "TALX reporting file creation failed\n\n" + fault.Message(), .Type = TMsgType::Warning});
    }
}

bool TfrmBrevaneGreenshades::RunStaffCare(const char *type, bool coverage)
{
    const TNamedRow parts = db1->Row(Sql(
        "SELECT file_name_prefix, file_name_suffix, file_extension FROM PR_GREENSHADES_OPTION WHERE code = ?", type));
    const QString name = parts.Text("file_name_prefix") + QDate::currentDate().toString("yyyyMMdd") +
                         parts.Text("file_name_suffix") + parts.Text("file_extension");
    const auto statement = [&](bool list, const QString &group) {
        return Sql("EXECUTE JexEXP_EssentialStaffCare ?, ?, ?, ?, ?, ?", DateRange->GetStartDate(),
                   DateRange->GetEndDate(), pdcbLocationType->GetCDCode(), list, group, coverage);
    };
    const QString all = "(ALL)";
    int files = 0;
    for (const QString &group :
         chkPerTaxGroup->GetChecked() ? db1->GetOneColumn(statement(true, all), 1) : QStringList{all})
        files += ExportRows(statement(false, group),
                            QDir(pdeOutputFile->GetEditText()).filePath(group == all ? name : group + u'_' + name),
                            {.Quotes = TFileFormat::WhereNeeded}) > 0;
    ShowMessageBox(
        {.Text = !files ? QString("No employees were paid within the given date range. No file was generated.")
                        : QString("Essential Staff Care %1File(s) successfully made.").arg(coverage ? "MEC " : "")});
    return true;
}

#include "controls/fields/DateRange.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "desktop/workstation/Workstation.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/values/Money.h"
#include "foundation/values/TextLib.h"
#include "payroll/exports/ExportFile.h"
#include "platform/forms/Cursor.h"
#include "platform/system/IniFile.h"
#include "platform/system/SaveFile.h"
#include "platform/system/SysInfoFiles.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/SetupForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QDir>
#include <QFileInfo>
#include <QScopeGuard>
#include <QScopedValueRollback>

// What is posted, as a file for the agency's accounting system.

namespace
{
constexpr char PayBill[] = "PAYBILL-", Other[] = "OTHER-"; // what types begin with

class TfrmGreatPlainsExport : public TBaseOKCancelForm
{
public:
    TfrmGreatPlainsExport() { SetScreenID("EX23"); }
    void Design() override
    {
        SetCaption("Export Data to Great Plains");
        Page page(Content());
        page.Add(pdedDescription, "Description").Length(100).Width(360).Required();
        page.New<QLabel>("lblNote", "This description is written to the GL_EXPORT_TO_GP_LOG table");
        page.Add(pdedExportFileName, "Export File Name")
            .Width(360)
            .Required()
            .OnChange([this] { SetHint(pdedExportFileName, pdedExportFileName->GetEditText()); })
            .Lookup([this] { ChooseFile(); });
        page.Add(drExportDates, "Date Range");
        drExportDates->LastMonth();
        page.Add(pdcbCompany, FStandard ? "Corporation" : "Tax Group")
            .Codes(FStandard ? "GL_CORPORATION" : "PR_TAX_GROUP")
            .Required()
            .Width(300);
        page.Add(pdchkRollup, "Rollup Transactions").Initial("1");
        SetVisible(pdchkRollup, FStandard);
        SetActiveControl(pdedDescription);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        const QString folder = GetIniFileValue(WorkFile(), Section, RememberedFolder, {});
        pdedExportFileName->setLEditText(folder.isEmpty() ? PathDocuments() : folder);
        if (FStandard) {
            pdcbCompany->AddItem("(ALL) - All Corporations", 0);
            pdcbCompany->ClearItemIndex();
        } else if (pdcbCompany->Count() == 1) {
            pdcbCompany->SetItemIndex(0);
        }
    }

protected:
    bool MayBeSaved() override
    {
        const QString typed = QDir::fromNativeSeparators(pdedExportFileName->GetEditText());
        const bool isFolder = QFileInfo(typed).isDir();
        const QString folder = isFolder || !typed.contains(u'/') ? typed : QFileInfo(typed).path();
        if (!QFileInfo(folder).isDir())
            return AskForFile("Please enter a folder for the export file");
        if (isFolder) {
            if (!Confirmed("Use the description \"" + ProposedName() + "\" as the file name ?"))
                return AskForFile("Please enter a name for the export file");
            pdedExportFileName->SetEditText(QDir(folder).filePath(ProposedName()));
        }
        SetIniFileValue(WorkFile(), Section, RememberedFolder, folder);
        WorkStation.GreatPlainsFolder = folder; // the workstation's setup writes what it knows
        const QString file = pdedExportFileName->GetEditText();
        return (file == FChosen || TSysInfoFiles::MayReplace(file)) && MayLeaveOut();
    }
    bool Save() override
    {
        const WaitCursor wait;
        const QScopedValueRollback patience(db1->FQueryTimeoutMultiplier, 10.f);
        StatusBar1->SetText("Processing...");
        const auto done = qScopeGuard([this] { StatusBar1->SetText({}); });
        const QDate start = drExportDates->GetStartDate(), end = drExportDates->GetEndDate();
        const QString company = pdcbCompany->GetCDCode(), file = pdedExportFileName->GetEditText();
        FCount =
            FStandard
                ? ExportRows(Sql("EXECUTE GL_EXPORT_GP_STD ?, ?, ?, ?", start, end, company, pdchkRollup->GetChecked()),
                             file, {.Separator = u',', .Quotes = TFileFormat::Always, .QuotesEmpty = true})
                : ExportRows(
                      Sql("EXECUTE GL_EXPORT_TO_GP ?, ?, ?, ?", start, end, pdedDescription->GetEditText(), company),
                      file);
        if (FCount == 0) // nobody takes an older export for this one
            SaveFile(file, {});
        return true;
    }
    void Saved() override
    {
        ShowMessageBox({.Text = QString("%L1 records were written to %2")
                                    .arg(FCount)
                                    .arg(QFileInfo(pdedExportFileName->GetEditText()).fileName())});
    }

private:
    static constexpr char Section[] = "Export", RememberedFolder[] = "GreatPlainsFolder";
    QString ProposedName() const { return pdedDescription->GetEditText().replace(u'/', u'-') + ".TXT"; }
    void ChooseFile()
    {
        const QFileInfo typed(pdedExportFileName->GetEditText());
        const QString file =
            AskExportFile(this, "Please select the export file", "Text Files (*.txt)",
                          typed.isDir() ? QDir(typed.filePath()).filePath(ProposedName()) : typed.filePath());
        if (!file.isEmpty())
            pdedExportFileName->SetEditText(FChosen = file);
    }
    // What has no account there is missing in the books of the other system.
    bool MayLeaveOut() const
    {
        if (FStandard)
            return true;
        const auto rows =
            db1->Rows(Sql("EXECUTE GL_EXPORT_TO_GP ?, ?, ?, ?, 1", drExportDates->GetStartDate(),
                          drExportDates->GetEndDate(), pdedDescription->GetEditText(), pdcbCompany->GetCDCode()));
        QStringList missing;
        for (const TNamedRow &row : rows)
            missing << QString("%1 %2, branch %3: %4")
                           .arg(row.Text("Kind"), row.Text("Code"), row.Text("Branch"),
                                JexFormatCurr(row.Money("Amount")));
        return rows.empty() ||
               Confirmed("These items have no export account and will not be exported:\n\n" + Listed(missing) +
                             "\n\nTo export them later, enter their accounts and make the file of these "
                             "days again in place of this one.\n\nDo you want to export the others?",
                         mbNo);
    }
    bool AskForFile(const char *text)
    {
        pdedExportFileName->SetFocus();
        ShowMessageBox({.Text = text, .Type = TMsgType::Information});
        return false;
    }
    const bool FStandard = !db1->ConfigSysReadString(Setting::GreatPlainsExportFormat).isEmpty();
    TJexxEdit *pdedDescription = Own<TJexxEdit>("pdedDescription"),
              *pdedExportFileName = Own<TJexxEdit>("pdedExportFileName");
    TDateRange *drExportDates = Own<TDateRange>("drExportDates");
    TJexCombo *pdcbCompany = Own<TJexCombo>(FStandard ? "pdcbCorporation" : "pdcbTaxGroup");
    TJexCheckbox *pdchkRollup = Own<TJexCheckbox>("pdchkRollup");
    int FCount = 0;
    QString FChosen; // the dialog has asked already
};

// The accounts there of deductions and pay codes, by branch.
class TfrmGreatPlainsAccounts : public TSetupForm
{
public:
    TfrmGreatPlainsAccounts() : TSetupForm("EX23", "Manage Great Plains Export Accounts", "GRID_GL_EXPORT_TO_GP", "ID")
    {
        FAdd->SetHint("New entry");
        FEdit->SetHint("Edit entry");
        FDelete->SetHint("Delete current entry");
        FRefresh = mnuMain->Insert(mnuMain->IndexOf(FAdd), "Refresh", 0, [this] {
            FillLists();
            RefreshList();
        });
    }

protected:
    void DesignRecord(QWidget *place) override
    {
        FListWidth = 560;
        resize(Scaled(1120, this), Scaled(580, this));
        Page all(place, "GL_EXPORT_TO_GP_MAPPING"), &page = all.Panel(pnlRecord);
        page.Add(pdcbType, "Type", "TypeDed").Codes({}, ioCode).Required().Width(300);
        pdcbType->SetStyleDropDown(true);
        page.Add(pdcbDeduction, "Deduction").Codes({}).NotSaved().Width(300).OnClick([this] {
            pdcbPayBill->ClearItemIndex();
        });
        page.Add(pdcbPayBill, "Pay Bill").Codes({}).NotSaved().Width(300).OnClick([this] {
            pdcbDeduction->ClearItemIndex();
        });
        page.Unseen(pdeCode, "Deduction");
        page.New<TJexxEdit>("pdeAccount", "Account", "Account").Length(10).Required();
        Page &balance = page.Group(" Account Balance ");
        const auto takes = [this](const char *code) { return [this, code] { pdeBalance->SetEditText(code); }; };
        balance.Add(rbDebit, "Debit").CaptionRight().InGroup(1).NotSaved().OnClick(takes("DR"));
        balance.Beside(rbCredit, "Credit").CaptionRight().InGroup(1).NotSaved().OnClick(takes("CR"));
        page.Unseen(pdeBalance, "account_balance");
        page.New<TJexCombo>("pdcbBranch", "Branch", "Branch").Codes("CFG_BranchProfile").Required().Width(300);
        page.New<TJexCombo>("pdcbTaxGroup", "Tax Group", "Company").Codes("PR_TAX_GROUP").Required().Width(300);
        all.Add(pdckBlank, "&Blank fields for new entries").CaptionRight().NotSaved().Initial("1");
        all.Add(pdckConfirm, "Show delete confirmation &message").CaptionRight().NotSaved().Initial("1");
        FParts.push_back({.Table = "GL_EXPORT_TO_GP_MAPPING", .Fields = pnlRecord, .Key = [this] {
                              return NumberKey("GL_EXPORT_TO_GP_MAPPING_ID");
                          }});
    }
    void FormShow() override
    {
        FillLists();
        TSetupForm::FormShow();
    }
    void FillLists()
    {
        FDeductions = db1->GetOneColumn(
            "SELECT UPPER(RTRIM(DeductionKey)) + ' - ' + RTRIM(Description50) FROM PR_DEDUCTION ORDER BY 1", 1);
        pdcbPayBill->SetItems(
            db1->GetOneColumn("SELECT UPPER(RTRIM(Code)) + ' - ' + RTRIM(Description) FROM CodePayBill ORDER BY 1", 1));
        pdcbType->SetItems(
            db1->GetOneColumn("SELECT DISTINCT RTRIM(TypeDed) FROM GL_EXPORT_TO_GP_MAPPING ORDER BY 1", 1));
    }
    void Loaded() override
    {
        const QString code = pdeCode->GetEditText();
        const bool isPayCode = pdcbType->GetEditText().startsWith(PayBill);
        pdcbDeduction->SetItems(HasOwnType() ? QStringList{code} : FDeductions);
        (isPayCode ? pdcbPayBill : pdcbDeduction)->SelectCode(code);
        (isPayCode ? pdcbDeduction : pdcbPayBill)->ClearItemIndex();
        ShowBalance();
        if (FKey.isEmpty())
            return;
        FShown.clear();
        for (const char *field : Texts)
            FShown[field] = Find<TJexxEdit>(field)->GetEditText();
        for (const char *field : Choices)
            FShown[field] = Find<TJexCombo>(field)->GetCDCode();
    }
    void EditBegins(int) override
    {
        if (AddingRecord() && !pdckBlank->GetChecked()) { // like the one that was shown
            for (const char *field : Texts)
                Find<TJexxEdit>(field)->SetEditText(FShown[field]);
            for (const char *field : Choices)
                Find<TJexCombo>(field)->SelectCode(FShown[field]);
            ShowBalance();
        }
        (AddingRecord()               ? pdcbType
         : pdcbDeduction->Count() > 1 ? pdcbDeduction
                                      : Find<TJexPanel>("pdeAccount"))
            ->SetFocus();
    }
    void ShowBalance()
    {
        rbDebit->SetStateWithNoEvent(pdeBalance->GetEditText().compare(u"DR", Qt::CaseInsensitive) == 0);
        rbCredit->SetStateWithNoEvent(pdeBalance->GetEditText().compare(u"CR", Qt::CaseInsensitive) == 0);
    }
    void ShowMode() override
    {
        SetEnabled(pdcbType, AddingRecord());
        SetEnabled(pdcbPayBill, !Browsing() && !HasOwnType());
        FRefresh->SetEnabled(Browsing());
        const int count = viewGridSQL->GetRowCount();
        StatusBar1->SetText(QString(" %L1 %2").arg(count).arg(count == 1 ? "entry" : "entries"));
    }
    // Types that the agency's accounting system knows by another name than those made here.
    bool HasOwnType() const
    {
        const QString type = pdcbType->GetEditText();
        return !AddingRecord() && !type.isEmpty() && !type.startsWith(PayBill) && !type.startsWith(Other);
    }
    bool MayBeSaved(int) override
    {
        const bool isPayCode = !pdcbPayBill->GetEditText().isEmpty();
        const QString code = (isPayCode ? pdcbPayBill : pdcbDeduction)->GetCDCode();
        if (code.isEmpty())
            return Refuse("Please select either a deduction or a pay bill code", pdcbDeduction);
        if (!rbDebit->GetChecked() && !rbCredit->GetChecked())
            return Refuse("Please select the account balance", rbDebit);
        if (!HasOwnType()) {
            QString type = pdcbType->GetEditText();
            for (const char *prefix : {PayBill, Other})
                if (type.startsWith(QLatin1String(prefix), Qt::CaseInsensitive))
                    type.remove(0, int(strlen(prefix)));
            pdcbType->SetEditText(((isPayCode ? PayBill : Other) + type).left(32));
        }
        pdeCode->SetEditText(code);
        return !db1->DoesTableRowExist(
                   "GL_EXPORT_TO_GP_MAPPING",
                   Sql("TypeDed = ? AND Deduction = ? AND Account = ? AND Branch = ? AND Company = ? AND GL_EXPORT_TO_GP_MAPPING_ID <> ?",
                       pdcbType->GetEditText(), code, Find<TJexxEdit>("pdeAccount")->GetEditText(),
                       Find<TJexCombo>("pdcbBranch")->GetCDCode(), Find<TJexCombo>("pdcbTaxGroup")->GetCDCode(),
                       FKey.toInt())) ||
               Refuse("This entry is already in the mapping table.\nPlease change one or more of the parameters.",
                      pdcbType);
    }
    void Saved(int) override
    {
        FillLists(); // with the type that may be new
        LoadRecord();
    }
    QString DeleteQuestion() const override { return pdckConfirm->GetChecked() ? "Delete the current entry ?" : ""; }
    void DeleteRecord() override
    {
        db1->ExecuteDeleteCommand(
            Sql("DELETE FROM GL_EXPORT_TO_GP_MAPPING WHERE GL_EXPORT_TO_GP_MAPPING_ID = ?", FKey.toInt()));
    }

private:
    static constexpr const char *Texts[] = {"pdeAccount", "pdeBalance"},
                                *Choices[] = {"pdcbType", "pdcbDeduction", "pdcbPayBill", "pdcbBranch", "pdcbTaxGroup"};
    QMap<QString, QString> FShown; // of the record that was chosen last
    QStringList FDeductions;
    QWidget *pnlRecord = Own<QWidget>("pnlRecord");
    TMenuItem *FRefresh;
    TJexCheckbox *pdckBlank = Own<TJexCheckbox>("pdckBlank"), *pdckConfirm = Own<TJexCheckbox>("pdckConfirm");
    TJexxEdit *pdeCode = Own<TJexxEdit>("pdeCode"), *pdeBalance = Own<TJexxEdit>("pdeBalance");
    TJexRadioButton *rbDebit = Own<TJexRadioButton>("rbDebit"), *rbCredit = Own<TJexRadioButton>("rbCredit");
    TJexCombo *pdcbType = Own<TJexCombo>("pdcbType"), *pdcbDeduction = Own<TJexCombo>("pdcbDeduction"),
              *pdcbPayBill = Own<TJexCombo>("pdcbPayBill");
};

const ScreenEntered Export{
    {.Loader = TLoader::LoadGreatPlainsExport,
     .ScreenID = "EX23",
     .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmGreatPlainsExport>([](auto &) {}); },
     .Sample = {.Modal = true}}};
const ScreenEntered Accounts{
    {.Loader = TLoader::LoadGreatPlainsAccounts,
     .ScreenID = "EX23",
     .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmGreatPlainsAccounts>([](auto &) {}); },
     .Sample = {.Modal = true},
     .Needs = SeesBooks}};
} // namespace

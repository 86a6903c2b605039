#include "controls/fields/DateRange.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"
#include "payroll/exports/ExportFile.h"
#include "platform/forms/Cursor.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/SetupForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QFileInfo>
#include <QScopedValueRollback>

// What is posted, as a file for the agency's accounting system.

namespace
{
constexpr char PayBill[] = "PAYBILL-", Other[] = "OTHER-"; // what types begin with

class TfrmGreatPlainsExport : public TBaseOKCancelForm
{
public:
    TfrmGreatPlainsExport() { HereIAm1->SetScreenID("EX23"); }
    void Design() override
    {
        SetCaption("Export Data to Great Plains");
        Page page(Content());
        page.Add(pdeDescription, "Description").Length(100).Width(360).Required();
        page.New<QLabel>("lblNote", "This description is written to the GL_EXPORT_TO_GP_LOG table");
        page.Add(drExportDates, "Date Range");
        drExportDates->LastMonth();
        page.Add(pdcbCompany, IsStandard() ? "Corporation" : "Tax Group")
            .Codes(IsStandard() ? "GL_CORPORATION" : "PR_TAX_GROUP")
            .Required()
            .Width(300);
        page.Add(pdckRollup, "Rollup Transactions").Initial("1");
        SetVisible(pdckRollup, IsStandard());
        SetActiveControl(pdeDescription);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        if (IsStandard())
            pdcbCompany->AddItem("(ALL) - All Corporations", 0);
        else if (pdcbCompany->Count() == 1)
            pdcbCompany->SetItemIndex(0);
    }

protected:
    bool MayBeSaved() override
    {
        FFile = AskExportFile(this, "Please select the export file", "Text Files (*.txt)",
                              pdeDescription->GetEditText() + ".TXT");
        return !FFile.isEmpty();
    }
    bool Save() override
    {
        const WaitCursor wait;
        const QScopedValueRollback patience(db1->FQueryTimeoutMultiplier, 10.f);
        StatusBar1->SetText("Processing...");
        const QDate start = drExportDates->GetStartDate(), end = drExportDates->GetEndDate();
        const QString company = pdcbCompany->GetCDCode();
        FCount =
            IsStandard()
                ? ExportRows(Sql("EXECUTE GL_EXPORT_GP_STD ?, ?, ?, ?", start, end, company, pdckRollup->GetChecked()),
                             FFile, {.Separator = u',', .Quotes = TFileFormat::Always, .QuotesEmpty = true})
                : ExportRows(
                      Sql("EXECUTE GL_EXPORT_TO_GP ?, ?, ?, ?", start, end, pdeDescription->GetEditText(), company),
                      FFile);
        return true;
    }
    void Saved() override
    {
        ShowMessageBox(
            {.Text = QString("%L1 records were written to %2").arg(FCount).arg(QFileInfo(FFile).fileName())});
    }

private:
    bool IsStandard() const { return FStandard; }
    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription");
    TDateRange *drExportDates = Own<TDateRange>("drExportDates");
    TJexCombo *pdcbCompany = Own<TJexCombo>("pdcbCompany");
    TJexCheckbox *pdckRollup = Own<TJexCheckbox>("pdckRollup");
    const bool FStandard = !db1->ConfigSysReadString("Korvel\\Brevane\\GreatPlainsExportFormat").trimmed().isEmpty();
    QString FFile;
    int FCount = 0;
};

// The accounts there of deductions and pay codes, by branch.
class TfrmGreatPlainsAccounts : public TSetupForm
{
public:
    TfrmGreatPlainsAccounts() : TSetupForm("EX23", "Manage Great Plains Export Accounts", "GRID_GL_EXPORT_TO_GP", "ID")
    {
    }

protected:
    void DesignRecord(QWidget *place) override
    {
        FListWidth = 560;
        resize(Scaled(1120, this), Scaled(580, this));
        Page page(place, "GL_EXPORT_TO_GP_MAPPING");
        page.Add(pdeType, "Type", "TypeDed").Length(32).Required();
        page.Add(pdcbDeduction, "Deduction").Codes({}).NotSaved().Width(300).OnClick([this] {
            pdcbPayBill->ClearItemIndex();
        });
        page.Add(pdcbPayBill, "Pay Bill").Codes({}).NotSaved().Width(300).OnClick([this] {
            pdcbDeduction->ClearItemIndex();
        });
        page.Unseen(pdeCode, "Deduction");
        page.New<TJexxEdit>("pdeAccount", "Account", "Account").Length(10).Required();
        page.New<TJexCombo>("pdcbBalance", "Account Balance", "account_balance")
            .Codes({})
            .Items({"DR - Debit", "CR - Credit"})
            .Required()
            .Width(120);
        page.New<TJexCombo>("pdcbBranch", "Branch", "Branch").Codes("CFG_BranchProfile").Required().Width(300);
        page.New<TJexCombo>("pdcbTaxGroup", "Tax Group", "Company").Codes("PR_TAX_GROUP").Required().Width(300);
        page.Add(pdckBlank, "&Blank fields for new entries").CaptionRight().NotSaved().Initial("1");
        FParts.push_back({.Table = "GL_EXPORT_TO_GP_MAPPING", .Fields = place, .Key = [this] {
                              return NumberKey("GL_EXPORT_TO_GP_MAPPING_ID");
                          }});
    }
    void FormShow() override
    {
        pdcbDeduction->SetItems(db1->GetOneColumn(
            "SELECT UPPER(RTRIM(DeductionKey)) + ' - ' + RTRIM(Description50) FROM PR_DEDUCTION ORDER BY 1", 1));
        pdcbPayBill->SetItems(
            db1->GetOneColumn("SELECT UPPER(RTRIM(Code)) + ' - ' + RTRIM(Description) FROM CodePayBill ORDER BY 1", 1));
        TSetupForm::FormShow();
    }
    void Loaded() override
    {
        const bool isPayCode = pdeType->GetEditText().startsWith(PayBill);
        (isPayCode ? pdcbPayBill : pdcbDeduction)->SelectCode(pdeCode->GetEditText());
        (isPayCode ? pdcbDeduction : pdcbPayBill)->ClearItemIndex();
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
        }
        (AddingRecord() ? static_cast<TJexPanel *>(pdeType) : pdcbDeduction)->SetFocus();
    }
    void ShowMode() override
    {
        SetEnabled(pdeType, AddingRecord());
        SetEnabled(pdcbPayBill, !Browsing() && !HasOwnType());
        SetEnabled(pdckBlank, Browsing());
    }
    // Types that the agency's accounting system knows by another name than those made here.
    bool HasOwnType() const
    {
        const QString type = pdeType->GetEditText();
        return !AddingRecord() && !type.startsWith(PayBill) && !type.startsWith(Other);
    }
    bool MayBeSaved(int) override
    {
        const bool isPayCode = !pdcbPayBill->GetEditText().isEmpty();
        const QString code = (isPayCode ? pdcbPayBill : pdcbDeduction)->GetCDCode();
        if (code.isEmpty())
            return Refuse("Please select either a deduction or a pay bill code", pdcbDeduction);
        QString type = pdeType->GetEditText();
        for (const char *prefix : {PayBill, Other})
            if (type.startsWith(QLatin1String(prefix), Qt::CaseInsensitive))
                type.remove(0, int(strlen(prefix)));
        if (!HasOwnType())
            pdeType->SetEditText(((isPayCode ? PayBill : Other) + type).left(32));
        pdeCode->SetEditText(code);
        return !db1->DoesTableRowExist(
                   "GL_EXPORT_TO_GP_MAPPING",
                   Sql("TypeDed = ? AND Deduction = ? AND Account = ? AND Branch = ? AND Company = ? AND "
                       "GL_EXPORT_TO_GP_MAPPING_ID <> ?",
                       pdeType->GetEditText(), code, Find<TJexxEdit>("pdeAccount")->GetEditText(),
                       Find<TJexCombo>("pdcbBranch")->GetCDCode(), Find<TJexCombo>("pdcbTaxGroup")->GetCDCode(),
                       FKey.toInt())) ||
               Refuse("This entry is already in the mapping table.\nPlease change one or more of the parameters.",
                      pdeType);
    }
    QString DeleteQuestion() const override { return "Delete the current entry ?"; }
    void DeleteRecord() override
    {
        db1->ExecuteDeleteCommand(
            Sql("DELETE FROM GL_EXPORT_TO_GP_MAPPING WHERE GL_EXPORT_TO_GP_MAPPING_ID = ?", FKey.toInt()));
    }

private:
    static constexpr const char *Texts[] = {"pdeType", "pdeAccount"},
                                *Choices[] = {"pdcbDeduction", "pdcbPayBill", "pdcbBalance", "pdcbBranch",
                                              "pdcbTaxGroup"};
    QMap<QString, QString> FShown; // of the record that was chosen last
    TJexCheckbox *pdckBlank = Own<TJexCheckbox>("pdckBlank");
    TJexxEdit *pdeType = Own<TJexxEdit>("pdeType"), *pdeCode = Own<TJexxEdit>("pdeCode");
    TJexCombo *pdcbDeduction = Own<TJexCombo>("pdcbDeduction"), *pdcbPayBill = Own<TJexCombo>("pdcbPayBill");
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
     .Sample = {.Modal = true}}};
} // namespace

// Checkbooks: a bank account with its next numbers, and how the files for its bank are written.
#include "admin/tables/SystemTables.h"
#include "controls/fields/JexGLAccountCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "foundation/database/Database.h"
#include "foundation/values/TextLib.h"
#include "screens/lookups/Bank.h"
#include "screens/lookups/LookUpDirectory.h"

#include <QDir>

namespace
{
class Checkbook
{
public:
    Checkbook(TTablePage &row, Page &page);

private:
    void DesignMain();
    void DesignPositivePay();
    void DesignBanking();
    void Loaded();
    void ShowMode();
    bool MayBeSaved();
    void ForgetBanking();
    void LookUpFolder();
    void FolderLeft();
    void KeepNumber(TJexxEdit *field, const char *fault);

    TfrmManageSystemTables &FForm;
    template <class T, class... More> T *Own(const char *name, More... more) { return FForm.Own<T>(name, more...); }
    TPageControl *pcCheckbook = Own<TPageControl>("pcCheckbook");
    TTabSheet *tsMain = Own<TTabSheet>("tsCheckbookMain", pcCheckbook, "Main"),
              *tsPositivePay = Own<TTabSheet>("tsPositivePay", pcCheckbook, "Positive Pay"),
              *tsBanking = Own<TTabSheet>("tsElectronicBanking", pcCheckbook, "Electronic Banking");
    TJexCheckbox *pdcbVisible = Own<TJexCheckbox>("pdcbCheckbookVisible"),
                 *pdcbBanking = Own<TJexCheckbox>("pdcbACH_ActivateDD"),
                 *pdcbOffsets = Own<TJexCheckbox>("pdcbCalculateOffsettingAmounts"),
                 *pdcbOffsetRow = Own<TJexCheckbox>("pdcbIncludeOffsettingAmountRow"),
                 *pdcbVoids = Own<TJexCheckbox>("pdcbIncludeVoids");
    TJexxEdit *pdeAccountType = Own<TJexxEdit>("pdeAccountType"), *pdeBankRTN = Own<TJexxEdit>("pdeBankRTN"),
              *pdeFolder = Own<TJexxEdit>("pdeACH_FileLocation"), *pdeOffsetRTN = Own<TJexxEdit>("pdeOffsettingRTN"),
              *pdeCompanyID = Own<TJexxEdit>("pdeACH_CompanyID"), *pdeTemplate = Own<TJexxEdit>("pdeAPCheckTemplate");
    TJexRadioButton *rbSavings = Own<TJexRadioButton>("rbSavings"), *rbChecking = Own<TJexRadioButton>("rbChecking");
    TJexCombo *pdcbBranch = Own<TJexCombo>("pdcbCheckbookBranch"), *pdcbFormat = Own<TJexCombo>("pdcbPP_FORMAT"),
              *pdcbPaycard = Own<TJexCombo>("pdcbPayCard_FORMAT");
    TJexxDate *pddtVoidsAfter = Own<TJexxDate>("pddtIncludeVoidsAfterDate");
    QLabel *lblBankName = Own<QLabel>("lblBankName");
    std::vector<TJexNumEdit *> FNumbers;
    std::vector<TJexxEdit *> FNeeded;                  // by the bank's files
    std::vector<std::pair<TJexxEdit *, int>> FRouting; // a bank's routing number, with so many digits
};

Checkbook::Checkbook(TTablePage &row, Page &page) : FForm(row.Form)
{
    page.Add(pcCheckbook);
    DesignMain();
    DesignPositivePay();
    DesignBanking();
    row.OnLoaded = [this] { Loaded(); };
    row.OnMode = [this] { ShowMode(); };
    row.OnEdit = [this] {
        if (FForm.AddingRow())
            pcCheckbook->SetActivePage(tsMain);
    };
    row.OnCheck = [this] { return MayBeSaved(); };
    row.OnSave = [this] { ForgetBanking(); };
    pcCheckbook->OnChange = [this] {
        if (pcCheckbook->ActivePage() == tsBanking && Enabled(pdeCompanyID))
            pdeCompanyID->SetFocus();
    };
}

void Checkbook::DesignMain()
{
    Page page(tsMain, "GL_CHECKBOOK");
    page.Add(pdcbVisible, "Visible", "IsVisible");
    page.Add(pdcbBranch, "Branch", "BranchKey").Codes("CFG_BranchProfile").NoClear().Required().Width(260);
    Page &left = page.Column(), &right = page.Column();
    Page &numbers = left.Group(" Next Numbers ");
    for (const auto &[caption, column] :
         {std::pair("Check", "NextCheck"), std::pair("Deposit", "NextDeposit"),
          std::pair("Direct Deposit", "NextDirectDeposit"), std::pair("Paycard", "NextPaycard")})
        FNumbers.push_back(
            numbers.New<TJexNumEdit>(QString("pdnum") + column, caption, column).Kind(ntInteger).Width(96));

    Page &bank = right.Group(" Bank Account ");
    BankNumber(bank.Add(pdeBankRTN, "Bank RTN", "BankRTN").Null(), *lblBankName);
    bank.Add(lblBankName);
    bank.New<TJexxEdit>("pdeDD_AccountNumber", "Account Number", "DD_AccountNumber").Length(17).Null();
    Page &kinds = bank.Row();
    for (const auto &[button, caption, type] :
         {std::tuple(rbSavings, "Savings", "S"), std::tuple(rbChecking, "Checking", "C")})
        kinds.Add(button, caption).CaptionRight().InGroup(51).NotSaved().OnClick([this, type] {
            pdeAccountType->SetEditText(type);
        });
    bank.Unseen(pdeAccountType, "AccountType");

    for (const auto &[title, account, subaccount, posting] :
         {std::tuple(" Checking Account ", "Account", "Subaccount", "CM-CHECKING"),
          std::tuple(" Undeposited Funds ", "undeposited_account", "undeposited_subaccount", "AR-UNDEPOSITED")}) {
        Page &ledger = (*posting == 'C' ? left : right).Group(title);
        ledger.New<TJexGLAccountCombo>(QString("pdcbCheckbook") + account, "Account", account)
            .Width(220)
            ->SetPostingID(posting);
        ledger.New<TJexxEdit>(QString("pdeCheckbook") + subaccount, "Subaccount", subaccount).Null().Width(96);
    }
    page.Add(pdeTemplate, "AP Check Template", "ap_check_template").Length(50).Null();
    page.Add(pdcbBanking, "Active for Electronic Banking and Paycard", "ACH_ActivateDD").OnClick([this] {
        ShowMode();
    });
}

void Checkbook::DesignPositivePay()
{
    Page page(tsPositivePay, "GL_CHECKBOOK");
    page.Add(pdcbFormat, "Format", "PP_FORMAT").Codes("PR_POSITIVE_PAY").NoClear().Required().Width(260);
    page.New<TJexxEdit>("pdePP_CustomerID", "Customer ID", "PP_CustomerID").Length(30).Null();
    page.New<TJexxEdit>("pdePP_AccountNumber", "Account Number", "PP_AccountNumber").Length(30).Null();
}

void Checkbook::DesignBanking()
{
    Page page(tsBanking, "GL_CHECKBOOK");
    Page &left = page.Column(), &right = page.Column();
    const auto text = [](Page &place, const char *caption, const char *column, int length) {
        return place.New<TJexxEdit>(QString("pde") + column, caption, column)
            .Length(length)
            .Null()
            .Width(length > 10 ? 130 : 90);
    };
    const auto needed = [&](Field<TJexxEdit> field) { FNeeded.push_back(field); };
    const auto number = [&](const char *caption, const char *column) {
        const Field<TJexxEdit> field = text(left, caption, column, 9);
        KeepNumber(field, "Characters are not allowed in this field. Company identifiers should be all numbers.");
        needed(field);
    };
    needed(left.Add(pdeCompanyID, "Company ID", "ACH_CompanyID").Length(10).Null());
    needed(text(left, "Company Name", "ACH_CompanyName", 16));
    number("Immediate Origin", "ACH_ImmediateOrigin");
    text(left, "Origin Name", "ACH_ImmediateOriginName", 23);
    number("Immediate Destination", "ACH_ImmediateDestination");
    FRouting.emplace_back(FNeeded.back(), 9);
    text(left, "Destination Name", "ACH_ImmediateDestinationName", 23);
    needed(text(left, "Originating Institution", "ACH_OriginatingInstitution", 8));
    FRouting.emplace_back(FNeeded.back(), 8);
    text(left, "Discretionary Data", "ACH_DiscretionaryData", 20);
    text(left, "Entry Description", "ACH_EntryDescription", 10)
        .Hint("For payments to vendors. For pay it begins with PAYROLL, as the banks ask.");
    text(left, "Ten-Character Origin", "TenCharacterImmediateOrigin", 10);
    left.Add(pdcbPaycard, "Paycard Format", "PayCard_FORMAT").Codes("CodePayCardFormat").Width(130);

    needed(right.Add(pdeFolder, "File Location", "ACH_FileLocation")
               .Length(255)
               .Null()
               .Width(130)
               .Lookup([this] { LookUpFolder(); })
               .OnExit([this] { FolderLeft(); }));
    needed(text(right, "File Name Prefix", "ACH_FileNamePrefix", 16));
    text(right, "File Header", "ACH_HeaderLabel", 254);
    text(right, "File Footer", "ACH_FooterLabel", 254);
    right.New<TJexCheckbox>("pdcbIncludeRowsOfNines", "Include Rows of Nines", "IncludeRowsOfNines");
    right.New<TJexCheckbox>("pdcbTrimTrailingSpaces", "Trim Trailing Spaces", "TrimTrailingSpaces");
    right.Add(pdcbOffsets, "Calculate Offsetting Amounts", "CalculateOffsettingAmounts").OnClick([this] {
        if (pdcbOffsets->GetChecked())
            pdcbOffsetRow->SetStateWithNoEvent(true);
        ShowMode();
    });
    right.Add(pdcbOffsetRow, "Include Offsetting Amount Row", "IncludeOffsettingAmountRow").OnClick([this] {
        ShowMode();
    });
    right.Add(pdeOffsetRTN, "Offsetting Bank RTN", "offsetting_row_bank_rtn").Length(9).Null();
    FRouting.emplace_back(pdeOffsetRTN, 9);
    KeepNumber(pdeOffsetRTN, "Characters are not allowed in this field. Bank Routing numbers should be all numbers.");
    right.Add(pdcbVoids, "Include Voids", "IncludeVoids").OnClick([this] { ShowMode(); });
    right.Add(pddtVoidsAfter, "Voids After", "IncludeVoidsAfterDate").Null();
}

// ---- Loading

void Checkbook::Loaded()
{
    if (FForm.RowKey().isEmpty()) {
        pdcbVisible->SetLChecked(true);
        pdeAccountType->setLEditText("C");
        for (TJexNumEdit *number : FNumbers)
            number->SetLValue(1);
        if (pdcbFormat->Count() == 1)
            pdcbFormat->SetItemIndex(0);
    }
    rbSavings->SetStateWithNoEvent(pdeAccountType->GetEditText() == u"S");
    rbChecking->SetStateWithNoEvent(pdeAccountType->GetEditText() == u"C");
    ShowBankName(false, *lblBankName, *pdeBankRTN);
    if (!pdeFolder->GetEditText().isEmpty() && !QDir(pdeFolder->GetEditText()).exists())
        pdeFolder->setLEditText({});
    if (pcCheckbook->ActivePage() == tsBanking && !pdcbBanking->GetChecked())
        pcCheckbook->SetActivePage(tsMain);
}

void Checkbook::ShowMode()
{
    const bool editing = FForm.EditingRow(), banking = pdcbBanking->GetChecked(), voids = pdcbVoids->GetChecked();
    tsBanking->SetTabVisible(banking);
    for (TJexxEdit *field : FNeeded)
        field->SetRequired(banking);
    pdcbPaycard->SetRequired(banking);
    SetEnabled(pdcbOffsetRow, editing && !pdcbOffsets->GetChecked());
    SetEnabled(pdeOffsetRTN, editing && pdcbOffsetRow->GetChecked());
    SetEnabled(pddtVoidsAfter, editing && voids);
    pddtVoidsAfter->SetRequired(banking && voids);
    if (editing && !voids)
        pddtVoidsAfter->Clear();
    pdeBankRTN->setejump(!pdeBankRTN->GetEditText().isEmpty());
}

// ---- Changes

// Without bank files nothing of them stays. But who only tries the box, or answers No, still has it all on the screen.
void Checkbook::ForgetBanking()
{
    if (pdcbBanking->GetChecked())
        return;
    for (TJexPanel *field : FForm.All<TJexPanel>()) {
        if (!tsBanking->isAncestorOf(field))
            continue;
        if (auto *combo = dynamic_cast<TJexCombo *>(field))
            combo->ClearItemIndex();
        else
            field->Clear();
    }
    if (!TablePutFields(false, {{"CheckbookKey", FForm.RowKey()}}, FForm, "GL_CHECKBOOK"))
        throw EAbort();
}

void Checkbook::KeepNumber(TJexxEdit *field, const char *fault)
{
    const auto before = std::make_shared<QString>(); // of this checkbook, not of one edited earlier
    field->OnEnter = [=] { *before = field->GetEditText(); };
    field->OnExit = [=, this] {
        if (std::ranges::all_of(field->GetEditText(), [](QChar c) { return c >= u'0' && c <= u'9'; }))
            return;
        field->SetEditText(*before);
        FForm.Refuse(fault, field);
    };
}

void Checkbook::LookUpFolder()
{
    const QString folder = pdeFolder->GetEditText();
    if (!folder.isEmpty() && !QDir(folder).exists())
        return FolderLeft();
    const QString chosen = LookUpDirectory(folder.isEmpty() ? db1->ReadWritePathConfigUserDSN() : folder);
    if (!chosen.isEmpty())
        pdeFolder->SetEditText(chosen);
}

void Checkbook::FolderLeft()
{
    const QString folder = pdeFolder->GetEditText();
    if (!folder.isEmpty() && !QDir(folder).exists())
        FForm.Refuse("Folder \"" + folder + "\" was not found.\rPlease choose a valid folder.", pdeFolder);
}

bool Checkbook::MayBeSaved()
{
    QString file = pdeTemplate->GetEditText();
    if (file.endsWith(".rpt", Qt::CaseInsensitive))
        pdeTemplate->SetEditText(file.chopped(4));
    if (pdeAccountType->GetEditText().isEmpty())
        return FForm.NotFilledIn(rbChecking);
    for (const auto &[field, digits] : FRouting) // who needs them is asked for them anyway
        if (const QString number = field->GetEditText();
            pdcbBanking->GetChecked() && !number.isEmpty() && DigitsOnly(number).size() != digits)
            return FForm.Refuse(
                QString("Please enter %1 digits of the bank's routing number. Banks refuse files without them.")
                    .arg(digits),
                field);
    QStringList counted; // whoever prints or deposits meanwhile moves them on
    for (const TJexNumEdit *number : FNumbers)
        if (!number->GetDataValueChanged())
            counted << number->GetJexTColumn();
    FForm.DecidesNothing(counted);
    return true;
}
} // namespace

void DesignCheckbook(TTablePage &row, Page &page)
{
    row.Kept = std::make_shared<Checkbook>(row, page);
}

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/BillingRoutines.h"
#include "ledger/banks/Splits.h"
#include "ledger/banks/banks.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"

namespace
{
constexpr int NumberLength = 15;

// A check written by hand, or a deposit that nobody else has booked.
class TfrmGLCheckbookEntry : public TBaseOKCancelForm
{
public:
    TfrmGLCheckbookEntry(int registerKey, const QString &checkbook) : FRegisterKey(registerKey), FCheckbook(checkbook)
    {
        SetScreenID("GL22");
        CheckForChanges();
    }
    int RegisterKey() const { return FRegisterKey; }

    void Design() override;
    void FormShow() override;
    bool ChangesMade() override { return FSplitsEdited || AnyChangesInsertModeOnly(this); }
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override
    {
        if (!StepByEnter(*this, key, {{pdcbPayee, pdeDate}, {pdcbMemo, pdeNumber}, {pdeNumber, nullptr}}))
            TBaseOKCancelForm::FormKeyDown(key, shift);
    }

protected:
    bool MayBeSaved() override { return !FSplits.DiffersFrom(Amount()) && MayHaveNumber(); }
    bool Save() override;
    void Saved() override
    {
        ExecuteGLBatchPrepare({}, PRTaxGroupKeyFromBranchID(pdcbBranch->GetCDCode()), QString::number(FBatch),
                              btCMtoGL);
    }

private:
    Currency Amount() const { return Currency(pdneAmount->GetValue()); }
    bool IsDeposit() const { return pdcbTransaction->GetEditText() == u"Deposit"; }
    void TransactionChosen();
    void PadNumber();
    bool MayHaveNumber();
    void ShowSplit();
    void EnableDisable();
    void EditSplits();

    TJexCombo *pdcbTransaction = Own<TJexCombo>("pdcbTransaction"), *pdcbCategory = Own<TJexCombo>("pdcbCategory"),
              *pdcbPayee = Own<TJexCombo>("pdcbPayee"), *pdcbMemo = Own<TJexCombo>("pdcbMemo"),
              *pdcbTaxGroup = Own<TJexCombo>("pdcbTaxGroup"), *pdcbBranch = Own<TJexCombo>("pdcbBranch");
    TJexxEdit *pdeCheckbook = Own<TJexxEdit>("pdeCheckbook"), *pdeNumber = Own<TJexxEdit>("pdeNumber"),
              *pdeSplit = Own<TJexxEdit>("pdeSplit");
    TJexxDate *pdeDate = Own<TJexxDate>("pdeDate");
    TJexNumEdit *pdneAmount = Own<TJexNumEdit>("pdneAmount");
    TJexCheckbox *pdckPad = Own<TJexCheckbox>("pdckPad");
    TJexButton *btnCategory = Own<TJexButton>("btnCategory");
    QLabel *lblAccount = Own<QLabel>("lblAccount"), *lblCategory = Own<QLabel>("lblCategoryAccount");
    TMenuItem *FSplit;
    TSplits FSplits{smCheckbook};
    int FRegisterKey, FBatch = 0;
    QString FCheckbook, FAccount, FFormerNumber;
    bool FSplitsEdited = false;
};

void TfrmGLCheckbookEntry::Design()
{
    SetCaption("Checkbook Register Entry");
    resize(Scaled(760, this), Scaled(470, this));
    FSplit = mnuMain->Insert(2, "Split...", 0, [this] { EditSplits(); });
    Page page(Content());
    page.Add(pdcbTransaction, "Transaction").Items({"Payment", "Deposit"}).NoClear().Required().OnClick([this] {
        TransactionChosen();
    });
    page.Add(pdeCheckbook, "Checkbook").Width(300).ReadOnly().NotSaved();
    page.Beside(lblAccount);
    page.Add(pdcbPayee, "Payee").Width(360).Required();
    page.Add(pdeDate, "Date").Required();
    page.Add(pdneAmount, "Amount").Format(",0.00").Length(10).Required().OnExit([this] { EnableDisable(); });
    page.Add(pdcbCategory, "Category").Codes("GL_CHECKBOOK_CATEGORY", ioDescription).Width(300).Required();
    page.Beside(btnCategory, "New...").Hint("New checkbook category...").OnClick([this] {
        AddCheckbookCategory({pdcbCategory});
    });
    page.Add(pdeSplit, "Category").ReadOnly().NotSaved().Initial("< Split >");
    page.Add(lblCategory);
    page.Add(pdcbMemo, "Memo").Width(360);
    page.Add(pdeNumber, "Number")
        .Length(NumberLength)
        .Required()
        .AlignRight()
        .Hint("Check or deposit number")
        .OnExit([this] { PadNumber(); });
    page.Beside(pdckPad, "Pad").Hint("Pad the Number to 15 characters").NotSaved().OnClick([this] {
        bool isWhole = false;
        const qlonglong value = pdeNumber->GetEditText().toLongLong(&isWhole);
        if (isWhole)
            pdeNumber->SetEditText(QString::number(value));
        PadNumber();
    });
    page.Add(pdcbTaxGroup, "Tax Group").Codes("PR_TAX_GROUP").Required().OnClick([this] {
        pdcbBranch->BranchesForTaxGroup(pdcbTaxGroup->GetCDCode());
        EnableDisable();
    });
    page.Add(pdcbBranch, "Branch")
        .Codes("CFG_BRANCHPROFILE")
        .Required()
        .Hint("Branch used in the cash allocation")
        .OnClick([this] { EnableDisable(); });
    for (TJexCombo *typed : {pdcbPayee, pdcbMemo})
        typed->SetStyleDropDown(true);
}

void TfrmGLCheckbookEntry::FormShow()
{
    TBaseOKCancelForm::FormShow();
    for (const auto &[field, column] : {std::pair(pdcbPayee, "PAYEE"), std::pair(pdcbMemo, "Memo")})
        field->FillComboCommand(RecentTexts(column, 1000, "Type = 'M'"));
    const TNamedRow book = db1->Row(
        Sql("SELECT CheckbookKey, RTRIM(CheckbookKey) + ' - ' + RTRIM(Description50) AS Name, BranchKey, "
            "dbo.fmt_account(ISNULL(account, (SELECT MIN(Account) FROM GL_POSTING_DEFAULT "
            "WHERE posting_id = 'CM-CHECKING')), 1) AS Account FROM GL_CHECKBOOK "
            "WHERE CheckbookKey = ISNULL((SELECT CheckbookKey FROM GL_CHECKBOOK_REGISTER WHERE RegisterKey = ?), ?)",
            FRegisterKey, FCheckbook));
    FCheckbook = book.Text("CheckbookKey"); // bank entries of all checkbooks may be listed together
    pdeCheckbook->SetEditText(book.Text("Name"));
    FAccount = book.Text("Account");
    const TNamedRow entry = ReadShown( // the bank may have paid it since
        Sql("SELECT CONVERT(varchar(10), checkdate, 101) AS checkdate, Amount, PAYEE, Memo, CheckNumber, branch_id, "
            "BatchKey, ReconcileStatus, CheckbookKey "
            "FROM REGISTER_PAYEE WHERE RegisterKey = ?",
            FRegisterKey));
    FWasNew = entry.Text("checkdate").isEmpty();
    const Currency amount = entry.Money("Amount");
    pdcbTransaction->SetItemIndex(amount > Currency() ? 1 : 0);
    pdeDate->setLEditText(FWasNew ? QDate::currentDate().toString("MM/dd/yyyy") : entry.Text("checkdate"));
    pdneAmount->SetValue(amount < Currency() ? -amount : amount);
    pdcbPayee->SetEditText(entry.Text("PAYEE"));
    pdcbMemo->SetEditText(entry.Text("Memo"));
    FFormerNumber = entry.Text("CheckNumber");
    pdeNumber->SetEditText(FFormerNumber);
    pdeNumber->SetRequired(FWasNew || !FFormerNumber.isEmpty()); // rows of a spreadsheet may come without
    FBatch = int(entry.Number("BatchKey"));
    const QString branch = FWasNew ? book.Text("BranchKey") : entry.Text("branch_id");
    LoadCombo(*pdcbTaxGroup, PRTaxGroupKeyFromBranchID(branch));
    pdcbBranch->BranchesForTaxGroup(pdcbTaxGroup->GetCDCode());
    LoadCombo(*pdcbBranch, branch);
    FSplits.Read(FRegisterKey, amount < Currency());
    // Where checks are numbered with all their digits, new ones are too.
    pdckPad->SetStateWithNoEvent(!IsDeposit() &&
                                 db1->ExecuteCommand("SELECT AVG(LEN(CheckNumber)) FROM GL_CHECKBOOK_REGISTER "
                                                     "WHERE Type IN ('M', 'AP') AND checkdate > GETDATE() - 180")
                                         .toInt() >= NumberLength - 2);
    TransactionChosen();
    ShowSplit();
    ClearChanges(this);
    SetControlFocus(FWasNew ? pdcbTransaction : pdcbPayee);
}

void TfrmGLCheckbookEntry::TransactionChosen()
{
    const bool deposit = IsDeposit();
    pdcbPayee->SetLabel(deposit ? "Description" : "Payee");
    lblAccount->setText(QString("%1 Account = %2").arg(deposit ? "Debited" : "Credited", FAccount));
    lblCategory->setText(QString("%1 Account(s) by category").arg(deposit ? "Credited" : "Debited"));
}

void TfrmGLCheckbookEntry::PadNumber()
{
    const QString number = pdeNumber->GetEditText();
    if (pdckPad->GetChecked() && !number.isEmpty())
        pdeNumber->SetEditText(number.rightJustified(NumberLength, u'0').right(NumberLength));
}

// Two checks with one number: the bank can't tell them apart.
bool TfrmGLCheckbookEntry::MayHaveNumber()
{
    const QString number = pdeNumber->GetEditText().trimmed();
    return IsDeposit() || number == FFormerNumber || number.toLongLong() <= 0 || // such as "Fee"
           !db1->DoesTableRowExist("CHECKBOOK_NUMBER", Sql("CheckbookKey = ? AND Kind = 'CHECKS' AND CheckNumber = ?",
                                                           FCheckbook, number.rightJustified(NumberLength, u'0'))) ||
           Confirmed(QString("Number %1 has already been used in this checkbook.\n\nUse it again?").arg(number), mbNo);
}

void TfrmGLCheckbookEntry::ShowSplit()
{
    const bool split = FSplits.IsSplit();
    SetVisible(pdcbCategory, !split);
    SetVisible(btnCategory, !split);
    SetVisible(pdeSplit, split);
    if (!split && !FSplits.Lines.empty())
        pdcbCategory->SetItemIndex(pdcbCategory->IndexOfDescription(FSplits.Lines[0].Category));
    EnableDisable();
}

void TfrmGLCheckbookEntry::EnableDisable()
{
    const bool split = FSplits.IsSplit();
    pdneAmount->SetIsReadOnly(split);
    pdcbTaxGroup->SetIsReadOnly(!FWasNew || split);
    pdcbBranch->SetIsReadOnly(!FWasNew || split);
    FSplit->SetEnabled(Amount() != Currency() && !pdcbBranch->GetCDCode().isEmpty());
    FSplit->SetHint(Amount() == Currency() ? "Disabled until the Amount is not zero" : "");
}

void TfrmGLCheckbookEntry::EditSplits()
{
    if (!FSplits.IsSplit())
        FSplits.Lines = pdcbCategory->GetEditText().isEmpty()
                            ? std::vector<TSplitLine>()
                            : std::vector<TSplitLine>{{pdcbCategory->GetEditText(), pdcbBranch->GetCDCode(), Amount()}};
    if (FSplits.Edit(pdcbPayee->GetEditText(), IsDeposit(), Amount(), pdcbBranch->GetCDCode())) {
        FSplitsEdited = true;
        if (FSplits.AskForSum(Amount()))
            pdneAmount->SetValue(FSplits.Sum());
    }
    ShowSplit();
    SetControlFocus(pdcbMemo);
}

bool TfrmGLCheckbookEntry::Save()
{
    if (FBatch == 0)
        db1->Assign(FBatch, db1->ExecuteCommand("DECLARE @batch int "
                                                "EXEC BATCH_ADD_OUTPUT NULL, 'INVOICE-BUILD', 'Add GL Manual Check', "
                                                "@batch OUTPUT UPDATE Batch SET Status = 'C' WHERE BatchKey = @batch "
                                                "SELECT @batch")
                                .toInt());
    const auto stored = [&](Currency amount) { return IsDeposit() ? amount : -amount; };
    const QString branch = pdcbBranch->GetCDCode();
    if (!FSplits.IsSplit())
        FSplits.Lines = {{pdcbCategory->GetEditText(), branch, Amount()}};
    QString statement =
        SqlInsert("#register_entry", {{"entry_id", 1},
                                      {"CheckbookKey", FCheckbook},
                                      {"Type", "M"},
                                      {"checkdate", pdeDate->GetDate()},
                                      {"CheckNumber", OrNull(pdeNumber->GetEditText())},
                                      {"PAYEE", pdcbPayee->GetEditText().left(100)},
                                      {"Memo", OrNull(pdcbMemo->GetEditText().left(100))},
                                      {"Amount", stored(Amount())},
                                      {"BatchKey", FBatch},
                                      {"TAX_GROUP", PRTaxGroupKeyFromBranchID(branch)},
                                      {"branch_id", branch},
                                      {"RegisterKey", FRegisterKey ? SqlValue(FRegisterKey) : nullptr}});
    for (const TSplitLine &line : FSplits.Lines)
        statement += Sql("INSERT INTO #register_detail (entry_id, branch_id, Category, Amount) VALUES (1, ?, ?, ?) ",
                         line.Branch, CategoryCode(line.Category), stored(line.Amount));
    db1->Assign(FRegisterKey, WriteRegister(statement));
    return true;
}
} // namespace

int EditRegisterEntry(int registerKey, const QString &checkbook)
{
    if (g_wq.NewWindow() < 0)
        return 0;
    const auto entry = MakeDialog<TfrmGLCheckbookEntry>(registerKey, checkbook);
    return entry->ShowModal() == mrOk ? entry->RegisterKey() : 0;
}

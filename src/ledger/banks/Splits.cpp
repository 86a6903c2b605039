#include "ledger/banks/Splits.h"

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Money.h"
#include "platform/Exception.h"
#include "platform/system/SysInfoApps.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/SaveOnEnter.h"
#include "screens/register/WindowQueue.h"

#include <numeric>

// ---- The lines

int CategoryCode(const QString &description)
{
    const int code = TransactionCategoryCode(description);
    if (code <= 0)
        throw Exception("The category \"" + description + "\" no longer exists. Please choose another one.");
    return code;
}

void TSplits::Read(int document, bool negative)
{
    Lines.clear();
    for (const TNamedRow &row : db1->Rows(
             Sql(FMode == smCheckbook
                     ? "SELECT C.Description, D.branch_id, D.Amount, 0 AS reserve_id "
                       "FROM GL_CHECKBOOK_REGISTER_DETAIL D LEFT JOIN GL_CHECKBOOK_CATEGORY C ON C.Code = D.Category "
                       "WHERE D.checkbook_register_id = ? ORDER BY D.DETAIL_ID"
                     : "SELECT C.Description, D.branch_id, D.Amount, D.reserve_id "
                       "FROM AP_PENDING_DOCUMENT_DETAIL D LEFT JOIN GL_CHECKBOOK_CATEGORY C ON C.Code = D.Category "
                       "WHERE D.document_id = ? ORDER BY D.detail_id",
                 document))) {
        const Currency amount = row.Money("Amount");
        Lines.push_back({row.Text("Description"), row.Text("branch_id"), negative ? -amount : amount,
                         int(row.Number("reserve_id"))});
    }
}

Currency TSplits::Sum() const
{
    return std::accumulate(Lines.begin(), Lines.end(), Currency(),
                           [](Currency sum, const TSplitLine &line) { return sum + line.Amount; });
}

void TSplits::WriteVoucher(int document, bool negative) const
{
    db1->ExecuteCommand(Sql("DELETE FROM AP_PENDING_DOCUMENT_DETAIL WHERE document_id = ?", document));
    for (const TSplitLine &line : Lines) // from a client's reserve only while its category is one of reserves
        db1->ExecuteCommand(Sql(
            "INSERT AP_PENDING_DOCUMENT_DETAIL (document_id, branch_id, Category, Amount, Reason_ID, reserve_id) "
            "SELECT ?, ?, C.Code, ?, (SELECT MIN(Reason_ID) FROM AccountingSummaryAdjustmentReasons "
            "WHERE Reason_Code = 'CHECKREQ' AND R.Code > 0), R.Code FROM GL_CHECKBOOK_CATEGORY C "
            "LEFT JOIN CodeAccountingSummaryClientReserve R ON R.Code = ? "
            "AND C.Account IN (SELECT account FROM CodeAccountingSummaryClientReserve) WHERE C.Code = ?",
            document, line.Branch, negative ? -line.Amount : line.Amount, line.ReserveID, CategoryCode(line.Category)));
}

bool TSplits::AskForSum(Currency amount) const
{
    return !Lines.empty() && amount != Currency() && Sum() != amount &&
           Confirmed(
               QString(
                   "The amount is $%1 but the splits add up to $%2.\n\nWould you like to use the split sum of $%2 as the new amount ?")
                   .arg(JexFormatCurr(amount), JexFormatCurr(Sum())));
}

bool TSplits::DiffersFrom(Currency amount) const
{
    if (!IsSplit() || Sum() == amount)
        return false;
    ShowMessageBox(
        {.Text =
             QString(
                 "The amount is $%1 but the splits add up to $%2.\n\nPlease adjust the amount or at least one of the splits.")
                 .arg(JexFormatCurr(amount), JexFormatCurr(Sum())),
         .Type = TMsgType::Error});
    return true;
}

bool StepByEnter(TBaseOKCancelForm &form, int &key, std::initializer_list<TEnterStep> steps)
{
    for (const auto &[from, to] : steps)
        if (IsEnter(key) && from->isAncestorOf(form.focusWidget())) {
            key = 0;
            if (to)
                SetControlFocus(to);
            else
                form.bSaveClick();
            return true;
        }
    return false;
}

// ---- A new category

namespace
{
class TfrmNewGLCheckbookCategory : public TBaseOKCancelForm
{
public:
    explicit TfrmNewGLCheckbookCategory(const QString &proposed) : FProposed(proposed) { SetScreenID("GL29"); }
    QString Category() const { return pdeNew->GetEditText(); }

    void Design() override
    {
        SetCaption("New Checkbook Category");
        resize(Scaled(520, this), Scaled(220, this));
        Page page(Content());
        page.Add(pdcbCurrent, "Current Categories").Codes("GL_CHECKBOOK_CATEGORY", ioDescription).OnClick([this] {
            if (Category().isEmpty())
                pdeNew->SetEditText(pdcbCurrent->GetEditText());
            SetControlFocus(pdeNew);
        });
        page.Add(pdeNew, "New Category").Length(50).Required().Initial(FProposed);
        SaveOnEnter(*pdeNew, *mnuMain);
        SetActiveControl(pdeNew->GetEdt());
    }

protected:
    bool MayBeSaved() override
    {
        return TransactionCategoryCode(Category()) == 0 ||
               Refuse("Checkbook category \"" + Category() + "\" already exists", pdeNew);
    }
    bool Save() override
    {
        db1->ExecuteCommand(Sql("INSERT GL_CHECKBOOK_CATEGORY (Description) VALUES (?)", Category()));
        return true;
    }

private:
    TJexCombo *pdcbCurrent = Own<TJexCombo>("pdcbCurrent");
    TJexxEdit *pdeNew = Own<TJexxEdit>("pdeNew");
    const QString FProposed;
};
} // namespace

bool AddCheckbookCategory(std::initializer_list<TJexCombo *> fields, const QString &proposed)
{
    if (g_wq.NewWindow() < 0)
        return false;
    const auto dialog = MakeDialog<TfrmNewGLCheckbookCategory>(proposed);
    if (dialog->ShowModal() != mrOk)
        return false;
    for (TJexCombo *field : fields)
        field->FillCombo();
    if (fields.size() > 0)
        (*fields.begin())->SetItemIndex((*fields.begin())->IndexOfDescription(dialog->Category()));
    return true;
}

// ---- The dialogs

namespace
{
class TfrmGLCheckbookSplitDetail : public TBaseOKCancelForm
{
public:
    // A new line has no category; its amount is what remains.
    TfrmGLCheckbookSplitDetail(TSplitFormMode mode, const TSplitLine &line, const QString &taxGroup)
        : Line(line), FMode(mode), FIsNew(line.Category.isEmpty()), FTaxGroup(taxGroup)
    {
        SetScreenID("GL24");
    }
    TSplitLine Line;

    void Design() override
    {
        SetCaption(QString(FMode == smCheckbook ? "Checkbook" : "Payables") + " Split Detail");
        resize(Scaled(520, this), Scaled(240, this));
        Page page(Content());
        page.Add(pdcbCategory, "Category").Codes("GL_CHECKBOOK_CATEGORY", ioDescription).Required();
        page.Beside(btnCategory, "New...").Hint("New checkbook category...").OnClick([this] {
            AddCheckbookCategory({pdcbCategory});
        });
        page.Add(pdcbBranch, "Branch")
            .Codes("CFG_BRANCHPROFILE")
            .Required()
            .Hint("Branch used in the cash allocation for this split entry");
        page.Add(pdneAmount, "Amount").Format(FMode == smCheckbook ? ",0.00" : ",0.00;-,0.00").Length(13).Required();
        page.Beside(btnCalculator, "Calculator").Hint("Show the calculator").OnClick([] {
            TSysInfoApps::ShowCalculator();
        });
        SetActiveControl(pdcbCategory->GetEdt());
    }
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override
    {
        QWidget *const next = pdcbBranch->IsReadOnly() ? static_cast<QWidget *>(pdneAmount) : pdcbBranch;
        if (!StepByEnter(*this, key, {{pdcbCategory, next}, {pdcbBranch, pdneAmount}, {pdneAmount, nullptr}}))
            TBaseOKCancelForm::FormKeyDown(key, shift);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        if (!FTaxGroup.isEmpty())
            pdcbBranch->BranchesForTaxGroup(FTaxGroup);
        pdcbCategory->SetItemIndex(pdcbCategory->IndexOfDescription(Line.Category));
        LoadCombo(*pdcbBranch, Line.Branch);
        pdcbBranch->SetIsReadOnly(!FIsNew);
        pdneAmount->SetValue(Line.Amount);
    }

protected:
    bool MayBeSaved() override
    {
        return FMode == smVoucher || Currency(pdneAmount->GetValue()) >= Currency() ||
               Refuse("The amount must be zero or positive", pdneAmount);
    }
    bool Save() override
    {
        Line = {pdcbCategory->GetEditText(), pdcbBranch->GetCDCode(), Currency(pdneAmount->GetValue()), Line.ReserveID};
        return true;
    }

private:
    TJexCombo *pdcbCategory = Own<TJexCombo>("pdcbCategory"), *pdcbBranch = Own<TJexCombo>("pdcbBranch");
    TJexNumEdit *pdneAmount = Own<TJexNumEdit>("pdneAmount");
    TJexButton *btnCategory = Own<TJexButton>("btnCategory"), *btnCalculator = Own<TJexButton>("btnCalculator");
    const TSplitFormMode FMode;
    const bool FIsNew;
    const QString FTaxGroup;
};

class TfrmGLCheckbookSplit : public TBaseOKCancelForm
{
public:
    TfrmGLCheckbookSplit(TSplitFormMode mode, const TSplits &splits, const QString &title, Currency amount,
                         const QString &branch)
        : Splits(splits), FMode(mode), FTitle(title), FAmount(amount), FBranch(branch)
    {
        SetScreenID("GL23");
    }
    TSplits Splits;

    void Design() override
    {
        SetCaption(FMode == smCheckbook ? "Split Checkbook Register Item" : "Split Payables Item");
        resize(Scaled(760, this), Scaled(420, this));
        mnuMain->Insert(1, "New<br>Split", 0, [this] { EditLine(-1); })->SetShortcut(Qt::Key_F4);
        FEdit = mnuMain->Insert(2, "Edit<br>Split", 0, [this] { EditLine(gridSplits->GetRow() - 1); });
        FEdit->SetShortcut(Qt::Key_F3);
        FDelete = mnuMain->Insert(3, "Delete<br>Split", 0, [this] {
            Splits.Lines.erase(Splits.Lines.begin() + gridSplits->GetRow() - 1);
            ShowLines();
        });
        Page page(Content());
        page.New<QLabel>("lblPayee", QString("%1  for  $%2").arg(FTitle, JexFormatCurr(FAmount)));
        page.Add(gridSplits);
        page.Add(lblTotals);
        gridSplits->SetJexSQLProcedure(FMode == smCheckbook ? "GRID_GL_CHECKBOOK_REGISTER_DETAIL"
                                                            : "AP_GRID_PENDING_DOCUMENT_DETAIL");
        gridSplits->OnDblClick = [this] { mnuMain->Click(FEdit); };
        SetActiveControl(gridSplits);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        gridSplits->SetJexSQLParameters("NULL");
        gridSplits->RefreshSQL(); // its columns
        ShowLines();
    }
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override
    {
        if (key == Qt::Key_F9) { // the current line, or the first one
            key = 0;
            EditLine(gridSplits->GetRow() - 1);
        } else {
            TBaseOKCancelForm::FormKeyDown(key, shift);
        }
    }

private:
    Currency Remaining() const { return FAmount == Currency() ? Currency() : FAmount - Splits.Sum(); }
    void ShowLines(int row = 0)
    {
        const int count = int(Splits.Lines.size());
        gridSplits->SetRowCount(count);
        for (int i = 0; i < count; ++i) {
            const TSplitLine &line = Splits.Lines[std::size_t(i)];
            gridSplits->SetCellText("Category", line.Category, i + 1);
            const TNamedRow branch = db1->Row(Sql(
                "SELECT RTRIM(B.Branch_ID) + ' - ' + B.Branch_Name AS Branch, P.Description FROM CFG_BranchProfile B "
                "LEFT JOIN GL_DEPARTMENT P ON P.Department = B.department WHERE B.Branch_ID = ?",
                line.Branch));
            gridSplits->SetCellText("Branch", branch.Text("Branch"), i + 1);
            gridSplits->SetCellText("Department", branch.Text("Description"), i + 1);
            gridSplits->SetCellText("Amount", line.Amount.ToString(), i + 1);
        }
        gridSplits->SetRow(std::clamp(row + 1, std::min(1, count), count));
        FEdit->SetEnabled(count > 0);
        FDelete->SetEnabled(count > 0);
        lblTotals->setText(QString("Total Allocated  %1      Remaining  %2")
                               .arg(JexFormatCurr(Splits.Sum()), JexFormatCurr(Remaining())));
        lblTotals->setStyleSheet(Remaining() == Currency() ? QString() : "font-weight: bold");
    }
    void EditLine(int index)
    {
        for (;;) {
            const bool isNew = index < 0 || index >= int(Splits.Lines.size());
            const TSplitLine before =
                isNew ? TSplitLine{{}, Splits.Lines.empty() ? FBranch : Splits.Lines.back().Branch, Remaining()}
                      : Splits.Lines[std::size_t(index)];
            const auto dialog =
                MakeDialog<TfrmGLCheckbookSplitDetail>(FMode, before, PRTaxGroupKeyFromBranchID(FBranch));
            if (dialog->ShowModal() != mrOk)
                return;
            if (!Take(dialog->Line, isNew ? -1 : index))
                return;
            if (Remaining() <= Currency())
                return;
            index = -1; // the rest at once
        }
    }
    // Into the list, or into a line of the same category and branch. False when the user thinks better of it.
    bool Take(const TSplitLine &line, int index)
    {
        std::vector<TSplitLine> &lines = Splits.Lines;
        for (std::size_t i = 0; i < lines.size() && !FNeverCombine; ++i) {
            const TSplitLine &other = lines[i];
            if (int(i) == index || other.ReserveID != line.ReserveID ||
                other.Branch.compare(line.Branch, Qt::CaseInsensitive) != 0 ||
                other.Category.compare(line.Category, Qt::CaseInsensitive) != 0)
                continue;
            const int answer = ShowMessageBox(
                {.Text = QString("Combine this split for $%1 with split #%2?\n\nSplit #%2 Details\n%3\n"
                                 "Category:  %4\nBranch:    %5\nAmount:    $%6")
                             .arg(JexFormatCurr(line.Amount))
                             .arg(i + 1)
                             .arg(QString(60, u'-'), other.Category, other.Branch, JexFormatCurr(other.Amount)),
                 .Type = TMsgType::Confirmation,
                 .Buttons = mbYes | mbNo | mbCancel | mbNoToAll});
            if (answer == mrCancel)
                return false;
            FNeverCombine = answer == mrNoToAll;
            if (answer != mrYes)
                continue;
            lines[i].Amount += line.Amount;
            if (index >= 0)
                lines.erase(lines.begin() + index);
            ShowLines();
            return true;
        }
        if (index < 0) {
            lines.push_back(line);
            index = int(lines.size()) - 1;
        } else {
            lines[std::size_t(index)] = line;
        }
        ShowLines(index);
        return true;
    }

    TJexGridSQL *gridSplits = Own<TJexGridSQL>("gridSplits");
    QLabel *lblTotals = Own<QLabel>("lblTotals");
    TMenuItem *FEdit, *FDelete;
    const TSplitFormMode FMode;
    const QString FTitle;
    const Currency FAmount;
    const QString FBranch;
    bool FNeverCombine = false;
};
} // namespace

bool TSplits::Edit(const QString &payee, bool isCredit, Currency amount, const QString &branch)
{
    if (g_wq.NewWindow() < 0)
        return false;
    const QString title = isCredit ? payee : "Payee " + (payee.isEmpty() ? "<Unknown>" : '"' + payee + '"');
    const auto dialog = MakeDialog<TfrmGLCheckbookSplit>(FMode, *this, title, amount, branch);
    if (dialog->ShowModal() != mrOk)
        return false;
    *this = dialog->Splits;
    return true;
}

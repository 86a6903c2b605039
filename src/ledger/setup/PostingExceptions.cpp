#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"
#include "ledger/ledger.h"
#include "ledger/setup/Setup.h"
#include "screens/bases/SetupForm.h"
#include "screens/register/WindowQueue.h"

#include <algorithm>
#include <array>

namespace
{
// What a branch of a company posts to another account than all others do.
class TfrmGLPostingExceptions : public TSetupForm
{
public:
    TfrmGLPostingExceptions()
        : TSetupForm("GL80", QString(GLConfigurationTitle) + "Posting Exceptions", "GRID_GL_POSTING_EXCEPTION",
                     "Item_ID")
    {
    }
    void FormShow() override
    {
        pdcbFilter->AddItem("(ALL) - All Taxgroups", 0);
        pdcbFilter->SetItemIndex(0);
        Filter();
        TSetupForm::FormShow();
    }
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override
    {
        // Enter saves what is complete; until then it searches an account.
        if (IsEnter(key) && !Browsing() &&
            std::ranges::none_of(std::array{pdcbTaxGroup, pdcbBranch, pdcbOld, pdcbNew},
                                 [](const TJexCombo *field) { return field->GetEditText().isEmpty(); }))
            key = Qt::Key_F9;
        TSetupForm::FormKeyDown(key, shift);
    }

protected:
    void DesignRecord(QWidget *place) override
    {
        FListWidth = 710;
        resize(Scaled(1300, this), Scaled(520, this));
        Page page(place, "GL_POSTING_EXCEPTION");
        page.Add(pdcbFilter, "Show").Codes("PR_TAX_GROUP").NoClear().NotSaved().Width(300).OnClick([this] {
            Filter();
            RefreshList();
        });
        Page &record = page.Panel(pnlRecord);
        Page &when = record.Group(" When this combination of conditions occurs ");
        const auto existing = [this] { ShowExisting(); };
        when.Add(pdcbTaxGroup, "Tax Group", "PRTaxGroupKey")
            .Codes("PR_TAX_GROUP")
            .Required()
            .Width(300)
            .OnChange(existing);
        when.Add(pdcbBranch, "Branch", "Branch").Codes("CFG_BranchProfile").Required().Width(300).OnChange(existing);
        const auto account = [&](Page &group, TJexCombo *field, const char *caption, const char *column,
                                 TJexCombo *other) {
            const auto chosen = [=] { // not while it is typed: 12 passes by 1000
                if (field->GetEditText() == other->GetEditText())
                    other->ClearItemIndex();
            };
            group.Add(field, caption, column)
                .Codes("GL_ACCOUNT")
                .Required()
                .Width(300)
                .OnChange(existing)
                .OnExit(chosen);
            SearchesGLAccounts(*field, chosen);
        };
        account(when, pdcbOld, "Account", "old_account", pdcbNew);
        account(record.Group(" Use this account for the transaction instead "), pdcbNew, "Account", "new_account",
                pdcbOld);
        FParts.push_back(
            {.Table = "GL_POSTING_EXCEPTION", .Fields = pnlRecord, .Key = [this] { return NumberKey("item_id"); }});
    }
    void ShowMode() override { SetEnabled(pdcbFilter, Browsing()); }
    void EditBegins(int) override { pdcbTaxGroup->SetFocus(); }
    bool MayBeSaved(int) override
    {
        const int item = FKey.toInt(), newAccount = JexStrToInt(pdcbNew->GetCDCode());
        if (newAccount == JexStrToInt(pdcbOld->GetCDCode()))
            return Refuse("Please choose an account other than the one being replaced.", pdcbNew);
        const auto mappedTo = [&](int account) {
            return db1->ExecuteCommand(Sql("SELECT dbo.fmt_account(new_account, 1) FROM GL_POSTING_EXCEPTION "
                                           "WHERE PRTaxGroupKey = ? AND Branch = ? AND old_account = ? "
                                           "AND item_id <> ?",
                                           pdcbTaxGroup->GetCDCode(), pdcbBranch->GetCDCode(), account, item));
        };
        if (const QString other = mappedTo(JexStrToInt(pdcbOld->GetCDCode())); !other.isEmpty())
            return Refuse("This combination of Tax Group, Branch, and Account\nis already mapped to\n\n" + other,
                          pdcbOld);
        const QString next = AddingRecord() ? QString() : mappedTo(newAccount);
        return next.isEmpty() ||
               Refuse("This combination of Tax Group, Branch, and New Account is mapped to\nNew Account " + next +
                          " (circular account reference).",
                      pdcbNew);
    }
    QString DeleteQuestion() const override
    {
        return "Delete the exception which translates account\n\n\n" + pdcbOld->GetEditText() + "\n\n     to\n\n" +
               pdcbNew->GetEditText() + " ?";
    }
    void DeleteRecord() override
    {
        db1->ExecuteDeleteCommand(Sql("DELETE FROM GL_POSTING_EXCEPTION WHERE item_id = ?", FKey.toInt()));
    }

private:
    void ShowExisting() // where the postings of this combination go already
    {
        const auto code = [](const TJexCombo *field) { return field->GetCDCode(); };
        for (int row = 1; row <= viewGridSQL->GetRowCount() && !Browsing(); ++row)
            if (GetCode(viewGridSQL->CellText("Tax Group", row)) == code(pdcbTaxGroup) &&
                GetCode(viewGridSQL->CellText("Branch", row)) == code(pdcbBranch) &&
                GetCode(viewGridSQL->CellText("Old Account", row)) == code(pdcbOld))
                return viewGridSQL->SetRowWithNoEvent(row);
    }
    void Filter() { viewGridSQL->SetJexSQLParameters(Sql("?", pdcbFilter->GetCDCode())); }
    QWidget *pnlRecord = Own<QWidget>("pnlRecord");
    TJexCombo *pdcbFilter = Own<TJexCombo>("pdcbFilter"), *pdcbTaxGroup = Own<TJexCombo>("pdcbTaxGroup"),
              *pdcbBranch = Own<TJexCombo>("pdcbBranch"), *pdcbOld = Own<TJexCombo>("pdcbOldAccount"),
              *pdcbNew = Own<TJexCombo>("pdcbNewAccount");
};
} // namespace

void SetUpPostingExceptions()
{
    OpenModalInQueue<TfrmGLPostingExceptions>([](auto &) {});
}

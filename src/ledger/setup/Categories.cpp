#include "controls/fields/GLControls.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/GLConfiguration.h"
#include "ledger/Accounts.h"
#include "ledger/ledger.h"
#include "ledger/setup/Setup.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/SetupForm.h"
#include "screens/register/WindowQueue.h"

#include <QFontDatabase>
#include <QListWidget>

namespace
{
// Makes a category of each chosen account.
class TfrmCategoriesFromAccounts : public TBaseOKCancelForm
{
public:
    TfrmCategoriesFromAccounts() { SetScreenID("GL30"); }
    void Design() override
    {
        SetCaption("Create Checkbook Categories From GL Accounts");
        resize(Scaled(820, this), Scaled(560, this));
        Page page(Content());
        page.Add(lbAccounts);
        page.Add(pdckNumber, "Assign the GL account number to each checkbook category").Initial("1");
        page.Add(pdckInclude, "Include the account number in the checkbook category description").Initial("1");
        lbAccounts->setFont(QFontDatabase::systemFont(QFontDatabase::FixedFont));
        lbAccounts->setSelectionMode(QAbstractItemView::ExtendedSelection);
        std::size_t widths[3] = {};
        // Not those that agree with lists of their own: what customers and vendors owe, and deposits that wait.
        for (const QStringList &row :
             db1->GetRows("SELECT dbo.fmt_account(A.Account, 0), A.Description, C.Description FROM GL_ACCOUNT A "
                          "JOIN GL_ACCOUNT_CATEGORY C ON C.Code = A.Category WHERE A.Account > 0 "
                          "AND NOT EXISTS (SELECT * FROM GL_POSTING_DEFAULT P WHERE P.Account = A.Account "
                          "AND P.posting_id IN ('AR-RECEIVABLE', 'AP-PAYABLE', 'AR-UNDEPOSITED')) "
                          "ORDER BY A.Account")) {
            for (int column = 0; column < 3; ++column)
                widths[column] = std::max(widths[column], std::size_t(row[column].size()));
            FAccounts.push_back({.AccountNumber = row[0], .Category = row[2], .Description = row[1]});
        }
        for (const TGLAccount &account : FAccounts)
            lbAccounts->addItem(account.ListItem(int(widths[0]), int(widths[1]), int(widths[2])));
        lbAccounts->setCurrentRow(0);
        auto *menu = new TJexPopupMenu(lbAccounts);
        menu->Add("Select &All", [this] { lbAccounts->selectAll(); })->setShortcut(Qt::CTRL | Qt::Key_A);
        menu->Add("Select all accounts in this account ca&tegory", [this] { SelectCategory(); })
            ->setShortcut(Qt::CTRL | Qt::Key_T);
        lbAccounts->addActions(menu->actions());
        lbAccounts->setContextMenuPolicy(Qt::ActionsContextMenu);
        On(lbAccounts, &QListWidget::itemSelectionChanged,
           [this] { mnuMain->SaveMenu()->SetEnabled(HereIAm1->MaySave() && !lbAccounts->selectedItems().isEmpty()); });
        SetActiveControl(lbAccounts);
    }

protected:
    bool Save() override
    {
        for (std::size_t row = 0; row < FAccounts.size(); ++row) {
            const TGLAccount &account = FAccounts[row];
            const QString description =
                pdckInclude->GetChecked() ? account.AccountNumber + " - " + account.Description : account.Description;
            if (!lbAccounts->item(int(row))->isSelected())
                continue;
            if (db1->DoesTableRowExist("GL_CHECKBOOK_CATEGORY", Sql("Description = ?", description)))
                FExisting << description;
            else
                db1->ExecuteCommand(Sql("INSERT GL_CHECKBOOK_CATEGORY (Description, Account) VALUES (?, ?)",
                                        description,
                                        pdckNumber->GetChecked() ? SqlValue(account.AccountNumber.toInt()) : nullptr));
        }
        return true;
    }
    void Saved() override
    {
        if (!FExisting.isEmpty())
            ShowMessageBox({.Text = "These categories already exist so they have not been added again:\n\n" +
                                    FExisting.join(u'\n')});
    }

private:
    void SelectCategory()
    {
        const int current = lbAccounts->currentRow();
        for (int row = 0; current >= 0 && row < lbAccounts->count(); ++row)
            lbAccounts->item(row)->setSelected(FAccounts[std::size_t(row)].Category ==
                                               FAccounts[std::size_t(current)].Category);
    }
    QListWidget *lbAccounts = Own<QListWidget>("lbAccounts");
    TJexCheckbox *pdckNumber = Own<TJexCheckbox>("pdckNumber"), *pdckInclude = Own<TJexCheckbox>("pdckInclude");
    std::vector<TGLAccount> FAccounts;
    QStringList FExisting;
};

class TfrmCheckbookCategories : public TSetupForm
{
public:
    TfrmCheckbookCategories()
        : TSetupForm("GL80", QString(GLConfigurationTitle) + "Checkbook Categories", "GRID_GL_CHECKBOOK_CATEGORY",
                     "Code")
    {
        mnuMain->Insert(mnuMain->IndexOf(FDelete) + 1, "Categories<br>From Accounts...", 0, [this] {
            if (Browsing() && HereIAm1->MaySave() &&
                OpenModalInQueue<TfrmCategoriesFromAccounts>([](auto &) {}) == mrOk)
                RefreshList();
        });
    }
    void FormCreate() override
    {
        TSetupForm::FormCreate();
        InitializeGLControls(*this, *db1);
    }

protected:
    void DesignRecord(QWidget *place) override
    {
        FListWidth = 480;
        resize(Scaled(1240, this), Scaled(520, this));
        Page page(place, "GL_CHECKBOOK_CATEGORY");
        page.Add(pdeDescription, "Description", "Description").Length(65).Required();
        page.Add(pdcbAccount, "Account", "Account").Codes("GL_ACCOUNT").Width(340);
        SearchesGLAccounts(*pdcbAccount);
        page.Add(pdeSubaccount, "Subaccount", "Subaccount").Null().Width(90);
        page.Add(pdckConfirm, "Show Delete Confirmation Message").NotSaved().OnClick([this] {
            FConfirm = pdckConfirm->GetChecked();
        });
        FParts.push_back(
            {.Table = "GL_CHECKBOOK_CATEGORY", .Fields = place, .Key = [this] { return NumberKey("Code"); }});
    }
    void Loaded() override
    {
        pdckConfirm->SetChecked(FConfirm);
        ShowSubaccounts(*this);
        pdcbAccount->SetRequired(!pdcbAccount->GetEditText().isEmpty()); // what has one keeps one
    }
    void EditBegins(int) override { pdeDescription->SetFocus(); }
    void ShowMode() override { SetEnabled(pdckConfirm, Browsing()); }
    bool MayBeSaved(int) override
    {
        const QString description = pdeDescription->GetEditText();
        return !db1->DoesTableRowExist("GL_CHECKBOOK_CATEGORY",
                                       Sql("Description = ? AND Code <> ?", description, FKey.toInt())) ||
               Refuse(AlreadyUsed("description", description), pdeDescription);
    }
    QString DeleteQuestion() const override
    {
        return FConfirm ? "Delete checkbook category \"" + pdeDescription->GetEditText() + "\" ?" : QString();
    }
    void DeleteRecord() override
    {
        db1->ExecuteDeleteCommand(Sql("DELETE FROM GL_CHECKBOOK_CATEGORY WHERE Code = ?", FKey.toInt()));
    }

private:
    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription"), *pdeSubaccount = Own<TJexxEdit>("pdeSubaccount");
    TJexCombo *pdcbAccount = Own<TJexCombo>("pdcbAccount");
    TJexCheckbox *pdckConfirm = Own<TJexCheckbox>("pdckConfirm");
    bool FConfirm = true; // deletions
};
} // namespace

void SetUpCheckbookCategories()
{
    OpenModalInQueue<TfrmCheckbookCategories>([](auto &) {});
}

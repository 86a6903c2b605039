#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/GLConfiguration.h"
#include "ledger/ledger.h"
#include "ledger/setup/Setup.h"
#include "screens/bases/SetupForm.h"
#include "screens/register/WindowQueue.h"

#include <QLabel>

namespace
{
class TfrmGLAccounts : public TSetupForm
{
public:
    explicit TfrmGLAccounts(std::function<QString()> newDescription = {})
        : TSetupForm("GL80", QString(GLConfigurationTitle) + "Accounts", "GRID_GL_ACCOUNT_LIST", "Account Number"),
          FNewDescription(std::move(newDescription))
    {
        AddExpandCommand();
    }
    void FormClose(TCloseAction &action) override
    {
        TSetupForm::FormClose(action);
        if (FNewDescription && action == TCloseAction::Free)
            action = TCloseAction::Hide;
    }

protected:
    void DesignRecord(QWidget *place) override
    {
        FListWidth = 520;
        resize(Scaled(1080, this), Scaled(600, this));
        Page page(place, "GL_ACCOUNT");
        page.Add(pdeAccount, "Account Number").Length(GLConfiguration.AccountLength()).NotSaved();
        page.Add(pdeDescription, "Description", "Description").Length(50).Required();
        page.Add(pdckActive, "Allow Posting", "Active");
        page.Add(pdcbCategory, "Category", "Category")
            .Codes("GL_ACCOUNT_CATEGORY")
            .Required()
            .Width(320)
            .OnChange([this] { ShowClosingType(); });
        page.Add(pdcbBalance, "Typical Balance", "balance_type")
            .Codes({})
            .Items({"DR - Debit", "CR - Credit"})
            .NoClear()
            .Required();
        page.Add(lblClosingType);
        page.Add(pdckConfirm, "Show Delete Confirmation Message").NotSaved().OnClick([this] {
            FConfirm = pdckConfirm->GetChecked();
        });
        FParts.push_back({.Table = "GL_ACCOUNT", .Fields = place, .Key = [this] {
                              return TTableRecord{{"Account", FKey, true}};
                          }});
    }
    TJexxEdit *KeyField() const override { return pdeAccount; }
    QString WholeKey(const QString &typed) const override
    {
        return GLConfiguration.DisplayedSegment(QString::number(typed.toInt()), stAccount);
    }
    bool EditsKnownKeys() const override { return false; }
    QString KeyFault(const QString &key) const override
    {
        return key.toInt() > 0 ? QString() : "Account numbers must be greater than zero";
    }
    bool MayBeSaved(int) override
    {
        return !AddingRecord() || !db1->DoesTableRowExist("GL_ACCOUNT", Sql("Account = ?", FKey.toInt())) ||
               Refuse(AlreadyUsed("code", FKey), pdeAccount);
    }
    void Loaded() override
    {
        pdeAccount->LoadValue(FKey);
        pdckConfirm->SetChecked(FConfirm);
        ShowClosingType();
    }
    void EditBegins(int) override
    {
        if (AddingRecord()) { // one more of the kind that the list stands on
            pdckActive->SetChecked(true);
            pdcbCategory->SetItemIndex(pdcbCategory->IndexOfCode(viewGridSQL->CellText("Category")));
            pdcbBalance->SetItemIndex(viewGridSQL->CellText("Balance Type") == u"CR" ? 1 : 0);
            ShowClosingType();
            if (FNewDescription)
                pdeDescription->SetEditText(FNewDescription());
        }
    }
    void ShowMode() override { SetEnabled(pdckConfirm, Browsing()); }
    void Saved(int) override { ForgetSearchedGLAccounts(); }
    QString DeleteQuestion() const override { return FConfirm ? "Delete account " + FKey + " ?" : QString(); }
    void DeleteRecord() override
    {
        db1->ExecuteCommand(Sql("EXECUTE GL_ACCOUNT_DELETE ?", FKey.toInt()));
        ForgetSearchedGLAccounts();
    }

private:
    // What the end of the year does with its balance follows from the category.
    void ShowClosingType()
    {
        lblClosingType->setText(
            db1->ExecuteCommand(Sql("SELECT T.Description + '   [' + RTRIM(T.Code) + ']' FROM GL_ACCOUNT_CATEGORY C "
                                    "JOIN gl_account_closing_type T ON T.Code = C.gl_closing_type WHERE C.Code = ?",
                                    pdcbCategory->GetCDCode().toInt())));
    }
    TJexxEdit *pdeAccount = Own<TJexxEdit>("pdeAccount"), *pdeDescription = Own<TJexxEdit>("pdeDescription");
    TJexCheckbox *pdckActive = Own<TJexCheckbox>("pdckActive"), *pdckConfirm = Own<TJexCheckbox>("pdckConfirm");
    TJexCombo *pdcbCategory = Own<TJexCombo>("pdcbCategory"), *pdcbBalance = Own<TJexCombo>("pdcbBalance");
    QLabel *lblClosingType = Own<QLabel>("lblClosingType");
    bool FConfirm = true;                     // deletions
    std::function<QString()> FNewDescription; // when it stays open beside another page
};
} // namespace

void SetUpAccounts()
{
    OpenModalInQueue<TfrmGLAccounts>([](auto &) {});
}

FormPointer<TSetupForm> MakeAccountList(std::function<QString()> newDescription)
{
    return MakeDialog<TfrmGLAccounts>(std::move(newDescription));
}

#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"
#include "ledger/Periods.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

namespace
{
constexpr int RetainedEarnings = 350; // the category of accounts

// Moves a year's income and expenses to retained earnings.
class TfrmGLYearEndClose : public TBaseOKCancelForm
{
public:
    TfrmGLYearEndClose() { SetScreenID("GL03"); }
    void Design() override
    {
        SetCaption("Close Fiscal Year");
        Page page(Content(), "GL_PERIOD");
        page.Add(pdcbCorporation, "Corporation", "Corporation").Codes("GL_CORPORATION").Required().OnChange([this] {
            ListYears();
        });
        page.Add(pdcbYear, "Fiscal Year", "fiscal_year").Required().Width(90);
        page.Add(pdcbAccount, "Retained Earnings Account", "Account").Table("GL_ACCOUNT").Required().Width(300);
        SetActiveControl(pdcbCorporation);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        const QStringList withPeriods = db1->GetOneColumn("SELECT DISTINCT Corporation FROM GL_PERIOD", 1);
        QStringList corporations = pdcbCorporation->GetItems();
        corporations.removeIf([&](const QString &corporation) {
            return !withPeriods.contains(QString::number(JexStrToInt(GetCode(corporation))));
        });
        pdcbCorporation->SetItems(corporations);
        if (corporations.size() == 1)
            pdcbCorporation->SetItemIndex(0);
        pdcbAccount->FillComboCommand(Sql("SELECT dbo.fmt_account(Account, 1) FROM GL_ACCOUNT "
                                          "WHERE Account > 0 AND Category = ? ORDER BY Account",
                                          RetainedEarnings));
        if (pdcbAccount->Count() == 1)
            pdcbAccount->SetItemIndex(0);
        ListYears();
        ClearChanges(this); // what it begins with is no reason to ask for a save
    }

protected:
    // One that was made ahead is easily chosen by mistake. A company that ends, or changes its year, means it.
    bool MayBeSaved() override
    {
        const QString end = db1->ExecuteCommand(
            Sql("SELECT dbo.fmt_date(MAX(End_Date)) FROM GL_PERIOD WHERE Corporation = ? AND fiscal_year = ? "
                "HAVING CONVERT(date, MAX(End_Date)) > GETDATE()",
                Corporation(), Year()));
        return end.isEmpty() || Confirmed("This fiscal year isn't over until " + end + ".\n\nClose it now?", mbNo);
    }
    bool Save() override
    {
        FBatch = db1->ExecuteCommand(
            Sql("EXECUTE GL_CLOSE_YEAR ?, ?, ?", Corporation(), Year(), JexStrToInt(pdcbAccount->GetCDCode())));
        return true;
    }
    void Saved() override
    {
        QStringList messages;
        if (FBatch.isEmpty())
            messages
                << "There is nothing to close: the ledger has no income or expenses left up to the end of this year.";
        const QStringList periods = db1->GetOneColumn(
            Sql("SELECT Period FROM GL_PERIOD WHERE Corporation = ? AND fiscal_year = ?", Corporation(), Year()), 1);
        if (const QStringList waiting = WaitingForLedger(Corporation(), Year(), periods); !waiting.isEmpty())
            messages << "These entries of the year are not in the general ledger yet:\n\n" + waiting.join(u'\n') +
                            "\n\nPost them, and then close the year again.";
        if (!messages.isEmpty())
            ShowMessageBox({.Text = messages.join("\n\n")});
    }

private:
    int Corporation() const { return JexStrToInt(pdcbCorporation->GetCDCode()); }
    int Year() const { return JexStrToInt(pdcbYear->GetEditText()); }
    void ListYears()
    {
        pdcbYear->FillComboCommand(Sql(
            "SELECT DISTINCT fiscal_year FROM GL_PERIOD WHERE Corporation = ? ORDER BY fiscal_year", Corporation()));
    }
    QString FBatch; // that moves the balances
    TJexCombo *pdcbCorporation = Own<TJexCombo>("pdcbCorporation"), *pdcbYear = Own<TJexCombo>("pdcbYear"),
              *pdcbAccount = Own<TJexCombo>("pdcbAccount");
};

const ScreenEntered Entered{{.Loader = TLoader::LoadYearEndClose,
                             .ScreenID = "GL03",
                             .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmGLYearEndClose>([](auto &) {}); },
                             .Sample = {.Modal = true}}};
} // namespace

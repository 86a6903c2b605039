#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Cursor.h"
#include "reports/reports.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/lookups/List.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QRadioButton>

// Statements of account: for all customers, for one, or for those who owe much or for long.

namespace
{
enum { AllStatements, OneCustomer, PastDue, LargeBalances, PastDueAndLarge };

class TfrmPrintStatements : public TBaseOKCancelForm
{
public:
    TfrmPrintStatements() { SetScreenID("EX17"); }

    void Design() override
    {
        SetCaption("Print Statements");
        resize(Scaled(640, this), Scaled(620, this));
        Page page(Content());
        page.Add(StatementDate, "Statement Date");
        page.Add(StatementsToRun, "Statements to Run")
            .Items({"Print All Statements", "Print for One Customer", "Print Statements for Past Due Balances",
                    "Print Statements for Large Balances", "Prints Statements for Past Due and Large Balances"})
            .Required()
            .OnClick([this] { Choose(); });
        page.Add(Branch, "Branch").Codes("CFG_BRANCHPROFILE").Required();
        page.Add(Company, "Company").Codes("PR_TAX_GROUP").Required();
        page.Add(pdeBillingProfile, "Billing Profile")
            .Length(8)
            .Lookup([this] {
                TBillingProfileChoice chosen;
                if (LookUpBillingProfile(*pdeBillingProfile, chosen))
                    ShowProfile();
            })
            .OnExit([this] { ShowProfile(); });
        page.Add(lblProfile);
        lblProfile->setWordWrap(true); // the dialog keeps its width
        page.Add(cbAllProfiles, "Print Statements for All of this Customer's Billing Profiles");
        page.Add(pdnumPastDueDays, "Number of Days Past Due").Kind(ntInteger).Length(4);
        page.Add(pdnumMinPastDueBalance, "Minimum Past Due Balance").Format("$,0.00").Length(13);
        page.Add(pdnumMinLargeBalance, "Minimum Large Balance").Format("$,0.00").Length(13);
        Page &paid = page.Group(" Print Paid Invoices ");
        Page &yes = paid.Row();
        yes.Add(rbPrintPaidYes, "Yes");
        yes.Add(rbPrintPaidNo, "No");
        paid.Add(pdnumPaidDays, "Paid within the last (days)").Kind(ntInteger).Length(4);
        Page &aging = page.Group(" Print Aging Summary ").Row();
        aging.Add(rbPrintAgingYes, "Yes");
        aging.Add(rbPrintAgingNo, "No");
        rbPrintPaidYes->setChecked(true);
        rbPrintAgingYes->setChecked(true);
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        StatementDate->SetDate(QDate::currentDate());
        Branch->AddItem("ALL - All Branches", 0);
        Company->AddItem("ALL - All Companies", 0);
        for (TJexCombo *all : {Branch, Company, StatementsToRun})
            all->SetItemIndex(0);
        Choose();
    }

protected:
    bool MayBeSaved() override
    {
        if (!StatementDate->GetDate().isValid())
            return Refuse("Please enter a statement date", StatementDate);
        return StatementsToRun->GetItemIndex() != OneCustomer || !FCustomerID.isEmpty() ||
               Refuse("Please choose a billing profile", pdeBillingProfile);
    }
    bool Finish() override // what wasn't printed can be chosen anew
    {
        const WaitCursor wait;
        const int which = StatementsToRun->GetItemIndex();
        const auto flag = [](bool set) { return QString(set ? "1" : "0"); };
        const auto number = [](const TJexNumEdit *field) { return field->GetValue().ToString(); };
        TJexReport report("EXPSTATE.RPT", "Statements");
        report.SetFormula("StatementInfo", SetBrevaneInvoiceFormula());
        report.SetParams({QString::number(which), pdeBillingProfile->GetEditText(),
                          flag(which != OneCustomer || cbAllProfiles->GetChecked()), FCustomerID,
                          number(pdnumPastDueDays), number(pdnumMinPastDueBalance), number(pdnumMinLargeBalance),
                          flag(rbPrintPaidYes->isChecked()), number(pdnumPaidDays), "0",
                          flag(rbPrintAgingYes->isChecked()), StatementDate->GetDate().toString("MM/dd/yyyy"),
                          Branch->GetCDCode(), "0", Company->GetCDCode()});
        return report.PrintToWindow();
    }

private:
    void Choose()
    {
        const int which = StatementsToRun->GetItemIndex();
        const bool one = which == OneCustomer, late = which == PastDue || which == PastDueAndLarge,
                   large = which == LargeBalances || which == PastDueAndLarge;
        pdeBillingProfile->SetEditText({});
        ShowProfile();
        cbAllProfiles->SetChecked(false);
        for (QWidget *control : std::initializer_list<QWidget *>{pdeBillingProfile, lblProfile, cbAllProfiles})
            SetVisible(control, one);
        for (TJexNumEdit *field : {pdnumPastDueDays, pdnumMinPastDueBalance, pdnumMinLargeBalance})
            field->SetValue(0);
        SetVisible(pdnumPastDueDays, late);
        SetVisible(pdnumMinPastDueBalance, late);
        SetVisible(pdnumMinLargeBalance, large);
    }
    void ShowProfile()
    {
        const QString profile = TypedBillingProfile(*pdeBillingProfile);
        const TNamedRow row = db1->Row(Sql("SELECT P.CustomerKey, C.Customer_Name, P.ProfileDescription "
                                           "FROM CustomerBillingProfile P "
                                           "JOIN CustomerMaster C ON C.Customer_ID = P.CustomerKey "
                                           "WHERE P.BillingProfileKey = ?",
                                           profile));
        if (!profile.isEmpty() && !row.Found()) {
            pdeBillingProfile->SetEditText(FLastProfile);
            Refuse("This Billing Profile doesn't exist. Please use F2 to activate the lookup.", pdeBillingProfile);
            return;
        }
        FLastProfile = profile;
        FCustomerID = row.Text("CustomerKey");
        lblProfile->setText(FCustomerID.isEmpty() ? QString()
                                                  : row.Text("Customer_Name") + " - " + row.Text("ProfileDescription"));
    }

    TJexxDate *StatementDate = Own<TJexxDate>("StatementDate");
    TJexCombo *StatementsToRun = Own<TJexCombo>("StatementsToRun"), *Branch = Own<TJexCombo>("Branch"),
              *Company = Own<TJexCombo>("Company");
    TJexNumEdit *pdnumPastDueDays = Own<TJexNumEdit>("pdnumPastDueDays"),
                *pdnumMinPastDueBalance = Own<TJexNumEdit>("pdnumMinPastDueBalance"),
                *pdnumMinLargeBalance = Own<TJexNumEdit>("pdnumMinLargeBalance"),
                *pdnumPaidDays = Own<TJexNumEdit>("pdnumPaidDays");
    QRadioButton *rbPrintPaidYes = Own<QRadioButton>("rbPrintPaidYes"),
                 *rbPrintPaidNo = Own<QRadioButton>("rbPrintPaidNo"),
                 *rbPrintAgingYes = Own<QRadioButton>("rbPrintAgingYes"),
                 *rbPrintAgingNo = Own<QRadioButton>("rbPrintAgingNo");
    TJexxEdit *pdeBillingProfile = Own<TJexxEdit>("pdeBillingProfile");
    TJexCheckbox *cbAllProfiles = Own<TJexCheckbox>("cbAllProfiles");
    QLabel *lblProfile = Own<QLabel>("lblProfile");
    QString FCustomerID, FLastProfile;
};

const ScreenEntered Entered{{.Loader = TLoader::LoadPrintStatements,
                             .ScreenID = "EX17",
                             .Open = [](const TOpenRequest &) { OpenModalInQueue<TfrmPrintStatements>([](auto &) {}); },
                             .Sample = {.Modal = true}}};
} // namespace

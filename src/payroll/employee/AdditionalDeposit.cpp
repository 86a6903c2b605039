// "Additional Direct Deposit": a further bank account of an employee. It gets an amount, a percentage or all that
// remains; at most one account gets what remains.
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "employees/employees.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "payroll/employee/DirectDeposit.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/PutFields.h"
#include "screens/lookups/Bank.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

namespace
{
constexpr char Table[] = "EmployeeDirectDepositSupplemental";
}

class TfrmEmployeeDirectDepositSupplemental : public TBaseOKCancelForm
{
public:
    TfrmEmployeeDirectDepositSupplemental(const QString &employee, const QString &deposit)
        : FEmployeeID(employee), FDirectDepositID(deposit)
    {
        SetScreenID("EM30");
    }
    void Design() override;
    void FormShow() override;

    TJexxEdit *pdeEmployeeID = Own<TJexxEdit>("pdeEmployeeID"), *pdeAccountNumber = Own<TJexxEdit>("pdeAccountNumber"),
              *pdeBankRTN = Own<TJexxEdit>("pdeBankRTN"), *pdeBankAccountType = Own<TJexxEdit>("pdeBankAccountType"),
              *pdeADPDirectDepositCode = Own<TJexxEdit>("pdeADPDirectDepositCode");
    QLabel *lblName = Own<QLabel>("lblName"), *lblBankName = Own<QLabel>("lblBankName"),
           *lblPercent = Own<QLabel>("lblPercent");
    TJexRadioButton *rbSavings = Own<TJexRadioButton>("rbSavings"), *rbChecking = Own<TJexRadioButton>("rbChecking"),
                    *rbPercent = Own<TJexRadioButton>("rbPercent"), *rbAmount = Own<TJexRadioButton>("rbAmount"),
                    *rbRemaining = Own<TJexRadioButton>("rbRemaining");
    TJexCheckbox *pdcbIsPercent = Own<TJexCheckbox>("pdcbIsPercent"), *pdcbIsAmount = Own<TJexCheckbox>("pdcbIsAmount"),
                 *pdcbIsRemaining = Own<TJexCheckbox>("pdcbIsRemaining");
    TJexNumEdit *pdnumAmount = Own<TJexNumEdit>("pdnumAmount");

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    void KindChosen(bool byUser);
    void AmountLeft();
    bool AnotherTakesTheRest() const
    {
        return db1->DoesTableRowExist(Table, Sql("Employee_ID = ? AND IsRemaining = 1 AND DirectDepositKey <> ?",
                                                 FEmployeeID, FDirectDepositID.toInt()));
    }
    const QString FEmployeeID, FDirectDepositID;
};

bool EditAdditionalDeposit(const QString &employee, const QString &deposit)
{
    return OpenModalInQueue<TfrmEmployeeDirectDepositSupplemental>([](auto &) {}, employee, deposit) == mrOk;
}

void TfrmEmployeeDirectDepositSupplemental::Design()
{
    resize(Scaled(620, this), Scaled(400, this));
    Page page(Content(), Table);
    page.Add(pdeEmployeeID, "Employee ID").Length(8).ReadOnly().NotSaved().Jump([this] {
        LoadEmployeeMasterForm(FEmployeeID);
    });
    page.Beside(lblName);
    page.Add(pdeAccountNumber, "Bank Account Number", "AccountNumber").Length(17).Required();
    BankNumber(page.Add(pdeBankRTN, "Bank RTN", "BankRTN").Required(), *lblBankName);
    page.Beside(lblBankName);
    page.New<TJexCheckbox>("pdcbIsPrenote", "Is Prenote", "IsPrenote");
    const auto choice = [](Page &group, TJexRadioButton *button, const char *caption, int number, auto chosen) {
        group.Add(button, caption).CaptionRight().InGroup(number).NotSaved().OnClick(chosen);
    };
    Page &type = page.Group(" Bank Account Type ").Row();
    const auto typeChosen = [this] { pdeBankAccountType->SetEditText(rbSavings->GetChecked() ? "S" : "C"); };
    choice(type, rbSavings, "Savings", 1, typeChosen);
    choice(type, rbChecking, "Checking", 1, typeChosen);
    Page &withhold = page.Group(" Amount to Withhold ");
    Page &kinds = withhold.Row();
    choice(kinds, rbPercent, "&Percent", 2, [this] { KindChosen(true); });
    choice(kinds, rbAmount, "&Amount", 2, [this] { KindChosen(true); });
    choice(kinds, rbRemaining, "All &Remaining Funds", 2, [this] { KindChosen(true); });
    withhold.Add(pdnumAmount, "Amount", "Amount").Format("$,0.00;($,0.00)").Width(96).Required().OnExit([this] {
        AmountLeft();
    });
    withhold.Beside(lblPercent, "%");
    page.Add(pdeADPDirectDepositCode, "ADP Direct Deposit Code", "ADPDirectDepositCode").Length(2);
    page.Unseen(pdeBankAccountType, "BankAccountType");
    page.Unseen(pdcbIsPercent, "IsPercent");
    page.Unseen(pdcbIsAmount, "IsAmount");
    page.Unseen(pdcbIsRemaining, "IsRemaining");
}

void TfrmEmployeeDirectDepositSupplemental::FormShow()
{
    TBaseOKCancelForm::FormShow();
    FWasNew = GetFields(JexPanelFieldNames(this, Table, Sql("DirectDepositKey = ?", FDirectDepositID.toInt()), true),
                        {}, this);
    pdeEmployeeID->setLEditText(FEmployeeID);
    lblName->setText(GetEmployeeFullName(FEmployeeID));
    ShowBankName(false, *lblBankName, *pdeBankRTN);
    const bool savings = pdeBankAccountType->GetEditText() == u"S";
    (savings ? rbSavings : rbChecking)->SetStateWithNoEvent(true);
    pdeBankAccountType->setLEditText(savings ? "S" : "C");
    (pdcbIsRemaining->GetChecked() ? rbRemaining
     : pdcbIsAmount->GetChecked()  ? rbAmount
                                   : rbPercent)
        ->SetStateWithNoEvent(true);
    KindChosen(false);
    SetEnabled(pdeADPDirectDepositCode, PaidByADP());
    SetEnabled(rbRemaining, !AnotherTakesTheRest());
    pdeAccountNumber->SetFocus();
}

void TfrmEmployeeDirectDepositSupplemental::KindChosen(bool byUser)
{
    const bool percent = rbPercent->GetChecked(), remaining = rbRemaining->GetChecked();
    for (const auto &[flag, button] : {std::pair(pdcbIsPercent, rbPercent), std::pair(pdcbIsAmount, rbAmount),
                                       std::pair(pdcbIsRemaining, rbRemaining)})
        byUser ? flag->SetStateWithNoEvent(button->GetChecked()) : flag->SetLChecked(button->GetChecked());
    const Decimal amount = pdnumAmount->GetLValue();
    ShowAsPercent(*pdnumAmount, *lblPercent, percent);
    SetEnabled(pdnumAmount, !remaining);
    if (byUser)
        pdnumAmount->SetValue(0);
    else
        pdnumAmount->SetLValue(amount);
}

void TfrmEmployeeDirectDepositSupplemental::AmountLeft()
{
    if (!rbPercent->GetChecked() || pdnumAmount->GetValue() < Decimal(100))
        return;
    if (AnotherTakesTheRest()) {
        pdnumAmount->SetValue(0);
        Refuse("Another account of this employee already receives all remaining funds.", pdnumAmount);
        return;
    }
    rbRemaining->SetStateWithNoEvent(true);
    KindChosen(true);
}

bool TfrmEmployeeDirectDepositSupplemental::MayBeSaved()
{
    return rbRemaining->GetChecked() || pdnumAmount->GetValue() > Decimal(0) ||
           Refuse("Please enter an amount or percent greater than 0 in order to save this direct deposit.",
                  pdnumAmount);
}

bool TfrmEmployeeDirectDepositSupplemental::Save()
{
    if (FWasNew)
        return PutFields(true, {{"Employee_ID", FEmployeeID}}, *this);
    return PutFields(false, {{"DirectDepositKey", FDirectDepositID, true}}, *this);
}

#include "receivables/LockboxTransfer.h"

#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"
#include "ledger/ledger.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/lookups/List.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

namespace
{
int OverPaymentAccount()
{
    return db1->ExecuteCommand("SELECT Account FROM GL_POSTING_DEFAULT WHERE posting_id = 'GL-OVER-PAYMENT'").toInt();
}

class TfrmLockboxPendingPaymentTransfer : public TBaseOKCancelForm
{
public:
    TfrmLockboxPendingPaymentTransfer(const LockboxTransfer &transfer, const QString &payer, Currency rest)
        : FTransfer(transfer), FPayer(payer), FRest(rest)
    {
        SetScreenID("PEO20");
    }
    LockboxTransfer FTransfer;

    void Design() override
    {
        SetCaption("Transfer Lockbox Payment");
        Page page(Content(), "IMPORT_LOCKBOX");
        const auto jump = [](TJexxEdit *profile) {
            return [profile] { OpenScreen(TLoader::LoadBillingProfileForm, {.Key = profile->GetEditText()}); };
        };
        page.Add(pdeFrom, "From Billing Profile").Length(8).ReadOnly().NotSaved().Initial(FPayer).Jump(jump(pdeFrom));
        page.Beside(lblFrom);
        lblFrom->setText(NameOf(FPayer));
        page.Add(pdcbType, "Transfer Type")
            .Codes({})
            .Items({"1 - Customer", "2 - Reserve", "3 - GL Account", "4 - Over Pay"})
            .NoClear()
            .NotSaved()
            .Width(140)
            .OnClick([this] { TypeChosen(); });
        page.Add(pdeProfile, "To Billing Profile", "primary_billing_id")
            .Length(8)
            .Lookup([this] {
                TBillingProfileChoice chosen;
                if (LookUpBillingProfile(*pdeProfile, chosen))
                    ShowProfile();
            })
            .Jump(jump(pdeProfile))
            .OnExit([this] {
                if (!ShowProfile())
                    Refuse(NotFound, pdeProfile);
            });
        page.Beside(lblProfile);
        page.New<TJexNumEdit>("pdneAmount", "Amount")
            .Format("$,0.00")
            .Length(14)
            .ReadOnly()
            .NotSaved()
            ->SetLValue(FRest);
        page.Add(pdcbCorporation, "To Corporation", "Corporation").Codes("GL_CORPORATION").Width(300).OnClick([this] {
            pdcbDepartment->DepartmentsForCorporation(pdcbCorporation->GetCDCode());
            pdcbDepartment->SetItemIndex(0);
            ListLines();
        });
        page.Add(pdcbDepartment, "To Department", "Department").Codes("GL_DEPARTMENT").Width(300).OnClick([this] {
            ListLines();
        });
        page.Add(pdcbLine, "To Line", "reserve_line").Codes({}).Width(300);
        page.Add(pdcbAccount, "To GL Account", "to_line_acct").Codes("GL_ACCOUNT").Width(300);
        SearchesGLAccounts(*pdcbAccount);
        page.Add(pdcbReason, "Reason", "Reason_ID").Codes({}).Width(300).OnClick([this] { ReasonChosen(); });
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        pdcbType->SetItemIndex(std::max(0, FTransfer.Type - 1));
        if (FTransfer.Corporation)
            pdcbCorporation->SelectCode(
                db1->ExecuteCommand(Sql("SELECT dbo.fmt_corporation(?)", FTransfer.Corporation)));
        if (FTransfer.Corporation)
            pdcbDepartment->DepartmentsForCorporation(pdcbCorporation->GetCDCode());
        if (FTransfer.Department)
            pdcbDepartment->SelectCode(db1->ExecuteCommand(Sql("SELECT dbo.fmt_department(?)", FTransfer.Department)));
        ListLines();
        SelectReserveLine(*pdcbLine, FLines, FTransfer.ReserveID);
        if (FTransfer.GLAccount)
            pdcbAccount->SelectCode(db1->ExecuteCommand(Sql("SELECT dbo.fmt_account(?, 0)", FTransfer.GLAccount)));
        TypeChosen();
        if (FTransfer.Reason)
            pdcbReason->SelectCode(QString::number(FTransfer.Reason));
        pdeProfile->SetEditText(FTransfer.Profile);
        ShowProfile();
    }

protected:
    bool MayBeSaved() override
    {
        const TReserveLine *line = Type() == LockboxTransfer::Reserve ? ReserveLineOf(*pdcbLine, FLines) : nullptr;
        if (Type() == LockboxTransfer::Customer && !ShowProfile())
            return Refuse(NotFound, pdeProfile);
        if (Type() == LockboxTransfer::Reserve && !line)
            return Refuse("Please choose a reserve line", pdcbLine);
        FTransfer = {.Type = Type(), .Reason = pdcbReason->GetCDCode().toInt()};
        if (Type() == LockboxTransfer::Customer) {
            FTransfer.Profile = pdeProfile->GetEditText();
            return true;
        }
        FTransfer.GLAccount = line                                 ? line->Account
                              : Type() == LockboxTransfer::OverPay ? OverPaymentAccount()
                                                                   : JexStrToInt(pdcbAccount->GetCDCode());
        if (line) {
            FTransfer.ReserveLine = line->Line;
            FTransfer.ReserveID = line->ReserveID;
            FTransfer.Corporation = JexStrToInt(pdcbCorporation->GetCDCode());
            FTransfer.Department = JexStrToInt(pdcbDepartment->GetCDCode());
            return true;
        }
        // The payer's own company and branch.
        const TNamedRow payer = db1->Row(
            Sql("SELECT G.Corporation, B.Department FROM CustomerBillingProfile P "
                "JOIN PR_TAX_GROUP G ON G.PRTaxGroupKey = P.PRTaxGroupKey "
                "LEFT JOIN CFG_BRANCHPROFILE B ON B.branch_id = P.ProfitCenterKey WHERE P.BillingProfileKey = ?",
                FPayer));
        FTransfer.Corporation = payer.Number("Corporation");
        FTransfer.Department = payer.Number("Department");
        return true;
    }

private:
    static constexpr const char *NotFound = "This billing profile was not found. Please use F2 to activate the lookup.";
    static QString NameOf(const QString &profile)
    {
        return db1->ExecuteCommand(
            Sql("SELECT RTRIM(C.Customer_Name) + ' - ' + RTRIM(P.ProfileDescription) FROM CustomerBillingProfile P "
                "JOIN CustomerMaster C ON C.Customer_ID = P.CustomerKey WHERE P.BillingProfileKey = ?",
                profile));
    }
    bool ShowProfile() // false: there is none of the typed key
    {
        const QString profile = TypedBillingProfile(*pdeProfile);
        lblProfile->setText(NameOf(profile));
        return profile.isEmpty() || !lblProfile->text().isEmpty();
    }
    LockboxTransfer::Kind Type() const { return LockboxTransfer::Kind(pdcbType->GetItemIndex() + 1); }
    void ListLines()
    {
        FLines = ReserveLinesFor(JexStrToInt(pdcbCorporation->GetCDCode()), JexStrToInt(pdcbDepartment->GetCDCode()));
        FillReserveLines(*pdcbLine, FLines);
    }
    // Each kind has fields of its own, and all that it has are required.
    void TypeChosen()
    {
        using enum LockboxTransfer::Kind;
        const auto use = [this](auto *field, Kind type) {
            SetEnabled(field, Type() == type);
            field->SetRequired(Type() == type);
        };
        use(pdeProfile, Customer);
        use(pdcbCorporation, Reserve);
        use(pdcbDepartment, Reserve);
        use(pdcbLine, Reserve);
        use(pdcbAccount, Account);
        pdcbReason->SetItems(db1->GetOneColumn(
            Sql("SELECT CAST(Reason_ID AS VARCHAR) + ' - ' + Reason FROM AccountingSummaryAdjustmentReasons "
                "WHERE Reason_Code = ? OR ClientCost IN (1, 2) AND IsJexOnly = 0 ORDER BY SortOrder, Reason",
                Type() == OverPay ? "OVERPAY" : "Lockbox"),
            1));
        pdcbReason->SetRequired(true);
        if (Type() == OverPay)
            pdcbReason->SelectCode(db1->ExecuteCommand(
                "SELECT Reason_ID FROM AccountingSummaryAdjustmentReasons WHERE Reason_Code = 'OVERPAY'"));
        SetEnabled(pdcbReason, Type() != OverPay);
    }
    void ReasonChosen()
    {
        const QString account = db1->ExecuteCommand(Sql(
            "SELECT dbo.fmt_account(NULLIF(Account, 0), 0) FROM AccountingSummaryAdjustmentReasons WHERE Reason_ID = ?",
            pdcbReason->GetCDCode().toInt()));
        if (Type() == LockboxTransfer::Account && !account.isEmpty())
            pdcbAccount->SelectCode(account);
    }

    using Kind = LockboxTransfer::Kind;
    TJexCombo *pdcbType = Own<TJexCombo>("pdcbType"), *pdcbCorporation = Own<TJexCombo>("pdcbCorporation"),
              *pdcbDepartment = Own<TJexCombo>("pdcbDepartment"), *pdcbLine = Own<TJexCombo>("pdcbLine"),
              *pdcbAccount = Own<TJexCombo>("pdcbAccount"), *pdcbReason = Own<TJexCombo>("pdcbReason");
    TJexxEdit *pdeFrom = Own<TJexxEdit>("pdeFrom"), *pdeProfile = Own<TJexxEdit>("pdeProfile");
    QLabel *lblFrom = Own<QLabel>("lblFrom"), *lblProfile = Own<QLabel>("lblProfile");
    QString FPayer;
    Currency FRest;
    TReserveLines FLines;
};
} // namespace

void LockboxTransfer::Read(const QString &payment)
{
    *this = {};
    const TNamedRow row =
        db1->Row(Sql("SELECT P.Corporation, P.Department, P.Account, L.reserve_line, P.reserve_id, P.Reason_ID "
                     "FROM AR_PENDING_PAYMENT P LEFT JOIN IMPORT_LOCKBOX L ON L.document_id = P.document_id "
                     "WHERE P.document_id = ? AND P.type = 'D' AND P.amount_transfer > 0",
                     payment));
    if (!row.Found()) // without a transfer
        return;
    Corporation = int(row.Number("Corporation"));
    Department = int(row.Number("Department"));
    GLAccount = int(row.Number("Account"));
    ReserveLine = int(row.Number("reserve_line"));
    ReserveID = int(row.Number("reserve_id"));
    Reason = int(row.Number("Reason_ID"));
    Type = ReserveID > 0 ? Reserve : GLAccount == OverPaymentAccount() ? OverPay : Account;
}

void LockboxTransfer::Reset(const QString &payment)
{
    *this = {};
    Transaction transaction(*db1);
    db1->ExecuteCommand(
        Sql("UPDATE P "
            "SET Amount = L.AmountOriginal, type = NULL, Account = NULL, Reason_ID = NULL, reserve_id = NULL, "
            "amount_transfer = 0 FROM AR_PENDING_PAYMENT P JOIN IMPORT_LOCKBOX L ON L.document_id = P.document_id "
            "WHERE P.document_id = ?",
            payment));
    db1->ExecuteCommand(Sql("UPDATE IMPORT_LOCKBOX "
                            "SET AmountTransfer = 0, reserve_line = NULL, to_line_acct = NULL, Reason_ID = NULL "
                            "WHERE document_id = ?",
                            payment));
    transaction.Commit();
}

void LockboxTransfer::Store(const QString &payment, Currency applied, Currency rest) const
{
    const bool takes = TakesRest() && rest > Currency();
    const auto orNull = [takes](int value) { return takes && value ? SqlValue(value) : SqlValue(nullptr); };
    if (takes)
        db1->ExecuteCommand(SqlUpdate("AR_PENDING_PAYMENT",
                                      {{"Amount", applied},
                                       {"type", "D"},
                                       {"Corporation", orNull(Corporation)},
                                       {"Department", Department},
                                       {"Account", orNull(GLAccount)}, // without: that of the posting defaults
                                       {"amount_transfer", rest},
                                       {"Reason_ID", orNull(Reason)},
                                       {"reserve_id", orNull(ReserveID)}},
                                      Sql("document_id = ?", payment)));
    db1->ExecuteCommand(
        Sql("UPDATE L "
            "SET primary_billing_id = P.primary_billing_id, Checkbook = P.Checkbook, "
            "document_date = P.document_date, AmountTransfer = ?, Corporation = ISNULL(?, G.Corporation), "
            "Department = ISNULL(?, R.Department), Reason_ID = ?, reserve_line = ?, to_line_acct = ? "
            "FROM IMPORT_LOCKBOX L JOIN AR_PENDING_PAYMENT P ON P.document_id = L.document_id "
            "LEFT JOIN CustomerBillingProfile B ON B.BillingProfileKey = P.primary_billing_id "
            "LEFT JOIN PR_TAX_GROUP G ON G.PRTaxGroupKey = B.PRTaxGroupKey "
            "LEFT JOIN CFG_BranchProfile R ON R.branch_id = B.ProfitCenterKey WHERE L.document_id = ?",
            takes ? rest : Currency(), orNull(Corporation), orNull(Department),
            Reason ? SqlValue(Reason) : SqlValue(nullptr), orNull(ReserveLine), orNull(GLAccount), payment));
}

bool EditLockboxTransfer(LockboxTransfer &transfer, const QString &payerProfile, Currency rest)
{
    if (g_wq.NewWindow() < 0)
        return false;
    const auto dialog = MakeDialog<TfrmLockboxPendingPaymentTransfer>(transfer, payerProfile, rest);
    if (dialog->ShowModal() != mrOk)
        return false;
    transfer = dialog->FTransfer;
    return true;
}

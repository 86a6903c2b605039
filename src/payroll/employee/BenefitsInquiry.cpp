// "Employee Benefits Inquiry": the vacation and sick hours that an employee has earned, and their correction.
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlInsert.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"

namespace
{
// The hours of an employee in a plan of a company; each branch has its part.
struct Balance {
    QString Employee, TaxGroup, PlanType, PlanCode;
};

QString IsOf(const Balance &balance)
{
    return Sql(" WHERE EMPLOYEEKEY = ? AND PRTAXGROUPKEY = ? AND PLANTYPE = ? AND PLANCODE = ?", balance.Employee,
               balance.TaxGroup, balance.PlanType, balance.PlanCode);
}

// "Adjust Accrued Benefits", "Reset Accrued Benefits": one row brings a balance to what it should be.
class TfrmAdjbenefits : public TBaseOKCancelForm
{
public:
    TfrmAdjbenefits(const Balance &balance, bool reset) : FBalance(balance), FReset(reset)
    {
        SetScreenID("EM31");
        SetTitle(reset ? "Reset Accrued Benefits" : "Adjust Accrued Benefits");
    }
    void Design() override;
    void FormShow() override;

    TJexCombo *pdcbPlanType = Own<TJexCombo>("pdcbPlanType"), *pdcbPlanCode = Own<TJexCombo>("pdcbPlanCode"),
              *pdcbBranch = Own<TJexCombo>("pdcbBranch");
    TJexxDate *pddtEarnedAsOf = Own<TJexxDate>("pddtEarnedAsOf");
    TJexNumEdit *pdnumNewBalance = Own<TJexNumEdit>("pdnumNewBalance");
    QLabel *lblCurrentBalance = Own<QLabel>("lblCurrentBalance");

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    void TypeChosen();
    void ShowBalance();
    QString OfBranch() const { return IsOf(FBalance) + Sql(" AND BRANCHKEY = ?", pdcbBranch->GetCDCode()); }
    const char *PlanTable() const { return FBalance.PlanType == u"Vacation" ? "CodeVacation" : "CodeSick"; }
    Balance FBalance;
    const bool FReset;
};

void TfrmAdjbenefits::Design()
{
    resize(Scaled(520, this), Scaled(260, this));
    OnShownChanged = [this] { ShowBalance(); }; // payroll has accrued hours
    Page page(Content());
    page.Add(pdcbPlanType, "Plan Type").Items({"Vacation Plan", "Sick Plan"}).NoClear().Required().OnClick([this] {
        TypeChosen();
    });
    page.Add(pdcbPlanCode, "Plan Code").Codes({}).NoClear().Required().Width(260).OnClick([this] { ShowBalance(); });
    page.Add(pdcbBranch, "Branch").Codes("CFG_BranchProfile").NoClear().Required().Width(260).OnClick([this] {
        ShowBalance();
    });
    page.Add(pddtEarnedAsOf, "Earned As Of").Required();
    page.Add(pdnumNewBalance, "New Balance").Kind(ntFloat).Format(",0.00;-,0.00").Required().Width(96);
    page.Beside(lblCurrentBalance);
}

void TfrmAdjbenefits::FormShow()
{
    TBaseOKCancelForm::FormShow();
    // The hours stay with the company that they were earned in, mostly in the branch that has them.
    pdcbBranch->BranchesForTaxGroup(FBalance.TaxGroup);
    const QString code = FBalance.PlanCode,
                  branch = db1->ExecuteCommand("SELECT TOP 1 BRANCHKEY FROM PRVACSIC" + IsOf(FBalance) +
                                               " GROUP BY BRANCHKEY ORDER BY SUM(EARNEDAMOUNT) DESC");
    branch.isEmpty() ? User.SelectBranch(*pdcbBranch) : pdcbBranch->SelectCode(branch.trimmed());
    if (pdcbBranch->GetItemIndex() < 0)
        pdcbBranch->SetItemIndex(0);
    FReset ? pddtEarnedAsOf->SelectToday() : pddtEarnedAsOf->Clear();
    pddtEarnedAsOf->SetIsReadOnly(FReset);
    pdnumNewBalance->SetIsReadOnly(FReset);
    pdcbPlanType->SetItemIndex(FBalance.PlanType.compare(u"Vacation", Qt::CaseInsensitive) == 0 ? 0 : 1);
    TypeChosen();
    if (pdcbPlanCode->IndexOfCode(code) >= 0) {
        pdcbPlanCode->SelectCode(code);
        ShowBalance();
    }
    pdcbPlanType->SetFocus();
}

void TfrmAdjbenefits::TypeChosen()
{
    FBalance.PlanType = pdcbPlanType->GetEditText().section(u' ', 0, 0);
    pdcbPlanCode->FillComboCommand(
        Sql("SELECT DISTINCT RTRIM(P.PLANCODE) + ' - ' + RTRIM(K.Description50) FROM PRHISTEMPLOYEEVACSICKPLANS P "
            "JOIN ? K ON K.Code = P.PLANCODE WHERE P.EMPLOYEEKEY = ? AND P.PRTAXGROUPKEY = ? AND P.PLANTYPE = ? "
            "ORDER BY 1",
            SqlName(PlanTable()), FBalance.Employee, FBalance.TaxGroup, FBalance.PlanType));
    pdcbPlanCode->SetItemIndex(0);
    ShowBalance();
}

void TfrmAdjbenefits::ShowBalance()
{
    FBalance.PlanCode = pdcbPlanCode->GetCDCode();
    const TNamedRow balance = ReadShown(Sql("SELECT SUM(CASE BRANCHKEY WHEN ? THEN EARNEDAMOUNT ELSE 0 END) "
                                            "AS [Current Balance], SUM(EARNEDAMOUNT) AS [All Branches] FROM PRVACSIC",
                                            pdcbBranch->GetCDCode()) +
                                        IsOf(FBalance));
    const Decimal own = balance.Exact("Current Balance"), all = balance.Exact("All Branches");
    lblCurrentBalance->setText("Current Balance  " + own.ToString(2) +
                               (own == all ? QString() : " (" + all.ToString(2) + " in all branches)"));
}

bool TfrmAdjbenefits::MayBeSaved()
{
    const Decimal maximum = Decimal::FromText(db1->ExecuteCommand(Sql("SELECT BalanceMax FROM ? WHERE Code = ?",
                                                                      SqlName(PlanTable()), FBalance.PlanCode)))
                                .value_or(0);
    return maximum <= Decimal(0) || pdnumNewBalance->GetValue() <= maximum ||
           Refuse(
               QString(
                   "The balance entered is larger than the maximum \nallowable balance (%1 hours) for this employee's plan.\n\nPlease enter an amount less than or equal to %1 hours\nor change the employee's benefit plan.")
                   .arg(maximum.ToString(2)),
               pdnumNewBalance);
}

bool TfrmAdjbenefits::Save()
{
    const TNamedRow sums = db1->Row(
        "SELECT MAX(PRHISTORYKEY) AS LastCheck, SUM(EARNEDAMOUNT) AS Earned, SUM(UNEARNEDAMOUNT) AS Unearned FROM PRVACSIC" +
        OfBranch());
    const Decimal earned = sums.Exact("Earned"), unearned = FReset ? sums.Exact("Unearned") : Decimal(),
                  correction = pdnumNewBalance->GetValue() - earned;
    if (correction.IsZero() && unearned <= Decimal(0))
        return true;
    db1->ExecuteCommand(SqlInsert("PRVACSIC", {{"EMPLOYEEKEY", FBalance.Employee},
                                               {"PRTAXGROUPKEY", FBalance.TaxGroup},
                                               {"BRANCHKEY", pdcbBranch->GetCDCode()},
                                               {"PLANTYPE", FBalance.PlanType},
                                               {"PLANCODE", FBalance.PlanCode},
                                               {"SOURCE", FReset ? "RESET" : "ADJUSTMENT"},
                                               {"EARNEDAMOUNT", correction},
                                               {"UNEARNEDAMOUNT", -unearned},
                                               {"PRHISTORYKEY", OrNull(sums.Text("LastCheck"))},
                                               {"EARNINGSDATE", pddtEarnedAsOf->GetDate()},
                                               {"ENTRYDATE", SqlCode("GETDATE()")},
                                               {"COMMENT", "Adjusting Balance"}}));
    db1->ExecuteCommand(Sql("EXECUTE PR_UPDATE_TOTALS 'S', ?, 0", FBalance.Employee));
    return true;
}

class TfrmBenefitsInquiry : public TBaseOKCancelForm
{
public:
    explicit TfrmBenefitsInquiry(const QString &employee) : FEmployeeID(employee)
    {
        SetScreenID("EM31");
        SetTitle("Employee Benefits Inquiry - " + GetEmployeeFullName(employee));
        mnuMain->SaveMenu()->SetVisible(false);
        mnuMain->Insert(2, "Refresh", 0, [this] { Load(); });
        mnuMain->Insert(3, "Adjust<br>Balance", 0, [this] { Adjust(false); });
        mnuMain->Insert(4, "Reset<br>Balance", 0, [this] { Adjust(true); });
    }
    void Design() override;
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        Load();
        gridBalances->setFocus();
    }

    TJexGridSQL *gridBalances = Own<TJexGridSQL>("gridBalances"), *gridDetails = Own<TJexGridSQL>("gridDetails");

private:
    Balance Chosen() const;
    void Load();
    void ShowDetails();
    void Adjust(bool reset);
    const QString FEmployeeID;
};

void TfrmBenefitsInquiry::Design()
{
    resize(Scaled(820, this), Scaled(520, this));
    Page page(Content());
    page.Group(" Balances ").Add(gridBalances);
    page.Group(" Details ").Add(gridDetails);
    gridBalances->SetJexSQLProcedure("GRID_EMP_BENEFIT_TOTALS");
    gridBalances->SaveCurrentRow({"Tax Group", "Plan Type", "Plan Code"});
    gridBalances->OnClick = [this] { ShowDetails(); };
    gridBalances->OnDblClick = [this] { Adjust(false); };
    gridDetails->SetJexSQLProcedure("GRID_EMP_BENEFIT_DETAILS");
}

// Who has earned no hours yet can be given some: in the company of his branch.
Balance TfrmBenefitsInquiry::Chosen() const
{
    if (gridBalances->GetRow() > 0)
        return {FEmployeeID, gridBalances->CellText("Tax Group"), gridBalances->CellText("Plan Type"),
                gridBalances->CellText("Plan Code")};
    return {FEmployeeID,
            PRTaxGroupKeyFromBranchID(
                db1->ExecuteCommand(Sql("SELECT branch_id FROM EmployeeMaster WHERE Employee_ID = ?", FEmployeeID))),
            "Vacation",
            {}};
}

void TfrmBenefitsInquiry::Load()
{
    gridBalances->SetJexSQLParameters(Sql("?", FEmployeeID));
    gridBalances->RefreshSQL();
    ShowDetails();
}

void TfrmBenefitsInquiry::ShowDetails()
{
    const Balance balance = Chosen();
    gridDetails->SetJexSQLParameters(
        Sql("?, ?, ?, ?", balance.Employee, balance.TaxGroup, balance.PlanType, balance.PlanCode));
    gridDetails->RefreshSQL();
}

void TfrmBenefitsInquiry::Adjust(bool reset)
{
    if (HasPermission(&TUser::IsPayrollEdit) && MayChange(GetScreenID()) &&
        OpenModalInQueue<TfrmAdjbenefits>([](auto &) {}, Chosen(), reset) == mrOk)
        Load();
}

const ScreenEntered Entered{{.Loader = TLoader::LoadBenefitsInquiry,
                             .ScreenID = "EM31",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     if (!request.Key.isEmpty())
                                         OpenModalInQueue<TfrmBenefitsInquiry>([](auto &) {}, request.Key);
                                 },
                             .Sample = {.Key = "00000187", .Modal = true},
                             .Needs = SeesPay,
                             .Of = KeyOf("EM")}};
} // namespace

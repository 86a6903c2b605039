#include "screens/bases/Consequences.h"

#include "controls/fields/JexPanel.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Decimal.h"
#include "platform/forms/Form.h"
#include "platform/forms/MessageBox.h"

namespace
{
// A count is named only if there is anything to count.
QString Count(const char *thing, const QString &from, const char *which = "")
{
    return QString("SELECT CONVERT(nvarchar(20), COUNT(*)) + ' %1' + CASE COUNT(*) WHEN 1 THEN '' ELSE 's' END + '%2' "
                   "FROM %3 HAVING COUNT(*) > 0")
        .arg(thing, which, from);
}

// People who were paid lately: H is the check.
QString Paid(const QString &joined)
{
    return "SELECT COUNT(DISTINCT H.EmployeeKey) FROM PRHist H " + joined +
           " AND H.CheckDate > DATEADD(month, -3, dbo.AgencyDay()) HAVING COUNT(*) > 0";
}

std::vector<TConsequence> AllConsequences()
{
    const QString timecards = Count(
        "timecard",
        "AIM_Timecard T JOIN AIM_Batch B ON B.BatchKey = T.BatchKey JOIN OrderMaster O ON O.Order_ID = T.OrderKey "
        "WHERE O.branch_id = @key AND (B.PayrollStatus IN ('0', '1', '7', '8') "
        "OR B.BillingStatus IN ('0', '1', '7', '8'))",
        " to pay or bill");
    // Checkbooks with entries, whose books are those of their branch's company.
    const QString checkbooks = "SELECT RTRIM(K.CheckbookKey) FROM GL_CHECKBOOK K "
                               "JOIN CFG_BranchProfile B ON B.Branch_ID = K.BranchKey WHERE %1 AND EXISTS "
                               "(SELECT R.RegisterKey FROM GL_CHECKBOOK_REGISTER R "
                               "WHERE R.CheckbookKey = K.CheckbookKey)";
    static constexpr char otherBooks[] =
        "From now on, the money of these checkbooks would be in the books of another tax group:\n\n%1\n\nIf the bank "
        "account stays with the former company, choose another of its branches for the checkbook.";

    std::vector<TConsequence> all{
        {"CFG_BranchProfile", "IsVisible", "0",
         timecards + " UNION ALL " + Count("open order", "OrderMaster WHERE branch_id = @key AND Status <> '4'") +
             " UNION ALL " + Count("active user", "CFG_UserProfile WHERE branch_id = @key AND Active = 1"),
         "This branch still has %1.\n\nA hidden branch can't be chosen any more, not even for corrections."},
        // Wages that were earned with the former company would be reported by the new one.
        {"CFG_BranchProfile", "PRTaxGroupKey", nullptr, timecards,
         "This branch still has %1. Its new tax group would pay and bill them, too."},
        {"CFG_BranchProfile", "PRTaxGroupKey", nullptr, checkbooks.arg("K.BranchKey = @key"), otherBooks},
        {"GL_CHECKBOOK", "BranchKey", nullptr,
         checkbooks.arg("K.CheckbookKey = @key AND B.PRTaxGroupKey <> "
                        "(SELECT N.PRTaxGroupKey FROM CFG_BranchProfile N WHERE N.Branch_ID = @new)"),
         otherBooks},
        {"GL_CHECKBOOK", "ACH_ActivateDD", "0",
         "SELECT CONVERT(nvarchar(20), COUNT(*)) + CASE COUNT(*) WHEN 1 THEN ' payment' ELSE ' payments' END + ' ($' "
         "+ CONVERT(nvarchar(30), SUM(Amount), 1) + ')' FROM "
         "(SELECT P.PayAmount AS Amount FROM PRHistPaid P JOIN PRHist H ON H.PRHistoryKey = P.PRHistoryKey "
         "WHERE H.CheckbookKey = @key AND P.CHECKMETHOD IN ('D', 'PC') AND P.PayAmount > 0 "
         "AND P.DDTRANBATCHKEY IS NULL AND P.PCTRANBATCHKEY IS NULL AND H.VOIDDATETIME IS NULL "
         "UNION ALL SELECT -D.Amount FROM VENDORACH A JOIN AP_DOCUMENT D ON D.document_id = A.DOCUMENT_ID "
         "WHERE D.pay_checkbook = @key AND A.ACHTRANBATCHKEY IS NULL AND D.VoidDate IS NULL) W HAVING COUNT(*) > 0",
         "No bank file has been made yet for %1 of this checkbook. The files can't be made any more once electronic "
         "banking is off: the checkbook's settings for them are deleted.\n\nPlease make these files first."},
        {"PR_DEDUCTION", "IsActive", "0", // taxes are withheld without terms of an employee
         Paid("JOIN PRHistDed D ON D.PRHistoryKey = H.PRHistoryKey JOIN PR_DEDUCTION M "
              "ON M.DeductionKey = D.DeductionKey AND M.Classification <> 'O' WHERE M.DeductionKey = @key"),
         "This tax is not active. It will no longer be withheld from anyone, nor paid by the company (employees with "
         "it in the last three months: %1)."},
        {"CustomerBillingProfile", "is_hidden", "1", // new orders leave it out; those that have it keep it
         "SELECT RTRIM(Order_ID) + ' ' + ISNULL(Position_Title, '') FROM OrderMaster "
         "WHERE BillingProfileKey = @key AND End_Actual_date IS NULL ORDER BY Order_ID",
         "These open orders are still billed to this profile:\n\n%1"},
        {"DivisionMaster", "is_hidden", "1",
         Count("open order", "OrderMaster WHERE Division_ID = @key AND Status <> '4'") + " UNION ALL " +
             Count("planned call", "PlannedCalls P JOIN ContactMaster C ON C.Contact_ID = P.Contact_ID "
                                   "WHERE C.Division_ID = @key"),
         "This division still has %1.\n\nNobody is reminded of calls to the contacts of a hidden division."},
        {"CodePayBill", "is_healthcare_hours", "0",
         Paid("JOIN PRHistEarn E ON E.PRHistoryKey = H.PRHistoryKey WHERE E.EARNINGSKEY = @key"),
         "These hours will no longer count for health coverage (employees paid for them in the last three months: %1)."},
        {"CodePayBill", "Occurrences", "0", // agreed amounts, too, come only with a code that timecards have
         Count("assignment", "OrderAssignment A CROSS APPLY dbo.PayCodeRates(A.Assignment_ID, A.Order_ID, @key) R "
                             "WHERE A.End_Actual_Date IS NULL"),
         "New timecards will not have this code any more. There are rates for it on %1."},
        {"HEALTHCARE_TAX_GROUPS", "is_active", "0", // where a new year waits, that is activated next
         Paid("WHERE H.PRTaxGroupKey = @key AND 1 = (SELECT TOP 1 is_active FROM HEALTHCARE_TAX_GROUPS "
              "WHERE tax_group = @key ORDER BY calendar_year DESC)"),
         "This company has no other active rules for health coverage. Without them, its employees (paid in the last "
         "three months: %1) are measured by 30 hours a week alone."},
        {"HEALTHCARE_TAX_GROUPS", "aca_tax_group_master", "1",
         "SELECT RTRIM(tax_group) + ' ' + CONVERT(nvarchar(4), calendar_year) FROM HEALTHCARE_TAX_GROUPS "
         "WHERE aca_tax_group_master = 1 AND tax_group <> @key",
         "All companies together are evaluated by the rules of %1. These will take their place, for former years too."},
        {Setting::AccrueBenefitsByDefault.Key, "", "No",
         Paid("JOIN EmployeePRMaster M ON M.Employee_ID = H.EmployeeKey "
              "WHERE (ISNULL(M.VacationPlan, 'NONE') <> 'NONE' OR ISNULL(M.SickPlan, 'NONE') <> 'NONE')"),
         "No one will earn vacation or sick leave any more, and payroll no longer offers it (employees with a plan, "
         "paid in the last three months: %1)."},
        {Setting::ReciprocityState.Key, "", "Yes",
         Count("assignment", "OrderAssignment A JOIN OrderMaster O ON O.Order_ID = A.Order_ID "
                             "JOIN EmployeeMaster E ON E.Employee_ID = A.Employee_ID "
                             "WHERE A.End_Actual_Date IS NULL AND A.EmployeeTaxState > '' AND A.EmployeeTaxState <> "
                             "dbo.TaxStateOf(O.UCState, E.ResidenceStateCode, E.StateCode)"),
         "The state tax of %1 isn't what the agreements between states say. It will be replaced, and doesn't come back "
         "when this is No again."}};

    for (const auto &[table, plan] : {std::pair("CodeVacation", "VacationPlan"), std::pair("CodeSick", "SickPlan")}) {
        const QString people = Paid(QString("JOIN EmployeePRMaster M ON M.Employee_ID = H.EmployeeKey "
                                            "WHERE M.%1 = @key AND @key <> 'NONE'")
                                        .arg(plan));
        all.push_back({table, "Inactive", "1", people, // many states require the leave that would end
                       "This plan is inactive. Those who have it will earn no more leave (employees paid in the last "
                       "three months: %1).\n\nTo change what they earn, edit the plan instead. If they get another "
                       "one, enter it in their payroll information first."});
        all.push_back({table, "RateAmount", "0", people,
                       "Those who have this plan will earn no more leave: its rate is zero (employees paid in the last "
                       "three months: %1)."});
    }
    // Somebody's child support may be among those who keep to the terms of a deduction.
    const QString synchronized =
        "SELECT COUNT(DISTINCT EmployeeKey) FROM PR_DEDUCTION_EMPLOYEE "
        "WHERE DeductionKey = @key AND IsMasterCopied = 1 AND IsActive = 1 HAVING COUNT(*) > 0";
    all.push_back({"PR_DEDUCTION", "IsActive", "0", synchronized,
                   "This deduction is not active. It will no longer be withheld from those who keep it synchronized "
                   "(employees: %1)."});
    all.push_back({"PR_DEDUCTION", "Frequency", nullptr, synchronized,
                   "This deduction will be withheld with its new frequency from those who keep it synchronized "
                   "(employees: %1)."});
    for (const char *column :
         {"IsSubjectFIT", "IsSubjectOASDI", "IsSubjectMED", "IsSubjectFUTA", "IsSubjectSIT", "IsSubjectSUI",
          "IsSubjectSDI", "IsSubjectSOP1", "IsSubjectSOP2", "IsSubjectSOP3", "IsSubjectCITY", "IsSubjectCOUNTY",
          "IsSubjectSCHOOL", "IsSubjectLO", "IsSubjectDEDUCTION", "IsSubjectADE", "IsSubjectWC"})
        all.push_back({"CodePayBill", column, "0",
                       Paid("JOIN PRHistEarn E ON E.PRHistoryKey = H.PRHistoryKey WHERE E.EARNINGSKEY = @key"),
                       "This kind of pay will no longer be subject to %2 (employees who got it in the last three "
                       "months: %1). What the law demands is owed all the same, by the company."});
    return all;
}

bool IsSame(const QString &name, const char *other)
{
    return name.compare(QLatin1String(other), Qt::CaseInsensitive) == 0;
}

// What is found for the changes of a save. Fields with the same consequence share a sentence.
class TFound
{
public:
    void Look(const TConsequence &consequence, const QString &key, const QString &value, const QString &caption)
    {
        const QStringList rows = Concerned(consequence, key, value);
        if (rows.isEmpty())
            return;
        QString text = consequence.Text;
        text.replace("%1", text.contains("\n%1") ? Listed(rows) : rows.join(", "));
        const auto same = std::ranges::find(FTexts, text, &Text::What);
        if (same == FTexts.end())
            FTexts.push_back({text, {caption}});
        else
            same->Captions << caption;
    }
    bool IsMeant() const
    {
        QStringList texts;
        for (const Text &text : FTexts)
            texts << QString(text.What).replace("%2", text.Captions.join(", "));
        return texts.isEmpty() || Confirmed(texts.join("\n\n") + "\n\nSave it anyway?", mbNo, TMsgType::Warning);
    }

private:
    struct Text {
        QString What;
        QStringList Captions;
    };
    std::vector<Text> FTexts;
};
} // namespace

const std::vector<TConsequence> &Consequences()
{
    static const std::vector<TConsequence> all = AllConsequences();
    return all;
}

QStringList Concerned(const TConsequence &consequence, const QString &key, const QString &value)
{
    return db1->GetOneColumn(
        Sql("DECLARE @key nvarchar(50) = ?, @new nvarchar(max) = ", key) + value + ' ' + consequence.Found, 1);
}

bool ConsequencesAreMeant(const TForm &form, const QString &table, const TTableRecord &key)
{
    TFound found;
    for (const TConsequence &consequence : Consequences()) {
        if (!IsSame(table, consequence.Table))
            continue;
        for (const TJexPanel *field : form.All<TJexPanel>())
            if (field->A_IncludeWhenSave && IsSame(field->GetJexTable(), consequence.Table) &&
                IsSame(field->GetJexTColumn(), consequence.Column) && field->GetDataValueChanged() &&
                (!consequence.Value || Decimal::FromText(field->GetSQLText()) == Decimal::FromText(consequence.Value)))
                found.Look(consequence, key.front().Value, field->GetSQLText(), field->GetLabel());
    }
    return found.IsMeant();
}

bool ConsequencesAreMeant(const QString &setting, const QString &value)
{
    TFound found;
    for (const TConsequence &consequence : Consequences())
        if (IsSame(setting, consequence.Table) && IsSame(value, consequence.Value))
            found.Look(consequence, setting, Sql("?", value), {});
    return found.IsMeant();
}

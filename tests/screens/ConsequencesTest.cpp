// What one click would end or move for many is found before it is saved.
#include "screens/bases/Consequences.h"

#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "support/AgencyTest.h"

#include <algorithm>

namespace
{
class ConsequencesTest : public AgencyTest
{
};

// 68 people have been paid lately, all for regular hours, and 247 of their deposits wait for a bank file. Two
// consequences of one box have their cases in the same order.
TEST_F(ConsequencesTest, EachBoxFindsThoseWhomItConcerns)
{
    struct Case {
        QString Box;
        const char *Key, *Found, *Value = "";
    };
    std::vector<Case> cases{
        {"CFG_BranchProfile.IsVisible", "PEO", "25 timecards to pay or bill, 19 open orders, 2 active users"},
        {"CFG_BranchProfile.PRTaxGroupKey", "PEO", "25 timecards to pay or bill"},
        {"CFG_BranchProfile.PRTaxGroupKey", "SPR", "PAYROLL"},
        {"GL_CHECKBOOK.BranchKey", "PAYROLL", "PAYROLL", "PEO"},
        {"GL_CHECKBOOK.ACH_ActivateDD", "PAYROLL", "247 payments ($165,975.87)"},
        {"PR_DEDUCTION.IsActive", "OASDI", "68"},
        {"PR_DEDUCTION.IsActive", "HEALTH", "1"},
        {"PR_DEDUCTION.Frequency", "HEALTH", "1"},
        {"CustomerBillingProfile.is_hidden", "00000019",
         "00000040 Welder, 00000052 Welder, 00000064 Welder, 00000076 Electronic assembler"},
        {"DivisionMaster.is_hidden", "00000053", "3 open orders, 3 planned calls"},
        {"CodePayBill.is_healthcare_hours", "HOUR", "68"},
        {"CodePayBill.Occurrences", "HOUR", "73 assignments"},
        {"CodePayBill.IsSubject", "HOUR", "68"},
        {"HEALTHCARE_TAX_GROUPS.is_active", "LARK", "68"},
        {"HEALTHCARE_TAX_GROUPS.aca_tax_group_master", "OAK", "LARK 2026"},
        {"CodeVacation.Inactive", "STD", "68"},
        {"CodeVacation.RateAmount", "STD", "68"},
        {"CodeSick.Inactive", "STD", "68"},
        {"CodeSick.RateAmount", "STD", "68"},
        {"Korvel\\Brevane\\Benefits\\AccrueBenefitsByDefault.", "", "68"},
        {"Workflow\\Automated Updates\\ReciprocityState.", "", "1 assignment"}};
    db1->ExecuteCommand("INSERT INTO PR_TAX_GROUP (PRTaxGroupKey, CompanyName1, corporation) VALUES ('OAK', 'Oak', 1) "
                        "UPDATE CFG_BranchProfile SET PRTaxGroupKey = 'OAK' WHERE Branch_ID = 'PEO' "
                        "UPDATE PR_DEDUCTION_EMPLOYEE SET IsMasterCopied = 1 "
                        "INSERT INTO HEALTHCARE_TAX_GROUPS (tax_group, calendar_year, is_active, aca_tax_group_master) "
                        "VALUES ('LARK', 2026, 1, 1) "
                        "UPDATE OrderAssignment SET EmployeeTaxState = 'IA' WHERE Assignment_ID = '00000137'");
    for (const TConsequence &consequence : Consequences()) {
        QString box = QString(consequence.Table) + '.' + consequence.Column;
        if (box.startsWith("CodePayBill.IsSubject"))
            box = "CodePayBill.IsSubject";
        const auto found = std::ranges::find(cases, box, &Case::Box);
        ASSERT_NE(found, cases.end()) << qPrintable(box) << " needs a case";
        EXPECT_EQ(Concerned(consequence, found->Key, Sql("?", found->Value)).join(", "), found->Found)
            << qPrintable(box);
        if (consequence.Found.contains("= @key"))
            EXPECT_EQ(Concerned(consequence, "NOBODY", Sql("?", found->Value)), QStringList()) << qPrintable(box);
        if (std::ranges::count(cases, box, &Case::Box) > 1)
            cases.erase(found);
    }
}
} // namespace

#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxMemo.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "platform/system/IniFile.h"
#include "screens/bases/DetailFields.h"
#include "screens/lookups/LookupSelection.h"

// Details of customers and divisions.
namespace
{
// ---- Their fields

void CreditDetail(TDetailForm &form, Page &page)
{
    page.Add(form.Own<TJexxDate>("pdeDate"), "Date", "ActualDate").Required();
    page.Add(form.Own<TJexCombo>("pdcbInformation"), "Information", "Information")
        .Codes("IO_CreditInformation")
        .Required();
    page.Add(form.Own<TJexNumEdit>("pdeAmount"), "Amount", "Amount").Null();
    page.Add(form.Own<TJexxEdit>("pdeComment"), "Comment", "Comment").Length(50).Null();
    auto *source = form.Own<TJexxEdit>("pdeSource");
    page.Add(source, "Credit Source", "Source").Length(50).Required().Lookup([source] {
        const auto chosen = LookupSelection({.Label = source->GetLabel(),
                                             .CurrentValue = source->GetEditText(),
                                             .ScreenId = "IO02",
                                             .Caption = {},
                                             .Parameters = Sql("?", "IO_CreditSource"),
                                             .Procedure = "GRID_LOOKUP_LITERAL"});
        if (chosen)
            source->SetEditText(*chosen);
    });
}

void Competitor(TDetailForm &form, Page &page)
{
    page.Add(form.Own<TJexxDate>("pdeDate"), "Date", "ActualDate").Required();
    page.Add(form.Own<TJexCombo>("pdcbCompetitor"), "Competitor", "Competitor").Codes("IO_Competitor").Required();
    page.Add(form.Own<TJexCombo>("pdcbInformation"), "Information", "Information")
        .Codes("IO_CompetitorInformation")
        .Required();
    page.Add(form.Own<TJexNumEdit>("pdeBillRate"), "Bill Rate", "Bill_Rate").Null();
    page.Add(form.Own<TJexNumEdit>("pdePayRate"), "Pay Rate", "Pay_Rate").Null();
    DesignComment(form, page);
}

void Benefits(TDetailForm &form, Page &page)
{
    static const struct {
        const char *Name, *Label, *Column;
    } benefits[] = {{"pdeRetire", "401k / 403k / Retire Fund", "Retire_Fund"},
                    {"pdeLife", "Life Insurance", "Life_Insurance"},
                    {"pdeMedical", "Major Medical", "Major_Medical"},
                    {"pdeDental", "Dental", "Dental"},
                    {"pdeVision", "Vision", "Vision"},
                    {"pdeCafeteria", "Cafeteria Plan", "Cafeteria_Plan"},
                    {"pdeDisability", "Disability LTD", "Disability_LTD"},
                    {"pdeHolidays", "Holidays", "Holidays"},
                    {"pdeSick", "Sick Leave", "Sick_Leave"},
                    {"pdeVacation", "Vacation", "Vacation"},
                    {"pdePersonal", "Personal / Family", "Personal_Family"},
                    {"pdeFlex", "Flex Time", "Flex_Time"},
                    {"pdeEducation", "Education Assist", "Education_Assist"},
                    {"pdeAdoption", "Adoption Assist", "Adoption_Assist"},
                    {"pdeCredit", "Credit Union", "Credit_Union"},
                    {"pdeDiscounts", "Purchase Discounts", "Purchase_Discounts"},
                    {"pdeChild", "Child Care", "Child_Care"},
                    {"pdeFood", "Cafeteria (Food)", "Cafeteria_Food"}};
    Page &left = page.Column(), &right = page.Column();
    int place = 0;
    for (const auto &benefit : benefits)
        (place++ < 9 ? left : right)
            .Add(form.Own<TJexxEdit>(benefit.Name), benefit.Label, benefit.Column)
            .Length(50)
            .Null();
    const TIniFile labels(CustomLabelINIFileName());
    for (int i = 1; i <= 8; ++i) {
        const QString number = QString::number(i);
        const QString label = labels.ReadString("CustomLabel", "Benefit_UD_" + number);
        (i < 5 ? left : right)
            .Add(form.Own<TJexxEdit>(("pdeUser" + number).toLatin1().constData()),
                 label.isEmpty() ? "User Defined " + number : label, "User_Defined_" + number)
            .Length(50)
            .Null();
    }
    left.Add(form.Own<TJexxMemo>("pdmAdditional"), "Additional Comments", "Additional_Comments")
        .Length(254)
        .Lines(3)
        .Null();
    right.Add(form.Own<TJexxMemo>("pdmRelocation"), "Relocation Policy", "Relocation_Policy")
        .Length(254)
        .Lines(3)
        .Null();
}

void TargetSkill(TDetailForm &form, Page &page)
{
    DesignCode(form, page, ltSkillCode, "Skill Code", "Skill_ID", "IO_Skill",
               "This Skill Code is not valid. Please enter a valid Skill Code.");
    form.AddContact(page);
}

void TargetDOT(TDetailForm &form, Page &page)
{
    DesignCode(form, page, ltDOTCode, "DOT Code", "DOT_Code", "IO_DOTCode",
               "This DOT Code is not valid. Please enter a valid DOT Code.");
    form.AddContact(page);
}

void Project(TDetailForm &form, Page &page)
{
    page.Add(form.Own<TJexCombo>("pdcbMonth"), "Month", "ProjectMonth").Codes("IO_Month").Required();
    form.AddContact(page);
}

const TDetailKind kinds[] = {
    {TLoader::LoadCustomerCreditDetailForm, "CM03", "CustomerCreditDetail", "frmCustomerCreditDetail", "Customer_ID",
     "Credit_Detail_ID", "", CreditDetail},
    {TLoader::LoadCustomerCompetitorForm, "CM04", "CustomerCompetitor", "frmCustomerCompetitor", "Customer_ID",
     "Competitor_ID", "", Competitor},
    {TLoader::LoadCustomerBenefitForm, "CM07", "CustomerBenefitMaster", "frmCustomerBenefits", "Customer_ID", "", "",
     Benefits},
    {TLoader::LoadCustomerAssignmentRequirementsForm, "CM13", "CustomerAssignmentRequirements", "frmCustAssignReqs",
     "Customer_ID", "", "Assignment_Requirement", DesignRequirement},
    {TLoader::LoadDivisionProjectForm, "DV04", "DivisionProject", "frmDivisionProject", "Division_ID", "Project_ID", "",
     Project},
    {TLoader::LoadDivisionTargetSkillForm, "DV05", "DivisionTargetSkill", "frmDivisionTargetSkill", "Division_ID",
     "Target_Skill_ID", "", TargetSkill},
    {TLoader::LoadDivisionCareerMasterForm, "DV07", "DivisionCareerMaster", "frmDivisionCareerMaster", "Division_ID",
     "", "", DesignHiring},
    {TLoader::LoadDivisionTargetDOTForm, "DV08", "DivisionTargetDOT", "frmDivisionTargetDOT", "Division_ID",
     "Target_DOT_ID", "", TargetDOT},
    {TLoader::LoadDivisionAssignmentRequirementsForm, "DV09", "DivisionAssignmentRequirements", "frmDivAssignReqs",
     "Division_ID", "", "Assignment_Requirement", DesignRequirement},
};

const bool entered = (EnterDetails(kinds), true);
} // namespace

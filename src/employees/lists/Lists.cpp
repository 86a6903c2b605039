#include "screens/bases/ListForm.h"

// What belongs to an employee: schools, employers, assignments, evaluations ...
namespace
{
// An order for this employee.
void Matches(TListForm &list)
{
    for (const auto &[caption, loader] : {std::pair("Quillon", TLoader::LoadQuillonOrderForm),
                                          std::pair("Quick Assign", TLoader::QuickOfferAssignment)})
        list.AddOption(caption, loader);
}

// clang-format off
const TListScreen lists[] = {
    {TLoader::LoadEmployeeEducationList,              "VW68", "Employee Education - %1",        "GRID_vwEmployeeEducation",    "Education ID",     "Employee_ID", TLoader::LoadEducationForm, true},
    {TLoader::LoadEmployeePastEmployerList,           "VW69", "Employee Past Employers - %1",   "GRID_vwEmployeePastEmployer", "Past Employer ID", "Employee_ID", TLoader::LoadPastEmployerForm, true},
    {TLoader::LoadEmployeeAssignmentList,             "VW66", "Employee Assignments - %1",      "GRID_vwEmployeeAssignment",   "Assignment ID",    "Employee_ID", TLoader::LoadAssignmentForm, false, RecordKind::Assignment, OfAssignments},
    {TLoader::LoadEmployeeSatisfactionList,           "VW70", "Employee Satisfaction - %1",     "GRID_vwEmployeeSatisfaction", "Satisfaction ID",  "Employee_ID", TLoader::LoadEmployeeSatisfactionForm},
    {TLoader::LoadEmployeeTargetSkillList,            "VW72", "Target Skill Match - %1",        "GRID_vwEmployeeTargetSkill",  "Target Skill ID",  "Employee_ID", TLoader::LoadDivisionTargetSkillForm},
    {TLoader::LoadEmployeeQuillonList,                "VW74", "Qualified Quillon - %1",         "GRID_vwEmployeeQuillon",      "Order ID",         "Employee_ID", TLoader::LoadQuillonOrderForm, false, {}, Matches},
    {TLoader::LoadEmployeeTargetDOTList,              "VW73", "Target DOT Match - %1",          "GRID_vwEmployeeTargetDOT",    "Target DOT ID",    "Employee_ID", TLoader::LoadDivisionTargetDOTForm},
    {TLoader::LoadEmployeeCareerOrderList,            "VW67", "Career Orders - %1",             "GRID_vwEmployeeOrderCareer",  "Order ID",         "Employee_ID", TLoader::LoadOrderCareerMasterForm, false, RecordKind::Order, OfCareerOrders},
    {TLoader::LoadEmployeeMeritList,                  "VW71", "Employee Merit - %1",            "GRID_vwEmployeeMerit",        "Merit ID",         "Employee_ID", TLoader::LoadAssignmentMeritForm},
    {TLoader::LoadEmployeeCredentialList,             "VW77", "Employee Credentials - %1",      "GRID_vwEmployeeCredential",   "Credential Code",  "Employee_ID", TLoader::LoadCredentialForm, true},
    {TLoader::LoadEmployeeAssignmentRequirementsList, "VW79", "Employee Requirements Met - %1", "GRID_vwEmployeeRequirements", "Requirement Code", "Employee_ID", TLoader::LoadEmployeeAssignmentRequirementsForm, true},
};
// clang-format on
const bool entered = EnterLists(lists);
} // namespace

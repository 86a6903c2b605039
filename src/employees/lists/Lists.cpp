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
    {.Loader = TLoader::LoadEmployeeEducationList, .ScreenID = "VW68", .Caption = "Employee Education - %1",
     .Procedure = "GRID_vwEmployeeEducation", .Key = "Education ID", .Owner = "Employee_ID",
     .Opens = TLoader::LoadEducationForm, .New = true},
    {.Loader = TLoader::LoadEmployeePastEmployerList, .ScreenID = "VW69", .Caption = "Employee Past Employers - %1",
     .Procedure = "GRID_vwEmployeePastEmployer", .Key = "Past Employer ID", .Owner = "Employee_ID",
     .Opens = TLoader::LoadPastEmployerForm, .New = true},
    {.Loader = TLoader::LoadEmployeeAssignmentList, .ScreenID = "VW66", .Caption = "Employee Assignments - %1",
     .Procedure = "GRID_vwEmployeeAssignment", .Key = "Assignment ID", .Owner = "Employee_ID",
     .Opens = TLoader::LoadAssignmentForm, .Commands = RecordKind::Assignment, .Design = OfAssignments},
    {.Loader = TLoader::LoadEmployeeSatisfactionList, .ScreenID = "VW70", .Caption = "Employee Satisfaction - %1",
     .Procedure = "GRID_vwEmployeeSatisfaction", .Key = "Satisfaction ID", .Owner = "Employee_ID",
     .Opens = TLoader::LoadEmployeeSatisfactionForm},
    {.Loader = TLoader::LoadEmployeeTargetSkillList, .ScreenID = "VW72", .Caption = "Target Skill Match - %1",
     .Procedure = "GRID_vwEmployeeTargetSkill", .Key = "Target Skill ID", .Owner = "Employee_ID",
     .Opens = TLoader::LoadDivisionTargetSkillForm},
    {.Loader = TLoader::LoadEmployeeQuillonList, .ScreenID = "VW74", .Caption = "Qualified Quillon - %1",
     .Procedure = "GRID_vwEmployeeQuillon", .Key = "Order ID", .Owner = "Employee_ID",
     .Opens = TLoader::LoadQuillonOrderForm, .Design = Matches},
    {.Loader = TLoader::LoadEmployeeTargetDOTList, .ScreenID = "VW73", .Caption = "Target DOT Match - %1",
     .Procedure = "GRID_vwEmployeeTargetDOT", .Key = "Target DOT ID", .Owner = "Employee_ID",
     .Opens = TLoader::LoadDivisionTargetDOTForm},
    {.Loader = TLoader::LoadEmployeeCareerOrderList, .ScreenID = "VW67", .Caption = "Career Orders - %1",
     .Procedure = "GRID_vwEmployeeOrderCareer", .Key = "Order ID", .Owner = "Employee_ID",
     .Opens = TLoader::LoadOrderCareerMasterForm, .Commands = RecordKind::Order, .Design = OfCareerOrders},
    {.Loader = TLoader::LoadEmployeeMeritList, .ScreenID = "VW71", .Caption = "Employee Merit - %1",
     .Procedure = "GRID_vwEmployeeMerit", .Key = "Merit ID", .Owner = "Employee_ID",
     .Opens = TLoader::LoadAssignmentMeritForm},
    {.Loader = TLoader::LoadEmployeeCredentialList, .ScreenID = "VW77", .Caption = "Employee Credentials - %1",
     .Procedure = "GRID_vwEmployeeCredential", .Key = "Credential Code", .Owner = "Employee_ID",
     .Opens = TLoader::LoadCredentialForm, .New = true},
    {.Loader = TLoader::LoadEmployeeAssignmentRequirementsList, .ScreenID = "VW79",
     .Caption = "Employee Requirements Met - %1", .Procedure = "GRID_vwEmployeeRequirements", .Key = "Requirement Code",
     .Owner = "Employee_ID",
     .Opens = TLoader::LoadEmployeeAssignmentRequirementsForm, .New = true},
};
// clang-format on
const bool entered = EnterLists(lists);
} // namespace

#include "employees/details/EmpAssignReqs.h"

#include "controls/layout/Page.h"

static const ScreenEntered Entered{{.Loader = TLoader::LoadEmployeeAssignmentRequirementsForm,
                                    .ScreenID = "EM34",
                                    .Open = OpenEmployeeRecord<TfrmEmpAssignReqs>,
                                    .Sample = {.Context = "00000001"}}};

void TfrmEmpAssignReqs::DesignFields(Page &page)
{
    SetCaption("Employee Requirements");
    AddCode(page, {"Requirement", "Assignment_Requirement", "IO_AssignmentRequirements", ltAssignmentRequirements,
                   "This Requirement is not valid. Please enter a valid assignment requirement code."});
    page.Add(pdmeDateMet, "Date Met", "Date_Met").Required();
    page.Add(pdmemoComment, "Comment", "Comment").Length(254).Lines(4).Null();
    resize(Scaled(700, this), Scaled(400, this));
}

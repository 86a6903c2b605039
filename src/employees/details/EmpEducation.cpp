#include "employees/details/EmpEducation.h"

#include "controls/layout/Page.h"

static const ScreenEntered Entered{{.Loader = TLoader::LoadEducationForm,
                                    .ScreenID = "EM11",
                                    .Open = OpenEmployeeRecord<TfrmEmpEducation>,
                                    .Sample = {.Key = "00000001", .Context = "00000001"}}};
static const DirectedAddStep Step("EM11", MakeEmployeeRecord<TfrmEmpEducation>);

void TfrmEmpEducation::DesignFields(Page &page)
{
    SetCaption("Employee Education");
    Page &left = page.Column(), &right = page.Column();
    Page &studies = left.Group(" Studies ");
    studies.Add(pdeInstitution, "Institution Name", "institution_name").Length(50).Required();
    studies.Add(pdcbInstitutionType, "Institution Type", "institution_type")
        .Codes("io_EducationInstitution")
        .Required();
    studies.Add(pdcbDegree, "Degree Type", "Degree").Codes("io_EducationDegree").Null();
    studies.Add(pdeMajorStudy, "Major Study", "Major_study").Length(50).Null();
    studies.Add(pdeOtherStudy, "Other Study", "other_study").Length(50).Null();
    AddMonths(studies);
    studies.Add(pdckIncludeInAutoResume, "Include in Auto Resume", "IncludeInAutoResume");
    Page &reference = left.Group(" Reference ");
    reference.Add(pdckReferenceCheck, "Check", "Reference_Check");
    reference.Add(pdmeReferenceDate, "Date", "Reference_Date").Null();
    AddAddress(right.Group(" Address "));
    SetActiveControl(pdeInstitution->GetEdt());
    resize(Scaled(960, this), Scaled(560, this));
}

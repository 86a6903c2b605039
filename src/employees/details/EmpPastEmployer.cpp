#include "employees/details/EmpPastEmployer.h"

#include "controls/layout/Page.h"
#include "foundation/values/Formats.h"

static const ScreenEntered Entered{{.Loader = TLoader::LoadPastEmployerForm,
                                    .ScreenID = "EM04",
                                    .Open = OpenEmployeeRecord<TfrmEmpPastEmployer>,
                                    .Sample = {.Key = "00000001", .Context = "00000001"}}};
static const DirectedAddStep Step("EM04", MakeEmployeeRecord<TfrmEmpPastEmployer>);

void TfrmEmpPastEmployer::DesignFields(Page &page)
{
    SetCaption("Employee Past Employer");
    Page &left = page.Column(), &right = page.Column();
    Page &job = left.Group(" Job ");
    job.Add(pdeCompany, "Company Name", "company_name").Length(50).Required();
    job.Add(pdeBusinessType, "Type of Business", "BusinessType").Length(50).Null();
    job.Add(pdeJobTitle, "Job Title", "Job_Title").Length(50).Null();
    AddMonths(job);
    job.Add(pdckPartTime, "Part Time", "Part_Time");
    job.Add(pdmemoJobDescription, "Job Description", "Job_Description").Length(4096).Lines(4).Null();
    job.Add(pdnumStartPay, "Start Pay", "Hourly_Start_Pay").Length(8).Width(80).Null().OnExit([this] {
        ShowYearlyPay();
    });
    job.Beside(lblStartPay);
    job.Add(pdnumEndPay, "End Pay", "Hourly_End_Pay").Length(8).Width(80).Null().OnExit([this] { ShowYearlyPay(); });
    job.Beside(lblEndPay);
    job.Add(pdeSupervisor, "Supervisor Name", "Supervisor_Name").Length(50).Null();
    job.Add(pdeSupervisorTitle, "Supervisor Title", "Supervisor_Title").Length(50).Null();
    job.Add(pdeHowGotJob, "How did you get this job?", "HowGotJob").Length(50).Null();
    job.Add(pdeHiringPerson, "Hiring Person", "HiringPerson").Length(50).Null();
    job.Add(pdeHiringPersonTitle, "Hiring Person Title", "HiringPersonTitle").Length(50).Null();
    job.Add(pdcbTermination, "Termination Code", "Termination_Code").Codes("io_TerminationCode").Null();
    job.Add(pdmemoTermination, "Comments", "Termination_Comment").Length(254).Lines(3).Null();
    job.Add(pdckIncludeInAutoResume, "Include in Auto Resume", "IncludeInAutoResume");
    AddAddress(right.Group(" Address "));
    DesignReference(right.Group(" Reference "));
    resize(Scaled(1000, this), Scaled(780, this));
}

void TfrmEmpPastEmployer::DesignReference(Page &group)
{
    group.Add(pdckReferenceAllowed, "Allowed", "Reference_allowed");
    group.Add(pdckReferenceCheck, "Check", "Reference_Check");
    group.Add(pdmeReferenceDate, "Date", "Reference_Date").Null();
    group.Add(pdcbReferenceUser, "User", "reference_user").Codes("cfg_UserProfile").Null();
    group.Add(pdeContactName, "Contact Name", "reference_Contact_name").Length(50).Null();
    group.Add(pdeContactTitle, "Contact Title", "reference_Contact_Title").Length(50).Null();
    group.Add(pdcbPerformance, "Performance", "reference_performance").Codes("io_ReferenceRating").Null();
    group.Add(pdcbAttitude, "Attitude", "reference_attitude").Codes("io_ReferenceRating").Null();
    group.Add(pdcbAttendance, "Attendance", "reference_attendance").Codes("io_ReferenceRating").Null();
    group.Add(pdcbRehire, "Rehire", "reference_rehire").Codes("io_ReferenceRehire").Null();
    group.Add(pdmemoResults, "Results", "reference_comment").Length(4096).Lines(4).Null();
}

void TfrmEmpPastEmployer::RecordLoaded()
{
    TEmpPastForm::RecordLoaded();
    ShowYearlyPay();
}

void TfrmEmpPastEmployer::ShowYearlyPay()
{
    for (const auto &[pay, label] : {std::pair(pdnumStartPay, lblStartPay), std::pair(pdnumEndPay, lblEndPay)})
        label->setText(FormatNumber("$,0.00", pay->GetValue() * Decimal(HoursOfYear)));
}

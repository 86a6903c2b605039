#include "employees/details/EmpInterviewSummary.h"

#include "controls/layout/Page.h"
#include "foundation/user/User.h"

static const ScreenEntered Entered{
    {.Loader = TLoader::LoadEmployeeSummaryForm,
     .ScreenID = "EM10",
     .Open = [](const TOpenRequest &request) { OpenEmployeeDetail<TfrmEmpInterviewSummary>(request.Key); },
     .Sample = {.Key = "00000001"}}};
static const DirectedAddStep Step("EM10", MakeEmployeeDetail<TfrmEmpInterviewSummary>);

void TfrmEmpInterviewSummary::DesignFields(Page &page)
{
    SetCaption("Employee Interview Summary");
    MenuRegular->OptionsMenu()->AddSection().Add(
        "Interview Worksheet", 0, [this] { OpenScreen(TLoader::LoadEmployeeInterviewForm, {.Key = FEmployeeID}); });
    Page &left = page.Column(), &right = page.Column();
    left.Add(pdcbUser, "User", "Interview_user").Required().Codes("cfg_UserProfile");
    left.Add(pdcbCom, "Communication", "communication").Required().Codes("io_interviewcommunication");
    left.Add(pdcbPenmanship, "Penmanship", "penmanship").Required().Codes("io_interviewpenmanship");
    left.Add(pdcbComposure, "Composure", "composure").Required().Codes("io_interviewcomposure");
    left.Add(pdcbGrooming, "Grooming", "grooming").Required().Codes("io_interviewgrooming");
    left.Add(pdeUser1, "user-defined", "User_Defined_1").Length(50).Null();
    left.Add(pdeUser2, "user-defined", "User_Defined_2").Length(50).Null();
    left.Add(pdeUser3, "user-defined", "User_Defined_3").Length(50).Null();
    right.Add(pddtDate, "Date/Time", "Interview_DateTime").Required();
    right.Add(pdcbSpeech, "Speech", "speech").Required().Codes("io_interviewspeech");
    right.Add(pdcbAttire, "Attire", "attire").Required().Codes("io_interviewattire");
    page.Add(pdmemoMonitor, "Monitor Comment  ", "monitor_comment").Length(4096).Lines(4).Wide().Null();
    page.Add(pdmemoComment, "Other Comments", "comment").Length(4096).Lines(6).Wide().Null();
    LabelUserDefined({{"Interview_UD_1", pdeUser1}, {"Interview_UD_2", pdeUser2}, {"Interview_UD_3", pdeUser3}});
    resize(Scaled(900, this), Scaled(520, this));
}

void TfrmEmpInterviewSummary::PrepareNewRecord()
{
    User.SelectUser(*pdcbUser);
}

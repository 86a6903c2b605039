#include "controls/fields/JexCombo.h"
#include "controls/fields/JexDateTime.h"
#include "controls/fields/JexxMemo.h"
#include "foundation/user/User.h"
#include "screens/bases/DetailFields.h"
#include "screens/shared/OwnFields.h"

// What the interviewer thinks of an applicant.
static void InterviewSummary(TDetailForm &form, Page &page)
{
    form.resize(Scaled(900, &form), Scaled(520, &form));
    form.MenuRegular->OptionsMenu()->AddSection().Add(
        "Interview Worksheet", 0, [&form] { OpenScreen(TLoader::LoadEmployeeInterviewForm, {.Key = form.OwnerID()}); });
    Page &left = page.Column(), &right = page.Column();
    TJexCombo *user = left.New<TJexCombo>("pdcbUser", "User", "Interview_user").Required().Codes("cfg_UserProfile");
    const auto grade = [](Page &column, const char *name, const QString &caption) {
        column.New<TJexCombo>(name, caption, caption.toLower()).Required().Codes("io_interview" + caption.toLower());
    };
    grade(left, "pdcbCom", "Communication");
    grade(left, "pdcbPenmanship", "Penmanship");
    grade(left, "pdcbComposure", "Composure");
    grade(left, "pdcbGrooming", "Grooming");
    DesignOwnFields(left, "Interview_UD_", 1, 3);
    right.New<TJexDateTime>("pddtDate", "Date/Time", "Interview_DateTime").Required();
    grade(right, "pdcbSpeech", "Speech");
    grade(right, "pdcbAttire", "Attire");
    page.New<TJexxMemo>("pdmemoMonitor", "Monitor Comment  ", "monitor_comment").Length(4096).Lines(4).Wide().Null();
    page.New<TJexxMemo>("pdmemoComment", "Other Comments", "comment").Length(4096).Lines(6).Wide().Null();
    form.OnNew = [user] { User.SelectUser(*user); };
}

// Up to fifty results of tests, whose names are the agency's own.
static void TestScores(TDetailForm &form, Page &page)
{
    form.resize(Scaled(1080, &form), Scaled(660, &form));
    constexpr int count = 50, rows = 17;
    Page *const columns[] = {&page.Column(), &page.Column(), &page.Column()};
    for (int i = 0; i < count; ++i) {
        const QString number = QString::number(i + 1);
        columns[i / rows]
            ->New<TJexxEdit>("pdeScore" + number, OwnFieldName("Test_UD_" + number), "Score_" + number)
            .Length(50)
            .Width(180)
            .Null();
    }
    page.New<TJexxMemo>("pdmemoComment", "Comment", "Comment").Length(4096).Lines(5).Wide().Null();
}

static const TDetailKind Kinds[] = {
    {.Loader = TLoader::LoadEmployeeSummaryForm,
     .ScreenID = "EM10",
     .Name = "frmEmpInterviewSummary",
     .Table = "EmployeeInterviewSummary",
     .Owner = "Employee_ID",
     .Design = InterviewSummary,
     .Dossier = "frmEmployeeInterviewSummary"},
    {.Loader = TLoader::LoadEmployeeTestScore,
     .ScreenID = "EM08",
     .Name = "frmEmpTestScore",
     .Table = "EmployeeTestScore",
     .Owner = "Employee_ID",
     .Design = TestScores,
     .Dossier = "frmEmployeeTestScores"},
};
static const bool Entered = EnterDetails(Kinds);

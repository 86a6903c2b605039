#include "employees/details/EmpTestScore.h"

#include "controls/layout/Page.h"

static const ScreenEntered Entered{
    {.Loader = TLoader::LoadEmployeeTestScore,
     .ScreenID = "EM08",
     .Open = [](const TOpenRequest &request) { OpenEmployeeDetail<TfrmEmpTestScore>(request.Key); },
     .Sample = {.Key = "00000001"}}};
static const DirectedAddStep Step("EM08", MakeEmployeeDetail<TfrmEmpTestScore>);

void TfrmEmpTestScore::DesignFields(Page &page)
{
    SetCaption("Employee Test Scores");
    Page *const columns[] = {&page.Column(), &page.Column(), &page.Column()};
    constexpr std::size_t rows = 17;
    std::vector<std::pair<QString, TJexPanel *>> labels;
    for (std::size_t i = 0; i < Scores.size(); ++i) {
        const QString number = QString::number(i + 1);
        Scores[i] = Own<TJexxEdit>(("pdeScore" + number).toLatin1().constData());
        columns[i / rows]->Add(Scores[i], "user-defined", "Score_" + number).Length(50).Width(180).Null();
        labels.emplace_back("Test_UD_" + number, Scores[i]);
    }
    LabelUserDefined(labels);
    page.Add(pdmemoComment, "Comment", "Comment").Length(4096).Lines(5).Wide().Null();
    resize(Scaled(1080, this), Scaled(660, this));
}

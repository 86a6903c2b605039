#include "employees/details/EmpInterview.h"

#include "controls/fields/SpellCheck.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "controls/services/ScreenServices.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "screens/bases/RecordOwner.h"

#include <QMenu>

namespace
{
const ScreenEntered Entered({.Loader = TLoader::LoadEmployeeInterviewForm,
                             .ScreenID = "EM09",
                             .Open = [](const TOpenRequest &request) { OpenRecord<TfrmEmpInterview>(request.Key); },
                             .Sample = {.Key = "00000001"},
                             .Of = KeyOf("EM")});
const TRecordOwner &Employee = RecordOwner("Employee_ID");

// What belongs to an interview.
constexpr struct {
    const char *Caption, *Button;
    TLoader Loader;
    const char *ScreenID;
} Neighbours[] = {
    {"&Master", "", TLoader::LoadEmployeeMasterForm, "EM01"},
    {"&Application", "A&pplication", TLoader::LoadEmployeeApplicationForm, "EM13"},
    {"A&vailability", "&Availability", TLoader::LoadEmployeeAvailabilityForm, "EM12"},
    {"&Education", "E&ducation", TLoader::LoadEmployeeEducationList, "VW68"},
    {"&Interview Summary", "&Summary", TLoader::LoadEmployeeSummaryForm, "EM10"},
    {"&Past Employers", "E&mployers", TLoader::LoadEmployeePastEmployerList, "VW69"},
    {"S&kills", "", TLoader::LoadSkillForm, "EM05"},
};
} // namespace

TfrmEmpInterview::TfrmEmpInterview() : TRecordForm("EM09", "EmployeeInterview")
{
    FFormName = "frmEmployeeInterview";
    resize(Scaled(960, this), Scaled(600, this));
}

// ---- Design

void TfrmEmpInterview::Design()
{
    Page page(Content());
    DesignOwner(page, Employee);
    Page &left = page.Column(), &right = page.Column();
    left.Add(pdcbCategory, "&Category").Codes("io_InterviewCategory").Sorted().NoClear().NotSaved().OnChange([this] {
        ShowCategory();
    });
    StaysUsable(pdcbCategory);
    left.Add(lbxCategories);
    right.Add(memoQuestion);
    right.Add(memoPrompt);
    right.Add(Memo1);
    Page &buttons = page.Row();
    for (const auto &each : Neighbours)
        if (*each.Button) {
            auto *button = new TJexButton;
            buttons.Add(button, each.Button).OnClick([this, &each] { OpenScreen(each.Loader, {.Key = FID}); });
            FButtons.emplace_back(button, each.ScreenID);
        }
    buttons.Add(new QLabel); // they stand at the left

    QFont bold = font();
    bold.setBold(true);
    memoQuestion->setFont(bold);
    for (QLabel *label : {memoQuestion, memoPrompt})
        label->setWordWrap(true);
    lbxCategories->AllowChecking = false;
    On(lbxCategories, &QListWidget::currentRowChanged, [this](int row) {
        if (row >= 0 && row != FCurrent) {
            CommitAnswer();
            ShowQuestion(row);
        }
    });
    Memo1->setTabChangesFocus(true);
    Memo1->setContextMenuPolicy(Qt::CustomContextMenu);
    On(Memo1, &QWidget::customContextMenuRequested, [this](const QPoint &place) {
        const std::unique_ptr<QMenu> menu(Memo1->createStandardContextMenu());
        if (User.MSWordAccessOK) {
            menu->addSeparator();
            QAction *check = menu->addAction("Check Spelling");
            check->setEnabled(!Memo1->isReadOnly());
            On(check, &QAction::triggered, [this] { CheckMemoTextSpelling(*Memo1); });
        }
        menu->exec(Memo1->mapToGlobal(place));
    });
    SetActiveControl(Memo1);
    MakeOptions();
}

void TfrmEmpInterview::MakeOptions()
{
    TMenuSection &neighbours = MenuRegular->OptionsMenu()->AddSection();
    for (const auto &each : Neighbours)
        neighbours.Add(each.Caption, 0, [this, &each] { OpenScreen(each.Loader, {.Key = FID}); });
    for (TMenuItem *options : OptionsMenus()) {
        TMenuSection &moves = options->AddSection();
        moves.Add("Previous Category", 0, [this] { MoveCategory(-1); })->SetShortcut(Qt::CTRL | Qt::Key_P);
        moves.Add("Next Category", 0, [this] { MoveCategory(+1); })->SetShortcut(Qt::CTRL | Qt::Key_N);
        moves.Add("Previous Question", 0, [this] { MoveQuestion(-1); })->SetShortcut(Qt::Key_F11);
        moves.Add("Next Question", 0, [this] { MoveQuestion(+1); })->SetShortcut(Qt::Key_F12);
    }
}

// ---- Opening

bool TfrmEmpInterview::ReadFields()
{
    ShowOwner(*this, Employee, FID);
    ReadAnswers();
    FBefore = FAnswers;
    FCurrent = -1; // what stands there is an older answer
    pdcbCategory->SetItemIndex(std::max(0, pdcbCategory->GetItemIndex()));
    ShowCategory();
    return true;
}

void TfrmEmpInterview::FormShow()
{
    TRecordForm::FormShow();
    if (!Wizard())
        SetCaption(FCaptionHeader + " - " + Employee.NameOf(FID));
}

void TfrmEmpInterview::SetButtons(bool updateMode)
{
    TRecordForm::SetButtons(updateMode);
    for (const auto &[button, screen] : FButtons) {
        SetEnabled(button, updateMode && !Wizard() && Allows(screen)); // steps of their own there
    }
}

void TfrmEmpInterview::ReadAnswers()
{
    FAnswers.clear();
    for (const TNamedRow &row :
         db1->Rows(Sql("SELECT Question_ID, Answer_Text FROM EmployeeInterview WHERE EMPLOYEE_ID = ?", FID)))
        FAnswers[row.Text("Question_ID")] = row.Text("Answer_Text");
}

// ---- Categories and questions

void TfrmEmpInterview::ShowCategory()
{
    CommitAnswer();
    FQuestions.clear();
    const QSignalBlocker quiet(lbxCategories);
    lbxCategories->clear();
    for (const TNamedRow &row :
         db1->Rows(Sql("SELECT Question_ID, Question_Short, Question_Long, Prompt FROM cfg_employeeInterview "
                       "WHERE Category = ? ORDER BY Sequence, Question_ID",
                       pdcbCategory->GetCDCode()))) {
        FQuestions.push_back({row.Text("Question_ID"), row.Text("Question_Long"), row.Text("Prompt")});
        lbxCategories->AddItem(row.Text("Question_Short"), FAnswers.contains(FQuestions.back().ID));
    }
    ShowQuestion(FQuestions.empty() ? -1 : 0);
}

void TfrmEmpInterview::ShowQuestion(int index)
{
    const QSignalBlocker quiet(lbxCategories);
    FCurrent = index;
    lbxCategories->setCurrentRow(index);
    memoQuestion->setText(Current() ? Current()->Text : QString());
    memoPrompt->setText(Current() ? Current()->Prompt : QString());
    Memo1->setPlainText(StoredAnswer());
    SetEnabled(Memo1, Current());
}

void TfrmEmpInterview::MoveCategory(int step)
{
    const int count = pdcbCategory->Count();
    if (count == 0)
        return;
    CommitAnswer();
    pdcbCategory->SetItemIndex((pdcbCategory->GetItemIndex() + step + count) % count);
    ShowCategory();
}

void TfrmEmpInterview::MoveQuestion(int step)
{
    const int count = int(FQuestions.size());
    if (count == 0)
        return;
    CommitAnswer();
    ShowQuestion((FCurrent + step + count) % count);
}

const TfrmEmpInterview::Question *TfrmEmpInterview::Current() const
{
    return FCurrent >= 0 && FCurrent < int(FQuestions.size()) ? &FQuestions[std::size_t(FCurrent)] : nullptr;
}

QString TfrmEmpInterview::StoredAnswer() const
{
    const auto found = Current() ? FAnswers.find(Current()->ID) : FAnswers.end();
    return found == FAnswers.end() ? QString() : found->second;
}

// ---- Answers

void TfrmEmpInterview::CommitAnswer()
{
    const QString answer = Answer();
    if (!Current() || answer == StoredAnswer() || !MayEdit())
        return;
    FChanged = true;
    Transaction transaction(*db1);
    WriteAnswer(Current()->ID, answer);
    transaction.Commit();
    AnswerStored();
}

void TfrmEmpInterview::AnswerStored()
{
    const QString answer = Answer();
    if (answer.isEmpty())
        FAnswers.erase(Current()->ID);
    else
        FAnswers[Current()->ID] = answer;
    lbxCategories->SetChecked(FCurrent, !answer.isEmpty());
}

void TfrmEmpInterview::WriteAnswer(const QString &question, const QString &answer)
{
    db1->ExecuteCommand(Sql("DELETE FROM EmployeeInterview WHERE EMPLOYEE_ID = ? AND Question_ID = ?", FID, question));
    if (!answer.isEmpty())
        db1->ExecuteCommand(
            Sql("INSERT INTO EmployeeInterview (Question_ID, Answer_Text, Employee_ID) VALUES (?, ?, ?)", question,
                answer, FID));
}

void TfrmEmpInterview::RestoreAnswers()
{
    Transaction transaction(*db1);
    db1->ExecuteCommand(Sql("DELETE FROM EmployeeInterview WHERE EMPLOYEE_ID = ?", FID));
    for (const auto &[question, answer] : FBefore)
        WriteAnswer(question, answer);
    transaction.Commit();
    FAnswers = FBefore;
    FChanged = false;
    ShowQuestion(FCurrent);
    for (std::size_t i = 0; i < FQuestions.size(); ++i)
        lbxCategories->SetChecked(int(i), FAnswers.contains(FQuestions[i].ID));
}

// ---- Commands

bool TfrmEmpInterview::StoreFields(bool)
{
    if (Current())
        WriteAnswer(Current()->ID, Answer());
    return true;
}

void TfrmEmpInterview::Saved(bool)
{
    if (Current())
        AnswerStored();
    FBefore = FAnswers;
    FChanged = false;
}

// Closing would store what stands in the answer.
void TfrmEmpInterview::Deleted()
{
    FAnswers.clear();
    Memo1->clear();
}

void TfrmEmpInterview::FormClose(TCloseAction &action)
{
    CommitAnswer();
    TRecordForm::FormClose(action);
}

void TfrmEmpInterview::bRefreshClick()
{
    if (!ChangesMade())
        TRecordForm::bRefreshClick();
    else if (RefreshPrompt())
        RestoreAnswers();
}

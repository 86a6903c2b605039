#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckListBox.h"
#include "controls/fields/JexCombo.h"
#include "screens/bases/RecordForm.h"

#include <QPlainTextEdit>
#include <map>

// The interview of an applicant, question by question. An answer is stored as soon as the interviewer moves on; leaving
// without saving puts back what there was before.
class TfrmEmpInterview : public TRecordForm
{
public:
    TfrmEmpInterview();

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void SetButtons(bool updateMode) override;
    bool ChangesMade() override { return FChanged || Answer() != StoredAnswer(); }
    void bRefreshClick() override;

    TJexCombo *pdcbCategory = Own<TJexCombo>("pdcbCategory");
    TJexCheckListBox *lbxCategories = Own<TJexCheckListBox>("lbxCategories"); // its questions; ticked: answered
    QLabel *memoQuestion = Own<QLabel>("memoQuestion"), *memoPrompt = Own<QLabel>("memoPrompt");
    QPlainTextEdit *Memo1 = Own<QPlainTextEdit>("Memo1"); // the answer

protected:
    TTableRecord Key() const override { return {{"EMPLOYEE_ID", FID}}; }
    bool ReadFields() override;
    bool StoreFields(bool isNew) override;
    void Saved(bool isNew) override;
    void LoseChanges() override { RestoreAnswers(); }
    void AllowChanges(bool allowed) override { Memo1->setReadOnly(!allowed); }
    void Deleted() override;

private:
    struct Question {
        QString ID, Text, Prompt;
    };
    using Answers = std::map<QString, QString>; // by the question's id

    void MakeOptions();
    void ReadAnswers();
    void ShowCategory();
    void ShowQuestion(int index);
    void MoveCategory(int step);
    void MoveQuestion(int step);
    const Question *Current() const;
    QString Answer() const { return Memo1->toPlainText().trimmed(); }
    QString StoredAnswer() const;
    void CommitAnswer();
    void AnswerStored();
    void WriteAnswer(const QString &question, const QString &answer);
    void RestoreAnswers();

    std::vector<Question> FQuestions; // of the category
    int FCurrent = -1;
    Answers FAnswers, FBefore; // as they are stored; as they were when the interview began, or was saved
    bool FChanged = false;
    std::vector<std::pair<TJexButton *, const char *>> FButtons; // with the screen that each opens
};

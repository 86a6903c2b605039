#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexMaskEdit.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "employees/details/Attachments.h"
#include "employees/details/EmpInterview.h"
#include "employees/details/EmployeeACA.h"
#include "employees/lists/EmpBioLookUp.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "screens/bases/DetailForm.h"
#include "screens/shared/Qualifications.h"
#include "support/AgencyTest.h"

#include <QDir>
#include <QFile>

// The employee screens that hold many records, or many fields, of one employee.

namespace
{
class EmpRecordsTest : public AgencyTest
{
protected:
    template <class T> T *Open(TLoader loader, const TOpenRequest &request)
    {
        OpenScreen(loader, request);
        Serve();
        T *found = nullptr; // the newest
        for (TForm *form : g_wq.Forms())
            if (auto *screen = dynamic_cast<T *>(form))
                found = screen;
        return found;
    }
    // Presses Save; what was told meanwhile.
    QString Save()
    {
        Press(Qt::Key_F9);
        Serve();
        return TakeMessages();
    }
    const QString Id = "00000001";
};

TEST_F(EmpRecordsTest, SkillsAreEditedInTheListAndSavedAtOnce)
{
    auto *form = Open<TQualificationsForm>(TLoader::LoadSkillForm, {.Key = Id});
    ASSERT_TRUE(form);
    SavePicture(form, "EmpSkills");
    EXPECT_EQ(LayoutFaults(form), "");
    TJexGridSQL &grid = *form->viewGridSQL;
    const int count = grid.GetRowCount();
    ASSERT_GT(count, 1);
    EXPECT_FALSE(form->ChangesMade());

    const QString skill = Stored(Sql("SELECT TOP 1 Code FROM IO_Skill K "
                                     "WHERE NOT EXISTS (SELECT * FROM EmployeeSkill "
                                     "WHERE Skill_ID = K.Code AND EMPLOYEE_ID = ?)",
                                     Id));
    WhenModal([&](TForm &dialog) {
        Type(&dialog, "pdeCode", skill);
        Type(&dialog, "pdeYears", "4");
        Press(Qt::Key_F9);
    });
    Press(Qt::Key_F4);
    EXPECT_EQ(grid.GetRowCount(), count + 1);
    grid.SetRow(1);
    form->MenuRegular->OptionsMenu()->SubMenuItemByCaption("Delete Current", true)->OnClick();
    EXPECT_EQ(Stored(Sql("SELECT COUNT(*) FROM EmployeeSkill WHERE EMPLOYEE_ID = ?", Id)), QString::number(count));
    EXPECT_TRUE(form->ChangesMade());
    db1->ExecuteCommand(Sql("INSERT INTO EmployeeSkill (EMPLOYEE_ID, Skill_ID, Status, Actual_Job_Experience) "
                            "SELECT TOP 1 ?, Code, '1', 0 FROM IO_Skill K WHERE Code <> ? AND NOT EXISTS "
                            "(SELECT * FROM EmployeeSkill WHERE Skill_ID = K.Code AND EMPLOYEE_ID = ?)",
                            Id, skill, Id)); // from the web, meanwhile
    EXPECT_EQ(Save(), "");
    EXPECT_FALSE(g_wq.FindForm<TQualificationsForm>());
    EXPECT_EQ(Stored(Sql("SELECT COUNT(*) FROM EmployeeSkill WHERE EMPLOYEE_ID = ?", Id)), QString::number(count + 1));
    EXPECT_EQ(
        Stored(Sql("SELECT Years_Experience FROM EmployeeSkill WHERE EMPLOYEE_ID = ? AND Skill_ID = ?", Id, skill)),
        "4");
}

TEST_F(EmpRecordsTest, DOTCodesAreStoredByTheirCodes)
{
    auto *form = Open<TQualificationsForm>(TLoader::LoadDOTCodeForm, {.Key = Id});
    ASSERT_TRUE(form);
    SavePicture(form, "EmpDOTcode");
    form->viewGridSQL->SetCellText("Confidence", "2 Fair", 1);
    EXPECT_EQ(Save(), "");
    EXPECT_EQ(Stored(Sql("SELECT Confidence FROM EmployeeDOT WHERE EMPLOYEE_ID = ? AND DOT_Code = '201362030'", Id)),
              "2");
}

TEST_F(EmpRecordsTest, ScoresHaveTheAgencysNames)
{
    auto *form = Open<TDetailForm>(TLoader::LoadEmployeeTestScore, {.Key = Id});
    ASSERT_TRUE(form);
    SavePicture(form, "EmpTestScore");
    EXPECT_EQ(form->Find<TJexxEdit>("pdeScore50")->GetLabel(), "user-defined");
    Type(form, "pdeScore50", "98 %");
    EXPECT_EQ(Save(), "");
    EXPECT_EQ(Stored(Sql("SELECT Score_50 FROM EmployeeTestScore WHERE EMPLOYEE_ID = ?", Id)), "98 %");
    const QString brief = Sql("EXECUTE JexQuillon_CAREER_QUICKVIEW 'TestScore', ?", Id);
    EXPECT_TRUE(db1->GetNColumnsToList(brief).contains("Following Steps: 98 %"));
    LogIn("RUTH", {{"EM08", stNoAccess}});
    EXPECT_EQ(Stored(brief), "You don't have permission to see this.");
}

TEST_F(EmpRecordsTest, NothingIsStoredForSomebodyWhoWasDeleted)
{
    const QString gone = "99999999";
    db1->ExecuteCommand(Sql("INSERT EmployeeMaster (Employee_ID, First_Name, Last_Name) VALUES (?, 'A', 'B')", gone));
    ASSERT_TRUE(Open<TDetailForm>(TLoader::LoadEmployeeTestScore, {.Key = gone}));
    db1->ExecuteCommand(Sql("EXECUTE DELETE_EMPLOYEE ?", gone));
    EXPECT_TRUE(Save().startsWith("This employee no longer exists."));
    EXPECT_EQ(Stored(Sql("SELECT COUNT(*) FROM EmployeeTestScore WHERE Employee_ID = ?", gone)), "0");
}

TEST_F(EmpRecordsTest, EachSchoolHasAScreenOfItsOwn)
{
    const QString school = Stored(Sql("SELECT MIN(EDUCATION_ID) FROM EmployeeEducation WHERE EMPLOYEE_ID = ?", Id));
    auto *stored = Open<TDetailForm>(TLoader::LoadEducationForm, {.Key = school, .Context = Id});
    ASSERT_TRUE(stored);
    SavePicture(stored, "EmpEducation");
    EXPECT_EQ(LayoutFaults(stored), "");
    auto *fresh = Open<TDetailForm>(TLoader::LoadEducationForm, {.Context = Id});
    ASSERT_NE(fresh, stored);
    Type(fresh, "pdeInstitution", "Night School of O'Fallon");
    fresh->Find<TJexCombo>("pdcbInstitutionType")->SetItemIndex(1);
    fresh->Find<TJexMaskEdit>("pdmeStartDate")->SetEditText("13/2019");
    EXPECT_EQ(Save(), "The month / year entered is invalid. Please enter a valid month / year.");
    EXPECT_EQ(fresh->Find<TJexMaskEdit>("pdmeStartDate")->GetEditText(), "13/2019");
    fresh->Find<TJexMaskEdit>("pdmeStartDate")->SetEditText("09/2019");
    EXPECT_EQ(Save(), "");
    EXPECT_EQ(Stored("SELECT Start_Date FROM EmployeeEducation WHERE institution_name = 'Night School of O''Fallon'"),
              "092019");
    EXPECT_TRUE(stored->Showing());
    Answer(mrYes);
    stored->bDeleteClick();
    EXPECT_EQ(Stored(Sql("SELECT COUNT(*) FROM EmployeeEducation WHERE EDUCATION_ID = ?", school)), "0");
    EXPECT_EQ(Stored(Sql("SELECT COUNT(*) FROM EmployeeEducation WHERE EMPLOYEE_ID = ?", Id)), "1");
}

TEST_F(EmpRecordsTest, PastPayIsShownForAYear)
{
    const QString employer =
        Stored(Sql("SELECT MIN(Past_Employer_ID) FROM EmployeePastEmployer WHERE EMPLOYEE_ID = ?", Id));
    auto *form = Open<TDetailForm>(TLoader::LoadPastEmployerForm, {.Key = employer, .Context = Id});
    ASSERT_TRUE(form);
    SavePicture(form, "EmpPastEmployer");
    EXPECT_EQ(LayoutFaults(form), "");
    EXPECT_FALSE(form->ChangesMade());
    Type(form, "pdnumStartPay", "12.50");
    Press(Qt::Key_Tab);
    EXPECT_EQ(TextOf(form, "lblStartPay"), "$26,000.00");
    Type(form, "pdePostalCode", "62701");
    Press(Qt::Key_Tab);
    EXPECT_EQ(TextOf(form, "lblCityState"), "Springfield / IL");
    EXPECT_EQ(Save(), "");
}

TEST_F(EmpRecordsTest, ARequirementThatIsMetAlreadyIsShown)
{
    const QString met =
        Stored(Sql("SELECT MIN(Assignment_Requirement) FROM EmployeeAssignmentRequirements WHERE EMPLOYEE_ID = ?", Id));
    ASSERT_NE(met, "");
    auto *form = Open<TDetailForm>(TLoader::LoadEmployeeAssignmentRequirementsForm, {.Context = Id});
    ASSERT_TRUE(form);
    Type(form, "pdeCode", "nowhere");
    Press(Qt::Key_Tab);
    EXPECT_EQ(TakeMessages(), "This Requirement is not valid. Please enter a valid assignment requirement code.");
    Type(form, "pdeCode", met);
    Press(Qt::Key_Tab);
    EXPECT_TRUE(form->Find<TJexxDate>("pdmeDateMet")->GetDate().isValid());
    EXPECT_TRUE(form->Find<TJexxEdit>("pdeCode")->IsReadOnly());
    EXPECT_NE(TextOf(form, "lblCode"), "");
    SavePicture(form, "EmpAssignReqs");
    EXPECT_EQ(LayoutFaults(form), "");
    Type(form, "pdmComment", "Shown again");
    EXPECT_EQ(Save(), "");
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM EmployeeAssignmentRequirements WHERE Comment = 'Shown again'"), "1");

    // Also when Save follows the code at once: it doesn't close as if a new one had been stored.
    form = Open<TDetailForm>(TLoader::LoadEmployeeAssignmentRequirementsForm, {.Context = Id});
    Type(form, "pdeCode", met);
    EXPECT_EQ(Save(), "");
    ASSERT_EQ(g_wq.FindForm<TDetailForm>(), form);
    EXPECT_EQ(TextOf(form, "pdmComment"), "Shown again");
}

TEST_F(EmpRecordsTest, TheTypeOfACredentialSaysWhatItNeeds)
{
    auto *form = Open<TDetailForm>(TLoader::LoadCredentialForm, {.Context = Id});
    ASSERT_TRUE(form);
    Type(form, "pdmComment", "Which one?");
    EXPECT_NE(Save(), "");
    Type(form, "pdeCode", "CDL");
    Press(Qt::Key_Tab);
    EXPECT_TRUE(form->Find<TJexCheckbox>("pdcbCanAssignIfExpired")->GetChecked());
    EXPECT_EQ(form->Find<TJexNumEdit>("jexnumAlertDays")->GetValue(), Decimal(30));
    form->Find<TJexxDate>("pdmeIssueDate")->SelectToday(-10);
    EXPECT_NE(Save(), ""); // its end is missing
    form->Find<TJexxDate>("pdmeExpirationDate")->SelectToday(300);
    EXPECT_EQ(Save(), "");

    form = Open<TDetailForm>(TLoader::LoadCredentialForm, {.Key = "CDL", .Context = Id});
    EXPECT_EQ(TextOf(form, "lblAttachments"), "0 Attachments On File");
    WhenModal([](TForm &dialog) {
        QFile license(QDir::temp().filePath("license.txt"));
        license.open(QFile::WriteOnly);
        license.write("Class A");
        license.close();
        dynamic_cast<TfrmAttachmentTitle &>(dialog).SetFile(license.fileName());
        Press(Qt::Key_F9);
        license.remove();
    });
    Click(form, "lblAttachments");
    Serve();
    auto *files = g_wq.FindForm<TfrmAttachments>();
    ASSERT_TRUE(files);
    EXPECT_EQ(files->viewGridSQL->CellText("File Name"), "license.txt");
    EXPECT_EQ(Stored("SELECT CONVERT(varchar(10), CONVERT(varbinary(10), Blob)) FROM ATTACHMENTS "
                     "WHERE Context_ID = '00000001*CDL'"),
              "Class A");
    SavePicture(files, "Attachments");
    EXPECT_EQ(LayoutFaults(files), "");
    files->Close();
    Serve();
    g_wq.ShowForm(form);
    form->FormActivate();
    EXPECT_EQ(TextOf(form, "lblAttachments"), "1 Attachment On File");
    SavePicture(form, "EmployeeCredentials");
    EXPECT_EQ(LayoutFaults(form), "");
    Answer(mrNo);
    form->bDeleteClick();
    EXPECT_TRUE(TakeMessages().contains("- 1 attachment "));
}

TEST_F(EmpRecordsTest, AnswersAreStoredWhenTheInterviewerMovesOn)
{
    db1->ExecuteCommand(Sql("DELETE FROM EmployeeInterview WHERE EMPLOYEE_ID = ?", Id));
    db1->ExecuteCommand(Sql("INSERT INTO EmployeeInterview VALUES (?, '3', 'Lathes')", Id));
    const auto stored = [this] {
        return db1
            ->GetOneColumn(
                Sql("SELECT Answer_Text FROM EmployeeInterview WHERE EMPLOYEE_ID = ? ORDER BY Question_ID", Id), 1)
            .join('|');
    };
    auto *form = Open<TfrmEmpInterview>(TLoader::LoadEmployeeInterviewForm, {.Key = Id});
    ASSERT_TRUE(form);
    form->pdcbCategory->SelectCode("EXP");
    Press(Qt::Key_N, Qt::ControlModifier);
    Press(Qt::Key_P, Qt::ControlModifier); // loads it
    EXPECT_EQ(form->Memo1->toPlainText(), "Lathes");
    form->Memo1->setPlainText("");
    Press(Qt::Key_F12);
    Type(form->Memo1, "O'Hare's new hangar");
    EXPECT_EQ(stored(), "");
    Press(Qt::Key_F12); // from the last one to the first
    EXPECT_EQ(stored(), "O'Hare's new hangar");
    EXPECT_FALSE(form->lbxCategories->GetChecked(0));
    EXPECT_TRUE(form->lbxCategories->GetChecked(1));
    SavePicture(form, "EmpInterview");
    EXPECT_EQ(LayoutFaults(form), "");
    Answer(mrNo);
    Press(Qt::Key_Escape);
    Serve();
    EXPECT_NE(TakeMessages(), "");
    EXPECT_EQ(stored(), "Lathes");

    form = Open<TfrmEmpInterview>(TLoader::LoadEmployeeInterviewForm, {.Key = Id});
    form->pdcbCategory->SelectCode("EXP");
    Press(Qt::Key_N, Qt::ControlModifier);
    Press(Qt::Key_P, Qt::ControlModifier);
    db1->ExecuteCommand(Sql("UPDATE EmployeeInterview SET Answer_Text = 'Presses' WHERE EMPLOYEE_ID = ?", Id));
    form->bRefreshClick();
    EXPECT_EQ(form->Memo1->toPlainText(), "Presses");
    EXPECT_EQ(stored(), "Presses");
    Type(form->Memo1, "Not stored yet");
    Answer(mrYes);
    form->bDeleteClick();
    Serve();
    EXPECT_NE(TakeMessages(), "");
    EXPECT_EQ(stored(), "");

    auto *summary = Open<TDetailForm>(TLoader::LoadEmployeeSummaryForm, {.Key = "00000002"});
    ASSERT_TRUE(summary);
    SavePicture(summary, "EmpInterviewSummary");
    EXPECT_EQ(LayoutFaults(summary), "");
}

TEST_F(EmpRecordsTest, BiographiesArePublishedFromTheList)
{
    const QString employee = Stored("SELECT MIN(EMPLOYEE_ID) FROM Biography");
    db1->ExecuteCommand("UPDATE Biography SET OkToPublishBio = 0, OkToPublishPicture = 1");
    auto *list = Open<TfrmEmpBioLookUp>(TLoader::ShowEmployeeBiographyLookup, {});
    ASSERT_TRUE(list);
    Press(Qt::Key_Return);
    ASSERT_TRUE(list->viewGridSQL->SelectRow({"Employee ID"}, {employee}));
    SavePicture(list, "EmpBioLookUp");
    EXPECT_EQ(LayoutFaults(list), "");
    EXPECT_FALSE(list->ChangesMade());
    list->viewGridSQL->SetCellText("Publish Biography", "1");
    Answer(mrYes);
    Press(Qt::Key_F5);
    EXPECT_TRUE(TakeMessages().contains("will discard any changes"));
    EXPECT_FALSE(list->ChangesMade());
    list->viewGridSQL->SetCellText("Publish Biography", "1");
    db1->ExecuteCommand("UPDATE Biography SET OkToPublishPicture = 0"); // a colleague was told so meanwhile
    EXPECT_EQ(Save(), "");
    EXPECT_EQ(Stored("SELECT MAX(EMPLOYEE_ID) FROM Biography WHERE OkToPublishBio = 1 AND OkToPublishPicture = 0"),
              employee);
}

TEST_F(EmpRecordsTest, HealthCoverageShowsBothEvaluations)
{
    const QString employee = Stored("SELECT MIN(employee_id) FROM HEALTHCARE_EMPLOYEE_SUMMARIES");
    db1->ExecuteCommand(
        Sql("UPDATE HEALTHCARE_EMPLOYEE_SUMMARIES SET eligibility_hours = 321 WHERE employee_id = ?", employee));
    auto *summary = Open<TfrmEmployeeACASummary>(TLoader::LoadEmployeeACASummaryForm, {.Key = employee});
    ASSERT_TRUE(summary);
    SavePicture(summary, "EmployeeACASummary");
    EXPECT_EQ(LayoutFaults(summary), "");
    WhenModal([this](TForm &details) {
        EXPECT_EQ(TextOf(&details, "pdnumEligibilityHoursCurrent"), "321");
        EXPECT_EQ(TextOf(&details, "pdcmbEligibilityStatusTrending"), "");
        SavePicture(&details, "EmployeeACADetail");
        EXPECT_EQ(LayoutFaults(&details), "");
        Press(Qt::Key_Escape);
    });
    summary->viewGridSQL->OnDblClick();
}
} // namespace

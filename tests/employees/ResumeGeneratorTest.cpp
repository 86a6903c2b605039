#include "controls/grids/JexGridSQL.h"
#include "employees/employees.h"
#include "employees/master/EmpMaster.h"
#include "employees/resumes/CreateResume.h"
#include "employees/resumes/ResumeTemplate.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

namespace
{
class ResumeGeneratorTest : public AgencyTest
{
protected:
    const QString Id = "00000001";
};

TEST_F(ResumeGeneratorTest, PutsTheTickedRowsInPlaceOfTheTags)
{
    db1->ExecuteCommand(Sql("DELETE FROM EmployeePastEmployer WHERE EMPLOYEE_ID = ?", Id));
    db1->ExecuteCommand(
        Sql("INSERT INTO EmployeePastEmployer (Past_Employer_ID, EMPLOYEE_ID, Company_Name, Job_Title, Start_Date, "
            "IncludeInAutoResume) VALUES ('90000001', ?, 'Mill & Co', 'Clerk', '052010', 1)",
            Id));
    db1->ExecuteCommand(Sql("UPDATE EmployeeSkill SET Years_Experience = 1 WHERE EMPLOYEE_ID = ?", Id));
    LoadEmployeeMasterForm(Id, "Resume");
    Serve();
    auto *master = g_wq.FindForm<TfrmEmpMaster>();
    WhenModal([this](TForm &dialog) {
        auto &generator = dynamic_cast<TfrmCreateResume &>(dialog);
        SavePicture(&dialog, "CreateResume");
        EXPECT_EQ(LayoutFaults(&dialog), "");
        EXPECT_TRUE(generator.grpPastEmployer->title().contains("1 Selected"));
        generator.gridSkill->SetCheckbox(false, "Select");
        generator.gridSkill->SetCellText("Select", "1", 1);
        generator.gridEducation->SetCheckbox(false, "Select");
        generator.BIORTF->SetRtf("Likes order.");
        Press(Qt::Key_F9);
    });
    Answer(mrNo);  // the present resume isn't kept in the history
    Answer(mrYes); // the biography is replaced
    Click(master, "btnGenerateResume");
    Serve();
    const QString text = master->ResumeRTF->PlainText();
    EXPECT_TRUE(text.startsWith("Danielle Yamada\n4412 Mill Lane\nSpringfield, IL  62702\n(217) 555-5638\n"))
        << text.toStdString();
    EXPECT_TRUE(text.contains("Clerk, Mill & Co - 5/2010 to Present")) << text.toStdString();
    EXPECT_EQ(text.count(":  1 year"), 1) << text.toStdString();
    EXPECT_TRUE(text.contains("Likes order."));
    EXPECT_FALSE(text.contains("$$$"));
    EXPECT_TRUE(master->Biography.Changed());
    EXPECT_EQ(
        Stored(Sql("SELECT MAX(CONVERT(int, IncludeInAutoResume)) FROM EmployeeEducation WHERE EMPLOYEE_ID = ?", Id)),
        "0");
    SavePicture(master, "EmpMaster-Resume-generated");
}

TEST_F(ResumeGeneratorTest, ATemplateIsRenamedWithItsText)
{
    const auto open = [this](const char *code, std::function<void(TForm &)> work) {
        WhenModal(std::move(work));
        OpenScreen(TLoader::LoadResumeTemplateForm, {.Key = code, .Modal = true});
    };
    open("", [](TForm &dialog) {
        Type(&dialog, "pdedCode", "ALL");
        Type(&dialog, "pdedDescription", "All tags");
        Click(&dialog, "pdchkIsDefault");
        Press(Qt::Key_F9);
    });
    EXPECT_TRUE(ReadResumeTemplate("ALL").contains("$$$Branch Name$$$"));
    WhenModal([this](TForm &list) {
        EXPECT_TRUE(list.Find<TJexGridSQL>("viewGridSQL")->SelectRow({"Code"}, {"ALL"}));
        Answer(mrYes);
        auto *menu = list.Find<TJexSmoothMenu>("mnuMain");
        menu->Click(menu->MenuItemByCaption("Delete template"));
        list.SetModalResult(mrCancel);
    });
    OpenScreen(TLoader::LoadResumeTemplateList, {.Modal = true});
    TakeMessages();
    EXPECT_EQ(Stored("SELECT Code FROM CodeResumeTemplate WHERE IsDefault = 1"), "STANDARD") << "the only one";

    const QString before = ReadResumeTemplate("STANDARD");
    open("STANDARD", [this](TForm &dialog) {
        SavePicture(&dialog, "ResumeTemplate");
        EXPECT_EQ(LayoutFaults(&dialog), "");
        Type(&dialog, "pdedCode", "SHORT ONE");
        Press(Qt::Key_F9);
        EXPECT_TRUE(TakeMessages().startsWith("Resume code \"SHORT ONE\" is not valid."));
        Type(&dialog, "pdedCode", "SHORT");
        Press(Qt::Key_F9);
    });
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Stored("SELECT Code FROM CodeResumeTemplate"), "SHORT");
    EXPECT_EQ(ReadResumeTemplate("SHORT"), before);
    EXPECT_ANY_THROW(ReadResumeTemplate("STANDARD"));
}
} // namespace

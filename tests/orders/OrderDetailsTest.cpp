// What belongs to an order: required skills and papers, and how a career order is handled.
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/DetailForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Qualifications.h"
#include "support/AgencyTest.h"

namespace
{
class OrderDetails : public AgencyTest
{
protected:
    template <class T> static T *Opened(TLoader loader, const TOpenRequest &request)
    {
        EXPECT_TRUE(OpenScreen(loader, request));
        Serve();
        return g_wq.FindForm<T>();
    }
    static QString Stored(const char *statement) { return db1->ExecuteCommand(statement).trimmed(); }
};
} // namespace

TEST_F(OrderDetails, SkillsAreSavedAsAWhole)
{
    auto *form = Opened<TQualificationsForm>(TLoader::LoadOrderSkillForm, {.Key = "00000047"});
    SavePicture(form, "order-skills");
    EXPECT_EQ(LayoutFaults(form), "");
    ASSERT_GT(form->viewGridSQL->GetRowCount(), 0);
    EXPECT_FALSE(form->ChangesMade());

    form->viewGridSQL->SetCellText("Comment", "It's needed", 1);
    const QString skill = Stored("SELECT MAX(Code) FROM IO_Skill K "
                                 "WHERE Code NOT IN (SELECT Skill_ID FROM OrderSkill WHERE ORDER_ID = '00000047')");
    form->viewGridSQL->AddBlankRow();
    form->viewGridSQL->SetCellText("Skill ID", skill);
    db1->ExecuteCommand(
        Sql("INSERT INTO OrderSkill (ORDER_ID, Skill_ID) VALUES ('00000047', ?)", skill)); // a colleague
    form->viewGridSQL->AddBlankRow();                                                      // stays out
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM OrderSkill WHERE ORDER_ID = '00000047' AND Comment = 'It''s needed'"), "1");

    // One that the database refuses leaves the list as it was.
    const QString before = Stored("SELECT COUNT(*) FROM OrderSkill WHERE ORDER_ID = '00000047'");
    form = Opened<TQualificationsForm>(TLoader::LoadOrderSkillForm, {.Key = "00000047"});
    form->viewGridSQL->SetCellText("Years", "many", 1);
    Press(Qt::Key_F9);
    Serve();
    EXPECT_TRUE(form->ChangesMade());
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM OrderSkill WHERE ORDER_ID = '00000047'"), before);
    TakeMessages();
}

TEST_F(OrderDetails, RequirementOfAnOrder)
{
    const QString code = Stored("SELECT MIN(Code) FROM IO_AssignmentRequirements");
    auto *form =
        Opened<TDetailForm>(TLoader::LoadOrderMasterAssignmentRequirementsForm, {.Key = {}, .Context = "00000047"});
    SavePicture(form, "order-requirement");
    Type(form, "pdeCode", "NOSUCH");
    Press(Qt::Key_Tab);
    EXPECT_TRUE(TakeMessages().contains("This Requirement is not valid"));
    Type(form, "pdeCode", code);
    Press(Qt::Key_Tab);
    db1->ExecuteCommand("DELETE FROM EmployeeAssignmentRequirements");
    Press(Qt::Key_F9);
    Serve();
    EXPECT_TRUE(TakeMessages().contains("and 2 more are assigned there already"));
    EXPECT_EQ(
        Stored("SELECT Assignment_Requirement FROM OrderMasterAssignmentRequirements WHERE ORDER_ID = '00000047'"),
        code);
}

TEST_F(OrderDetails, SupplementBeginsWithTheTermsOfTheDivision)
{
    db1->ExecuteCommand("DELETE FROM OrderCareerSupplement; DELETE FROM DivisionCareerMaster; "
                        "INSERT INTO DivisionCareerMaster (Division_ID, Fee_Schedule, Guarantee, ReferenceCheckBy, "
                        "Extend_Offer, ResumeTo_Contact_ID, Interview1_Contact_Name) "
                        "SELECT Division_ID, (SELECT MIN(Code) FROM CodeCareerFeeSchedule), "
                        "(SELECT MIN(Code) FROM CodeCareerGuarantee), (SELECT MIN(Code) FROM CodeCareerExtendOffer), "
                        "(SELECT MIN(Code) FROM CodeCareerExtendOffer), TakenContactKey, 'Ann Grey' FROM OrderMaster "
                        "WHERE Order_ID = '00000091'");
    auto *form = Opened<TDetailForm>(TLoader::LoadOrderCareerSupplement, {.Key = "00000091"});
    SavePicture(form, "career-supplement");
    EXPECT_EQ(LayoutFaults(form), "");
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM OrderCareerSupplement"), "0");
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Stored("SELECT Interview1_Contact_Name FROM OrderCareerSupplement WHERE Order_ID = '00000091'"),
              "Ann Grey");
}

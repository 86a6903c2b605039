#include "screens/bases/DetailForm.h"
#include "controls/fields/JexCombo.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/ListForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/RecordNames.h"
#include "support/AgencyTest.h"

namespace
{
class DetailForms : public AgencyTest
{
protected:
    static TDetailForm *Open(TLoader loader, const TOpenRequest &request)
    {
        EXPECT_TRUE(OpenScreen(loader, request));
        Serve();
        return g_wq.FindForm<TDetailForm>();
    }
};
} // namespace

TEST_F(DetailForms, NewCompetitorOfACustomer)
{
    auto *form = Open(TLoader::LoadCustomerCompetitorForm, {.Key = {}, .Context = "00000004"});
    SavePicture(form, "competitor");
    for (const char *name : {"pdcbCompetitor", "pdcbInformation"})
        form->Find<TJexCombo>(name)->SetItemIndex(1);
    Type(form, "pdmComment", "They're cheaper");
    Press(Qt::Key_F9);
    Serve();
    EXPECT_TRUE(g_wq.Forms().empty());
    EXPECT_EQ(Stored("SELECT Customer_ID FROM CustomerCompetitor WHERE Comment = 'They''re cheaper'"), "00000004");
}

// What a colleague has deleted meanwhile is neither shown as an empty new record nor counts as saved.
TEST_F(DetailForms, DeletedRecordsAreGone)
{
    const QString id = "00000901", insert = "INSERT INTO CustomerCompetitor (Competitor_ID, Customer_ID, Competitor, "
                                            "Information, ActualDate) "
                                            "SELECT '00000901', '00000004', (SELECT MIN(Code) FROM IO_Competitor), "
                                            "(SELECT MIN(Code) FROM IO_CompetitorInformation), '20260105'";
    db1->ExecuteCommand(insert);
    auto *form = Open(TLoader::LoadCustomerCompetitorForm, {.Key = id});
    EXPECT_EQ(form->OwnerID(), "00000004"); // the record knows whose it is
    db1->ExecuteCommand("DELETE FROM CustomerCompetitor WHERE Competitor_ID = '00000901'");
    Type(form, "pdmComment", "Long thoughts");
    Press(Qt::Key_F9);
    Serve();
    EXPECT_TRUE(TakeShown().contains("no longer exists"));
    ASSERT_TRUE(form->Showing());
    EXPECT_EQ(TextOf(form, "pdmComment"), "Long thoughts"); // to copy it
    form->Free();
    EXPECT_FALSE(Open(TLoader::LoadCustomerCompetitorForm, {.Key = id}));
    EXPECT_TRUE(TakeMessages().contains("no longer exists"));
}

// Codes coincide between owners. A new record that nobody has saved yet is gone on with, by its own owner alone.
TEST_F(DetailForms, AnOpenScreenIsFoundAgainByItsOwner)
{
    const TLoader loader = TLoader::LoadCustomerAssignmentRequirementsForm;
    const QString code = Stored("SELECT MIN(Code) FROM IO_AssignmentRequirements");
    for (const char *customer : {"00000002", "00000004"})
        OpenScreen(loader, {.Key = code, .Context = customer});
    EXPECT_EQ(g_wq.Forms().size(), 2u);
    OpenScreen(loader, {.Key = code, .Context = "00000002"});
    EXPECT_EQ(g_wq.Forms().size(), 2u);
    for (const char *customer : {"00000002", "00000002", "00000004"})
        OpenScreen(loader, {.Key = {}, .Context = customer});
    EXPECT_EQ(g_wq.Forms().size(), 4u);
    Serve();
    EXPECT_EQ(g_wq.NewestForm()->objectName(), "frmCustAssignReqs"); // its captions are its own
}

TEST_F(DetailForms, RequirementIsThereOnce)
{
    const QString code = Stored("SELECT TOP 1 Code FROM IO_AssignmentRequirements "
                                "WHERE Code NOT IN (SELECT Assignment_Requirement "
                                "FROM CustomerAssignmentRequirements WHERE Customer_ID = '00000004')");
    for (const bool again : {false, true}) {
        auto *form = Open(TLoader::LoadCustomerAssignmentRequirementsForm, {.Key = {}, .Context = "00000004"});
        Type(form, "pdeCode", code);
        Press(Qt::Key_Tab);
        EXPECT_EQ(form->PrimaryID(), again ? "00000004*" + code : ""); // it comes to the one that is there
        Type(form, "pdmComment", again ? "Twice" : "Once");
        Press(Qt::Key_F9);
        Serve();
        EXPECT_TRUE(g_wq.Forms().empty());
        EXPECT_EQ(TakeMessages(),
                  again ? "" : "Elliot Hargrove is assigned there already without having met this requirement.");
    }
    EXPECT_EQ(Stored(Sql("SELECT COUNT(*) FROM CustomerAssignmentRequirements "
                         "WHERE Customer_ID = '00000004' AND Assignment_Requirement = ?",
                         code)),
              "1");
}

TEST_F(DetailForms, BenefitsBelongToTheCustomerItself)
{
    auto *form = Open(TLoader::LoadCustomerBenefitForm, {.Key = "00000005"});
    SavePicture(form, "benefits");
    Type(form, "pdeDental", "After a year");
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(Stored("SELECT Dental FROM CustomerBenefitMaster WHERE Customer_ID = '00000005'"), "After a year");
    form = Open(TLoader::LoadCustomerBenefitForm, {.Key = "00000005"});
    EXPECT_EQ(TextOf(form, "pdeDental"), "After a year");
    Answer(mrYes);
    form->bDeleteClick();
    Serve();
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM CustomerBenefitMaster WHERE Customer_ID = '00000005'"), "0");
}

TEST_F(DetailForms, CareerTermsOfADivision)
{
    const QString division = Stored("SELECT MIN(Division_ID) FROM DivisionMaster");
    auto *form = Open(TLoader::LoadDivisionCareerMasterForm, {.Key = division});
    SavePicture(form, "career-master");
    for (const char *name : {"pdcbFee", "pdcbGuarantee", "pdcbReferences", "pdcbOffer"})
        form->Find<TJexCombo>(name)->SetItemIndex(0);
    auto *contact = form->Find<TJexxEditKey>("pdeContact");
    contact->SetEditText(Stored("SELECT MAX(Contact_ID) FROM ContactMaster")); // another customer's
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().startsWith("This Contact identifier is not valid."));
    contact->SetEditText(Stored(Sql("SELECT MIN(Contact_ID) FROM ContactMaster WHERE Division_ID = ?", division)));
    Type(form, "pdePhone2", "2175550123");
    Press(Qt::Key_F9);
    Serve();
    EXPECT_TRUE(g_wq.Forms().empty());
    EXPECT_EQ(Stored(Sql("SELECT Interview2_Contact_Phone FROM DivisionCareerMaster WHERE Division_ID = ?", division)),
              "2175550123");
}

TEST_F(DetailForms, WorkSiteAndJobProfiles)
{
    auto *form = Open(TLoader::LoadWorkSiteMasterForm, {.Key = "00000001"});
    SavePicture(form, "work-site");
    form->Free();

    // One that an order uses stays.
    const QString customer = Stored("SELECT TOP 1 Customer_ID FROM OrderMaster");
    db1->ExecuteCommand(Sql("INSERT INTO WorksiteSupplement (Supplement_ID, Customer_ID, Description, "
                            "Job_Description) VALUES ('00000900', ?, 'Dock', 'Unloads trucks')",
                            customer));
    db1->ExecuteCommand(Sql("UPDATE OrderMaster SET Supplement_ID = '00000900' WHERE Customer_ID = ?", customer));
    form = Open(TLoader::LoadWorkSiteSupplementForm, {.Key = "00000900", .Context = customer});
    SavePicture(form, "job-profile");
    Answer(mrYes);
    form->bDeleteClick();
    EXPECT_TRUE(TakeMessages().contains("being used in existing orders"));
    EXPECT_TRUE(form->Showing());
}

TEST_F(DetailForms, AProjectMovesToAnotherDivision)
{
    db1->ExecuteCommand("INSERT INTO DivisionProject (Project_ID, Division_ID, ProjectMonth) "
                        "VALUES ('00000903', '00000001', (SELECT MIN(Code) FROM IO_Month))");
    auto *form = Open(TLoader::LoadDivisionProjectForm, {.Key = "00000903"});
    SavePicture(form, "project");
    Type(form, "pdeDivisionID", "00000002");
    Press(Qt::Key_F9);
    Serve();
    EXPECT_TRUE(g_wq.Forms().empty()) << TakeShown().toStdString();
    EXPECT_EQ(Stored("SELECT Division_ID FROM DivisionProject WHERE Project_ID = '00000903'"), "00000002");
}

// Who has somebody with that skill calls there.
TEST_F(DetailForms, AWantedSkillNamesWhomToCallWhileThatOneIsThere)
{
    db1->ExecuteCommand(
        "DELETE FROM DivisionTargetSkill DELETE FROM EmployeeSkill WHERE Employee_ID = '00000001' "
        "INSERT INTO EmployeeSkill (Employee_ID, Skill_ID) VALUES ('00000001', '2010') "
        "INSERT INTO DivisionTargetSkill (Target_Skill_ID, Division_ID, Skill_ID, ContactKey, ContactComment) "
        "VALUES ('T1', '00000003', '2010', '00000004', 'Ask for the foreman')");
    const auto called = [](const char *change) {
        db1->ExecuteCommand(change);
        return db1->Row("EXECUTE GRID_vwEmployeeTargetSkill '1', '00000001'").Text("Contact");
    };
    EXPECT_EQ(called(""), ContactNameFromID("00000004"));
    EXPECT_EQ(called("UPDATE ContactMaster SET Division_ID = '00000006' WHERE Contact_ID = '00000004'"),
              "Ask for the foreman");
    EXPECT_TRUE(TextOf(Open(TLoader::LoadDivisionTargetSkillForm, {.Key = "T1"}), "lblContact").contains("(now at "));
    EXPECT_EQ(called("UPDATE CustomerMaster SET DoNotService = 1"), "");
}

TEST_F(DetailForms, CreditIsForWhoeverMayChangeBilling)
{
    const QString id = Stored("SELECT MIN(Credit_Detail_ID) FROM CustomerCreditDetail");
    User.IsBillingEdit = false;
    auto *form = Open(TLoader::LoadCustomerCreditDetailForm, {.Key = id});
    EXPECT_TRUE(form->Find<TJexPanel>("pdeAmount")->IsReadOnly());
    form->Free();
    EXPECT_FALSE(Open(TLoader::LoadCustomerCreditDetailForm, {.Context = "00000004"}));
    EXPECT_TRUE(TakeShown().contains("Edit Customer Billing and Credit"));
    User.IsBillingEdit = true;
    Open(TLoader::LoadCustomerCreditDetailForm, {.Key = id});
    Type(g_wq.FindForm<TDetailForm>(), "pdeAmount", "900000");
    Press(Qt::Key_F9);
    EXPECT_EQ(Stored("CustomerCreditDetail.Amount", id), "900000.0000");
}

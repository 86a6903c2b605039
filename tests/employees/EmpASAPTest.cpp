#include "employees/entry/EmpASAP.h"
#include "employees/employees.h"
#include "employees/entry/CheckDuplicates.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "platform/system/EncryptedIniFile.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

namespace
{
class EmpASAPTest : public AgencyTest
{
protected:
    static QString Read(const char *statement, const QString &value)
    {
        return db1->ExecuteCommand(Sql(statement, value)).trimmed();
    }
    static int Rows(const char *table, const QString &id)
    {
        return db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM ? WHERE EMPLOYEE_ID = ?", SqlName(table), id)).toInt();
    }
    static void Fill(TEmployeeRecordForm &entry)
    {
        entry.pdeFName->SetEditText("Ann");
        entry.pdeLName->SetEditText("O'Lee");
        entry.pdcbClassification->SetItemIndex(1);
        entry.pdcbStatus->SelectCode("1");
        entry.pdeMPostal->SetEditText("62701");
        entry.pdeServiceArea->SetEditText(db1->ExecuteCommand("SELECT MIN(Code) FROM IO_ServiceArea").trimmed());
    }
    // An applicant with four former employers, who has come by the web portal.
    static QString Submission()
    {
        const QString id = db1->ExecuteCommand(
            "SELECT TOP 1 Employee_ID FROM EmployeeMaster E "
            "WHERE NOT EXISTS (SELECT * FROM OrderAssignment A WHERE A.Employee_ID = E.Employee_ID) "
            "AND NOT EXISTS (SELECT * FROM PRHist P WHERE P.EmployeeKey = E.Employee_ID) "
            "AND NOT EXISTS (SELECT * FROM AIM_Timecard T WHERE T.EmployeeKey = E.Employee_ID)");
        db1->ExecuteCommand(Sql("UPDATE EmployeeMaster "
                                "SET ApprovalPending = GETDATE(), ApprovalPendingType = 'DVKNEW' "
                                "WHERE Employee_ID = ?",
                                id));
        db1->ExecuteCommand(Sql("DELETE FROM EmployeePastEmployer WHERE Employee_ID = ?", id));
        for (const char *key : {"ZZZZZZ01", "ZZZZZZ02", "ZZZZZZ03", "ZZZZZZ04"})
            db1->ExecuteCommand(Sql("INSERT INTO EmployeePastEmployer (Past_Employer_ID, Employee_ID, Company_Name) "
                                    "VALUES (?, ?, ?)",
                                    key, id, QString("Firm %1").arg(key)));
        return id;
    }
};

TEST_F(EmpASAPTest, ANewEmployeeWithEducationIsSavedAsAWhole)
{
    const QString contact = db1->ExecuteCommand("SELECT MIN(Contact_ID) FROM ContactMaster").trimmed();
    db1->ExecuteCommand(Sql("UPDATE ContactMaster SET INACTIVE = 1, InternetSMTPEmail = 'ann@example.com' "
                            "WHERE Contact_ID = ?",
                            contact));
    CreateEmployee(contact);
    auto *entry = g_wq.FindForm<TfrmEmpASAP>();
    ASSERT_TRUE(entry);
    EXPECT_EQ(entry->pdcbStatus->GetCDCode(), "2");
    EXPECT_EQ(entry->email->GetEditText(), "ann@example.com");
    SavePicture(entry, "EmpASAP");
    EXPECT_EQ(LayoutFaults(entry), "");

    Fill(*entry);
    auto *addEducation = entry->Find<TJexCheckbox>("pdcbAddEducation1");
    addEducation->SetChecked(true);
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("Institution")); // required while the box is ticked
    entry->Education[0].pdeInstitution->SetEditText("State College");
    entry->Education[0].pdcbInstitutionType->SetItemIndex(1);
    entry->pdeSpecialty->SetEditText("ADM/");
    const QString id = entry->ID();
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("Invalid Specialty code entered."));
    EXPECT_EQ(Rows("EmployeeMaster", id) + Rows("EmployeeEducation", id), 0);

    entry->pdeSpecialty->SetEditText("ADM");
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_FALSE(g_wq.FindForm<TfrmEmpASAP>());
    EXPECT_EQ(Read("SELECT Last_Name FROM EmployeeMaster WHERE Employee_ID = ?", id), "O'Lee");
    EXPECT_EQ(Read("SELECT institution_name FROM EmployeeEducation WHERE Employee_ID = ?", id), "State College");
    EXPECT_EQ(Rows("EmployeeApplication", id) + Rows("EmployeeAvailability", id), 0);
    EXPECT_EQ(Read("SELECT PERSON_ID FROM ContactMaster WHERE Contact_ID = ?", contact), id);
}

// The second record would have neither the pay nor the credentials of the first.
TEST_F(EmpASAPTest, WhoIsOnFileIsNoticedByEachTelephone)
{
    db1->ExecuteCommand("UPDATE EmployeeMaster SET First_Name = 'Ann', Last_Name = N'O’Lee', Phone = '2175550198', "
                        "MobilePhone = '2175550199' WHERE Employee_ID = '00000001'");
    for (const auto &create : {+[] { CreateEmployee({}); }, +[] { LoadEmployeeMasterForm({}); }}) {
        create();
        Serve();
        auto *entry = g_wq.FindForm<TEmployeeRecordForm>();
        ASSERT_TRUE(entry);
        Fill(*entry);
        for (TJexxPhone *field : {entry->pdmePhone, entry->pdeMobilePhone}) {
            field->SetEditText("2175550199");
            Answer(mrNo);
            Press(Qt::Key_F9);
            EXPECT_TRUE(TakeMessages().contains("is on file with this phone number or email (00000001, "));
            field->Clear();
        }
        entry->pdeFName->SetEditText("Nancy"); // which is Ann, too
        entry->pdmePhone->SetEditText("2175550199");
        Answer(mrNo);
        Press(Qt::Key_F9);
        EXPECT_TRUE(TakeMessages().contains("(00000001, "));
        Answer(mrNo); // changes are lost
        entry->Close();
        Serve();
    }
}

TEST_F(EmpASAPTest, ReviewingASubmissionApprovesItAndLeavesWhatIsNotShown)
{
    const QString id = Submission();
    ReviewNewEmployee(id);
    auto *entry = g_wq.FindForm<TfrmEmpASAP>();
    ASSERT_TRUE(entry);
    EXPECT_TRUE(entry->Caption().startsWith("Web-New Employee"));
    EXPECT_EQ(entry->PastEmployer[2].pdeCompany->GetEditText(), "Firm ZZZZZZ03");
    entry->PastEmployer[0].pdeJobTitle->SetEditText("Clerk");
    Type(entry, "PastEmployer1_pdePostal", "02108");
    Press(Qt::Key_Tab);
    entry->Find<TJexCheckbox>("pdcbAddPastEmployer2")->SetChecked(false);
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Read("SELECT Job_Title FROM EmployeePastEmployer WHERE Past_Employer_ID = ?", "ZZZZZZ01"), "Clerk");
    EXPECT_EQ(Read("SELECT StateCode FROM EmployeePastEmployer WHERE Past_Employer_ID = ?", "ZZZZZZ01"), "MA");
    EXPECT_EQ(db1->GetOneColumn(Sql("SELECT Past_Employer_ID FROM EmployeePastEmployer WHERE Employee_ID = ? "
                                    "ORDER BY Past_Employer_ID",
                                    id),
                                1),
              (QStringList{"ZZZZZZ01", "ZZZZZZ03", "ZZZZZZ04"}));
    EXPECT_EQ(Read("SELECT ApprovalPendingType FROM EmployeeMaster WHERE Employee_ID = ?", id), "");
}

TEST_F(EmpASAPTest, AnIncompleteSubmissionIsNotMerged)
{
    const QString id = Submission();
    ReviewNewEmployee(id);
    auto *entry = g_wq.FindForm<TfrmEmpASAP>();
    ASSERT_TRUE(entry);
    const QString first = entry->pdeFName->GetEditText(), last = entry->pdeLName->GetEditText();
    db1->ExecuteCommand(
        Sql("UPDATE EmployeeMaster SET First_Name = ?, Last_Name = ? WHERE Employee_ID = '00000001'", first, last));
    entry->PastEmployer[0].pdeCompany->Clear();
    WhenModal([&](TForm &dialog) {
        auto &check = dynamic_cast<TfrmEmployeeCheckDuplicates &>(dialog);
        check.cbAttachToExisting->SetChecked(true);
        Click(check.pbMergeInfo);
    });
    OpenScreen(TLoader::CheckDupEmp, {.Key = id, .More = {last, first}});
    EXPECT_TRUE(TakeMessages().contains("All required data must be entered before you can merge"));
    EXPECT_EQ(Rows("EmployeeMaster", id), 1);
    Answer(mrNo); // changes are lost
    entry->Close();
}

// A colleague is quicker with the employee on file, and then with the submission: it still waits for somebody.
TEST_F(EmpASAPTest, ASubmissionThatIsNotMergedIsNotApproved)
{
    const QString id = Submission();
    db1->ExecuteCommand(Sql("UPDATE E SET First_Name = N.First_Name, Last_Name = N.Last_Name "
                            "FROM EmployeeMaster E JOIN EmployeeMaster N ON N.Employee_ID = ? "
                            "WHERE E.Employee_ID = '00000001'",
                            id));
    ReviewNewEmployee(id);
    WhenModal([&](TForm &dialog) {
        auto &check = dynamic_cast<TfrmEmployeeCheckDuplicates &>(dialog);
        check.cbAttachToExisting->SetChecked(true);
        db1->ExecuteCommand("UPDATE EmployeeMaster SET Phone = '2175550111' WHERE Employee_ID = '00000001'");
        Click(check.pbMergeInfo);
        EXPECT_TRUE(TakeMessages().contains("Nothing was done"));
        db1->ExecuteCommand(Sql("UPDATE OrderAssignment SET Employee_ID = ? "
                                "WHERE Assignment_ID = (SELECT MIN(Assignment_ID) FROM OrderAssignment)",
                                id));
        Answer(mrYes); // although the employee on file has another number
        Answer(mrNo);  // keep the old resume in the history?
        Click(check.pbMergeInfo);
    });
    OpenScreen(TLoader::CheckDupEmp, {.Key = id});
    EXPECT_TRUE(TakeShown().contains("assignments"));
    EXPECT_EQ(Read("SELECT ApprovalPendingType FROM EmployeeMaster WHERE Employee_ID = ?", id), "DVKNEW");
}

// "Any shift" is what the screen fills in where nobody was asked: the shifts on file stay.
TEST_F(EmpASAPTest, OnlyAnswersAreMerged)
{
    const QString id = Submission();
    db1->ExecuteCommand(Sql("DELETE EmployeeAvailability WHERE Employee_ID = ?", id));
    ReviewNewEmployee(id);
    auto *entry = g_wq.FindForm<TfrmEmpASAP>();
    ASSERT_TRUE(entry);
    entry->Find<TJexCheckbox>("pdcbAddAvailability")->SetChecked(true);
    entry->Availability.pdmeFirstDate->SetDate(QDate::currentDate());
    for (TJexCombo *field :
         {entry->Availability.pdcbTransport, entry->Availability.pdcbNotice, entry->Availability.pdcbDuration})
        field->SetItemIndex(1);
    EXPECT_EQ(entry->Availability.Shifts[0]->GetCDCode(), "#");
    EXPECT_TRUE(entry->SaveForMerge()) << TakeMessages().toStdString();
    EXPECT_NE(Stored("EmployeeAvailability.First_Date_Available", id), "");
    EXPECT_EQ(Stored("EmployeeAvailability.Monday_Shift", id), "");
}

TEST_F(EmpASAPTest, AResumeAloneIsNotLostUnasked)
{
    CreateEmployee({});
    auto *entry = g_wq.FindForm<TfrmEmpASAP>();
    ASSERT_TRUE(entry);
    EXPECT_FALSE(entry->ChangesMade());
    entry->Resume.Replace("{\\rtf1 Ten years of welding}");
    EXPECT_TRUE(entry->ChangesMade());
    Answer(mrNo);
    entry->Close();
}

TEST_F(EmpASAPTest, TakesTheAnswersOfAnOnlineApplication)
{
    db1->ExecuteCommand("UPDATE JexSYSConfig SET ValueString = 'Yes' WHERE ConfigKey = 'Dravik\\SaveSSN'");
    const QString skill = db1->ExecuteCommand("SELECT MIN(Code) FROM IO_Skill").trimmed();
    TEncryptedIniFile answers(FFolder.filePath("Dravik.r"));
    const std::pair<const char *, std::vector<std::pair<const char *, const char *>>> sections[] = {
        {"Master",
         {{"FirstName", "Ann"},
          {"LastName", "Lee"},
          {"SSN", "987-65-4321"},
          {"HomePhone", "(217) 555-0123 x45"},
          {"Address1", "Apt 4"},
          {"Address2", "12 Mill Lane"},
          {"PostalCode", "62701-1234"}}},
        {"Availability", {{"ShiftsWeekdays", "1\\First shift"}, {"WageRequired", "$12.50 / hour"}}},
        {"Count", {{"PastEmployerCount", "2"}}},
        {"PastEmployer1",
         {{"EmployerName", "Acme"},
          {"EmployerStartDate", "2009-03"},
          {"LeaveReason0", "2"},
          {"LeaveReason1", "moved "},
          {"LeaveReason2", "away"}}},
        {"PastEmployer3", {{"EmployerName", "Left out"}}},
        {"Skill-Office", {{"0000", "2Y\\two years"}}}};
    for (const auto &[section, values] : sections)
        for (const auto &[name, value] : values)
            answers.WriteString(section, name, value);
    answers.WriteString("Skill-Office", skill, "18M\\more than a year");
    answers.WriteString("Skill-Tools", skill, "5Y\\again");

    CreateEmployee();
    auto *entry = g_wq.FindForm<TfrmEmpASAP>();
    ASSERT_TRUE(entry);
    entry->DisplayInfoFromDravik(answers);
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(entry->pdmePhone->GetSQLText(), "'2175550123'");
    EXPECT_EQ(entry->pdeMAddress1->GetEditText(), "12 Mill Lane");
    EXPECT_EQ(entry->Availability.pdnumSalary->GetValue(), Decimal(26000));
    EXPECT_EQ(entry->Availability.Shifts[4]->GetCDCode(), "1");
    EXPECT_EQ(entry->PastEmployer[0].pdmeStart->GetSQLText(), "'032009'");
    EXPECT_EQ(entry->PastEmployer[0].pdmemoTermination->GetMemoText(), "moved away");
    EXPECT_FALSE(entry->Find<TJexCheckbox>("pdcbAddPastEmployer3")->GetChecked());
    EXPECT_EQ(entry->viewGridSQL->GetRowCount(), 2);
    EXPECT_EQ(entry->viewGridSQL->CellText("Years", 2), "2");
    EXPECT_EQ(entry->pdeUser5->GetEditText(), ""); // the number has a field of its own
    EXPECT_EQ(entry->pdeSSN->GetSQLText(), "'987654321'");
    SavePicture(entry, "EmpASAP-Dravik");
    Answer(mrNo);
    entry->Close();
}
} // namespace

#include "employees/master/EmpMaster.h"
#include "controls/fields/JexDateTime.h"
#include "controls/fields/JexMaskEdit.h"
#include "employees/employees.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

#include <QApplication>
#include <QElapsedTimer>

namespace
{
class EmpMasterTest : public AgencyTest
{
protected:
    EmpMasterTest()
    {
        BIOFirst = false;
        Id =
            db1->ExecuteCommand("SELECT TOP 1 EMPLOYEE_ID FROM EmployeeMaster WHERE Status = '1' ORDER BY EMPLOYEE_ID");
    }
    static TfrmEmpMaster *Open(const QString &id)
    {
        LoadEmployeeMasterForm(id);
        Serve();
        for (TForm *form : g_wq.Forms())
            if (auto *master = dynamic_cast<TfrmEmpMaster *>(form); master && master->ID().trimmed() == id.trimmed())
                return master;
        return nullptr;
    }
    QString Id;
};

TEST_F(EmpMasterTest, OpensQuicklyAndComesForwardAgain)
{
    Open(Id)->Free(); // what the first screen of a run has to read once
    QElapsedTimer time;
    time.start();
    TfrmEmpMaster *master = Open(Id);
    RecordProperty("milliseconds", int(time.elapsed()));
    ASSERT_TRUE(master);
    EXPECT_EQ(TextOf(master, "pdeLName"), Stored("EmployeeMaster.Last_Name", Id));
    EXPECT_FALSE(master->ChangesMade());
    EXPECT_EQ(Open(Id), master);
    EXPECT_EQ(TakeMessages(), "");
    for (TTabSheet *page : master->pcEmployeeMaster->Pages()) {
        master->pcEmployeeMaster->SetActivePage(page);
        SavePicture(master, "EmpMaster-" + page->Caption().remove('/').remove(' '));
    }
    EXPECT_EQ(LayoutFaults(master), "");
    Press(Qt::Key_Escape);
    Serve();
    EXPECT_TRUE(g_wq.Forms().empty());
}

TEST_F(EmpMasterTest, FillsTheDesktopWhereTheAgencyWantsIt)
{
    db1->ExecuteCommand("UPDATE JexSysConfig SET ValueString = 'Yes' "
                        "WHERE ConfigKey = 'Employee\\MaximizeMasterScreen'");
    EXPECT_TRUE(Open(Id)->isMaximized());
}

TEST_F(EmpMasterTest, SavesWhatWasTyped)
{
    TfrmEmpMaster *master = Open(Id);
    Type(master, "pdeNickName", "O'Neil");
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Stored("EmployeeMaster.NickName", Id), "O'Neil");
    EXPECT_TRUE(g_wq.Forms().empty());

    const QString applicant = db1->ExecuteCommand("SELECT TOP 1 EMPLOYEE_ID FROM EmployeeApplication");
    Type(Open(applicant), "pdeRecruitingSourceDetail", "Job fair"); // alone, in a table of its own
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(Stored("EmployeeApplication.Recruiting_Source_Detail", applicant), "Job fair");
}

TEST_F(EmpMasterTest, NewEmployeeTakesNewKeysAndAFailedSaveNone)
{
    TfrmEmpMaster *master = Open({});
    ASSERT_TRUE(master);
    EXPECT_EQ(TextOf(master, "lblWebID"), "ID: NOT ASSIGNED");
    Open({});
    EXPECT_EQ(g_wq.Forms().size(), 1U); // gone on with
    Press(Qt::Key_F9);                  // required fields are empty
    EXPECT_NE(TakeMessages(), "");
    Type(master, "pdeFName", "Ann");
    Type(master, "pdeLName", "Lee");
    master->pdcbClassification->SetItemIndex(1);
    master->pdcbStatus->SelectCode("1");
    const QString postalCode = db1->ExecuteCommand("SELECT TOP 1 PostalCode FROM CodeGeoLocation ORDER BY PostalCode");
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("Postal Code"));
    EXPECT_EQ(QApplication::focusWidget(), master->pdeMPostal->Box());
    master->pdeMPostal->SetEditText(postalCode);
    master->pdeServiceArea->SetEditText("nowhere");
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("Code - nowhere isn't a valid service area"));
    EXPECT_EQ(master->ID(), "");
    EXPECT_EQ(TextOf(master, "pdeFName"), "Ann");
    EXPECT_EQ(db1->ExecuteCommand("SELECT COUNT(*) FROM EmployeeMaster WHERE First_Name = 'Ann' AND Last_Name = 'Lee'"),
              "0");

    master->pdeServiceArea->SetEditText(db1->ExecuteCommand("SELECT TOP 1 Code FROM IO_ServiceArea").trimmed());
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("has been successfully added"));
    const QString id = master->ID();
    EXPECT_FALSE(id.isEmpty());
    EXPECT_TRUE(master->Showing());
    EXPECT_EQ(Stored("EmployeeMaster.WebRegistrationCode", id), id.trimmed());
    EXPECT_GT(Stored("EmployeeMaster.EmployeeNumber", id).toInt(), 0);
    EXPECT_EQ(Stored("EmployeeMaster.ResidencePostalCode", id), postalCode.trimmed()); // it lives where its mail goes
    EXPECT_EQ(db1->ExecuteCommand(Sql("EXECUTE GetEmployeeLastContact ?", id)), "never");
    EXPECT_FALSE(master->ChangesMade());
}

// A merge may bring more codes than the field has room for. They are seen when it has.
TEST_F(EmpMasterTest, ChangedCodesLeaveThoseThatTheFieldDoesNotShow)
{
    db1->ExecuteCommand(
        Sql("DELETE EmployeeServiceArea WHERE EMPLOYEE_ID = ? DELETE EmployeeSpecialty WHERE EMPLOYEEKEY = ? "
            "INSERT EmployeeServiceArea VALUES (?, 'CAR'), (?, 'CLE'), (?, 'HOS') "
            "INSERT EmployeeSpecialty VALUES (?, 'ACC', 3), (?, 'CS', 2), (?, 'DRV', 7) "
            "UPDATE EmployeeMaster SET service_area = 'CAR/CLE', Specialty = 'ACC/CS' WHERE Employee_ID = ?",
            Id, Id, Id, Id, Id, Id, Id, Id, Id));
    TfrmEmpMaster *master = Open(Id);
    master->pdeServiceArea->SetEditText("CAR/IND");
    Type(master, "pdeSpecialty", "ACC/IT");
    Press(Qt::Key_F9);
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Stored(Sql("SELECT dbo.Joined((SELECT ' ' + RTRIM(Service_Area) FROM EmployeeServiceArea "
                         "WHERE EMPLOYEE_ID = ? ORDER BY Service_Area FOR XML PATH(''))) "
                         "+ dbo.Joined((SELECT ' ' + RTRIM(SpecialtyCode) + LTRIM(STR(Years)) FROM EmployeeSpecialty "
                         "WHERE EMPLOYEEKEY = ? ORDER BY SpecialtyCode FOR XML PATH('')))",
                         Id, Id)),
              "CAR HOS IND ACC3 DRV7 IT0");
    EXPECT_EQ(Stored("EmployeeMaster.service_area", Id) + ' ' + Stored("EmployeeMaster.Specialty", Id),
              "CAR/HOS/IND ACC/DRV/IT");
}

TEST_F(EmpMasterTest, ADoubleClickClearsTheHotList)
{
    db1->ExecuteCommand(
        Sql("UPDATE EmployeeMaster SET hotdate = GETDATE(), hotcomment = 'Great typist' WHERE EMPLOYEE_ID = ?", Id));
    TfrmEmpMaster *master = Open(Id);
    EXPECT_TRUE(TextOf(master, "lasthot").endsWith("Great typist"));
    Answer(mrYes);
    DoubleClickAt(master->lasthot, master->lasthot->rect().center());
    EXPECT_EQ(TextOf(master, "lasthot"), "(Not in Hot List)");
    EXPECT_EQ(Stored("EmployeeMaster.hotdate", Id) + Stored("EmployeeMaster.hotcomment", Id), "");
    EXPECT_FALSE(master->ChangesMade());
}

TEST_F(EmpMasterTest, ApprovalPendingSinceToday)
{
    TfrmEmpMaster *master = Open(Id);
    master->pdcbIsApproved->SetChecked(true);
    master->pdcbIsApproved->SetChecked(false);
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(Stored("EmployeeMaster.ApprovalPendingType", Id), "EDIT");
    master = Open(Id);
    EXPECT_TRUE(TextOf(master, "EmployeeLabel2").contains("Not Approved"));
    EXPECT_TRUE(
        TextOf(master, "LabelApproved").startsWith("Pending Since " + QDate::currentDate().toString("MM/dd/yyyy")))
        << TextOf(master, "LabelApproved").toStdString();
}

TEST_F(EmpMasterTest, SpecialtiesKeepTheirYearsAndCodesBecomeRows)
{
    const QStringList codes = db1->GetOneColumn("SELECT TOP 2 Code FROM CodeEmployeeSpecialty ORDER BY Code", 1);
    db1->ExecuteCommand(Sql("DELETE FROM EmployeeSpecialty WHERE EMPLOYEEKEY = ?", Id));
    db1->ExecuteCommand(Sql("INSERT INTO EmployeeSpecialty SELECT ?, ?, 5", Id, codes[0]));
    db1->ExecuteCommand(Sql("UPDATE EmployeeMaster SET Specialty = ? WHERE EMPLOYEE_ID = ?", codes[0], Id));
    TfrmEmpMaster *master = Open(Id);
    Type(master, "pdeSpecialty", codes[1] + '/' + codes[0]);
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(TakeMessages(), "");
    const QStringList rows = db1->GetNRowANDColToList(
        Sql("SELECT SpecialtyCode, Years FROM EmployeeSpecialty WHERE EMPLOYEEKEY = ? ORDER BY Years", Id), '|');
    EXPECT_EQ(rows.join(' '), QString("%1|0.00| %2|5.00|").arg(codes[1], codes[0]));
}

TEST_F(EmpMasterTest, PostalCodeTellsThePlaceAndTheResidenceFollows)
{
    TfrmEmpMaster *master = Open(Id);
    const QStringList place =
        db1->GetArrayString("SELECT TOP 1 PostalCode, City FROM CodeGeoLocation "
                            "WHERE PostalCode IN (SELECT PostalCode FROM CodeGeoLocation GROUP BY PostalCode "
                            "HAVING COUNT(*) = 1) ORDER BY PostalCode DESC");
    Type(master, "pdeMPostal", place[0]);
    Press(Qt::Key_Tab);
    EXPECT_TRUE(TextOf(master, "lblMCityState").startsWith(place[1].trimmed()));
    EXPECT_EQ(TextOf(master, "pdeRPostal"), place[0].trimmed());
    Type(master, "pdeMPostal", "00000"); // there is none
    Answer(mrNo);
    Press(Qt::Key_Tab);
    EXPECT_TRUE(TakeMessages().startsWith("Unable to locate Postal Code."));
    EXPECT_EQ(TextOf(master, "pdeMPostal"), "");
    EXPECT_EQ(TextOf(master, "lblMCityState"), "");
}

TEST_F(EmpMasterTest, AMissingPostalCodeIsAskedForWhereItCanBeTyped)
{
    db1->ExecuteCommand(Sql("UPDATE EmployeeMaster "
                            "SET ResidenceAddress1 = 'Elsewhere', ResidencePostalCode = '', "
                            "ResidenceGeoLocationKey = 0 WHERE EMPLOYEE_ID = ?",
                            Id));
    TfrmEmpMaster *master = Open(Id);
    Type(master, "pdeNickName", "Nell");
    EXPECT_FALSE(master->Find<TJexxEdit>("pdeRPostal")->isVisible());
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("Postal Code"));
    EXPECT_TRUE(master->Find<TJexxEdit>("pdeRPostal")->isVisible());
}

TEST_F(EmpMasterTest, DirectedAddAsksBeforeItIsLeft)
{
    LoadDirectedAdd();
    Serve();
    auto *master = dynamic_cast<TfrmEmpMaster *>(g_wq.Forms().at(0));
    ASSERT_TRUE(master && master->Wizard());
    EXPECT_TRUE(master->Caption().contains("[1 of ")) << master->Caption().toStdString();
    Answer(mrNo);
    master->MenuDirectedAdd->Click(master->MenuDirectedAdd->MenuItemByCaption("Close"));
    Serve();
    EXPECT_EQ(TakeMessages(), "Cancel Directed Add?");
    EXPECT_TRUE(master->Showing());
    Answer(mrYes);
    master->MenuDirectedAdd->Click(master->MenuDirectedAdd->MenuItemByCaption("Close"));
    Serve();
    EXPECT_TRUE(g_wq.Forms().empty());
}

// From the first name to the end: every step is saved, skipped or refused until it is complete.
TEST_F(EmpMasterTest, DirectedAddLeadsThroughAllSteps)
{
    LoadDirectedAdd();
    Serve();
    auto *master = dynamic_cast<TfrmEmpMaster *>(g_wq.Forms().at(0));
    Type(master, "pdeFName", "Ann");
    Type(master, "pdeLName", "Lee");
    master->pdcbClassification->SetItemIndex(1);
    master->pdcbStatus->SelectCode("1");
    master->pdeMPostal->SetEditText("62701");
    const auto current = [] {
        for (TForm *form : g_wq.Forms())
            if (auto *step = dynamic_cast<TRecordForm *>(form); step && step->Showing())
                return step;
        return static_cast<TRecordForm *>(nullptr);
    };
    const auto click = [&](const char *caption) {
        current()->MenuDirectedAdd->Click(current()->MenuDirectedAdd->MenuItemByCaption(caption, true));
        Serve();
        return current() ? current()->GetScreenID() : QString();
    };
    QStringList walked{"EM01"};
    const TMenuItem *remove = master->MenuDirectedAdd->MenuItemByCaption("Delete", true);
    EXPECT_FALSE(remove->Visible()) << "there is nobody yet";
    EXPECT_EQ(click("Next to"), "EM13");
    EXPECT_EQ(click("Previous to"), "EM01");
    EXPECT_TRUE(remove->Visible());
    EXPECT_EQ(click("Next to"), "EM13");
    const QString id = master->ID();
    while (current() && walked.size() < 15) {
        TRecordForm *step = current();
        walked << step->GetScreenID();
        SavePicture(step, "DirectedAdd-" + step->GetScreenID());
        for (auto *combo : step->All<TJexCombo>())
            if (combo->Required() && combo->GetItemIndex() < 0)
                combo->SetItemIndex(0);
        for (auto *text : step->All<TJexxEdit>())
            if (text->Required() && text->GetEditText().isEmpty())
                text->SetEditText("Some");
        for (auto *number : step->All<TJexMaskEdit>())
            if (number->Required())
                number->SetEditText("666990002");
        for (auto *date : step->All<TJexxDate>())
            if (date->Required() && !date->GetDate().isValid())
                date->SelectToday();
        for (auto *when : step->All<TJexDateTime>())
            if (when->Required())
                when->SetDateTime("1/4/2027 9:00 AM");
        const TMenuItem *next = step->MenuDirectedAdd->MenuItemByCaption("Next to", true);
        click(next ? "Next to" : "Save");
    }
    EXPECT_EQ(walked.join(' '), "EM01 EM13 EM12 EM11 EM04 EM09 EM10 EM03 EM08 EM05");
    EXPECT_EQ(TakeMessages(), "Directed add for Ann Lee has been completed");
    EXPECT_TRUE(g_wq.Forms().empty());
    EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM EmployeeEducation WHERE EMPLOYEE_ID = ?", id)), "1");
}

TEST_F(EmpMasterTest, StaysWhenTheContactMayNotBeSeen)
{
    LogIn("OWEN", {{"EM01", stReadWriteChangeDelete}, {"CT03", stNoAccess}});
    TfrmEmpMaster *master = Open(Id);
    ASSERT_TRUE(master);
    master->MenuRegular->OptionsMenu()->SubMenuItemByCaption("Create as Contact")->OnClick();
    Serve();
    EXPECT_TRUE(TakeShown().contains("screen CT03"));
    EXPECT_EQ(g_wq.FindForm<TfrmEmpMaster>(), master);
}
} // namespace

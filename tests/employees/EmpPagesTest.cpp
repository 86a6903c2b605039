#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "employees/Hooks.h"
#include "employees/employees.h"
#include "employees/master/EmpMaster.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "orders/schedules/RecurringSchedule.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

#include <QBuffer>
#include <QLabel>

// The pages of the employee master that work with other services.

namespace
{
class EmpPagesTest : public AgencyTest
{
protected:
    EmpPagesTest()
    {
        User.IsBackgroundCheckRequestAllowed = User.IsBackgroundCheckResultsAllowed = true;
        JexSecurityManager.Initialize(*db1);
    }
    TfrmEmpMaster *Open(const char *page)
    {
        LoadEmployeeMasterForm(Id, page);
        Serve();
        auto *master = g_wq.FindForm<TfrmEmpMaster>();
        SavePicture(master, QString("EmpMaster-") + QString(page).remove('/').remove(' '));
        EXPECT_EQ(LayoutFaults(master), "");
        return master;
    }
    static QString Caption(TfrmEmpMaster *master, const char *button)
    {
        return master->Find<QPushButton>(button)->text();
    }
    const QString Id = "00000001";
};

// A telephone that was held upright stores the picture lying, and says so (orientation 6). It may be a large one.
TEST_F(EmpPagesTest, APhotoStandsUpright)
{
    QImage lying(7000, 5000, QImage::Format_RGB32);
    lying.fill(Qt::red);
    QByteArray photo;
    QBuffer file(&photo);
    ASSERT_TRUE(lying.save(&file, "JPG"));
    photo.insert(2, QByteArray::fromHex("ffe1002245786966000049492a0008000000010012010300010000000600000000000000"));
    db1->ExecuteCommand(Sql("DELETE Biography WHERE Employee_ID = ? INSERT INTO Biography (Employee_ID, BIO_Picture) "
                            "VALUES (?, 0x",
                            Id, Id) +
                        photo.toHex() + ')');
    const QPixmap shown = Open("Biography")->Find<QLabel>("ImagePanel")->pixmap();
    EXPECT_GT(shown.height(), shown.width());
}

TEST_F(EmpPagesTest, WhatAColleagueHasWithdrawnStaysUnpublished)
{
    db1->ExecuteCommand(Sql("DELETE Biography INSERT INTO Biography (Employee_ID, BIO_RTF, BIO_Picture, "
                            "OkToPublishBio, OkToPublishPicture) VALUES (?, 'Old', 0x42, 1, 0)",
                            Id));
    TfrmEmpMaster *master = Open("Biography");
    TakeMessages(); // about the picture
    db1->ExecuteCommand("UPDATE Biography SET BIO_RTF = 'New', OkToPublishBio = 0");
    master->Find<TJexCheckbox>("pdcbPublishPicture")->SetChecked(true);
    master->MenuRegular->Click(master->MenuRegular->SaveMenu());
    EXPECT_EQ(Stored("SELECT BIO_RTF + STR(OkToPublishBio, 1) + STR(OkToPublishPicture, 1) FROM Biography"), "New01");
}

TEST_F(EmpPagesTest, AvailabilityIsSetAndSavedWithTheEmployee)
{
    db1->ExecuteCommand(Sql("DELETE FROM EMPLOYEE_MICRO_AVAILABILITY WHERE EMPLOYEE_ID = ?", Id));
    TfrmEmpMaster *master = Open("Calendar");
    WhenModal([this](TForm &dialog) {
        auto &hours = dynamic_cast<TfrmRecurringSchedule &>(dialog);
        SavePicture(&dialog, "RecurringSchedule");
        EXPECT_EQ(LayoutFaults(&dialog), "");
        hours.pdcbxStartTime->SetItemIndex(4 * 9);
        hours.pdcbxEndTime->SelectItem("5:00 PM");
        hours.pdckRecurrence->SetChecked(true);
        Press(Qt::Key_F9);
        EXPECT_EQ(TakeMessages(), "Please select at least one day of the week");
        hours.WeekDays[1]->SetChecked(true);
        hours.pddtEndDate->SetDate(QDate::currentDate().addDays(13));
        Press(Qt::Key_F9);
    });
    Press(Qt::Key_F9); // on this page: the hours
    EXPECT_TRUE(master->ChangesMade());
    master->MenuRegular->Click(master->MenuRegular->SaveMenu());
    Serve();
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Stored(Sql("SELECT COUNT(*) FROM EMPLOYEE_MICRO_AVAILABILITY "
                         "WHERE EMPLOYEE_ID = ? AND available_minutes = 480 AND DATEPART(weekday, Start_Date) = 2",
                         Id)),
              "2");

    master = Open("Calendar");
    EXPECT_FALSE(master->ChangesMade());
    for (TTabSheet *page : master->Find<TPageControl>("pcCalendar")->Pages()) {
        Press(Qt::Key_N, Qt::AltModifier); // the next available day
        page->PageControl()->SetActivePage(page);
        SavePicture(master, "EmpMaster-Calendar-" + page->Caption());
    }
    Answer(mrYes);
    auto *menu = master->Find<TJexSmoothMenu>("EmpCalMenu");
    menu->Click(menu->MenuItemByCaption("Clear All"));
    master->MenuRegular->Click(master->MenuRegular->SaveMenu());
    Serve();
    EXPECT_EQ(Stored(Sql("SELECT COUNT(*) FROM EMPLOYEE_MICRO_AVAILABILITY WHERE EMPLOYEE_ID = ?", Id)), "0");
}

TEST_F(EmpPagesTest, APortalAccountCanBeReset)
{
    db1->ExecuteCommand(Sql("UPDATE EmployeeMaster SET WebAccount = 'danielle' WHERE EMPLOYEE_ID = ?", Id));
    TfrmEmpMaster *master = Open("Internet / Other");
    EXPECT_EQ(TextOf(master, "lblWebAccount"), "Web Account:  danielle");
    EXPECT_FALSE(Visible(master->Portal.btnSendWelcomeLetter));
    Answer(mrNo);
    Click(master, "lblResetWebAccount");
    EXPECT_FALSE(Visible(master->Portal.btnSendWelcomeLetter));
    db1->ExecuteCommand("UPDATE EmployeeMaster SET WebAccount = 'dani'"); // after a colleague's reset
    Answer(mrYes);
    Click(master, "lblResetWebAccount");
    EXPECT_TRUE(TakeMessages().contains("changed this since"));
    EXPECT_EQ(TextOf(master, "lblWebAccount"), "Web Account:  dani");
    Answer(mrYes);
    Click(master, "lblResetWebAccount");
    EXPECT_TRUE(Visible(master->Portal.btnSendWelcomeLetter));
    EXPECT_FALSE(master->ChangesMade());
    EXPECT_EQ(Stored(Sql("SELECT WebAccount FROM EmployeeMaster WHERE EMPLOYEE_ID = ?", Id)), "");
}

TEST_F(EmpPagesTest, ABackgroundCheckIsRequestedAndViewed)
{
    QStringList shown;
    Replace(EmployeeHooks::PrepareBackgroundRequest, [](const QString &, const QString &employee) {
        return Stored(
            Sql("INSERT INTO BC_Batch (EMPLOYEE_ID, Status) VALUES (?, 'SUB') SELECT MAX(Batch_ID) FROM BC_Batch",
                employee));
    });
    Replace(EmployeeHooks::ShowBackgroundPage, [&](const QString &page, const QString &, const QString &name, bool) {
        shown << name + ' ' + page.section('/', -1);
    });
    Replace(EmployeeHooks::BackgroundStatus, [](const QString &, const auto &then) { then({}); });
    db1->ExecuteCommand("UPDATE CFG_UserProfile SET IsBackgroundCheckResultsAllowed = 1");
    TfrmEmpMaster *master = Open("Background");
    EXPECT_FALSE(Enabled(Control(master, "btnViewBackgroundResults")));
    Click(master, "btnSendBackgroundRequest");
    EXPECT_EQ(shown.value(0), "Danielle Yamada BC_REQUEST.HTML");
    EXPECT_TRUE(Enabled(Control(master, "btnViewBackgroundResults"))); // it is pending
    Click(master, "btnViewBackgroundResults");
    EXPECT_EQ(TakeMessages(), "No Report URL returned from Talent Wise.");
    db1->ExecuteCommand("UPDATE BC_Batch SET ResultText = 'https://check.example/report'");
    Click(master, "btnViewBackgroundResults");
    EXPECT_EQ(shown.last(), "Danielle Yamada report");
    QAction *remove = master->Find<TJexGridSQL>("gridBackgroundCheckRequests")->PopupMenu->actions()[0];
    for (const auto &[answer, left] : {std::pair(mrNo, "1"), {mrYes, "0"}}) {
        Answer(answer);
        remove->trigger();
        EXPECT_EQ(Stored("SELECT COUNT(*) FROM BC_Batch"), left);
    }
    User.IsBackgroundCheckResultsAllowed = false; // who only sends requests
    master->Background.Load("00000001");
    EXPECT_FALSE(Enabled(Control(master, "btnViewBackgroundResults")));
}

TEST_F(EmpPagesTest, OnboardingSendsAFileAndResendsItWhenAsked)
{
    Configure("Onboarding\\Default Provider", "EF");
    TfrmEmpMaster *master = Open("Onboarding");
    Click(master, "btnSubmitOnboarding");
    EXPECT_TRUE(TakeMessages().contains("have not been installed"));
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM ONBOARDING_OUTBOUND"), "0");
    EXPECT_EQ(Caption(master, "btnSubmitOnboarding"), "Submit File"); // nothing is requested that didn't go out
    Replace(EmployeeHooks::EncryptForOnboarding,
            [](const QString &text) { return QString("secret ") + text.section('|', -1); });
    Click(master, "btnSubmitOnboarding");
    EXPECT_TRUE(TakeMessages().endsWith("Onboarding file created successfully"));
    EXPECT_EQ(Stored("SELECT FileBody FROM ONBOARDING_OUTBOUND"), "secret danielle.yamada@mail.example");
    db1->ExecuteCommand("UPDATE ONBOARDING_REQUESTS SET last_status = '500'"); // a colleague
    Answer(mrOk);
    Click(master, "btnSubmitOnboarding");
    EXPECT_TRUE(TakeMessages().contains("changed this since"));
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM ONBOARDING_OUTBOUND"), "1");
    Answer(mrOk);
    Click(master, "btnSubmitOnboarding");
    EXPECT_TRUE(TakeMessages().endsWith("Onboarding file created successfully"));

    Configure("Onboarding\\Default Provider", "VNO");
    Click(master, "btnResetOnboarding");
    EXPECT_EQ(Stored("SELECT (SELECT COUNT(*) FROM ONBOARDING_LOG) + (SELECT COUNT(*) FROM ONBOARDING_OUTBOUND)"), "0");
    Click(master, "btnSubmitOnboarding");
    EXPECT_EQ(TakeMessages(), "Onboarding file created successfully");
    EXPECT_FALSE(Enabled(Control(master, "btnSubmitOnboarding")));
}
} // namespace

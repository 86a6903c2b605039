#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "employees/master/AvailabilityCalendar.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/DetailForm.h"
#include "screens/register/ScreenRegister.h"
#include "support/AgencyTest.h"

namespace
{
class EmpDetailTest : public AgencyTest
{
protected:
    EmpDetailTest()
    {
        Id = db1->ExecuteCommand("SELECT TOP 1 EMPLOYEE_ID FROM EmployeeMaster ORDER BY EMPLOYEE_ID").trimmed();
    }
    template <class T> T *Open(TLoader loader)
    {
        OpenScreen(loader, {.Key = Id});
        Serve();
        return g_wq.FindForm<T>();
    }
    int Rows(const char *table)
    {
        return db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM ? WHERE EMPLOYEE_ID = ?", SqlName(table), Id)).toInt();
    }
    QString Id;
};

TEST_F(EmpDetailTest, ApplicationIsMadeCheckedAndDeleted)
{
    db1->ExecuteCommand(Sql("DELETE FROM EmployeeApplication WHERE EMPLOYEE_ID = ?", Id));
    auto *form = Open<TDetailForm>(TLoader::LoadEmployeeApplicationForm);
    ASSERT_TRUE(form);
    EXPECT_EQ(form->Find<TJexxDate>("pdmeApplicationDate")->GetDate(), QDate::currentDate());
    form->Find<TJexCombo>("pdcbRecruitingSource")->SetItemIndex(1);
    form->Find<TJexCombo>("pdcbDisability")->SetItemIndex(1);
    form->Find<TJexCombo>("pdcbVeteranPre")->SetItemIndex(1);
    form->Find<TJexxDate>("pdmeDrugTestDate")->SelectToday(1);
    Press(Qt::Key_F9);
    EXPECT_EQ(TakeMessages(), "Please enter a value for Drug Test Date\nthat is on or before today");
    form->Find<TJexxDate>("pdmeDrugTestDate")->SelectToday();
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Rows("EmployeeApplication"), 1);
    EXPECT_FALSE(g_wq.FindForm<TDetailForm>());

    form = Open<TDetailForm>(TLoader::LoadEmployeeApplicationForm);
    EXPECT_FALSE(form->ChangesMade());
    for (TTabSheet *page : form->Find<TPageControl>("pcApplication")->Pages()) {
        form->Find<TPageControl>("pcApplication")->SetActivePage(page);
        SavePicture(form, "EmpApp-" + page->Caption().trimmed());
    }
    db1->ExecuteCommand(
        Sql("INSERT JexCustomFieldValues VALUES (?, ?, 'Former')", form->GetScreenID() + "000010", form->PrimaryID()));
    Answer(mrYes);
    form->bDeleteClick();
    Serve();
    EXPECT_EQ(Rows("EmployeeApplication"), 0);
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM JexCustomFieldValues"), "0");
}

TEST_F(EmpDetailTest, WageAndSalaryStayInStep)
{
    auto *form = Open<TDetailForm>(TLoader::LoadEmployeeAvailabilityForm);
    ASSERT_TRUE(form);
    SavePicture(form, "EmpAvail");
    Type(form, "pdnumWage", "15");
    Press(Qt::Key_Tab);
    EXPECT_EQ(form->Find<TJexNumEdit>("pdnumSalary")->GetValue(), Decimal(31200));
    Type(form, "pdnumSalary", "52000");
    Press(Qt::Key_Tab);
    EXPECT_EQ(form->Find<TJexNumEdit>("pdnumWage")->GetValue(), Decimal(25));
    Answer(mrNo);
    Press(Qt::Key_Escape);
}

// Hours of single days take the place of the week's shifts, and say from when to when.
TEST_F(EmpDetailTest, AScheduleOfHoursReplacesTheShifts)
{
    db1->ExecuteCommand(Sql("DELETE FROM EMPLOYEE_MICRO_AVAILABILITY WHERE EMPLOYEE_ID = ?", Id));
    auto *form = Open<TDetailForm>(TLoader::LoadEmployeeAvailabilityForm);
    ASSERT_TRUE(form);
    auto *first = form->Find<TJexxDate>("pdmeFirstDate"), *last = form->Find<TJexxDate>("pdmeLastDate");
    EXPECT_TRUE(Visible(form->Find<QLabel>("lblMicroAvail")));
    last->SetDate(first->GetDate().addDays(-1));
    Press(Qt::Key_F9);
    EXPECT_EQ(TakeMessages().section(QChar(10), 0, 0), "Start date cannot be later than the last date available");
    last->Clear();

    const QDate day = QDate::currentDate();
    db1->ExecuteCommand(Sql("EXECUTE EM_UPDATE_MICRO_AVAIL ?, ?, 0, ?, 'I'", DateTime(day, QTime(8, 0)),
                            DateTime(day, QTime(12, 0)), Id));
    form->FormActivate();
    EXPECT_FALSE(Visible(form->Find<QLabel>("lblMicroAvail")));
    EXPECT_TRUE(Visible(form->Find<QWidget>("tsMicroAvail")));
    EXPECT_EQ(first->GetDate(), day);
    EXPECT_EQ(last->GetDate(), day);
    EXPECT_FALSE(first->GetEn() || last->GetEn());
    SavePicture(form, "EmpAvail-Hours");
    EXPECT_FALSE(form->ChangesMade()); // by the user
    Type(form, "pdnumTravel", "17");
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(Stored(Sql("SELECT COUNT(*) FROM EmployeeAvailability WHERE Employee_ID = ? AND "
                         "First_Date_Available = ? AND Last_Date_Available = ? AND Maximum_Travel_Mileage = 17",
                         Id, day, day)),
              "1");

    // The calendar goes on, begins earlier, moves to other days, and is given up again.
    const auto change = [&](const QList<int> &without, const QList<int> &with) {
        TAvailabilityCalendar calendar;
        calendar.Load(Id);
        calendar.Remove([&](auto &period) { return without.contains(day.daysTo(period.Start.Date())); });
        for (const int later : with)
            calendar.Add({day.addDays(later), QTime(8, 0)}, {day.addDays(later), QTime(12, 0)});
        calendar.Save(Id);
        return Stored(Sql("SELECT CONVERT(nvarchar(4), DATEDIFF(day, ?, First_Date_Available)) + ' to ' + "
                          "ISNULL(CONVERT(nvarchar(4), DATEDIFF(day, ?, Last_Date_Available)), '') "
                          "FROM EmployeeAvailability WHERE Employee_ID = ?",
                          day, day, Id));
    };
    EXPECT_EQ(change({}, {40}), "0 to 40");
    EXPECT_EQ(change({0}, {}), "40 to 40");
    EXPECT_EQ(change({}, {20}), "20 to 40");
    EXPECT_EQ(change({20, 40}, {30, 50}), "30 to 50");
    EXPECT_EQ(change({30, 50}, {}), "0 to");
}
} // namespace

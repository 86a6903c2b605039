#include "history/CalendarExchange.h"
#include "desktop/Hooks.h"
#include "desktop/workstation/Workstation.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "history/Reminders.h"
#include "platform/net/CalendarServer.h"
#include "support/AgencyTest.h"
#include "support/LoopbackServer.h"

#include <QThreadPool>
#include <map>

// A calendar server that keeps its files in memory. It minds versions as the real ones do.
class CalendarFiles
{
public:
    LoopbackServer::Answer operator()(const QByteArray &request)
    {
        const QByteArray method = request.left(request.indexOf(' ')), path = request.split(' ').value(1),
                         name = path.mid(path.lastIndexOf('/') + 1), head = request.left(request.indexOf("\r\n\r\n"));
        if (Status != 200)
            return {"<html>Go away</html>", Status};
        if (method == "REPORT") {
            QByteArray list = "<?xml version='1.0'?><multistatus xmlns='DAV:' xmlns:C='urn:ietf:params:xml:ns:caldav'>";
            for (const auto &[file, text] : Files)
                list += "<response><href>/ruth/" + file + "</href><propstat><prop><getetag>\"" + Version(text) +
                        "\"</getetag><C:calendar-data>" + QString::fromUtf8(text).toHtmlEscaped().toUtf8() +
                        "</C:calendar-data></prop></propstat></response>";
            return {list + "</multistatus>", 207, "application/xml"};
        }
        const auto stored = Files.find(name);
        if (method == "GET")
            return stored == Files.end() ? LoopbackServer::Answer{"", 404}
                                         : LoopbackServer::Answer{stored->second, 200, "text/calendar",
                                                                  "ETag: \"" + Version(stored->second) + '"'};
        const bool mustBeNew = head.contains("If-None-Match: *");
        if (mustBeNew ? stored != Files.end()
                      : stored == Files.end() || !head.contains("If-Match: \"" + Version(stored->second) + '"'))
            return {"", 412};
        if (method == "DELETE")
            Files.erase(stored);
        else
            Files[name] = request.mid(request.indexOf("\r\n\r\n") + 4);
        return {"", IsMute ? 0 : 201};
    }
    static QByteArray Version(const QByteArray &text) { return QByteArray::number(qHash(text)); }
    std::map<QByteArray, QByteArray> Files;
    std::atomic<int> Status = 200;
    std::atomic<bool> IsMute = false; // does what it is asked, but the line goes dead before it says so
};

class CalendarExchange : public AgencyTest
{
protected:
    CalendarExchange()
    {
        Replace(WorkStation, {});
        WorkStation.CalendarAddress = FServer.Address() + "/ruth";
        Replace(User.ID, "RUTH");
        FUtcDay = QDateTime(QDate::currentDate(), QTime(23, 30)).toUTC().toString("yyyyMMdd").toLatin1();
        db1->ExecuteCommand("DELETE FROM Planner");
        FKey = Plan("Lunch, with \"Ann\"");
    }
    static QString Plan(const QString &subject, const char *owner = "RUTH")
    {
        TPlannedItem item{.Event = "PC",
                          .Subject = subject,
                          .Comment = "Bring the file",
                          .User = owner,
                          .Due = At(23, 30),
                          .IsAppointment = true,
                          .Minutes = 15,
                          .Alarm = At(23, 0)};
        item.Keys[ctEmployee] = "00000004";
        return InsertPlannerItem(item);
    }
    static DateTime At(int hour, int minute) { return {QDate::currentDate(), QTime(hour, minute)}; }
    void Exchange() { DesktopHooks::SynchronizeOutlook(true); }
    QByteArray &File(const QString &key) { return FCalendar.Files["korvel-" + key.toLatin1() + ".ics"]; }

    CalendarFiles FCalendar;
    LoopbackServer FServer{[this](const QByteArray &request) { return FCalendar(request); }};
    QByteArray FUtcDay;
    QString FKey;
};

TEST_F(CalendarExchange, AnAppointmentGoesOutAndComesBackAsHistory)
{
    Plan("Somebody else's", "PAULA");
    Exchange();
    EXPECT_EQ(TakeMessages(), "");
    ASSERT_EQ(FCalendar.Files.size(), 1u);
    const QByteArray sent = File(FKey);
    EXPECT_TRUE(sent.contains("TRIGGER:-PT30M")) << sent.constData();
    EXPECT_TRUE(sent.contains("X-MICROSOFT-CDO-BUSYSTATUS:OOF"));
    EXPECT_TRUE(sent.contains("CATEGORIES:Korvel Appointment\r\n"));
    Exchange(); // nothing to do
    EXPECT_EQ(File(FKey), sent);

    // On the telephone: done, with a comment, and a colour that only the telephone knows.
    File(FKey) =
        QByteArray(sent)
            .replace("CATEGORIES:Korvel Appointment",
                     "X-COLOUR:blue\r\nCATEGORIES:Korvel Appointment,Korvel Appointment Complete,Ann\\, Bo\\; Cy")
            .replace("Bring the file", "She isn't coming");
    WorkStation.RemoveCompletedAppointments = false;
    Exchange();
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Stored("Planner.IsCompleted", FKey), "1");
    const QString history = "SELECT InternetSMTPSubject + '|' + Comment + '|' + Employee_ID FROM History "
                            "WHERE Actual_User = 'RUTH' AND InternetSMTPSubject LIKE 'Lunch%'";
    EXPECT_EQ(Stored(history), "Lunch, with \"Ann\"|She isn't coming|00000004");
    EXPECT_TRUE(File(FKey).contains("X-COLOUR:blue") && File(FKey).contains(",Ann\\, Bo\\; Cy\r\n"))
        << File(FKey).constData();

    WorkStation.RemoveCompletedAppointments = true;
    Exchange();
    EXPECT_TRUE(FCalendar.Files.empty());
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM History WHERE InternetSMTPSubject LIKE 'Lunch%'"), "1");
}

TEST_F(CalendarExchange, WhoMovedAnAppointmentLastInOnePlaceIsRight)
{
    const auto start = [&] {
        const QByteArray file = File(FKey);
        return file.mid(file.indexOf("DTSTART:") + 17, 4);
    };
    const auto plan = [&](int minute) {
        db1->ExecuteCommand(Sql("UPDATE Planner SET DatetimeActual = ? WHERE PlannerKey = ?", At(23, minute), FKey));
        Exchange();
    };
    Exchange();
    const QByteArray first = start();
    plan(45); // in the planner
    EXPECT_EQ(start().right(2), "45");
    const QByteArray before = File(FKey);
    db1->ExecuteCommand(Sql("UPDATE Planner SET DurationMinutes = DurationMinutes + 10 WHERE PlannerKey = ?", FKey));
    Exchange(); // it takes longer
    const auto end = [](const QByteArray &file) { return file.mid(file.indexOf("DTEND:"), 22); };
    EXPECT_NE(end(File(FKey)), end(before));
    File(FKey).replace("DTSTART:" + FUtcDay + 'T' + start(), "DTSTART:" + FUtcDay + 'T' + first); // on the telephone
    plan(40);
    EXPECT_EQ(start(), first);
    EXPECT_EQ(Stored(Sql("SELECT CONVERT(char(5), DatetimeActual, 108) + ' ' + CONVERT(char(5), DatetimeAlarm, 108) "
                         "FROM Planner WHERE PlannerKey = ?",
                         FKey)),
              "23:30 22:50"); // the planner follows, and the reminder that was 40 minutes before
    const QByteArray settled = File(FKey), zone = qgetenv("TZ");
    for (const QByteArray &place : {QByteArray("America/Denver"), zone}) { // on a journey nothing is moved
        place.isEmpty() ? qunsetenv("TZ") : qputenv("TZ", place);
        tzset();
        Exchange();
        EXPECT_EQ(File(FKey), settled);
    }

    // The calendar was open before, and has gone with what it showed.
    ReminderLauncher().TheApps.AddListAppointment(
        {.AgID = FKey, .FUserOwner = "RUTH", .AppStDt = At(9, 0), .Duration = QTime(0, 15)});
    Exchange();
    EXPECT_EQ(File(FKey), settled);
    File(FKey).replace("DTSTART:" + FUtcDay + 'T' + first, "DTSTART;VALUE=DATE:" + FUtcDay + "\r\nX-WAS:" + first);
    File(FKey).replace("DTEND:", "X-TO:"); // a whole day now
    Exchange();
    const QByteArray wholeDay = File(FKey);
    EXPECT_TRUE(wholeDay.contains("DTSTART;VALUE=DATE:")) << wholeDay.constData();
    Exchange();
    EXPECT_EQ(File(FKey), wholeDay);
    EXPECT_EQ(TakeMessages(), "");
}

TEST_F(CalendarExchange, WhatWasMovedToAnotherMonthOrDeletedLeavesTheTelephone)
{
    const QString deleted = Plan("With a customer who has gone");
    Exchange();
    const QByteArray before = File(FKey);
    db1->ExecuteCommand(
        Sql("UPDATE Planner SET DatetimeActual = DATEADD(day, 70, DatetimeActual), DatetimeAlarm = NULL "
            "WHERE PlannerKey = ?",
            FKey));
    db1->ExecuteDeleteCommand(Sql("DELETE FROM Planner WHERE PlannerKey = ?", deleted)); // by a colleague
    Exchange();
    EXPECT_FALSE(File(FKey).contains("DTSTART:" + FUtcDay)) << File(FKey).constData();
    EXPECT_EQ(FCalendar.Files.size(), 2u);
    WorkStation.AutoDeleteAppointments = true;
    Exchange();
    EXPECT_EQ(FCalendar.Files.size(), 1u);
    EXPECT_EQ(TakeMessages(), "");
}

TEST_F(CalendarExchange, SingleAppointmentsFollowAtOnceWhenTheUserWantsIt)
{
    const auto settle = [] {
        QThreadPool::globalInstance()->waitForDone();
        Serve();
    };
    Plan("Not asked for");
    settle();
    EXPECT_TRUE(FCalendar.Files.empty());
    WorkStation.AutoSynchNewAppointments = WorkStation.AutoDeleteAppointments = true;
    const QString key = Plan("Asked for");
    settle();
    EXPECT_EQ(FCalendar.Files.size(), 1u);
    AppointmentDeleted(key);
    settle();
    EXPECT_TRUE(FCalendar.Files.empty());
    FCalendar.Status = 0;
    Plan("Into the void");
    settle();
    EXPECT_TRUE(TakeMessages().startsWith("Your calendar was not changed."));
}

TEST_F(CalendarExchange, WhatKorvelDidNotMakeIsOnlyTakenOverWithSomebodyKnown)
{
    db1->ExecuteCommand("DELETE FROM Planner UPDATE EmployeeMaster SET InternetSMTPEmail = 'ann@lee.example' "
                        "WHERE Employee_ID = '00000005'");
    const auto own = [&](const char *uid, const char *more) {
        FCalendar.Files[QByteArray(uid) + ".ics"] =
            "BEGIN:VCALENDAR\r\nVERSION:2.0\r\nPRODID:x\r\nBEGIN:VEVENT\r\nUID:" + QByteArray(uid) +
            "\r\nDTSTART:20200101T100000\r\nDTEND:20200102T110000\r\nSUMMARY:Old\r\n" + more +
            "END:VEVENT\r\nEND:VCALENDAR\r\n";
    };
    own("private", "CATEGORIES:Korvel Appointment Complete\r\nLOCATION:Home [00000001]\r\n");
    own("stranger", "CATEGORIES:Korvel Appointment\r\nATTENDEE:mailto:who@knows.example\r\n");
    own("ann",
        "CATEGORIES:Korvel Appointment\r\nATTENDEE;CN=Ann:MAILTO:ann@lee.example\r\nATTACH:https://x.example/a\r\n");
    const auto before = FCalendar.Files;
    WorkStation.RemoveOldAppointments = false;
    WorkStation.AutoDeleteAppointments = true;
    FCalendar.IsMute = true;
    Exchange();
    EXPECT_TRUE(TakeMessages().contains("may have carried out the request"));
    FCalendar.IsMute = false;
    FCalendar.Files["ann.ics"] = before.at("ann.ics"); // or it has not
    Exchange();
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(FCalendar.Files["private.ics"], before.at("private.ics"));
    EXPECT_EQ(FCalendar.Files["stranger.ics"], before.at("stranger.ics"));
    EXPECT_TRUE(FCalendar.Files["ann.ics"].contains("Korvel Appointment for Agenda item ["));
    EXPECT_TRUE(FCalendar.Files["ann.ics"].contains("ATTACH:https://x.example/a"));
    EXPECT_EQ(Stored("SELECT MAX(RTRIM(EmployeeKey)) + ' ' + CONVERT(nvarchar(9), "
                     "MAX(DurationMinutes)) + ' ' + CONVERT(nvarchar(9), COUNT(*)) FROM Planner"),
              "00000005 1500 1");
}

TEST_F(CalendarExchange, WhatWasTakenOverFollowsThePlannerToo)
{
    db1->ExecuteCommand("DELETE FROM Planner UPDATE EmployeeMaster SET InternetSMTPEmail = 'ann@lee.example' "
                        "WHERE Employee_ID = '00000005'");
    const QByteArray day = QDate::currentDate().toString("yyyyMMdd").toLatin1();
    FCalendar.Files["ann.ics"] =
        "BEGIN:VCALENDAR\r\nVERSION:2.0\r\nPRODID:x\r\nBEGIN:VEVENT\r\nUID:ann\r\nDTSTART:" + day +
        "T233000\r\nDURATION:PT15M\r\nSUMMARY:Ann\r\nCATEGORIES:Korvel Appointment\r\nLOCATION:Cafe\\, 4 Main Street\r\n"
        "ATTENDEE:mailto:ann@lee.example\r\nEND:VEVENT\r\nEND:VCALENDAR\r\n";
    Exchange();
    const QByteArray taken = FCalendar.Files["ann.ics"];
    EXPECT_TRUE(taken.contains("DTSTART:" + day + "T233000\r\n")) << taken.constData();
    EXPECT_TRUE(QByteArray(taken).replace("\r\n ", "").contains("] Cafe\\, 4 Main Street\r\n")) << taken.constData();
    EXPECT_EQ(Stored("SELECT Comment FROM Planner"), "Cafe, 4 Main Street");
    Exchange();
    EXPECT_EQ(FCalendar.Files["ann.ics"], taken);
    db1->ExecuteCommand("UPDATE Planner SET DatetimeActual = DATEADD(minute, 10, DatetimeActual)");
    Exchange();
    const QByteArray start =
        QDateTime(QDate::currentDate(), QTime(23, 40)).toUTC().toString("yyyyMMddTHHmmssZ").toLatin1();
    EXPECT_TRUE(FCalendar.Files["ann.ics"].contains("DTSTART:" + start)) << FCalendar.Files["ann.ics"].constData();
    EXPECT_EQ(TakeMessages(), "");
}

// A weekly call since November, with somebody whom the agency knows: its first day is long over, its next ones aren't.
TEST_F(CalendarExchange, ASeriesStaysAsItIs)
{
    db1->ExecuteCommand("DELETE FROM Planner");
    WorkStation.RemoveOldAppointments = true;
    const QByteArray series = "BEGIN:VCALENDAR\r\nVERSION:2.0\r\nPRODID:-//X//EN\r\nBEGIN:VEVENT\r\nUID:weekly\r\n"
                              "DTSTART:20261103T100000Z\r\nDTEND:20261103T103000Z\r\nRRULE:FREQ=WEEKLY\r\n"
                              "SUMMARY:Weekly call\r\nCATEGORIES:Korvel Appointment\r\n"
                              "LOCATION:[Korvel:00000012]\r\nEND:VEVENT\r\nEND:VCALENDAR\r\n";
    FCalendar.Files["weekly.ics"] = series;
    Exchange();
    EXPECT_EQ(FCalendar.Files["weekly.ics"], series);
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM Planner"), "0");
}

TEST_F(CalendarExchange, ABadServerCostsAMessageAndNothingElse)
{
    FCalendar.Status = 401;
    Exchange();
    EXPECT_EQ(TakeMessages(), "The appointments could not be synchronized.\n\n"
                              "127.0.0.1 does not give you access to this calendar.");
    FCalendar.Status = 201; // a page, not a calendar
    Exchange();
    EXPECT_TRUE(TakeMessages().contains("did not return a calendar"));
    FCalendar.Status = 0;
    Exchange();
    EXPECT_TRUE(TakeMessages().contains("127.0.0.1 is not responding"));
    EXPECT_EQ(Stored("Planner.IsCompleted", FKey), "0");
    WorkStation.CalendarAddress.clear();
    Exchange();
    EXPECT_TRUE(TakeMessages().startsWith("No calendar is set up."));
}

#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "platform/Exception.h"

TEST(Dates, ReadsTheTextsOfEntryFields)
{
    const QDate today = QDate::currentDate();
    const std::pair<const char *, QDate> cases[] = {
        {"1/31/2009", QDate(2009, 1, 31)},
        {" 1 / 2 /2009", QDate(2009, 1, 2)},
        {"01/02/2009 4:05 PM", QDate(2009, 1, 2)},
        {"2/29/2008", QDate(2008, 2, 29)},
        {"12/5", QDate(today.year(), 12, 5)},
        {"2/30/2009", {}},
        {"13/1/2009", {}},
        {"  /  /    ", {}},
        {"  /  /       :      ", {}},
        {"2009-01-02", QDate(2009, 1, 2)},
        {"2009-1", {}},
        {"2009-02-30", {}},
        {"1/2/20091", {}},
        {"soon", {}},
        {"", {}},
    };
    for (const auto &[text, expected] : cases)
        EXPECT_EQ(JexStrToDate(text), expected) << text;
    EXPECT_EQ(JexStrToDate("", today), today);
    for (const int age : {49, 1, 0, -50}) {
        const QDate date(today.year() - age, 12, 5);
        EXPECT_EQ(JexStrToDate(date.toString("M/d/yy")), date) << age;
    }
    EXPECT_THROW(JexStrToDate2("2/30/2009"), EConvertError);
}

TEST(Dates, OfFilesWithoutAYearAreNearToday)
{
    const QDate today = QDate::currentDate();
    for (const int days : {-150, -7, 0, 7, 150}) {
        const QDate date = today.addDays(days);
        EXPECT_EQ(NearDate(date.toString("M/d")), date) << days;
        EXPECT_EQ(NearDate(date.addYears(-3).toString("M/d/yyyy")), date.addYears(-3));
    }
}

TEST(Dates, ReadsTimes)
{
    const std::pair<const char *, QTime> cases[] = {
        {"4:05 PM", QTime(16, 5)},
        {"12:00 am", QTime(0, 0)},
        {"12:30p", QTime(12, 30)},
        {"23:59:59.5", QTime(23, 59, 59, 500)},
        {"7", QTime(7, 0)},
        {"13:00 PM", {}},
        {"0:30 AM", {}},
        {"24:00", {}},
        {"  :     ", {}},
        {"4:05 XM", {}},
        {"4:", {}},
    };
    for (const auto &[text, expected] : cases)
        EXPECT_EQ(JexStrToTime(text), expected) << text;
    EXPECT_EQ(JexStrToDateTime("1/2/2009 11:59:00 PM"), DateTime(QDate(2009, 1, 2), QTime(23, 59)));
    EXPECT_TRUE(JexStrToDateTime("1/2/2009   :  ").IsNull());
}

TEST(Dates, ChecksAndComparesTexts)
{
    EXPECT_TRUE(InvalidDate("12/31/1899"));
    EXPECT_FALSE(InvalidDate("1/1/1900"));
    EXPECT_TRUE(InvalidDate("1/2/2009 4:00 PM"));
    EXPECT_FALSE(InvalidDate("1/2/2009 4:00 PM", true));
    EXPECT_TRUE(InvalidDate("/  /       :", true));

    EXPECT_EQ(CompareDates("1/2/2009", "1/1/2009"), 2);
    EXPECT_EQ(CompareDates("1/2/2009", "01/02/2009"), 0);
    EXPECT_EQ(CompareDates("1/1/2009", "1/2/2009"), -1);
    EXPECT_EQ(CompareDates("", "1/2/2009"), -1);

    for (const char *eight : {"08:00 AM", "8 :   A", "8:00 a"})
        EXPECT_EQ(TimeOfHalfDay(eight), QTime(8, 0)) << eight;
    for (const char *half : {"8:00", "8 :", ":  A"})
        EXPECT_FALSE(TimeOfHalfDay(half).isValid()) << half;

    for (const char *valid : {"", "  /    ", "01/2009", "122009"})
        EXPECT_TRUE(ValidMonthYear(valid)) << valid;
    for (const char *invalid : {"13/2009", "1/2009", "01/1899"})
        EXPECT_FALSE(ValidMonthYear(invalid)) << invalid;
    EXPECT_EQ(YearMonthtoMonthYear("2009-03"), "3/2009");
    EXPECT_EQ(YearMonthtoMonthYear("2009/12"), "12/2009");
    EXPECT_EQ(YearMonthtoMonthYear("200903"), "200903");
}

TEST(Dates, CountsDaysAndMinutes)
{
    EXPECT_EQ(IncADay(QDate(2009, 12, 31)), QDate(2010, 1, 1));
    EXPECT_EQ(DecDay(1, QDate(2008, 3, 1)), QDate(2008, 2, 29));
    EXPECT_EQ(DaysInMonth(1900, 2), 28);
    const DateTime late(QDate(2009, 1, 31), QTime(23, 50, 7));
    EXPECT_EQ(IncTime(15, late), DateTime(QDate(2009, 2, 1), QTime(0, 5, 7)));
    EXPECT_EQ(late.AddMinutes(-3 * 24 * 60 - 1430), DateTime(QDate(2009, 1, 28), QTime(0, 0, 7)));
    EXPECT_LT(DateTime(), late);
    EXPECT_EQ(late.MinutesTo(late.AddDays(1)), 1440);
}

// 2027 by the Federal Reserve's schedule: Juneteenth and Christmas fall on Saturdays, July 4 on a Sunday.
TEST(Dates, BanksKeepTheirHolidays)
{
    QStringList closed;
    for (QDate day(2027, 1, 1); day.year() == 2027; day = day.addDays(1))
        if (Workday(day) == day && Bankday(day) != day)
            closed << day.toString("M/d");
    EXPECT_EQ(closed.join(' '), "1/1 1/18 2/15 5/31 7/5 9/6 10/11 11/11 11/25");
    EXPECT_EQ(Bankday(QDate(2027, 1, 16)), QDate(2027, 1, 19)) << "a long weekend";
}

TEST(Formats, ShowsDatesAndTimes)
{
    const DateTime afternoon(QDate(2009, 1, 2), QTime(16, 5, 9, 7));
    const DateTime midnight(QDate(2009, 1, 2));
    EXPECT_EQ(DateTimeText(afternoon), "1/2/2009 4:05:09 PM");
    EXPECT_EQ(DateTimeText(midnight), "1/2/2009");
    EXPECT_EQ(DateTimeText({}), "");
    EXPECT_EQ(TimeText(QTime(0, 0)), "12:00:00 AM");

    const std::pair<const char *, const char *> cases[] = {
        {"mm/dd/yyyy hh:mm AMPM", "01/02/2009 04:05 PM"},
        {"mm/dd/yy hh:nn:ss", "01/02/09 16:05:09"},
        {"hhnnss", "160509"},
        {"h:n AM/PM mmm d", "4:5 PM Jan 2"},
        {"yyyy-mm-dd hh:nn:ssam/pm", "2009-01-02 04:05:09pm"},
        {"dddd, mmmm d 'at' h a/p", "Friday, January 2 at 4 p"},
        {"mm'/'dd'/'yyyy hhhh:mm", "01/02/2009 16:05"},
        {"hhmm", "1605"},
        {"mmyyyy", "012009"},
        {"hh:mm mm", "16:05 01"},
        {"ss.zzz", "09.007"},
    };
    for (const auto &[mask, expected] : cases)
        EXPECT_EQ(FormatDateTime(mask, afternoon), expected) << mask;
}

TEST(Formats, ShowsNumbers)
{
    const std::tuple<const char *, const char *, const char *> cases[] = {
        {",0.00", "1234567.891", "1,234,567.89"},
        {",0.00;-,0.00", "-1234.5", "-1,234.50"},
        {",0.00;(,0.00)", "-1234.5", "(1,234.50)"},
        {",0.00;(,0.00)", "-0.004", "0.00"},
        {",0.00;", "-3", "-3.00"},
        {",0.00;;none", "0.001", "none"},
        {"0.00", "0.005", "0.01"},
        {"0.##", "12.50", "12.5"},
        {"0.##", "12", "12"},
        {"#.00", "0.5", ".50"},
        {"#######.00", "1234.5", "1234.50"},
        {"#,###,###,###.##", "999", "999"},
        {"#,###,###,###.##", "12345678901", "12,345,678,901"},
        {"000-00-0000", "12345678", "012-34-5678"},
        {",0.000 %", "7.65", "7.650 %"},
        {"0 'of' 0", "12", "1 of 2"},
    };
    for (const auto &[mask, value, expected] : cases)
        EXPECT_EQ(FormatNumber(mask, Decimal::FromText(value).value()), expected) << mask << " " << value;
}

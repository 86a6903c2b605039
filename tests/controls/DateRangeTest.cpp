#include "controls/fields/DateRange.h"
#include "controls/calendars/YearCalendar.h"
#include "platform/forms/Form.h"
#include "support/Printers.h"
#include "support/ScreenTest.h"

#include <QVBoxLayout>

namespace
{
class TfrmRange : public TForm
{
public:
    TDateRange *Range = Own<TDateRange>("Range");
    void Design() override { (new QVBoxLayout(this))->addWidget(Range); }
};

class DateRange : public ScreenTest
{
protected:
    DateRange()
    {
        Form->Show();
        Range->OnChange = [this] { ++Changes; };
    }
    FormPointer<TfrmRange> Form = MakeDialog<TfrmRange>();
    TDateRange *Range = Form->Range;
    int Changes = 0;
};

TEST_F(DateRange, KeepsWeeksAndMonthsWhole)
{
    Range->SetRangeMode(drMonth);
    const std::pair<QDate, QDate> months[] = {{{2026, 1, 1}, {2026, 1, 31}},
                                              {{2026, 1, 15}, {2026, 2, 14}},
                                              {{2026, 1, 31}, {2026, 2, 28}},
                                              {{2028, 1, 30}, {2028, 2, 29}}};
    for (const auto &[start, end] : months) {
        Range->SetStartDate(start);
        EXPECT_EQ(Range->GetEndDate(), end);
    }
    Range->SetWeek(QDate(2026, 3, 1));
    EXPECT_EQ(Range->GetEndDate(), QDate(2026, 3, 7));
    EXPECT_EQ(Range->GetRangeMode(), drWeek);
    EXPECT_EQ(Range->RangeDisplayText(), u"Mar 1, 2026 - Mar 7, 2026");
    EXPECT_EQ(Range->GetStartDateSQLText(), u"'03/01/2026'");
}

TEST_F(DateRange, IsEnteredByKeys)
{
    Serve();
    Range->SetMonth(2026, 12);
    Range->setFocus();
    Press(Qt::Key_Tab);
    Press(Qt::Key_Up);
    Press(Qt::Key_Up);
    EXPECT_EQ(Range->GetRangeMode(), drRange);
}

TEST_F(DateRange, TellsOfEachChangeOnce)
{
    Range->SetYear(2025);
    EXPECT_EQ(Changes, 1);
    Range->SetYear(2025);
    EXPECT_EQ(Changes, 1);
    Range->SetMonth(2025, 2);
    EXPECT_EQ(Changes, 2);
    EXPECT_EQ(Range->GetEndDate(), QDate(2025, 2, 28));
    Range->SetRange(QDate(2025, 5, 1), QDate(2025, 5, 9));
    Range->SetStartDate(QDate(2025, 6, 1)); // behind the end
    EXPECT_EQ(Range->GetEndDate(), QDate(2025, 6, 1));
    EXPECT_EQ(Changes, 4);
    Range->SetEndDate(QDate(2025, 5, 1)); // before the start
    EXPECT_EQ(Range->GetEndDate(), QDate(2025, 6, 1));
    SavePicture(Form.get(), "daterange");
    EXPECT_EQ(LayoutFaults(Form.get()), u"");
}

TEST_F(DateRange, TakesThePeriodOfTheCalendar)
{
    Range->SetRange(QDate(2026, 5, 4), QDate(2026, 5, 8));
    WhenModal([&](TForm &dialog) {
        auto *calendar = dialog.Find<TYearCalendar>("YearCalendar");
        EXPECT_EQ(calendar->Summary(), u"5/4/2026  to  5/8/2026");
        EXPECT_EQ(calendar->FirstMonth(), QDate(2025, 10, 1)); // the quarter of May is the third row
        SavePicture(&dialog, "yearcalendar");
        calendar->SetEndDate(QDate(2026, 4, 1)); // before the start
        EXPECT_EQ(calendar->StartDate(), QDate(2026, 4, 1));
        calendar->SetEndDate(QDate(2026, 6, 30));
        Click(&dialog, "btnOK");
    });
    Range->ShowHelper();
    EXPECT_EQ(Range->RangeDisplayText(), u"Apr 1, 2026 - Jun 30, 2026");
}
} // namespace

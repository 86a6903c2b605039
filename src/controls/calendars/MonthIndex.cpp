#include "controls/calendars/MonthIndex.h"

#include "foundation/values/Dates.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"

#include <QScopedValueRollback>
#include <QTextCharFormat>
#include <QToolButton>

TMonthIndex::TMonthIndex(QWidget *parent) : QCalendarWidget(parent)
{
    setLocale(QLocale::c());
    // A year that is being typed counts when it is whole. The weeks in sight reach into the next month.
    setDateRange(JexStrToDate(MIN_DATE), JexStrToDate(MAX_DATE).addMonths(-1));
    setFirstDayOfWeek(Qt::Sunday);
    setVerticalHeaderFormat(NoVerticalHeader);
    setHorizontalHeaderFormat(SingleLetterDayNames);
    QTextCharFormat weekend;
    weekend.setForeground(QColor(Look::Muted));
    setWeekdayTextFormat(Qt::Saturday, weekend);
    setWeekdayTextFormat(Qt::Sunday, weekend);
    if (auto *bar = findChild<QWidget *>("qt_calendar_navigationbar")) {
        QPalette calm = bar->palette();
        calm.setColor(QPalette::Highlight, QColor(Look::Panel));
        calm.setColor(QPalette::HighlightedText, QColor(Look::Text));
        bar->setPalette(calm);
    }
    if (auto *month = findChild<QToolButton *>("qt_calendar_monthbutton")) // its tiny arrow reads as a comma
        month->setStyleSheet(
            QString("QToolButton { color: %1; border: none } QToolButton::menu-indicator { image: none }")
                .arg(QColor(Look::Text).name()));
    for (const auto &[name, icon] :
         {std::pair{"qt_calendar_prevmonth", ":/controls/left.svg"}, {"qt_calendar_nextmonth", ":/controls/right.svg"}})
        if (auto *arrow = findChild<QToolButton *>(name))
            arrow->setIcon(QIcon(icon));
    On(this, &QCalendarWidget::selectionChanged, [this] {
        if (!FSetting)
            Fire(OnSelectDay, selectedDate());
    });
    On(this, &QCalendarWidget::currentPageChanged, [this](int year, int month) {
        const QDate day = selectedDate();
        if (!FSetting && OnSelectDay && (day.year() != year || day.month() != month))
            setSelectedDate({year, month, 1});
    });
}

void TMonthIndex::SetDay(QDate day)
{
    const QScopedValueRollback setting(FSetting, true);
    setSelectedDate(day);
}

void TMonthIndex::SetBusyDays(const std::set<QDate> &days)
{
    setDateTextFormat({}, {});
    QTextCharFormat busy;
    busy.setFontWeight(QFont::Bold);
    for (const QDate day : days)
        setDateTextFormat(day, busy);
}

QDate TMonthIndex::FirstShown() const
{
    const QDate first(yearShown(), monthShown(), 1);
    return first.addDays(-(first.dayOfWeek() % 7 == 0 ? 7 : first.dayOfWeek()));
}

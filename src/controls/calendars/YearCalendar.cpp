#include "controls/calendars/YearCalendar.h"

#include "controls/fields/JexButton.h"
#include "controls/fields/JexDateEdit.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/Component.h"
#include "platform/forms/Handler.h"

#include <QGuiApplication>
#include <QLabel>
#include <QLocale>
#include <QMouseEvent>
#include <QPainter>
#include <QScrollBar>
#include <QStyleOptionButton>
#include <QStylePainter>
#include <QToolTip>
#include <QVBoxLayout>
#include <algorithm>

namespace
{
constexpr int Rows = 4, Columns = 3;
constexpr int WeekRows = 6;

QDate FirstOfQuarter(QDate date)
{
    return {date.year(), (date.month() - 1) / 3 * 3 + 1, 1};
}

QDate LastOfMonth(QDate month)
{
    return month.addMonths(1).addDays(-1);
}

int Quarter(QDate month)
{
    return (month.month() - 1) / 3 + 1;
}
} // namespace

QDate SundayBefore(QDate date)
{
    return date.addDays(-(date.dayOfWeek() % 7));
}

// The sheet with the months. It draws them and tells what lies under the mouse.
class TYearCalendar::Months : public QWidget
{
public:
    explicit Months(TYearCalendar *owner) : QWidget(owner), FOwner(*owner)
    {
        setMouseTracking(true);
        const QFontMetrics metrics(font());
        FLine = metrics.height() + 1;
        FHeading = metrics.height() + 6;
        FSide = metrics.height() + 6;
        setMinimumSize(FSide + Columns * (7 * metrics.horizontalAdvance(QStringLiteral("00")) * 3 / 2 + 12),
                       Rows * (FHeading + (WeekRows + 1) * FLine + 4));
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QStylePainter painter(this);
        for (int row = 0; row < Rows; ++row) {
            const QDate first = FOwner.FTopMonth.addMonths(row * Columns);
            DrawQuarter(painter, QuarterRect(row),
                        QStringLiteral("Quarter %1, %2").arg(Quarter(first)).arg(first.year()));
            for (int column = 0; column < Columns; ++column)
                DrawMonth(painter, MonthRect(row, column), first.addMonths(column));
        }
    }

    void mousePressEvent(QMouseEvent *event) override
    {
        Guarded([&] { Press(*event); });
    }

    void mouseMoveEvent(QMouseEvent *event) override
    {
        const QDate day = DayAt(event->position().toPoint());
        if (FDragged.isValid() && day.isValid() && event->buttons() == Qt::LeftButton)
            Guarded([&] { FOwner.Choose(std::min(day, FDragged), std::max(day, FDragged)); });
    }

    void mouseReleaseEvent(QMouseEvent *) override { FDragged = {}; }

    void mouseDoubleClickEvent(QMouseEvent *event) override
    {
        const QDate day = DayAt(event->position().toPoint());
        if (day.isValid() && event->button() == Qt::LeftButton)
            Guarded([&] { FOwner.Choose(SundayBefore(day), SundayBefore(day).addDays(6)); });
    }

    void wheelEvent(QWheelEvent *event) override
    {
        FOwner.FScrollBar->setValue(FOwner.FScrollBar->value() + (event->angleDelta().y() < 0 ? 1 : -1));
        event->accept();
    }

private:
    void Press(const QMouseEvent &event)
    {
        const QPoint place = event.position().toPoint();
        for (int row = 0; row < Rows; ++row) {
            const QDate first = FOwner.FTopMonth.addMonths(row * Columns);
            if (QuarterRect(row).contains(place))
                return FOwner.Choose(first, LastOfMonth(first.addMonths(2)));
            for (int column = 0; column < Columns; ++column)
                if (Heading(MonthRect(row, column)).contains(place))
                    return FOwner.Choose(first.addMonths(column), LastOfMonth(first.addMonths(column)));
        }
        const QDate day = DayAt(place);
        if (!day.isValid())
            return;
        const QDate start = FOwner.FStartDate, end = FOwner.FEndDate;
        if (event.button() == Qt::RightButton)
            return day > start ? FOwner.Choose(start, day) : FOwner.Choose(day, start);
        if (event.modifiers() & Qt::ShiftModifier)
            return day > start ? FOwner.Choose(start, day) : FOwner.Choose(day, end);
        FDragged = day;
        FOwner.Choose(day, day);
    }

    QRect QuarterRect(int row) const { return {0, height() * row / Rows, FSide, height() / Rows - 2}; }

    QRect MonthRect(int row, int column) const
    {
        const int room = width() - FSide, left = FSide + room * column / Columns;
        return {left + 4, height() * row / Rows, room / Columns - 6, height() / Rows - 2};
    }

    QRect Heading(const QRect &month) const { return {month.topLeft(), QSize(month.width(), FHeading)}; }

    // The place of a day; row 0 is that of the names of the days.
    QRect Cell(const QRect &month, int week, int weekday) const
    {
        const int height = (month.height() - FHeading) / (WeekRows + 1);
        const int left = month.width() * weekday / 7, right = month.width() * (weekday + 1) / 7;
        return {month.left() + left, month.top() + FHeading + week * height, right - left, height};
    }

    QDate DayAt(const QPoint &place) const
    {
        for (int row = 0; row < Rows; ++row)
            for (int column = 0; column < Columns; ++column) {
                const QRect rect = MonthRect(row, column);
                if (!rect.contains(place))
                    continue;
                const QDate month = FOwner.FTopMonth.addMonths(row * Columns + column);
                for (QDate day = month; day.month() == month.month(); day = day.addDays(1))
                    if (CellOf(rect, month, day).contains(place))
                        return day;
            }
        return {};
    }

    QRect CellOf(const QRect &rect, QDate month, QDate day) const
    {
        const int place = month.dayOfWeek() % 7 + day.day() - 1;
        return Cell(rect, place / 7 + 1, place % 7);
    }

    void DrawMonth(QStylePainter &painter, const QRect &rect, QDate month)
    {
        DrawButton(painter, Heading(rect), FormatDateTime(QStringLiteral("mmmm yyyy"), month));
        const QPalette colours = palette();
        painter.setPen(colours.color(QPalette::PlaceholderText));
        for (int weekday = 0; weekday < 7; ++weekday)
            painter.drawText(Cell(rect, 0, weekday), Qt::AlignCenter,
                             QString::fromLatin1(WeekDayNames[weekday]).left(1));
        for (QDate day = month; day.month() == month.month(); day = day.addDays(1)) {
            const QRect cell = CellOf(rect, month, day);
            const bool chosen = day >= FOwner.FStartDate && day <= FOwner.FEndDate;
            if (chosen)
                painter.fillRect(cell, colours.highlight());
            if (day == Today()) {
                painter.setPen(QPen(Qt::red, 2));
                painter.drawRect(cell.adjusted(1, 1, -1, -1));
            }
            painter.setPen(colours.color(chosen ? QPalette::HighlightedText : QPalette::Text));
            painter.drawText(cell, Qt::AlignCenter, QString::number(day.day()));
        }
    }

    void DrawQuarter(QStylePainter &painter, const QRect &rect, const QString &caption)
    {
        painter.save();
        painter.translate(rect.left(), rect.bottom());
        painter.rotate(-90);
        DrawButton(painter, QRect(0, 0, rect.height(), rect.width()), caption);
        painter.restore();
    }

    void DrawButton(QStylePainter &painter, const QRect &rect, const QString &caption)
    {
        const QPalette colours = palette();
        painter.fillRect(rect, colours.color(QPalette::Button));
        painter.setPen(colours.color(QPalette::Mid));
        painter.drawRect(rect.adjusted(0, 0, -1, -1));
        painter.setPen(colours.color(QPalette::ButtonText));
        painter.drawText(rect, Qt::AlignCenter, caption);
    }

    TYearCalendar &FOwner;
    QDate FDragged; // the day where dragging began
    int FLine, FHeading, FSide;
};

TYearCalendar::TYearCalendar(QWidget *parent)
    : QWidget(parent), FStartDate(Today()), FEndDate(Today()), FTopMonth(FirstOfQuarter(Today())),
      FMonths(new Months(this)), FScrollBar(new QScrollBar(Qt::Vertical, this)), FStartDateEdit(new TJexDateEdit(this)),
      FEndDateEdit(new TJexDateEdit(this)), FDateLabel(new QLabel(this))
{
    auto *startLabel = new QLabel(QStringLiteral("&Start"), this), *endLabel = new QLabel(QStringLiteral("&End"), this);
    startLabel->setBuddy(FStartDateEdit);
    endLabel->setBuddy(FEndDateEdit);
    auto *today = new TJexButton(this);
    today->setText(QStringLiteral("&Today"));
    SetHint(today, QStringLiteral("Go to today, with Shift key support"));
    today->SetOnClick([this] { TodayClick(); });
    for (TJexDateEdit *edit : {FStartDateEdit, FEndDateEdit}) {
        edit->AllowBlank = false;
        edit->setFrame(true);
        edit->setFixedWidth(edit->fontMetrics().horizontalAdvance(QStringLiteral("00/00/0000")) + 20);
    }
    FStartDateEdit->OnDateChange = [this] {
        if (!FDisplaying && FStartDateEdit->GetDate().isValid())
            SetStartDate(FStartDateEdit->GetDate());
    };
    FEndDateEdit->OnDateChange = [this] {
        if (!FDisplaying && FEndDateEdit->GetDate().isValid())
            SetEndDate(FEndDateEdit->GetDate());
    };
    On(FScrollBar, &QScrollBar::valueChanged, [this](int quarter) {
        SetTopMonth(QDate(FMinYear + quarter / 4, quarter % 4 * 3 + 1, 1));
        if (FScrollBar->isSliderDown())
            QToolTip::showText(QCursor::pos(),
                               QStringLiteral(" Quarter %1, %2 ").arg(Quarter(FTopMonth)).arg(FTopMonth.year()));
    });

    auto *top = new QHBoxLayout;
    top->addWidget(startLabel);
    top->addWidget(FStartDateEdit);
    top->addSpacing(10);
    top->addWidget(endLabel);
    top->addWidget(FEndDateEdit);
    top->addStretch();
    top->addWidget(today);
    auto *middle = new QHBoxLayout;
    middle->setSpacing(4);
    middle->addWidget(FMonths, 1);
    middle->addWidget(FScrollBar);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->addLayout(top);
    column->addLayout(middle, 1);
    column->addWidget(FDateLabel, 0, Qt::AlignCenter);
    QPalette blue;
    blue.setColor(QPalette::WindowText, Qt::blue);
    FDateLabel->setPalette(blue);
    setFocusProxy(FStartDateEdit);
    SetYears(FMinYear, FMaxYear);
    ShowDate(FStartDate);
    Display();
}

void TYearCalendar::SetStartDate(QDate date)
{
    if (date == FStartDate)
        return;
    Choose(date, std::max(date, FEndDate));
    ShowDate(date);
}

void TYearCalendar::SetEndDate(QDate date)
{
    if (date == FEndDate)
        return;
    Choose(std::min(date, FStartDate), date);
    ShowDate(date);
}

void TYearCalendar::Choose(QDate start, QDate end)
{
    const bool newStart = start != FStartDate, newEnd = end != FEndDate;
    FStartDate = start;
    FEndDate = end;
    Display();
    if (newStart)
        Fire(OnStartDateChange);
    if (newEnd)
        Fire(OnEndDateChange);
}

QString TYearCalendar::Summary() const
{
    return FStartDate == FEndDate ? DateText(FStartDate)
                                  : DateText(FStartDate) + QStringLiteral("  to  ") + DateText(FEndDate);
}

void TYearCalendar::Display()
{
    FDisplaying = true;
    FStartDateEdit->SetDate(FStartDate);
    FEndDateEdit->SetDate(FEndDate);
    FDisplaying = false;
    const int days = int(FStartDate.daysTo(FEndDate)) + 1;
    FDateLabel->setText(Summary());
    setToolTip(FormatNumber(QStringLiteral("0,"), days) +
               (days == 1 ? QStringLiteral(" day") : QStringLiteral(" days")));
    FMonths->update();
}

void TYearCalendar::SetYears(int first, int last)
{
    FMinYear = first;
    FMaxYear = last;
    const QSignalBlocker quiet(FScrollBar);
    FScrollBar->setRange(0, (FMaxYear - FMinYear) * 4);
    FScrollBar->setPageStep(4);
    FScrollBar->setValue((FTopMonth.year() - FMinYear) * 4 + Quarter(FTopMonth) - 1);
}

// The date's quarter is the third row: what comes before is as near as what follows.
void TYearCalendar::ShowDate(QDate date)
{
    SetTopMonth(FirstOfQuarter(date).addMonths(-6));
    SetYears(FMinYear, FMaxYear);
}

void TYearCalendar::SetTopMonth(QDate month)
{
    FTopMonth = month;
    FMonths->update();
}

void TYearCalendar::TodayClick()
{
    const QDate today = Today();
    if (QGuiApplication::keyboardModifiers() & Qt::ShiftModifier)
        return today >= FStartDate ? Choose(FStartDate, today) : Choose(today, FEndDate);
    ShowDate(today);
}

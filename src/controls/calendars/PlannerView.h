#pragma once

#include "foundation/values/DateTime.h"

#include <QAbstractScrollArea>
#include <QColor>
#include <functional>
#include <optional>
#include <vector>

// A period in a calendar.
struct TPlannerItem {
    DateTime Start, End; // it ends when the next one may begin
    QString Text;        // a month shows its first two lines
    QColor Colour;
    QString Key = {}; // the record behind it
    // What can be done with it: a right click offers them, a double click runs the first.
    std::vector<std::pair<QString, std::function<void()>>> Commands = {};
    bool ComesFirst = false; // where a month has no room for all of a day
};

// Days with what happens in them. The arrow keys and the mouse choose a day; an item tells its text under the mouse. In
// the plan of one day Up and Down go through its items, and Enter opens the chosen one.
class TPlannerView : public QAbstractScrollArea
{
public:
    void SetItems(std::vector<TPlannerItem> items);
    const std::vector<TPlannerItem> &Items() const { return FItems; }
    QDate Date() const { return FDate; }
    void SetDate(QDate day); // shows it, and tells nobody
    virtual void Draw(QPainter &painter, const QRect &place) const = 0;

    std::function<void(QDate day)> OnSelectDay, OnDblClick;
    std::function<void(const TPlannerItem &item)> OnOpenItem; // a double click on one without commands
    // A click on a period, or beside them (none); with the time that it points at.
    std::function<void(const TPlannerItem *item, const DateTime &when)> OnClick;

protected:
    explicit TPlannerView(QWidget *parent);
    virtual QDate DayAt(const QPoint &position) const = 0; // none outside of the days
    virtual const TPlannerItem *ItemAt(const QPoint &position) const = 0;
    virtual DateTime MomentAt(const QPoint &position) const { return DayAt(position); }
    // The item before (-1) or after (1) the chosen one.
    virtual const TPlannerItem *Beside(int) const { return nullptr; }
    virtual void Reveal(const TPlannerItem &) {}
    bool IsChosen(const TPlannerItem &item) const
    {
        return FChosen && FChosen->Key == item.Key && FChosen->Start == item.Start;
    }
    const DateTime &FreeMoment() const { return FFreeMoment; } // chosen beside the items, or none

    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void contextMenuEvent(QContextMenuEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    bool viewportEvent(QEvent *event) override;

private:
    void Choose(QDate day);
    void ChooseItem(const DateTime &when); // the one that was pressed, or none
    void Open();
    std::vector<TPlannerItem> FItems;
    std::optional<TPlannerItem> FChosen;
    DateTime FFreeMoment;
    QDate FDate = QDate::currentDate();
    // What the mouse was pressed on. A day of another month moves the view away under it, so that a double click or a
    // menu would find something else there.
    QDate FPressedDay;
    std::optional<TPlannerItem> FPressedItem;
};

// The month of its date.
class TMonthPlanner : public TPlannerView
{
public:
    explicit TMonthPlanner(QWidget *parent = nullptr);
    void Draw(QPainter &painter, const QRect &place) const override;

protected:
    QDate DayAt(const QPoint &position) const override;
    const TPlannerItem *ItemAt(const QPoint &position) const override;
    void wheelEvent(QWheelEvent *event) override; // another month

private:
    QDate FirstShown() const;
    int WeekNumberWidth() const;
    QRect Cell(const QRect &place, int index) const;
    std::vector<std::pair<const TPlannerItem *, QRect>> Bars(const QRect &place, int index, int *hidden = {}) const;
    int HeadingHeight() const;
};

// The hours of its date, or of the week that holds it.
class THourPlanner : public TPlannerView
{
public:
    explicit THourPlanner(int days, QWidget *parent = nullptr); // 1 or 7
    void ShowHour(int hour);
    void SetWorkday(int start, int end); // the hours before and after are shaded
    void Draw(QPainter &painter, const QRect &place) const override;

protected:
    QDate DayAt(const QPoint &position) const override;
    const TPlannerItem *ItemAt(const QPoint &position) const override;
    DateTime MomentAt(const QPoint &position) const override; // a quarter of an hour
    void resizeEvent(QResizeEvent *event) override;
    const TPlannerItem *Beside(int step) const override;
    void Reveal(const TPlannerItem &item) override;

private:
    QDate FirstDay() const;
    int HourHeight() const;
    int HeadingHeight() const;
    int TimesWidth() const;
    QRect Column(const QRect &place, int day) const;
    std::vector<std::pair<const TPlannerItem *, QRect>> Blocks(const QRect &place, int day) const;
    const int FDays;
    int FFirstHour = 0; // to be shown first, once there is a size
    int FWorkStart = 0, FWorkEnd = 24;
};

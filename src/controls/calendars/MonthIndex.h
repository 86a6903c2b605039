#pragma once

#include <QCalendarWidget>
#include <functional>
#include <set>

// A small month to choose a day in. Days with something in them are bold.
class TMonthIndex : public QCalendarWidget
{
public:
    explicit TMonthIndex(QWidget *parent = nullptr);
    void SetDay(QDate day); // shows it, and tells nobody
    void SetBusyDays(const std::set<QDate> &days);
    QDate FirstShown() const; // of the weeks in sight
    QDate LastShown() const { return FirstShown().addDays(6 * 7 - 1); }

    std::function<void(QDate day)> OnSelectDay; // another day, or the first one of another month

private:
    bool FSetting = false;
};

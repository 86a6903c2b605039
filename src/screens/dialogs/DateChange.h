#pragma once

#include <QDate>
#include <QString>
#include <optional>

// How the dates of many rows are to change: all to one day, or each by so many days.
struct TDateChange {
    QDate Date; // valid: to this day
    int Days = 0;
    QString Sql(const QString &column) const; // the new value as it stands in a statement
};

// Asks for it, beginning with the proposed day; none when nothing is to change.
std::optional<TDateChange> AskDateChange(const QString &caption, const QString &dateName, const QString &rows,
                                         QDate proposed);

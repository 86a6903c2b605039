#pragma once

#include <QDate>
#include <QString>
#include <functional>
#include <optional>

// The "Select Date" calendar, opened at a date as a field shows it, else at today. None when cancelled.
std::optional<QDate> SelectDate(const QString &start);

// Tests choose here instead of a person.
extern std::function<std::optional<QDate>(const QString &start)> SelectDateHook;

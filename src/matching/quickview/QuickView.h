#pragma once

#include <QString>

// Looks at one candidate while working through a list: resume, all that is known in brief, calendar, and how the shifts
// of an order fit. From a match the view follows its current row, and leads it.
void DoQuickview(const QString &employeeId, const QString &orderId = {}, const QString &match = {});
void CloseQuickViews(const QString &match);

#pragma once

#include <QString>

// A link to the agency's map service (Internet\MapURL) that shows the way from one address to another. Empty, with the
// reason, when there is none.
struct TDirections {
    QString Link, Problem = {};
};
TDirections WayToWork(const QString &employeeId, const QString &divisionId); // from the employee's residence
TDirections WayToBilling(const QString &employeeId, const QString &orderId); // the same to where the bill goes
TDirections WayToContact(const QString &contactId);                          // from the branch that serves the division

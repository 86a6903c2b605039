#pragma once

#include <QString>

// A link to the agency's map service (Internet\MapURL) that shows the way from one address to another. Empty, with the
// reason, when there is none.
struct TDirections {
    QString Link, Problem = {};
};
TDirections WayToWork(const QString &assignmentId); // from the employee's residence to the division
TDirections WayToContact(const QString &contactId); // from the branch that serves the division

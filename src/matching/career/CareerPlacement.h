#pragma once

#include <QString>

// The way of a candidate through a career order: what is planned and done with him, the offer, the placement, and a
// fall-off. What is recorded shows at once in the order's match and on its own screen.

void CareerOrderProcessManager(const QString &employeeId, const QString &orderId);
void SCHEDULE_FALLOFF(const QString &employeeId, const QString &orderId); // the same; a fall-off is proposed
void CREATE_AGENDA(const QString &employeeId, const QString &orderId);    // plans something
// Completes a planned item: an offer is made, anything else becomes history.
void COMPLETE_AGENDA_FROM_UM(const QString &employeeId, const QString &orderId, const QString &event,
                             const QString &item);

// One candidate on one order.
struct TCareerCandidate {
    TCareerCandidate(const QString &employeeId, const QString &orderId);
    const QString EmployeeID, OrderID, ContactID; // the contact is the order's

    void Plan(const QString &event, bool mayFallOff = false) const; // asks for the rest; without an event also for that
    void DoNow(const QString &event) const;                         // what wasn't planned
    void Complete(const QString &event, const QString &item) const;
    QString NewItem(const QString &event) const;      // due now
    void ShowResult(bool answered = true) const;      // on the open screens
    bool MayBeOffered(bool worksThere = false) const; // tells why not
};

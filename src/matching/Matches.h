#pragma once

#include <QString>
#include <QStringList>

// Matches: named lists of candidates, as a rule for one order.

bool MayChangeMatches();                                // if not, the user is told
QString GetQuillonKeyFromOrder(const QString &orderId); // empty when the order has none
// The order's match; a new one when it has none yet.
QString InitializeQuillon(const QString &orderId, const QString &description);
QString NewQuillon(const QString &description, const QString &orderId = {});
// Makes the order a copy of a match. Answers who is working on the match right now; then nothing was copied.
QString AssignQuillonKeyToOrder(const QString &match, const QString &orderId);

// ---- Candidates

struct TCandidate {
    QString EmployeeID, Name;
};
void AddCandidates(const QString &match, const QStringList &employees); // who is there already stays once
// With a line of the match's trail for each. Many go in portions, so that nobody waits for long; an error tells whom it
// concerned, and what went before it stays removed.
void RemoveCandidates(const QString &match, const QList<TCandidate> &candidates);
void NoteInTrail(const QString &match, const QString &action);

#pragma once

#include <QList>
#include <QString>

struct TExportCandidate {
    QString EmployeeID, Response; // what was answered to the order's offer
};
// Writes the candidates into a file for another program, or for a service that calls them.
void ExportCandidates(const QString &orderId, const QString &match, const QList<TExportCandidate> &candidates);
// What a calling service has done with a list that was sent.
void ShowCallEmAll(const QString &exportId, const QString &match);

#pragma once

#include <QString>
#include <functional>

// What other areas ask of the history: the record of every dealing with a person or a company. A context is the kind of
// a record: "EM", "CM", "DV", "CT", "OM" or "OA".

void LoadHistoryView(const QString &context, const QString &key, bool careerOrder = false);
// Lets the user choose among an employee's stored resumes. The file is there until the function returns.
void ChooseResumeFromHistory(const QString &employeeId, const std::function<void(const QString &file)> &onChosen);
void LoadHistoryAddQuick(const QString &context, const QString &key); // a note without further ado

struct TRecordDates {
    QString Created, Modified, CreatedBy;
};
void LoadAuditTrailForm(const QString &context, const QString &key, const TRecordDates &dates);

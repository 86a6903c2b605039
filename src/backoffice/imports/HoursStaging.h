#pragma once

#include "foundation/values/Currency.h"
#include "foundation/values/DateTime.h"

#include <QStringList>
#include <optional>
#include <vector>

// An item of a timecard file that is ready to become part of a timecard.
struct StagedHours {
    int LineNumber = 0;
    QString AssignmentKey, PayCode;
    Decimal Units;
    QDate WeekEnding;
    QString TransactionType;                   // "1": approved
    std::optional<Currency> PayRate, BillRate; // where they are not those of the assignment
    QString Reference;
    QStringList Fields; // all that the list shows, by position
};

inline constexpr int MaxStagedUnits = 99999;

// Makes timecard batches of them: all or, after a failure, none. One workstation at a time.
void ImportHours(const std::vector<StagedHours> &hours, const QString &batchName, bool isKronos, bool isStandardCsv);

// For how many of their timecards an earlier import made one already: the same file, or the week once more.
int ImportedBefore(const std::vector<StagedHours> &hours);

// The second column of a query by the first, for many keys at once. The pattern's one question mark stands for them.
QHash<QString, QStringList> FindMany(const char *pattern, const QStringList &keys);

#pragma once

#include "backoffice/imports/InterchangeFile.h"
#include "foundation/database/FindMany.h"
#include "foundation/values/Currency.h"
#include "foundation/values/DateTime.h"

#include <QSet>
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

// What an earlier import made timecards of already: the same file, or the week once more.
struct TImportedBefore {
    int Timecards = 0;   // with the same pay code, of the same assignment and week
    QStringList Changed; // whose hours are others now, or none, and where: another day's, or corrected ones
    QSet<int> Lines;     // by number
};

// A timecard file on its way into timecard batches: read, checked line by line against the database, and imported. The
// screen shows its lines and lets single ones be mended.
class HoursFile
{
public:
    virtual ~HoursFile() = default;

    std::vector<ImportLine> Lines; // after a check: bad ones first
    int FErrorCount = 0;

    // Reads and checks a file. The answer is the interchange file that was made of it, or the file itself; empty when
    // the user gave up. Raises Exception with the reason. In both cases Lines stay as they were.
    virtual QString ReadFile(const QString &file) = 0;
    virtual void Verify() = 0;
    virtual void Save(const QString &file) const = 0;
    virtual QString ErrorOf(const ImportLine &line) const = 0; // empty for a good one

    TImportedBefore ImportedBefore() const;
    struct Result {
        int Imported = 0, NotImported = 0;
    };
    // Makes timecard batches of the good lines: of all or, after a failure, of none. One workstation at a time: who was
    // told what is there already isn't surprised by a colleague's.
    Result Import(const QString &batchName, const QSet<int> &leftOut = {}, const TImportedBefore *told = nullptr) const;

protected:
    virtual std::vector<StagedHours> GoodLines() const = 0;
    bool FIsKronos = false, FIsStandardCsv = false;
    bool FGivesWeeks = false; // its dates are the last days of weeks, not those of the work

private:
    std::vector<StagedHours> Hours() const; // of the good lines, in the agency's weeks
};

// For FindMany.
inline constexpr char PayCodesByName[] = "SELECT Code AS Found FROM CodePayBill WHERE Code IN (?)";
// Hours for a number that several have, or for none (0), would be paid to anybody.
inline constexpr char AssignmentsByNumber[] =
    "SELECT AssignmentNumber AS Found, MAX(Assignment_ID) AS Assignment_ID FROM OrderAssignment "
    "WHERE AssignmentNumber > 0 AND AssignmentNumber IN (?) GROUP BY AssignmentNumber HAVING COUNT(*) = 1";

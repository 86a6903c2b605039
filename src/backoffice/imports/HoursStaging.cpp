#include "backoffice/imports/HoursStaging.h"

#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"

#include <set>

namespace
{
constexpr std::size_t AtOnce = 500; // rows in a statement

// Calls the function with each value list of a statement.
void InsertInParts(const QString &statement, const QStringList &rows)
{
    for (qsizetype first = 0; first < rows.size(); first += AtOnce)
        db1->ExecuteCommand(statement + rows.mid(first, AtOnce).join(", "));
}

// As dbo.TimecardWeekEnd has it; lastDay ends any week of the agency.
QDate TimecardWeekEnd(QDate day, QDate lastDay)
{
    return day.addDays((day.daysTo(lastDay) % 7 + 7) % 7);
}

struct Imported {
    Decimal Units;
    QString Employee, Batch;
    bool IsHours;
};
using Card = std::pair<QString, QDate>;                        // assignment and week
using TImported = std::map<Card, std::map<QString, Imported>>; // by pay code
using TUnits = std::map<Card, std::map<QString, Decimal>>;

// Of these assignments or batches.
TImported ImportedHours(const char *column, const QStringList &all, QDate first, QDate last)
{
    TImported imported;
    for (qsizetype begin = 0; begin < all.size(); begin += AtOnce) {
        QStringList keys;
        for (const QString &key : all.mid(begin, AtOnce))
            keys << SqlValue(key).Text();
        for (const TNamedRow &row : db1->Rows(
                 Sql("SELECT T.AssignmentKey, T.WeekEnding, UPPER(RTRIM(D.PayBillCode)) AS Code, "
                     "MAX(T.BatchKey) AS Batch, MAX(RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name)) AS Employee, "
                     "MAX(CASE WHEN C.EarningsType IN ('RG', 'OT', 'DT') THEN 1 ELSE 0 END) AS IsHours, "
                     "SUM(CASE WHEN C.IsAmountOnly = 1 THEN ISNULL(D.VendorExtended, D.PayExtended) "
                     "ELSE ISNULL(D.VendorUnits, D.PayUnits) END) AS Units "
                     "FROM AIM_Timecard T JOIN AIM_Batch B ON B.BatchKey = T.BatchKey AND B.BatchType = 'I' "
                     "JOIN AIM_TimecardDetail D ON D.TimecardKey = T.TimecardKey "
                     "JOIN CodePayBill C ON C.Code = D.PayBillCode "
                     "JOIN EmployeeMaster E ON E.Employee_ID = T.EmployeeKey "
                     "WHERE T.WeekEnding BETWEEN ? AND ? AND T.? IN (",
                     first, last, SqlName(column)) +
                 keys.join(", ") + ") GROUP BY T.AssignmentKey, T.WeekEnding, D.PayBillCode"))
            imported[{row.Text("AssignmentKey"), row.Date("WeekEnding")}][row.Text("Code")] = {
                row.Exact("Units"), row.Text("Employee"), row.Text("Batch"), row.Number("IsHours") == 1};
    }
    return imported;
}

// An import makes a batch for each branch.
QStringList OfOneImport(const QStringList &batches)
{
    return batches.isEmpty()
               ? batches
               : db1->GetOneColumn("SELECT DISTINCT O.BatchKey FROM AIM_Batch B JOIN AIM_Batch O "
                                   "ON O.Comment = B.Comment AND O.BatchType = 'I' WHERE B.BatchKey IN (" +
                                       BuildSQLInList(batches) + ")",
                                   1);
}

// What the file has otherwise, or leaves out although it corrects these batches.
QStringList Changes(const TImported &earlier, TUnits now, const QStringList &corrected)
{
    QStringList changes;
    for (const auto &[card, codes] : earlier)
        for (const auto &[code, was] : codes) {
            const bool counts = now[card].contains(code) || (was.IsHours && corrected.contains(was.Batch));
            const Decimal units = now[card][code];
            if (counts && (was.Units - units).Abs() > *Decimal::FromText("0.01"))
                changes << QString("%1, %2: %3 %4 in batch %5, %6 in this file")
                               .arg(was.Employee, DateText(card.second), was.Units.ToString(2), code, was.Batch,
                                    units.ToString(2));
        }
    return changes;
}

void ImportHours(const std::vector<StagedHours> &hours, const QString &batchName, bool isKronos, bool isStandardCsv)
{
    Transaction transaction(*db1);
    db1->ExecuteCommand("DELETE FROM IMPORT_IIF_FIELDS");
    db1->ExecuteCommand("DELETE FROM IMPORT_IIF");
    QStringList items;
    for (const StagedHours &line : hours) {
        const auto rate = [](const std::optional<Currency> &value) {
            return value ? SqlValue(*value) : SqlValue(nullptr);
        };
        items << Sql("(?, ?, ?, ?, ?, ?, ?, ?, ?)", line.LineNumber, line.AssignmentKey, line.PayCode, line.Units,
                     line.WeekEnding, line.TransactionType.left(50), rate(line.PayRate), rate(line.BillRate),
                     OrNull(line.Reference.left(50)));
    }
    InsertInParts("INSERT INTO IMPORT_IIF (LineNumber, AssignmentKey, PayBillCode, Units, WeekEnding, "
                  "TransactionType, PayRateOverride, BillRateOverride, Reference) VALUES ",
                  items);
    QHash<int, int> keys;
    for (const TNamedRow &row : db1->Rows("SELECT LineNumber, ImportKey FROM IMPORT_IIF"))
        keys.insert(row.Number("LineNumber"), row.Number("ImportKey"));
    QStringList fields;
    for (const StagedHours &line : hours)
        for (int place = 0; place < line.Fields.size(); ++place)
            if (!line.Fields[place].isEmpty())
                fields << Sql("(?, ?, ?)", keys[line.LineNumber], place, line.Fields[place]);
    InsertInParts("INSERT INTO IMPORT_IIF_FIELDS VALUES ", fields);
    db1->ExecuteCommand(
        Sql("EXECUTE IMPORT_IIF_BATCHES ?, ?, ?", OrNull(batchName.trimmed().left(50)), isKronos, isStandardCsv));
    transaction.Commit();
}
} // namespace

// A customer's week may end on another day than the agency's.
std::vector<StagedHours> HoursFile::Hours() const
{
    std::vector<StagedHours> hours = GoodLines();
    if (FGivesWeeks) {
        QHash<QDate, QDate> weeks;
        for (StagedHours &line : hours) {
            QDate &week = weeks[line.WeekEnding];
            if (!week.isValid())
                week = db1->Row(Sql("SELECT dbo.CustomersWeekEnd(?) AS Week", line.WeekEnding)).Date("Week");
            line.WeekEnding = week;
        }
    }
    return hours;
}

TImportedBefore HoursFile::ImportedBefore() const
{
    const std::vector<StagedHours> hours = Hours();
    const QDate lastDay = LastDayOfPreviousTimecardWeek();
    QDate first, last;
    QStringList assignments, batches;
    for (const StagedHours &line : hours) {
        first = first.isValid() ? std::min(first, line.WeekEnding) : line.WeekEnding;
        last = std::max(last, line.WeekEnding.addDays(6));
        assignments << line.AssignmentKey;
    }
    assignments.removeDuplicates();
    TImported earlier = ImportedHours("AssignmentKey", assignments, first, last);
    TUnits now;
    std::set<Card> known;
    TImportedBefore before;
    for (const StagedHours &line : hours) {
        const Card card(line.AssignmentKey, TimecardWeekEnd(line.WeekEnding, lastDay));
        const QString code = line.PayCode.toUpper();
        now[card][code] += line.Units;
        if (const auto &codes = earlier[card]; codes.contains(code)) {
            before.Lines << line.LineNumber;
            batches << codes.at(code).Batch;
            known.insert(card);
        }
    }
    before.Timecards = int(known.size());
    batches.removeDuplicates();

    // A corrected file may leave out somebody, or the overtime. But one with a few mended lines is only a part.
    const QStringList corrected = FErrorCount == 0 ? OfOneImport(batches) : QStringList();
    TImported others = ImportedHours("BatchKey", corrected, first, last);
    std::erase_if(others, [&](const auto &card) { return now.contains(card.first); });
    if (others.size() <= known.size())
        earlier.merge(others);
    before.Changed = Changes(earlier, now, corrected);
    return before;
}

HoursFile::Result HoursFile::Import(const QString &batchName, const QSet<int> &leftOut,
                                    const TImportedBefore *told) const
{
    const RecordLock lock(*db1, "IMPORT_IIF", {}, 2, 5);
    std::vector<StagedHours> hours = Hours();
    if (told && ImportedBefore().Lines != told->Lines)
        throw Exception(
            "Someone else has just imported hours of this file. Nothing was imported.\r\rPlease try again to "
            "see which ones.");
    std::erase_if(hours, [&](const StagedHours &line) { return leftOut.contains(line.LineNumber); });
    ImportHours(hours, batchName, FIsKronos, FIsStandardCsv);
    return {int(hours.size()), int(Lines.size() - hours.size())};
}

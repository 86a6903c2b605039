#include "backoffice/imports/HoursStaging.h"

#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"

#include <QSet>

namespace
{
constexpr std::size_t AtOnce = 500; // rows in a statement

// Calls the function with each value list of a statement.
void InsertInParts(const QString &statement, const QStringList &rows)
{
    for (qsizetype first = 0; first < rows.size(); first += AtOnce)
        db1->ExecuteCommand(statement + rows.mid(first, AtOnce).join(", "));
}
} // namespace

void ImportHours(const std::vector<StagedHours> &hours, const QString &batchName, bool isKronos, bool isStandardCsv)
{
    const RecordLock lock(*db1, "IMPORT_IIF", {}, 2, 5);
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

int ImportedBefore(const std::vector<StagedHours> &hours)
{
    QSet<QString> timecards;
    QDate first, last;
    const QDate weekEnd = LastDayOfPreviousTimecardWeek();
    for (const StagedHours &line : hours) {
        const QDate week =
            line.WeekEnding.addDays((line.WeekEnding.daysTo(weekEnd) % 7 + 7) % 7); // dbo.TimecardWeekEnd
        timecards << line.AssignmentKey + week.toString(Qt::ISODate);
        first = first.isValid() ? std::min(first, week) : week;
        last = std::max(last, week);
    }
    int found = 0;
    for (const QStringList &card : db1->GetRows(Sql("SELECT DISTINCT T.AssignmentKey, "
                                                    "CONVERT(varchar(10), T.WeekEnding, 120) FROM AIM_Batch B "
                                                    "JOIN AIM_Timecard T ON T.BatchKey = B.BatchKey "
                                                    "WHERE B.BatchType = 'I' AND B.LastWeekEnding >= ? "
                                                    "AND T.WeekEnding BETWEEN ? AND ?",
                                                    first, first, last)))
        found += timecards.contains(card[0] + card[1]);
    return found;
}

QHash<QString, QStringList> FindMany(const char *pattern, const QStringList &keys)
{
    QHash<QString, QStringList> found;
    for (qsizetype first = 0; first < keys.size(); first += AtOnce) {
        QStringList values;
        for (const QString &key : keys.mid(first, AtOnce))
            values << SqlValue(key).Text();
        for (const QStringList &row : db1->GetRows(QString::fromUtf8(pattern).replace('?', values.join(", "))))
            found.insert(row[0].toUpper(), row);
    }
    return found;
}

HoursFile::Result HoursFile::Import(const QString &batchName) const
{
    const std::vector<StagedHours> hours = GoodLines();
    ImportHours(hours, batchName, FIsKronos, FIsStandardCsv);
    return {int(hours.size()), int(Lines.size() - hours.size())};
}

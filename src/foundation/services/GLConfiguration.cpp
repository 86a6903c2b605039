#include "foundation/services/GLConfiguration.h"

#include "foundation/database/Database.h"
#include "foundation/database/Row.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/TextLib.h"

TGLConfiguration GLConfiguration;

namespace
{
constexpr int FirstColumn = 3, ColumnCount = 12; // behind the key and the description
constexpr const char *AR_SALES_PAYROLL_WAGES_SOURCE[] = {"P", "B"};

TEnumGLPayrollWagesSource SourceOf(const QString &stored)
{
    return stored == QLatin1String(AR_SALES_PAYROLL_WAGES_SOURCE[wsPayBillCodes]) ? wsPayBillCodes : wsJobBillCodes;
}

QChar CharacterOf(const QString &stored, QChar byDefault)
{
    const QString text = stored.trimmed();
    return text.isEmpty() ? byDefault : text[0];
}
} // namespace

void TGLConfiguration::ReadFromDatabase(TJexDatabase &database)
{
    TGLConfiguration read;
    TRow row(database);
    row.InitializeSQL("SELECT TOP 1 * FROM GL_CONFIGURATION ORDER BY configuration_id DESC");
    if (row.MoveNext()) {
        QStringList values;
        for (int column = FirstColumn; column < FirstColumn + ColumnCount; ++column) {
            read.FDatabaseFieldNames << row.GetColumnName(column);
            values << row.GetColumnData(column);
        }
        TGLSegments segments;
        for (TSegmentOrderAndLength &segment : segments)
            segment = {JexStrToInt(values.takeFirst()), JexStrToInt(values.takeFirst())};
        read.SetSegments(segments);
        read.SeparatorCharacter = CharacterOf(values[0], SeparatorCharacter);
        read.PadCharacter = CharacterOf(values[1], PadCharacter);
        read.PayrollWagesSource = SourceOf(values[2]);
        read.ARSalesSource = SourceOf(values[3]);
        read.FStored = read.Assignments();
    }
    row.Finish();
    *this = read;
}

QStringList TGLConfiguration::Assignments() const
{
    QStringList assignments;
    const auto set = [&](const SqlValue &value) {
        assignments << SqlName(FDatabaseFieldNames[assignments.size()]).Text() + u'=' + value.Text();
    };
    for (const TSegmentOrderAndLength &segment : FSegments) {
        set(segment.Order);
        set(segment.Length);
    }
    set(QString(SeparatorCharacter));
    set(QString(PadCharacter));
    set(AR_SALES_PAYROLL_WAGES_SOURCE[PayrollWagesSource]);
    set(AR_SALES_PAYROLL_WAGES_SOURCE[ARSalesSource]);
    return assignments;
}

void TGLConfiguration::SaveToDatabase()
{
    if (FDatabaseFieldNames.isEmpty())
        return;
    const QStringList all = Assignments();
    QStringList changed = all;
    changed.removeIf([this](const QString &assignment) { return FStored.contains(assignment); });
    if (changed.isEmpty())
        return;
    db1->OKExecuteCommand("UPDATE GL_CONFIGURATION SET " + changed.join(u',') +
                          " WHERE configuration_id = (SELECT MAX(configuration_id) FROM GL_CONFIGURATION)");
    db1->Assign(FStored, all);
}

void TGLConfiguration::SetSegments(const TGLSegments &segments)
{
    for (int type = 0; type < GL_SEGMENT_COUNT; ++type)
        FSegments[type] = {IntegerBound(1, segments[type].Order, GL_SEGMENT_COUNT),
                           IntegerBound(1, segments[type].Length, MAX_GL_SEGMENT_WIDTH)};
}

QString TGLConfiguration::DisplayedSegment(const QString &value, TEnumGLSegmentType type) const
{
    return JexStrToInt(value) == 0 ? QString() : LeftPad(value, FSegments[type].Length, PadCharacter);
}

QString TGLConfiguration::GetBatchStatusForPosting()
{
    return db1->ConfigSysReadString(Setting::GLBatchApproved);
}

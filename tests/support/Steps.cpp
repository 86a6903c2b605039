#include "support/Steps.h"

#include "foundation/database/Database.h"
#include "foundation/database/Row.h"
#include "foundation/database/SqlText.h"

QStringList Offered(const Step &step)
{
    QStringList offered;
    TRow row(*db1);
    row.InitializeSQL(step.Offered);
    while (row.MoveNext()) {
        QStringList values;
        for (int column = 1; column <= row.ColumnCount(); ++column) {
            const bool isText = row.Describe()[size_t(column) - 1].Kind == TResultColumn::Text;
            values << QString("@%1 %2 = %3")
                          .arg(row.GetColumnName(column), isText ? "nvarchar(50)" : "decimal(19, 4)",
                               isText ? Sql("?", row.GetColumnData(column)) : row.GetColumnData(column));
        }
        offered << values.join(", ");
    }
    row.Finish();
    return offered;
}

QString Statement(const Step &step, QDate day, const QString &record)
{
    return Sql("DECLARE @day datetime = ?, ", day) + record + '\n' + step.Do;
}

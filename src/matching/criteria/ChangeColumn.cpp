#include "matching/criteria/ChangeColumn.h"

#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/shared/CriterionText.h"

static constexpr char OfSchedule[] = "266"; // for orders with one

TfrmQuillonChangeColumn::TfrmQuillonChangeColumn(const QString &match, const QString &orderId, int number)
    : FMatch(match), FOrderID(orderId), FNumber(number)
{
    SetScreenID("UM03");
    SetCaption("Quillon - Change Column");
}

void TfrmQuillonChangeColumn::Design()
{
    Page page(Content());
    Page &group = page.Group(QString(" Column %1 ").arg(QChar('A' + FNumber - 1)));
    Column.Design(group, "Ca&tegory", "&Column Information");
    group.Add(pdckClear, "Clear Column").CaptionRight().NotSaved().OnClick([this] {
        Column.SetEnabled(!pdckClear->GetChecked());
    });
}

void TfrmQuillonChangeColumn::FormShow()
{
    TBaseOKCancelForm::FormShow();
    const std::map<QString, QString> custom = CustomCriteriaNames();
    const bool hasSchedule = db1->DoesTableRowExist("ORDER_SCHEDULE", Sql("ORDER_ID = ?", FOrderID));
    FColumns.clear();
    for (const TNamedRow &row : db1->Rows("SELECT ColumnKey, Category, Label FROM QuillonColumn WHERE Viewable > 0 "
                                          "ORDER BY Category, Label, ColumnKey")) {
        if (row.Text("ColumnKey") == QLatin1String(OfSchedule) && !hasSchedule)
            continue;
        const auto name = custom.find(row.Text("ColumnKey"));
        FColumns.append(
            {row.Text("ColumnKey"), row.Text("Category"), name == custom.end() ? row.Text("Label") : name->second});
    }
    Column.SetColumns(FColumns);
    const QString shown = db1->ExecuteCommand(
        Sql("SELECT ColumnKey FROM QuillonColumnMaster WHERE QuillonKey = ? AND Column_Number = ?", FMatch, FNumber));
    SetEnabled(pdckClear, Column.Choose(shown));
    SetControlFocus(Column.pdcbCategory);
}

bool TfrmQuillonChangeColumn::Save()
{
    const int chosen = Column.Chosen();
    for (const char *table : {"QuillonColumnMaster", "QuillonColumnData"})
        db1->ExecuteCommand(
            Sql("DELETE FROM ? WHERE QuillonKey = ? AND Column_Number = ?", SqlName(table), FMatch, FNumber));
    if (!pdckClear->GetChecked() && chosen >= 0)
        db1->ExecuteCommand(
            Sql("INSERT INTO QuillonColumnMaster (QuillonKey, Column_Number, ColumnKey) VALUES (?, ?, ?)", FMatch,
                FNumber, FColumns[chosen].Key));
    return true;
}

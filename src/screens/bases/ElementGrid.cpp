#include "screens/bases/ElementGrid.h"

#include "controls/layout/WindowLib.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/Style.h"

namespace
{
enum { ValueColumn, TagColumn, RequiredColumn, MarkColumn };
constexpr int LongestValue = 50;
} // namespace

TValueGrid::TValueGrid(const QStringList &headings, int valueColumn, QWidget *parent)
    : TStringGrid(parent), FValueColumn(valueColumn)
{
    SetColCount(int(headings.size()));
    SetRowCount(1);
    SetRowTexts(0, headings);
    SetColWidth(valueColumn, Scaled(240, this));
    SetColEditable(valueColumn, true);
    SetRowSelect(false);
    OnSelectCell = [this](int column, int, bool &can) { can = column == FValueColumn; };
    OnCanEdit = [this](int, int, bool &can) { can = FEditing; };
    OnCellLook = [this](int column, int row, TCellLook &look) {
        if (row < 1)
            return;
        look.Back = column == FValueColumn ? QColor(255, 251, 240) : QColor(192, 220, 192);
        look.Fore = Qt::black;
        look.Alignment = column == FValueColumn ? Qt::AlignRight : Qt::AlignLeft;
    };
}

void TValueGrid::Load(const QList<QStringList> &rows)
{
    BeginUpdate();
    SetRowCount(1);
    for (const QStringList &row : rows)
        AddRow(row);
    EndUpdate();
    for (int column = 0; column < ColCount(); ++column)
        if (column != FValueColumn)
            FitColumn(column, Scaled(20, this)); // a name that is cut says nothing
    Written();
    if (!rows.isEmpty())
        SetRowCol(1, FValueColumn);
}

void TValueGrid::Written()
{
    FLoaded = {{}};
    for (int row = 1; row < RowCount(); ++row)
        FLoaded << Value(row);
}

std::vector<int> TValueGrid::ChangedRows()
{
    EndEdit();
    std::vector<int> rows;
    for (int row = 1; row < RowCount(); ++row)
        if (Value(row) != FLoaded.value(row))
            rows.push_back(row);
    return rows;
}

// ---- Payroll reporting

TElementGrid::TElementGrid(QWidget *parent)
    : TValueGrid({"Value", "Element Tag", "Required", "Mark"}, ValueColumn, parent)
{
    SetColWidth(TagColumn, Scaled(300, this));
    SetColWidth(RequiredColumn, Scaled(70, this));
    SetColHidden(MarkColumn, true);
}

void TElementGrid::Load(const QString &statement)
{
    QList<QStringList> rows = db1->GetRows(statement);
    for (QStringList &row : rows)
        row = {row[0], row[1], row[2], row[5]};
    TValueGrid::Load(rows);
}

bool TElementGrid::Check(const char *tooLong)
{
    EndEdit();
    const auto refuse = [this](int row, const QString &why) {
        SetRowCol(row, ValueColumn);
        ShowMessageBox({.Text = why.arg(Cell(TagColumn, row)), .Type = TMsgType::Error});
        SetControlFocus(this);
        return false;
    };
    for (int row = 1; row < RowCount(); ++row)
        if (Value(row).length() > LongestValue)
            return refuse(row, tooLong);
    for (int row = 1; row < RowCount(); ++row)
        if (Value(row).isEmpty() && Cell(RequiredColumn, row) == u"Yes")
            return refuse(row, "Element Tag %1 is required. Please enter the appropriate value.");
    return true;
}

void TElementGrid::ShowOthers(const std::function<void()> &show, const std::function<void()> &putBack)
{
    if (!Changed() ||
        Confirmed("Changing this value will cause the mag media grid to refresh and any unsaved changes will be lost.\n"
                  "Continue?",
                  mbNo))
        show();
    else
        putBack();
}

void TElementGrid::ShowAdvanced(TJexCheckbox &box, const std::function<void()> &show)
{
    ShowOthers(show, [&box] { box.SetStateWithNoEvent(!box.GetChecked()); });
}

void TElementGrid::Write(const QString &table, const TTableRecord &owner)
{
    QStringList columns, values;
    for (const TKeyValue &key : owner) {
        columns << key.Name;
        values << SqlValue(key.Value).Text();
    }
    const SqlName name(table);
    for (int row : ChangedRows()) {
        const QString tag = Cell(TagColumn, row), where = " WHERE " + WhereKey(owner) + Sql(" AND ELEMENTTAG = ?", tag);
        if (Value(row).isEmpty() && Cell(MarkColumn, row) != u"99")
            db1->ExecuteCommand(Sql("DELETE FROM ?", name) + where);
        else
            db1->ExecuteCommand(Sql("UPDATE ? SET VALUE = ?", name, OrNull(Value(row))) + where +
                                Sql(" IF @@ROWCOUNT = 0 INSERT INTO ? (", name) + columns.join(", ") +
                                ", ELEMENTTAG, VALUE) VALUES (" + values.join(", ") +
                                Sql(", ?, ?)", tag, OrNull(Value(row))));
    }
}

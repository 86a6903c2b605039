#pragma once

#include "controls/fields/JexCheckbox.h"
#include "platform/forms/StringGrid.h"
#include "screens/bases/PutFields.h"

// Names with values that are typed. It knows which values have been changed since they were loaded.
class TValueGrid : public TStringGrid
{
public:
    TValueGrid(const QStringList &headings, int valueColumn, QWidget *parent);

    void Load(const QList<QStringList> &rows);
    void SetEditing(bool on) { FEditing = on; }
    QString Value(int row) const { return Cell(FValueColumn, row).trimmed(); }
    std::vector<int> ChangedRows();
    bool Changed() { return !ChangedRows().empty(); }
    void Written(); // all of them are stored now

protected:
    const int FValueColumn;

private:
    QStringList FLoaded; // by row
    bool FEditing = true;
};

// What a payroll reporting file asks for of an employee, a company or a state: an element a row.
class TElementGrid : public TValueGrid
{
public:
    explicit TElementGrid(QWidget *parent = nullptr);

    void Load(const QString &statement); // of a GRID_MAGMEDIA_ procedure
    // False, after telling, when a value is too long ("%1" in the text is its element) or a required one is missing.
    bool Check(const char *tooLong);
    // Other elements are asked for, by a field: `show` them, or `putBack` the field when the user would rather keep
    // what was entered.
    void ShowOthers(const std::function<void()> &show, const std::function<void()> &putBack);
    void ShowAdvanced(TJexCheckbox &box, const std::function<void()> &show); // by the box "Show Advanced Items"
    // Writes what has been changed, in a transaction of the caller.
    void Write(const QString &table, const TTableRecord &owner);
};

#pragma once

#include <QString>
#include <initializer_list>
#include <vector>

class TForm;

// The key of the rows that a save writes: {{"EMPLOYEE_ID", id}} or several columns.
struct TKeyValue {
    QString Name, Value;
    bool IsNumber = false; // stands in SQL without quotes
};
using TTableRecord = std::vector<TKeyValue>;
QString WhereKey(const TTableRecord &key); // "Customer_ID='00000001' AND Code='X'"

// Saves the bound fields of a screen: one INSERT or UPDATE for each table that its fields name, all in one command and
// one transaction. An update carries only what has changed. With a table name only that table is written, with a tag
// only the fields of that tag: a screen can hold several rows of one table.
//
// False, after the error was shown, when it failed: also when there is no such row to update. Within a transaction of
// the caller the rollback is the caller's, and so is ClearChanges once all is committed. "newKey" takes the number that
// the server has given to a new row.
bool TablePutFields(bool insert, const TTableRecord &key, TForm &form, const QString &onlyTable, int onlyTag = 0,
                    QString *newKey = nullptr);
inline bool PutFields(bool insert, const TTableRecord &key, TForm &form, QString *newKey = nullptr)
{
    return TablePutFields(insert, key, form, {}, 0, newKey);
}

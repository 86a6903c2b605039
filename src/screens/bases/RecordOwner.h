#pragma once

#include "screens/register/ScreenRegister.h"

class Page;
class QWidget;
class TForm;
class TJexxEdit;

// Whose a detail is, or the rows of a list: told by the column that holds the owner's key.
struct TRecordOwner {
    const char *Key;  // "Customer_ID"
    const char *Name; // "Customer"
    const char *Context;
    TLoader Master;
    QString (*NameOf)(const QString &id);
    const char *Sample;                                            // one of the sample agency
    bool (*LookUp)(TJexxEdit &key, QString &name) = nullptr;       // for those that a detail can be given to
    void (*Describe)(const QString &id, QWidget &label) = nullptr; // with more than the name
};
const TRecordOwner &RecordOwner(const char *key);
// Something is done with many records: the user is told which ones are left out, because their branches are closed to
// him. The others are answered.
QStringList OfOpenBranches(const QString &context, QStringList keys);

// The first line of its screens: the owner's key, with the way there ("pdeEmployeeID"), and name ("lblEmployeeName").
void DesignOwner(Page &page, const TRecordOwner &owner);
void ShowOwner(TForm &screen, const TRecordOwner &owner, const QString &id);

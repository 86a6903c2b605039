#pragma once

#include "employees/details/EmpDetail.h"
#include "screens/lookups/CodeTree.h"

// An employee's records that a code tells apart: credentials, requirements that are met. The code is chosen for a new
// record and stays; one that the employee has already leads to its record.
class TEmpCodeForm : public TEmpDetailForm
{
public:
    TJexxEditKey *pdeCode = Own<TJexxEditKey>("pdeCode");
    QLabel *lblCode = Own<QLabel>("lblCode");

protected:
    using TEmpDetailForm::TEmpDetailForm;
    struct CodeList {
        const char *Caption, *Column, *Table;
        TDialogLookupType Tree;
        const char *Unknown; // what is told of a code that isn't in the table
    };
    void AddCode(Page &page, const CodeList &list);
    virtual void CodeChosen() {} // for a new record

    void RecordLoaded() override;
    QString NewRecordID() override { return pdeCode->GetEditText(); }
    QString LockID() const override;

private:
    void LeaveCode();
};

#pragma once

#include "controls/fields/JexxEdit.h"
#include "employees/entry/BaseFormDirectedAdd.h"

class Page;

// The screens beside the employee master. They begin with whose record it is, and the way to the employee.
class TEmpScreen : public TBaseFormDirectedAdd
{
public:
    void FormShow() override;

    TJexxEdit *pdeEmployeeID = Own<TJexxEdit>("pdeEmployeeID"); // its jump button opens the employee
    QLabel *lblEmployeeName = Own<QLabel>("lblEmployeeName");

protected:
    TEmpScreen(const QString &screenId, const QString &dossier);
    void AddEmployee(Page &page); // the first line
};

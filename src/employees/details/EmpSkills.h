#pragma once

#include "controls/grids/JexGridSQL.h"
#include "employees/details/EmpScreen.h"
#include "screens/shared/Qualifications.h"

struct TCodeList;

// Coded qualifications of an employee.
class TEmpCodeListForm : public TEmpScreen
{
public:
    void Open(const QString &employeeId);

    void Design() override;
    void FormShow() override;
    void SetButtons(bool updateMode) override;
    bool ChangesMade() override { return Rows.Changed(); }
    void bSaveClick() override;
    void bDeleteClick() override; // all of them
    void bRefreshClick() override;

    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");
    TQualifications Rows;

protected:
    explicit TEmpCodeListForm(const TCodeList &list);

private:
    const TCodeList &FList;
};

class TfrmEmpSkills : public TEmpCodeListForm
{
public:
    TfrmEmpSkills();
};

// Occupations by the codes of the Dictionary of Occupational Titles.
class TfrmEmpDOTcode : public TEmpCodeListForm
{
public:
    TfrmEmpDOTcode();
};

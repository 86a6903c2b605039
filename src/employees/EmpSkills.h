#pragma once

#include "controls/JexGridSQL.h"
#include "employees/EmpScreen.h"

struct TCodeList;

// Coded qualifications of an employee, edited as a list and saved all at once. The dialogs of
// screens/lookups/CodeTree.h write into the grid; nothing reaches the database before the save.
class TEmpCodeListForm : public TEmpScreen
{
public:
    void Open(const QString &employeeId);

    void Design() override;
    void FormShow() override;
    void SetButtons(bool updateMode) override;
    bool ChangesMade() override;
    void bSaveClick() override;
    void bDeleteClick() override; // all of them
    void bRefreshClick() override;

    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");

protected:
    explicit TEmpCodeListForm(const TCodeList &list);

private:
    void MakeOptions(TMenuItem &options);
    void RowsChanged(); // commands and status bar follow
    void LoadRows();
    void AddOne();
    void EditCurrent();
    void AddMany();
    void DeleteCurrent();
    void SaveRows();
    const TCodeList &FList;
    QString FGridText; // the rows as they are stored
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

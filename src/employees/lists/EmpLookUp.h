#pragma once

#include "employees/lists/EmpSearch.h"

// The employee lookup: employees and applicants are found by a text, opened, called, written to. As a dialog it hands
// the chosen one back.
class TfrmEmpLookUp : public TEmpSearchForm
{
public:
    enum class Use { Open, Pick, QuickAssign };
    explicit TfrmEmpLookUp(Use use = Use::Open);

    void mnuSelectClick() override;
    void bExitClick() override;
    void EnableDisable() override;

    void FormCreate() override;
    void FormShow() override;

    QString FEmployeeID, FEmployeeName; // the chosen row

protected:
    bool MaySearch(const QString &text, bool isRefresh) override;

private:
    void MakeMenus();
    void BeforeMenu(int row);
    void EmployeeClick(int tag);
    void NewEmployee();
    void SendSelectedEmployeesToZozuDudid();
    void Done() override; // closes the list, unless it is to stay

    Use FUse;
    TMenuItem *FAddMenuItem, *FMailMenuItem, *FTextMenuItem, *FZozuDudidMenuItem;
};

#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "screens/bases/BaseOKCancelForm.h"

// "Select Employee and Assignment": for timecards and wages that are entered by hand.
struct TEmployeeAssignment {
    QString EmployeeKey, EmployeeName, AssignmentKey, CustomerName;
};

class TdlgEmployeeSelect : public TBaseOKCancelForm
{
public:
    explicit TdlgEmployeeSelect(QWidget *parent = nullptr);
    // The search begins with the employee's name; of each employee the assignment at the customer is preselected. With
    // a branch only its assignments count.
    void Initialize(const QString &customerName, const QString &employeeName, const QString &branchKey,
                    TJexDatabase *database);
    const TEmployeeAssignment &Chosen() const { return FChosen; }

    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexxEdit *pdeEmpCriteria = Own<TJexxEdit>("pdeEmpCriteria");
    TJexButton *btnSearch = Own<TJexButton>("btnSearch");
    QLabel *lblSearchCriteria = Own<QLabel>("lblSearchCriteria"), *lblAssignments = Own<QLabel>("lblAssignments");
    TJexGridSQL *gridEmployees = Own<TJexGridSQL>("gridEmployees"),
                *gridAssignments = Own<TJexGridSQL>("gridAssignments");

protected:
    bool Save() override;

private:
    void Search();
    void ShowAssignments();
    TMenuItem *FSelect;
    QString FBranchKey;
    TEmployeeAssignment FChosen;
};

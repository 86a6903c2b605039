#include "screens/lookups/EmployeeSelect.h"

#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"

TdlgEmployeeSelect::TdlgEmployeeSelect(QWidget *parent) : TBaseOKCancelForm(parent)
{
    setMinimumSize(Scaled(712, this), Scaled(441, this));
    resize(Scaled(980, this), Scaled(640, this));
    FSelect = mnuMain->SaveMenu();
    FSelect->SetCaption("Select");
}

void TdlgEmployeeSelect::Design()
{
    Page page(Content());
    page.Add(pdeEmpCriteria, "Search").Length(50).NotSaved();
    page.Beside(btnSearch, "&Search").OnClick([this] { Search(); });
    page.Add(lblSearchCriteria, "All Employees");
    page.Add(gridEmployees);
    page.Add(lblAssignments, "Assignments for the Selected Employee");
    page.Add(gridAssignments);

    gridEmployees->SetJexSQLProcedure("GRID_LOOKUP_EMPLOYEE");
    gridAssignments->SetJexSQLProcedure("GRID_EM_ASSIGNMENT_VIEW");
    gridEmployees->OnClick = [this] { ShowAssignments(); };
    gridEmployees->OnDblClick = [this] {
        if (gridAssignments->GetRowCount() == 1)
            bSaveClick();
    };
    gridAssignments->OnDblClick = [this] { bSaveClick(); };
    // Hours are entered for the open ones as a rule: they catch the eye.
    gridAssignments->Grid().OnCellLook = [this](int column, int row, TCellLook &look) {
        if (row > 0 && column == gridAssignments->Metrics().IndexByName("Open") &&
            gridAssignments->CellText("Open", row) == u"1")
            look.Back = QColor(228, 120, 51);
    };
}

void TdlgEmployeeSelect::Initialize(const QString &customerName, const QString &employeeName, const QString &branchKey,
                                    TJexDatabase *database)
{
    FChosen.CustomerName = customerName;
    FBranchKey = branchKey;
    pdeEmpCriteria->SetEditText(employeeName);
    gridEmployees->SetDatabase(database);
    gridAssignments->SetDatabase(database);
    SetCaption("Select Employee and Assignment" + (branchKey.isEmpty() ? QString() : " for " + branchKey));
}

void TdlgEmployeeSelect::FormShow()
{
    TBaseOKCancelForm::FormShow();
    Search();
}

void TdlgEmployeeSelect::Search()
{
    const WaitCursor wait;
    const QString text = pdeEmpCriteria->GetEditText();
    gridEmployees->SetJexSQLParameters(Sql("?", OrNull(text)));
    gridEmployees->BeginAtTop();
    gridAssignments->Clear();
    FSelect->SetEnabled(false);
    gridEmployees->RefreshSQL(); // its first row shows the assignments
    lblSearchCriteria->setText(text.isEmpty() ? QString("All Employees") : "Employees Matching \"" + text + '"');
    const int count = gridEmployees->GetRowCount();
    if (count == 0)
        pdeEmpCriteria->SetFocus();
    else
        (count == 1 ? gridAssignments : gridEmployees)->setFocus();
}

void TdlgEmployeeSelect::ShowAssignments()
{
    if (gridEmployees->GetRow() == 0)
        return;
    gridAssignments->SetJexSQLParameters(Sql("?, ?", gridEmployees->CellText("Employee Key"), FBranchKey));
    gridAssignments->RefreshSQL();
    if (!FChosen.CustomerName.isEmpty())
        gridAssignments->SelectRow({"Customer"}, {FChosen.CustomerName});
    const bool any = gridAssignments->GetRowCount() > 0;
    FSelect->SetEnabled(any);
    lblAssignments->setText(any || FBranchKey.isEmpty()
                                ? QString("Assignments for the Selected Employee")
                                : "This employee has no assignments for orders of branch " + FBranchKey +
                                      ". Timecards of another branch need a batch of that branch.");
}

bool TdlgEmployeeSelect::Save()
{
    if (!FSelect->Enabled())
        return false;
    FChosen = {gridEmployees->CellText("Employee Key"), gridEmployees->CellText("Name"),
               gridAssignments->CellText("Assignment Key"), gridAssignments->CellText("Customer")};
    return true;
}

void TdlgEmployeeSelect::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const bool enter = IsEnter(key);
    if (key == Qt::Key_F9 || (enter && pdeEmpCriteria->isAncestorOf(ActiveControl()))) {
        key = 0;
        Search();
    } else if (enter) {
        key = 0;
        bSaveClick();
    } else {
        TBaseOKCancelForm::FormKeyDown(key, shift);
    }
}

#include "ledger/ledger.h"

#include "foundation/database/Database.h"
#include "foundation/values/TextLib.h"

#include <algorithm>

void TGLBranchList::ReadFromDatabase(TJexDatabase &database)
{
    FBranches.clear();
    for (const TNamedRow &row : database.Rows(
             "SELECT B.branch_id, B.Branch_Name, B.PRTaxGroupKey, B.Department, D.Description AS DepartmentName, "
             "T.Corporation, C.Description AS CorporationName, T.CompanyName1 FROM CFG_BRANCHPROFILE B "
             "JOIN GL_DEPARTMENT D ON D.Department = B.Department "
             "JOIN PR_TAX_GROUP T ON T.PRTaxGroupKey = B.PRTaxGroupKey "
             "JOIN GL_CORPORATION C ON C.Corporation = T.Corporation ORDER BY B.branch_id"))
        FBranches.push_back({row.Text("branch_id"), row.Text("Branch_Name"), row.Text("PRTaxGroupKey"),
                             int(row.Number("Department")), row.Text("DepartmentName"), int(row.Number("Corporation")),
                             row.Text("CorporationName"), row.Text("CompanyName1")});
}

const TGLBranch *TGLBranchList::BranchByID(const QString &id) const
{
    const QString wanted = GetFirstToken(id.trimmed(), " ");
    const auto found = std::find_if(FBranches.begin(), FBranches.end(), [&](const TGLBranch &branch) {
        return branch.BranchID.compare(wanted, Qt::CaseInsensitive) == 0;
    });
    return found == FBranches.end() ? nullptr : &*found;
}

#include "ledger/ledger.h"

#include "foundation/database/Database.h"
#include "foundation/values/TextLib.h"

#include <algorithm>

void TGLBranchList::ReadFromDatabase(TJexDatabase &database)
{
    FBranches.clear();
    for (const QStringList &row :
         database.GetRows("SELECT B.branch_id, B.Branch_Name, B.PRTaxGroupKey, B.Department, D.Description, "
                          "T.Corporation, C.Description, T.CompanyName1 FROM CFG_BRANCHPROFILE B "
                          "JOIN GL_DEPARTMENT D ON D.Department = B.Department "
                          "JOIN PR_TAX_GROUP T ON T.PRTaxGroupKey = B.PRTaxGroupKey "
                          "JOIN GL_CORPORATION C ON C.Corporation = T.Corporation ORDER BY B.branch_id"))
        FBranches.push_back({row[0], row[1], row[2], JexStrToInt(row[3]), row[4], JexStrToInt(row[5]), row[6], row[7]});
}

const TGLBranch *TGLBranchList::BranchByID(const QString &id) const
{
    const QString wanted = GetFirstToken(id.trimmed(), " ");
    const auto found = std::find_if(FBranches.begin(), FBranches.end(), [&](const TGLBranch &branch) {
        return branch.BranchID.compare(wanted, Qt::CaseInsensitive) == 0;
    });
    return found == FBranches.end() ? nullptr : &*found;
}

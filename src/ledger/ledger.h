#pragma once

#include <QString>
#include <optional>
#include <vector>

class TJexDatabase;

// What other areas ask of the ledger.

// "General Ledger Account Search". The chosen account as drop-down lists show it; empty: take the default; none when
// cancelled.
std::optional<QString> SearchGLAccount();
void ForgetSearchedGLAccounts(); // after a change of the chart of accounts

// Folds a department of the ledger into another one; without a new one it only counts. The answer is how many records
// use the old department; none, after telling why, when it cannot go.
std::optional<int> RemapDepartment(TJexDatabase &database, int oldDepartment, std::optional<int> newDepartment = {});

// A branch with its place in the ledger. Its corporation is that of its tax group.
struct TGLBranch {
    QString BranchID, BranchName, PRTaxGroupKey;
    int Department;
    QString DepartmentName;
    int Corporation;
    QString CorporationName, TaxGroupName;
};

// The branches that have a department, a tax group and a corporation.
class TGLBranchList
{
public:
    void ReadFromDatabase(TJexDatabase &database);
    const TGLBranch *BranchByID(const QString &id) const; // "PDX" or "PDX - Portland", in any letter case
    const std::vector<TGLBranch> &Branches() const { return FBranches; }

private:
    std::vector<TGLBranch> FBranches;
};

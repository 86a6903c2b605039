// "Manage Roles": what the users of a directory may do. Their login names a role.
#include "admin/Rights.h"
#include "admin/admin.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/SetupForm.h"
#include "screens/register/WindowQueue.h"

namespace
{
class TfrmManageRoles : public TSetupForm
{
public:
    TfrmManageRoles() : TSetupForm("AD01", "Manage Roles", "GRID_LOOKUP_ManageRoles", "Role ID") {}
    void FormShow() override
    {
        pdcbDefaultTab->SetItems(DefaultTabs());
        pdcbScreenGroup->SetItems(db1->GetOneColumn("EXECUTE SECURITY_GROUP_HELPER 'LIST'", 1));
        TSetupForm::FormShow();
    }
    bool ChangesMade() override { return TSetupForm::ChangesMade() || (!Browsing() && !FChanged.empty()); }

    TPageControl *pcRole = Own<TPageControl>("pcRole");
    TTabSheet *tsGeneral = Own<TTabSheet>("tsGeneral", pcRole, "General"),
              *tsPermissions = Own<TTabSheet>("tsPermissions", pcRole, "Permissions"),
              *tsBranches = Own<TTabSheet>("tsBranches", pcRole, "Branch Access");
    TJexxEdit *pdeRoleID = Own<TJexxEdit>("pdeRoleID");
    TJexCombo *pdcbDefaultTab = Own<TJexCombo>("pdcbDefaultTab"), *pdcbLabelGroup = Own<TJexCombo>("pdcbLabelGroup"),
              *pdcbScreenGroup = Own<TJexCombo>("pdcbScreenGroup");
    TJexGridSQL *gridBranches = Own<TJexGridSQL>("gridBranches");

protected:
    void DesignRecord(QWidget *place) override;
    TJexxEdit *KeyField() const override { return pdeRoleID; }
    QString WholeKey(const QString &typed) const override { return typed.toUpper(); }
    QString KeyFault(const QString &key) const override
    {
        return IsAlphanumeric(key) ? QString() : "Only alphabetic and numeric characters are allowed in Role IDs";
    }
    void Loaded() override;
    void SaveRelated(int) override;
    void Saved(int) override { db1->ExecuteCommand("EXECUTE SECURITY_RECONCILE"); }
    QString DeleteQuestion() const override { return "Delete role " + FKey + " ?"; }
    void DeleteRecord() override { db1->ExecuteCommand(Sql("DELETE FROM USERROLE WHERE USERROLEKEY = ?", FKey)); }
    void Deleted() override { db1->ExecuteCommand("EXECUTE SECURITY_RECONCILE"); }

private:
    std::map<QString, bool> FChanged; // access by branch
};

void TfrmManageRoles::DesignRecord(QWidget *place)
{
    resize(Scaled(MAX_FORM_WIDTH, this), Scaled(620, this));
    Page page(place);
    page.Add(pcRole);
    Page general(tsGeneral, "USERROLE");
    general.Add(pdeRoleID, "Role ID", "USERROLEKEY").Length(8).NotSaved();
    general.Add(pdcbLabelGroup, "Label Group", "LabelGroup")
        .Codes("JexScreenLabels", ioNone)
        .NoClear()
        .Required()
        .Width(160);
    general.Add(pdcbScreenGroup, "Screen Group", "SCREENGROUPKEY").Sorted().NoClear().Required().Width(260);
    general.New<TJexCombo>("pdcbBranch", "Branch", "BRANCHKEY")
        .Codes("CFG_BranchProfile")
        .NoClear()
        .Required()
        .Width(260);
    general.Add(pdcbDefaultTab, "Default Tab", "DefaultRoleTab").NoClear().Required().Width(160);
    Page permissions(tsPermissions, "USERROLE");
    AddRights(permissions, *this, "IsPersonalRole");
    Page branches(tsBranches);
    branches.New<QLabel>("lblNote", "Double-click a branch to give or take away access.");
    branches.Add(gridBranches);
    gridBranches->SetJexSQLProcedure("GRID_ROLE_SECURITY");
    gridBranches->SaveCurrentRow({"Branch ID"});
    gridBranches->OnDblClick = [this] {
        if (Browsing() || gridBranches->GetRow() < 1)
            return;
        const bool gives = gridBranches->CellText("Access") != u"Yes";
        gridBranches->SetCellText("Access", gives ? "Yes" : "-");
        FChanged[gridBranches->CellText("Branch ID")] = gives;
    };
    FParts.push_back({.Table = "USERROLE", .Fields = pcRole, .Key = [this] {
                          return TTableRecord{{"USERROLEKEY", FKey}};
                      }});
}

void TfrmManageRoles::Loaded()
{
    const int count = viewGridSQL->GetRowCount();
    SetCaption(!FKey.isEmpty()  ? "Manage Role - " + FKey
               : AddingRecord() ? "Manage Role - New"
                                : "No Roles currently entered");
    StatusBar1->SetText(FormatNumber("0,", count) + ' ' + Pluralize("role", "s", true, count));
    if (FParts[0].IsNew)
        pdcbLabelGroup->SetLEditText("DEFAULT");
    gridBranches->SetJexSQLParameters(Sql("?", FKey));
    gridBranches->RefreshSQL();
    FChanged.clear();
}

void TfrmManageRoles::SaveRelated(int)
{
    db1->ExecuteCommand(Sql("INSERT INTO USERROLEBRANCH (USERROLEKEY, BRANCHKEY) SELECT ?, Branch_ID "
                            "FROM CFG_BranchProfile WHERE Branch_ID NOT IN "
                            "(SELECT BRANCHKEY FROM USERROLEBRANCH WHERE USERROLEKEY = ?)",
                            FKey, FKey));
    for (const auto &[branch, access] : FChanged) // a colleague may have given others
        db1->ExecuteCommand(Sql("UPDATE USERROLEBRANCH SET IsAccessList = ? WHERE USERROLEKEY = ? AND BRANCHKEY = ?",
                                access, FKey, branch));
}
} // namespace

void LoadRolesForm()
{
    OpenModalInQueue<TfrmManageRoles>([](auto &) {});
}

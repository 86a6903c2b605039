// "Manage Security Groups": what the members of a group may do with each screen, command and report, and who they are.
// Of several groups the most generous counts; a user without a group may do nothing.
#include "admin/admin.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckListBox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/PageControl.h"
#include "platform/forms/StringGrid.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"

namespace
{
// By their numbers in the database.
struct Level {
    const char *Text, *Caption;
};
constexpr Level Levels[] = {
    {"R/W/D", "Read / Write / &Delete"}, {"R/W", "Read / &Write / Print"}, {"R", "&Read Only"}, {"None", "&No Access"}};
enum { Everything, Write, Read, Nothing };

QStringList Groups()
{
    return db1->GetOneColumn("EXECUTE SECURITY_GROUP_HELPER 'LIST'", 1);
}

// "Create Security Group": it begins with the rights of another one.
class Tfrmnewsecgrp : public TBaseOKCancelForm
{
public:
    Tfrmnewsecgrp()
    {
        SetScreenID("AD07");
        SetTitle("Create Security Group");
    }
    void Design() override
    {
        resize(Scaled(680, this), Scaled(220, this));
        Page page(Content());
        page.Add(pdcbBase, "Existing Security Group to base New Group on").NoClear().Required().Width(220);
        page.Add(pdeName, "New Security Group Name").Length(50).Required();
        page.Add(pdeDescription, "New Security Group Description").Length(50).Required();
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        pdcbBase->SetItems(Groups());
        pdcbBase->SetItemIndex(0);
    }
    QString Name() const { return pdeName->GetEditText(); }

protected:
    bool MayBeSaved() override
    {
        return !Groups().contains(Name(), Qt::CaseInsensitive) ||
               Refuse("There is a security group " + Name() + " already.", pdeName);
    }
    bool Save() override
    {
        db1->ExecuteCommand(Sql("EXECUTE SECURITY_GROUP_HELPER 'ADD', ?, ?, ?", Name(), pdeDescription->GetEditText(),
                                pdcbBase->GetEditText()));
        return true;
    }

private:
    TJexCombo *pdcbBase = Own<TJexCombo>("pdcbBase");
    TJexxEdit *pdeName = Own<TJexxEdit>("pdeName"), *pdeDescription = Own<TJexxEdit>("pdeDescription");
};

class Tfrmmngsecgrp : public TBaseScrollForm
{
public:
    Tfrmmngsecgrp();
    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    bool ChangesMade() override { return !FChangedItems.empty() || Members() != FMembers; }
    void bSaveClick() override;

    TJexSmoothMenu *mnuMain = Own<TJexSmoothMenu>("mnuMain");
    TJexCombo *pdcbGroup = Own<TJexCombo>("pdcbGroup");
    TPageControl *pcGroup = Own<TPageControl>("pcGroup");
    TTabSheet *tsItems = Own<TTabSheet>("tsItems", pcGroup, "Group Items"),
              *tsMembers = Own<TTabSheet>("tsMembers", pcGroup, "Group Members");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");
    TJexCheckListBox *lbMembers = Own<TJexCheckListBox>("lbMembers");

private:
    void ShowGroups(const QString &group);
    void LoadGroup();
    void ShowMode();
    void SetLevel(int level);
    bool MayLeave();
    void Add();
    void Delete();
    // Two groups are the system's own: who belongs to them may change, what they may do may not.
    bool IsFixed() const { return FGroup == u"(ALL)" || FGroup == u"(NONE)"; }
    QStringList Members() const { return lbMembers->CheckedItems(u'\n').split(u'\n', Qt::SkipEmptyParts); }

    QString FGroup;
    QStringList FMembers; // as they are stored
    std::map<QString, int> FChangedItems;
    std::vector<TJexButton *> FLevelButtons;
    TMenuItem *FAdd, *FDelete, *FSave, *FCancel;
};

Tfrmmngsecgrp::Tfrmmngsecgrp()
{
    SetScreenID("AD07");
    SetTitle("Manage Security Groups");
    PlaceMenu(mnuMain);
    mnuMain->Add("Close", 1, [this] { bExitClick(); });
    FAdd = mnuMain->Add("Add Group...", 0, [this] { Add(); });
    FDelete = mnuMain->Add("Delete Group...", 0, [this] { Delete(); });
    FSave = mnuMain->Add("Save", 2, [this] { bSaveClick(); });
    FCancel = mnuMain->Add("Cancel", 0, [this] { LoadGroup(); });
}

void Tfrmmngsecgrp::Design()
{
    resize(Scaled(900, this), Scaled(620, this));
    Page page(Content());
    page.Add(pdcbGroup, "Managing Security Group").NoClear().NotSaved().Width(260).OnChange([this] {
        if (MayLeave()) {
            FGroup = pdcbGroup->GetEditText();
            LoadGroup();
        } else {
            pdcbGroup->SelectItem(FGroup);
        }
    });
    page.Add(pcGroup);
    Page items(tsItems);
    items.Add(viewGridSQL);
    Page &levels = items.Row();
    for (int level : {Nothing, Read, Write, Everything}) {
        auto *button = Own<TJexButton>(("btnLevel" + QByteArray::number(level)).constData());
        levels.Add(button, Levels[level].Caption).OnClick([this, level] { SetLevel(level); });
        FLevelButtons.push_back(button);
    }
    viewGridSQL->SetJexSQLProcedure("LOOKUP_SECURITY_GROUP_OBJECT");
    viewGridSQL->SaveCurrentRow({"Name", "Type"});
    viewGridSQL->Grid().SetMultiSelect(true);
    Page members(tsMembers);
    members.New<QLabel>("lblNote", "NOTE:  If a user is in more than one group, their effective rights will be the "
                                   "LEAST restrictive.");
    members.Add(lbMembers);
    lbMembers->OnClickCheck = [this] { ShowMode(); };
}

void Tfrmmngsecgrp::FormShow()
{
    TBaseScrollForm::FormShow();
    ShowGroups({});
}

// ---- Loading

void Tfrmmngsecgrp::ShowGroups(const QString &group)
{
    const QStringList groups = Groups();
    pdcbGroup->SetItems(groups);
    pdcbGroup->SetItemIndex(std::max(0, int(groups.indexOf(group))));
    FGroup = pdcbGroup->GetEditText();
    LoadGroup();
}

void Tfrmmngsecgrp::LoadGroup()
{
    const WaitCursor wait;
    FChangedItems.clear();
    viewGridSQL->SetJexSQLParameters(Sql("?", FGroup));
    viewGridSQL->RefreshSQL();
    for (const char *column : {"Group", "Select"})
        viewGridSQL->HideColumn(column);
    const QStringList members = db1->GetOneColumn(Sql("EXECUTE SECURITY_GROUP_HELPER 'USERLIST', ?", FGroup), 1);
    lbMembers->clear();
    for (const QString &user :
         db1->GetOneColumn("SELECT UPPER(RTRIM(User_ID)) FROM CFG_UserProfile WHERE Active = 1 ORDER BY User_ID", 1))
        lbMembers->AddItem(user, members.contains(user, Qt::CaseInsensitive));
    FMembers = Members();
    ShowMode();
}

void Tfrmmngsecgrp::ShowMode()
{
    const bool maySave = HereIAm1->MaySave(), changed = ChangesMade();
    FAdd->SetEnabled(maySave);
    FDelete->SetEnabled(HereIAm1->MayDelete() && !IsFixed());
    FSave->SetEnabled(maySave && changed);
    FCancel->SetEnabled(changed);
    for (TJexButton *button : FLevelButtons)
        SetEnabled(button, maySave && !IsFixed());
}

// ---- Changes

// Of the selected items. A report is printed or not.
void Tfrmmngsecgrp::SetLevel(int level)
{
    for (int row : viewGridSQL->Grid().SelectedRows()) {
        const int own = viewGridSQL->CellText("Type", row) != u"Report" || level == Nothing ? level : int(Write);
        if (viewGridSQL->CellText("Access", row) == QLatin1String(Levels[own].Text))
            continue;
        viewGridSQL->SetCellText("Access", Levels[own].Text, row);
        FChangedItems[viewGridSQL->CellText("Name", row)] = own;
    }
    ShowMode();
}

void Tfrmmngsecgrp::bSaveClick()
{
    if (!MayChange(GetScreenID()) || !ChangesMade())
        return;
    const WaitCursor wait;
    Transaction transaction(*db1);
    for (const auto &[item, level] : FChangedItems)
        db1->ExecuteCommand(Sql("EXECUTE SECURITY_GROUP_HELPER 'OBJECTUPDATE', ?, ?, ?", FGroup, item, level));
    const QStringList members = Members();
    for (const QString &user : FMembers)
        if (!members.contains(user))
            db1->ExecuteCommand(Sql("EXECUTE SECURITY_GROUP_HELPER 'USERREMOVE', ?, ?", FGroup, user));
    for (const QString &user : members)
        if (!FMembers.contains(user))
            db1->ExecuteCommand(Sql("EXECUTE SECURITY_GROUP_HELPER 'USERADD', ?, ?", FGroup, user));
    transaction.Commit();
    db1->ExecuteCommand("EXECUTE SECURITY_RECONCILE");
    LoadGroup();
}

void Tfrmmngsecgrp::Add()
{
    if (!MayLeave())
        return;
    const auto dialog = MakeDialog<Tfrmnewsecgrp>();
    ShowGroups(dialog->ShowModal() == mrOk ? dialog->Name() : FGroup);
}

void Tfrmmngsecgrp::Delete()
{
    if (ShowMessageBox(
            {.Text = "Delete this security group?\r\n\r\nThis group will be removed from all users who are currently "
                     "members of \r\nthis group.  If this is the only group that a user belongs to, they will have "
                     "\r\nno security after this delete and will be unable to login to Korvel.",
             .Type = TMsgType::Confirmation,
             .Buttons = mbYes | mbNo}) != mrYes)
        return;
    db1->ExecuteCommand(Sql("EXECUTE SECURITY_GROUP_HELPER 'REMOVE', ?", FGroup));
    ShowGroups({});
}

// ---- Leaving

bool Tfrmmngsecgrp::MayLeave()
{
    return !ChangesMade() ||
           ShowMessageBox(
               {.Text = QString("There are %1.\r\n\r\nDo you want to quit without saving these changes?")
                            .arg(FChangedItems.empty() ? "changes pending on some of the group users"
                                                       : "security changes pending on some of the group items"),
                .Type = TMsgType::Confirmation,
                .Buttons = mbYes | mbNo}) == mrYes;
}

void Tfrmmngsecgrp::FormClose(TCloseAction &action)
{
    if (Showing() && !MayLeave()) {
        action = TCloseAction::None;
        return;
    }
    TBaseScrollForm::FormClose(action);
}

void Tfrmmngsecgrp::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (key != Qt::Key_F9 || shift)
        return TBaseScrollForm::FormKeyDown(key, shift);
    key = 0;
    mnuMain->Click(FSave);
}
} // namespace

void LoadSecurityGroupsForm()
{
    OpenModalInQueue<Tfrmmngsecgrp>([](auto &) {});
}

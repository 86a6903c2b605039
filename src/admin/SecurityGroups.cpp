// "Manage Security Groups": what the members of a group may do with each screen, command and report, and who they are.
// Of several groups the most generous counts; a user without a group may do nothing.
#include "admin/SecurityForm.h"
#include "admin/admin.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckListBox.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/PageControl.h"
#include "platform/forms/StringGrid.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/WindowQueue.h"

namespace
{
// By their numbers in the database.
struct Level {
    const char *Text, *Caption, *Command;
};
constexpr Level Levels[] = {{"R/W/D", "Read / Write / &Delete", "Selected Screens:  Read / Write / Delete"},
                            {"R/W", "Read / &Write / Print", "Selected Items:  Read / Write / Print"},
                            {"R", "&Read Only", "Selected Screens:  Read Only"},
                            {"None", "&No Access", "Selected Items:  No Access"}};
enum { Everything, Write, Read, Nothing };

QStringList Groups()
{
    return db1->GetOneColumn("EXECUTE SECURITY_GROUP_HELPER 'LIST'", 1);
}

// Active users who may nothing without this group.
QStringList MembersOfNoOther(const QString &group)
{
    return db1->GetOneColumn(Sql("SELECT UPPER(RTRIM(U.User_ID)) FROM SECURITY_GROUP_MEMBER M "
                                 "JOIN CFG_UserProfile U ON U.User_ID = M.UserKey "
                                 "WHERE U.Active = 1 AND U.IsAdministrator = 0 "
                                 "GROUP BY U.User_ID HAVING COUNT(*) = 1 AND MAX(M.GroupKey) = "
                                 "(SELECT GroupKey FROM SECURITY_GROUP WHERE Name = ?) ORDER BY U.User_ID",
                                 group),
                             1);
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

// Two groups are the system's own: who belongs to them may change, what they may do may not.
bool IsOfSystem(const QString &group)
{
    return group == u"(ALL)" || group == u"(NONE)";
}

// "Delete Security Group"
class Tfrmdelsecgrp : public TBForm
{
public:
    void Design() override
    {
        SetCaption("Delete Security Group");
        Page page(this);
        page.Add(pdcbGroup, "Security Group to Delete").Codes({}).NoClear().NotSaved().Width(260).OnChange([this] {
            SetEnabled(btnOK, !IsOfSystem(pdcbGroup->GetEditText()));
        });
        Page &buttons = page.Buttons();
        buttons.Add(btnOK, "&OK").OnClick([this] { Delete(); });
        buttons.Add(btnCancel, "&Cancel").OnClick([this] { bExitClick(); });
        btnOK->setDefault(true);
        SetCancelButton(btnCancel);
    }
    void FormShow() override
    {
        TBForm::FormShow();
        pdcbGroup->SetItems(Groups());
        pdcbGroup->SetItemIndex(0);
        SetEnabled(btnOK, !IsOfSystem(pdcbGroup->GetEditText()));
    }

private:
    void Delete()
    {
        const QStringList shutOut = MembersOfNoOther(pdcbGroup->GetEditText());
        if (!Confirmed(
                "Delete this security group?\r\n\r\nThis group will be removed from all users who are currently members of \r\nthis group.  If this is the only group that a user belongs to, they will have \r\nno security after this delete and will be unable to login to Korvel." +
                    (shutOut.isEmpty() ? QString() : "\r\n\r\nSo it is for " + shutOut.join(", ") + '.'),
                mbNo))
            return;
        db1->ExecuteCommand(Sql("EXECUTE SECURITY_GROUP_HELPER 'REMOVE', ?", pdcbGroup->GetEditText()));
        db1->ExecuteCommand("EXECUTE SECURITY_RECONCILE");
        SetModalResult(mrOk);
    }
    TJexCombo *pdcbGroup = Own<TJexCombo>("pdcbGroup");
    TJexButton *btnOK = Own<TJexButton>("btnOK"), *btnCancel = Own<TJexButton>("btnCancel");
};

// Ticks beside names, and which of them are stored.
struct Ticks {
    TJexCheckListBox *List;
    QStringList Stored = {};
    void Show(const QStringList &all, const QStringList &ticked)
    {
        List->clear();
        for (const QString &name : all)
            List->AddItem(name, ticked.contains(name, Qt::CaseInsensitive));
        Stored = Ticked();
    }
    QStringList Ticked() const { return List->CheckedItems(u'\n').split(u'\n', Qt::SkipEmptyParts); }
    bool Changed() const { return Ticked() != Stored; }
    void ForEachChange(const std::function<void(const char *mode, const QString &name)> &store) const
    {
        const QStringList ticked = Ticked();
        for (const QString &name : Stored)
            if (!ticked.contains(name))
                store("USERREMOVE", name);
        for (const QString &name : ticked)
            if (!Stored.contains(name))
                store("USERADD", name);
    }
};

constexpr char LeastRestrictive[] =
    "NOTE:  If a user is in more than one group, their effective rights will be the LEAST restrictive.";

// ---- A group

class Tfrmmngsecgrp : public TSecurityForm
{
public:
    explicit Tfrmmngsecgrp(bool add);
    void Design() override;
    void FormShow() override
    {
        TSecurityForm::FormShow();
        if (FBeginsWithNew)
            Later(this, [this] { Add(); });
    }
    bool ChangesMade() override { return !FChangedItems.empty() || FMembers.Changed(); }

    TPageControl *pcGroup = Own<TPageControl>("pcGroup");
    TTabSheet *tsItems = Own<TTabSheet>("tsItems", pcGroup, "Group Items"),
              *tsMembers = Own<TTabSheet>("tsMembers", pcGroup, "Group Members");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");
    TJexCheckListBox *lbMembers = Own<TJexCheckListBox>("lbMembers");

protected:
    QStringList Choices() const override { return Groups(); }
    bool OfUsers() const override { return false; }
    void Load() override;
    void Store() override;
    QString PendingChanges() const override
    {
        return FChangedItems.empty() ? "There are changes pending on some of the group users."
                                     : "There are security changes pending on some of the group items.";
    }
    QStringList LeftWithoutGroup() const override
    {
        QStringList users = MembersOfNoOther(FChosen);
        users.removeIf([staying = FMembers.Ticked()](const QString &user) { return staying.contains(user); });
        return users;
    }
    void ShowMode() override;

private:
    void SetLevel(int level);
    void NextLevel();
    void Add();
    bool IsFixed() const { return IsOfSystem(FChosen); }

    const bool FBeginsWithNew;
    Ticks FMembers{lbMembers};
    std::map<QString, int> FChangedItems;
    std::vector<TJexButton *> FLevelButtons;
    TJexPopupMenu FItemMenu;
    TMenuItem *FAdd;
};

Tfrmmngsecgrp::Tfrmmngsecgrp(bool add) : TSecurityForm("AD07", "Manage Security Groups"), FBeginsWithNew(add)
{
    FAdd = mnuMain->Insert(1, "Add Group...", 0, [this] { Add(); });
}

void Tfrmmngsecgrp::Design()
{
    resize(Scaled(900, this), Scaled(620, this));
    Page page(Content());
    AddChosen(page, "Managing Security Group");
    page.Add(pcGroup);
    Page items(tsItems);
    items.Add(viewGridSQL);
    Page &levels = items.Row();
    FItemMenu.Add("Select &All", [this] { viewGridSQL->Grid().selectAll(); });
    FItemMenu.addSeparator();
    for (int level : {Nothing, Read, Write, Everything}) {
        const auto set = [this, level] { SetLevel(level); };
        auto *button = Own<TJexButton>(("btnLevel" + QByteArray::number(level)).constData());
        levels.Add(button, Levels[level].Caption).OnClick(set);
        FLevelButtons.push_back(button);
        FItemMenu.Add(Levels[level].Command, set);
    }
    viewGridSQL->SetJexSQLProcedure("LOOKUP_SECURITY_GROUP_OBJECT");
    viewGridSQL->SaveCurrentRow({"Name", "Type"});
    viewGridSQL->Grid().SetMultiSelect(true);
    viewGridSQL->OnDblClick = [this] { NextLevel(); };
    viewGridSQL->PopupMenu = &FItemMenu;
    FItemMenu.OnPopup = [this] { FItemMenu.EnableDisableItems(HereIAm1->MaySave() && !IsFixed()); };
    Page members(tsMembers);
    members.New<QLabel>("lblNote", LeastRestrictive);
    members.Add(lbMembers);
    lbMembers->OnClickCheck = [this] { ShowMode(); };
}

void Tfrmmngsecgrp::Load()
{
    FChangedItems.clear();
    viewGridSQL->SetJexSQLParameters(Sql("?", FChosen));
    viewGridSQL->RefreshSQL();
    for (const char *column : {"Group", "Select"})
        viewGridSQL->HideColumn(column);
    FMembers.Show(
        db1->GetOneColumn("SELECT UPPER(RTRIM(User_ID)) FROM CFG_UserProfile WHERE Active = 1 ORDER BY User_ID", 1),
        db1->GetOneColumn(Sql("EXECUTE SECURITY_GROUP_HELPER 'USERLIST', ?", FChosen), 1));
}

void Tfrmmngsecgrp::ShowMode()
{
    TSecurityForm::ShowMode();
    FAdd->SetEnabled(HereIAm1->MaySave());
    for (TJexButton *button : FLevelButtons)
        SetEnabled(button, HereIAm1->MaySave() && !IsFixed());
}

// Of the selected items. A report is printed or not.
void Tfrmmngsecgrp::SetLevel(int level)
{
    for (int row : viewGridSQL->Grid().SelectedRows()) {
        const int own = viewGridSQL->CellText("Type", row) != u"Report" || level == Nothing ? level : int(Write);
        if (viewGridSQL->CellText("Access", row) == QLatin1String(Levels[own].Text))
            continue;
        viewGridSQL->SetCellText("Access", Levels[own].Text, row);
        viewGridSQL->SetCellText("Changed", "  *", row);
        FChangedItems[viewGridSQL->CellText("Name", row)] = own;
    }
    ShowMode();
}

// A double click gives a little more, and after everything nothing.
void Tfrmmngsecgrp::NextLevel()
{
    if (!HereIAm1->MaySave() || IsFixed())
        return;
    const QString access = viewGridSQL->CellText("Access");
    const auto now =
        std::ranges::find_if(Levels, [&](const Level &level) { return access == QLatin1String(level.Text); });
    const int level = int(now - std::begin(Levels));
    const bool isReport = viewGridSQL->CellText("Type") == u"Report";
    SetLevel(isReport && level != Nothing ? int(Nothing) : level == Everything ? int(Nothing) : level - 1);
}

void Tfrmmngsecgrp::Store()
{
    for (const auto &[item, level] : FChangedItems)
        db1->ExecuteCommand(Sql("EXECUTE SECURITY_GROUP_HELPER 'OBJECTUPDATE', ?, ?, ?", FChosen, item, level));
    FMembers.ForEachChange([this](const char *mode, const QString &user) {
        db1->ExecuteCommand(Sql("EXECUTE SECURITY_GROUP_HELPER ?, ?, ?", mode, FChosen, user));
    });
}

void Tfrmmngsecgrp::Add()
{
    if (!MayLeave())
        return;
    const auto dialog = MakeDialog<Tfrmnewsecgrp>();
    ShowChoices(dialog->ShowModal() == mrOk ? dialog->Name() : FChosen);
}

// ---- The groups of a user

class TfrmUserGroups : public TSecurityForm
{
public:
    TfrmUserGroups() : TSecurityForm("AD07", "Manage Security Groups") {}
    void Design() override
    {
        resize(Scaled(640, this), Scaled(520, this));
        Page page(Content());
        AddChosen(page, "Managing User Security for");
        page.New<QLabel>("lblNote", LeastRestrictive)->setWordWrap(true);
        page.Add(lbGroups);
        lbGroups->OnClickCheck = [this] { ShowMode(); };
    }
    bool ChangesMade() override { return FGroups.Changed(); }

    TJexCheckListBox *lbGroups = Own<TJexCheckListBox>("lbGroups");

protected:
    void Load() override
    {
        FGroups.Show(Groups(),
                     db1->GetOneColumn(Sql("EXECUTE SECURITY_GROUP_HELPER 'USERLISTMEMBERSHIP', ?", ChosenCode()), 1));
    }
    void Store() override
    {
        FGroups.ForEachChange([this](const char *mode, const QString &group) {
            db1->ExecuteCommand(Sql("EXECUTE SECURITY_GROUP_HELPER ?, ?, ?", mode, group, ChosenCode()));
        });
    }
    QString PendingChanges() const override { return "There are security group changes pending on this user."; }
    QStringList LeftWithoutGroup() const override
    {
        const bool isAdministrator =
            db1->DoesTableRowExist("CFG_UserProfile", Sql("User_ID = ? AND IsAdministrator = 1", ChosenCode()));
        return FGroups.Ticked().isEmpty() && !isAdministrator ? QStringList(ChosenCode()) : QStringList();
    }

private:
    Ticks FGroups{lbGroups};
};
} // namespace

void LoadSecurityGroupsForm(bool add)
{
    OpenModalInQueue<Tfrmmngsecgrp>([](auto &) {}, add);
}

void DeleteSecurityGroup()
{
    OpenModalInQueue<Tfrmdelsecgrp>([](auto &) {});
}

void LoadUserGroupsForm()
{
    OpenModalInQueue<TfrmUserGroups>([](auto &) {});
}

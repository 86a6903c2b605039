// "Manage Custom Labels": the captions, colours and rules that an agency gives to its fields come in groups, and every
// user works with one of them. While a group is managed, a right click on a caption changes it.
#include "controls/captions/CustomLabels.h"
#include "controls/captions/LabelPassword.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Colours.h"
#include "controls/layout/Page.h"
#include "desktop/window/MainWindow.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "platform/forms/Messages.h"
#include "platform/forms/StringGrid.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QLocale>
#include <QTemporaryDir>

namespace
{
constexpr char Default[] = "DEFAULT"; // the rows that belong to no group

QString Rows(const QString &group)
{
    return group.compare(QLatin1String(Default), Qt::CaseInsensitive) == 0 ? QString("LabelGroup IS NULL")
                                                                           : Sql("LabelGroup = ?", group);
}

// Both passwords, which must be the same.
struct TNewPassword {
    TJexxEdit *NewPass, *AgainPass;
    void Design(Page &page)
    {
        page.Add(NewPass, "New Password").Length(30).Password().NotSaved();
        page.Add(AgainPass, "Repeat Password").Length(30).Password().NotSaved();
    }
    bool Matches() const
    {
        if (NewPass->GetEditText() == AgainPass->GetEditText())
            return true;
        ShowMessageBox({.Text = "The passwords do not match each other", .Type = TMsgType::Error});
        NewPass->Clear();
        AgainPass->Clear();
        NewPass->SetFocus();
        return false;
    }
};

// ---- A new group

class TGroupHelperDlg : public TBaseOKCancelForm
{
public:
    TGroupHelperDlg() { SetTitle("Create New Label Group"); }
    QString Name() const { return groupname->GetEditText(); }

    void Design() override
    {
        resize(Scaled(520, this), Scaled(260, this));
        Page page(Content());
        page.New<QLabel>("lblBase", "Please select a group on which to base this new group:");
        page.Add(ExistingGroup, "Base Group").Codes("JexScreenLabels", ioNone).Sorted().Required();
        page.Add(groupname, "Group Name").Length(30).Required();
        FPassword.Design(page.Group(" Group Override Password (Optional) "));
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        ExistingGroup->SelectItem(Default);
        groupname->SetFocus();
    }

protected:
    bool MayBeSaved() override
    {
        if (!FPassword.Matches())
            return false;
        if (Name().compare(QLatin1String(Default), Qt::CaseInsensitive) != 0 &&
            !db1->DoesTableRowExist("JexScreenLabels", Rows(Name())))
            return true;
        return Refuse("This group already exists", groupname);
    }
    bool Save() override
    {
        db1->ExecuteCommand(Sql("INSERT INTO JexScreenLabels (ScreenName, FieldName, Caption, FontColor, Visible, "
                                "ReadOnly, HelpURL, UserRequired, LabelGroup) "
                                "SELECT ScreenName, FieldName, Caption, FontColor, Visible, ReadOnly, HelpURL, "
                                "UserRequired, ? FROM JexScreenLabels "
                                "WHERE ScreenName <> 'PASSWORD' "
                                "AND FieldName NOT IN ('PASSWORD', 'Help for The Screen') AND ",
                                Name()) +
                            Rows(ExistingGroup->GetEditText()));
        StoreLabelPassword(*db1, Name(), FPassword.NewPass->GetEditText());
        return true;
    }

private:
    TJexCombo *ExistingGroup = Own<TJexCombo>("ExistingGroup");
    TJexxEdit *groupname = Own<TJexxEdit>("groupname");
    TNewPassword FPassword{Own<TJexxEdit>("NewPass"), Own<TJexxEdit>("AgainPass")};
};

// ---- What a group holds

class TfrmShowLabelGroup : public TBForm
{
public:
    explicit TfrmShowLabelGroup(const QString &group)
    {
        const QTemporaryDir folder;
        FLabels.FileName = folder.filePath("templabels.stf");
        FLabels.SetGroupName(group);
        FLabels.ReadJexScreenLabels(*db1);
        FLabels.ReadFromFile(db1);
        SetCaption("Label Group " + group);
    }
    void Design() override
    {
        resize(Scaled(820, this), Scaled(560, this));
        Page page(this);
        page.Add(lblTitle,
                 QLocale::c().toString(FLabels.Count()) + (FLabels.Count() == 1 ? " label" : " labels") + " in group");
        page.Add(gridLabels);
        page.Buttons().Add(btnClose, "&Close").OnClick([this] { bExitClick(); });
        SetCancelButton(btnClose);
        SetActiveControl(gridLabels);

        constexpr std::pair<const char *, int> columns[] = {{"Screen", 155},      {"Field", 146},  {"Caption", 139},
                                                            {"Color", 81},        {"Visible", 60}, {"Read Only", 75},
                                                            {"User Required", 95}};
        gridLabels->SetColCount(int(std::size(columns)));
        gridLabels->SetRowCount(1 + FLabels.Count());
        for (int column = 0; const auto &[heading, width] : columns) {
            gridLabels->SetCell(column, 0, heading);
            gridLabels->setColumnWidth(column++, Scaled(width, this));
        }
        const auto yes = [](bool is) { return QString(is ? "Yes" : "No"); };
        for (int row = 1; const TCustomLabel *label : FLabels.Labels())
            gridLabels->SetRowTexts(row++,
                                    {label->ScreenName, label->FieldName, label->Caption, ColourToText(label->Colour),
                                     yes(label->Visible), yes(label->ReadOnly), yes(label->Required)});
    }

private:
    TJexCustomLabelList FLabels;
    QLabel *lblTitle = Own<QLabel>("lblTitle");
    TStringGrid *gridLabels = Own<TStringGrid>("gridLabels");
    TJexButton *btnClose = Own<TJexButton>("btnClose");
};

// ---- Managing

class TfrmNewGroup : public TBForm
{
public:
    void Design() override;
    void FormShow() override;

private:
    void ActionChosen();
    void CarryOut();
    bool Delete();
    bool Manage(const QString &group);
    void StopManaging();

    QLabel *lblManaged = Own<QLabel>("lblManaged"), *lblCurrent = Own<QLabel>("lblCurrent");
    TJexRadioButton *rbSelect = Own<TJexRadioButton>("rbSelect"), *rbDelete = Own<TJexRadioButton>("rbDelete"),
                    *rbCreate = Own<TJexRadioButton>("rbCreate"), *rbDone = Own<TJexRadioButton>("rbDone");
    TJexCombo *pdcbCurrentGroups = Own<TJexCombo>("pdcbCurrentGroups"),
              *pdcbDeleteGroup = Own<TJexCombo>("pdcbDeleteGroup");
    TNewPassword FPassword{Own<TJexxEdit>("NewPass"), Own<TJexxEdit>("AgainPass")};
    TJexCheckbox *cbremain = Own<TJexCheckbox>("cbremain");
    TJexButton *btnShowGroup = Own<TJexButton>("btnShowGroup"), *btnClose = Own<TJexButton>("btnClose");
};

void TfrmNewGroup::Design()
{
    SetScreenID("UT08");
    SetCaption("Manage Custom Labels");
    Page page(ScrollingPlace());
    const QString group = LabelList.ShownGroupName();
    page.Add(lblManaged, LabelList.Assigning() ? "You are currently managing the label group \"" + group + '"'
                                               : "You are not currently managing a label group.");
    page.Add(lblCurrent, LabelList.Assigning() ? QString() : "Your current label group is " + group);
    const auto action = [&](TJexRadioButton *button, const char *caption) -> Page & {
        page.Gap();
        page.Add(button, caption).CaptionRight().InGroup(1).NotSaved().OnClick([this] { ActionChosen(); });
        return page;
    };
    action(rbSelect, "&Add or Change Custom Labels for Group")
        .Add(pdcbCurrentGroups, "Current Groups")
        .Codes("JexScreenLabels", ioNone)
        .Sorted()
        .NoClear()
        .NotSaved();
    FPassword.Design(page);
    page.Add(btnShowGroup, "Sho&w Group").OnClick([this] {
        MakeDialog<TfrmShowLabelGroup>(pdcbCurrentGroups->GetEditText())->ShowModal();
    });
    action(rbDelete, "&Delete All Custom Labels for Group")
        .Add(pdcbDeleteGroup, "Current Groups")
        .Codes("JexScreenLabels", ioNone)
        .Sorted()
        .NoClear()
        .NotSaved();
    action(rbCreate, "Create a &New Custom Label Group");
    action(rbDone, "&Stop Managing Label Group");
    page.Add(cbremain, "&Remain in current label group for testing").CaptionRight().NotSaved();
    page.Buttons().Add(btnClose, "&Close").OnClick([this] { CarryOut(); });
}

void TfrmNewGroup::FormShow()
{
    TBForm::FormShow();
    for (TJexCombo *groups : {pdcbCurrentGroups, pdcbDeleteGroup})
        groups->SelectItem(LabelList.ShownGroupName());
    (LabelList.Assigning() ? rbDone : rbSelect)->SetStateWithNoEvent(true);
    ActionChosen();
}

void TfrmNewGroup::ActionChosen()
{
    const bool managing = LabelList.Assigning(), select = rbSelect->GetChecked();
    SetEnabled(pdcbCurrentGroups, select && !managing);
    SetEnabled(FPassword.NewPass, select && managing);
    SetEnabled(FPassword.AgainPass, select && managing);
    SetEnabled(btnShowGroup, select);
    SetEnabled(rbCreate, !managing);
    SetEnabled(rbDelete, !managing);
    SetEnabled(pdcbDeleteGroup, rbDelete->GetChecked());
    SetEnabled(cbremain, rbDone->GetChecked());
    if (select && managing)
        FPassword.NewPass->SetFocus();
    else if (select)
        pdcbCurrentGroups->SetFocus();
    else if (rbDelete->GetChecked())
        pdcbDeleteGroup->SetFocus();
    else if (rbDone->GetChecked())
        cbremain->SetFocus();
}

void TfrmNewGroup::CarryOut()
{
    if (rbDone->GetChecked()) {
        StopManaging();
    } else if (rbDelete->GetChecked()) {
        if (!Delete())
            return;
    } else if (rbSelect->GetChecked()) {
        if (!Manage(pdcbCurrentGroups->GetEditText()))
            return;
    } else {
        const auto dialog = MakeDialog<TGroupHelperDlg>();
        if (dialog->ShowModal() != mrOk || !Manage(dialog->Name()))
            return;
    }
    // These captions have always been there twice.
    db1->ExecuteCommand("DELETE FROM JexScreenLabels "
                        "WHERE ScreenName = 'frmEmpPastEmployer' AND Visible = 1 "
                        "AND FieldName IN ('lblStart', 'lblEnd')");
    SetModalResult(mrOk);
}

void UseGroup(const QString &group)
{
    LabelList.SetGroupName(group);
    LabelList.ReadJexScreenLabels(*db1);
    LabelList.ReadFromFile(db1);
}

void ShowCaptions()
{
    if (!zOrez2)
        return;
    zOrez2->SetDesktopCaption();
    PostMessage(zOrez2, WM_UPDATECAPTIONS);
}

bool TfrmNewGroup::Manage(const QString &group)
{
    if (!FPassword.Matches())
        return false;
    UseGroup(group);
    if (const QString password = FPassword.NewPass->GetEditText(); !password.isEmpty())
        LabelList.SetPassword(password);
    LabelList.ChangeLabels(true);
    ShowCaptions();
    return true;
}

void TfrmNewGroup::StopManaging()
{
    LabelList.KeepsGroup = cbremain->GetChecked();
    if (!LabelList.KeepsGroup)
        UseGroup(db1->ExecuteCommand(Sql("SELECT LabelGroup FROM CFG_UserProfile WHERE USER_ID = ?", User.ID)));
    LabelList.ChangeLabels(false);
    ShowCaptions();
}

bool TfrmNewGroup::Delete()
{
    const QString group = pdcbDeleteGroup->GetEditText();
    if (!Confirmed(
            "Are you sure you want to do this?\r\rThis operation cannot be undone. All of the custom labels\rfor this group will be deleted.",
            mbNo, TMsgType::Warning))
        return false;
    db1->ExecuteCommand("DELETE FROM JexScreenLabels WHERE FieldName <> 'Help for The Screen' AND " + Rows(group));
    db1->ExecuteCommand(Sql("UPDATE CFG_UserProfile SET LabelGroup = ? WHERE LabelGroup = ?", Default, group));
    if (group.compare(LabelList.ShownGroupName(), Qt::CaseInsensitive) == 0) {
        UseGroup({});
        ShowCaptions();
    }
    return true;
}

void CustomizeLabels()
{
    if (LabelList.Assigning())
        LabelList.WriteJexScreenLabels(*db1); // asks
    OpenModalInQueue<TfrmNewGroup>([](auto &) {});
}

const ScreenEntered Entered{{.Loader = TLoader::CustomizeLabels,
                             .ScreenID = "UT08",
                             .Open = [](const TOpenRequest &) { CustomizeLabels(); },
                             .Sample = {.Key = {}, .Modal = true}}};
} // namespace

// What the agency's online application (Dravik) offers: the answers of its questions, groups of skills, and which
// groups belong to a service area. A list at the left holds what is chosen, in order; at the right is what else there
// is.
#include "admin/SkillTree.h"
#include "controls/captions/LabelPassword.h"
#include "controls/fields/JexCombo.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

namespace
{
// Where a code and its text stand in the rows of a list.
struct TColumns {
    const char *Code, *Text;
};

void MoveRow(TJexGridSQL &from, const TColumns &columns, TJexGridSQL &to, const TColumns &into)
{
    const int row = from.GetRow();
    if (row < 1)
        return;
    const QString code = from.CellText(columns.Code), text = from.CellText(columns.Text);
    to.AddBlankRow();
    to.SetCellText(into.Code, code);
    to.SetCellText(into.Text, text);
    from.DeleteRow(row);
}

// Changes places with the row above (-1) or below (1).
void SwapRow(TJexGridSQL &list, int step, const QStringList &columns)
{
    const int row = list.GetRow(), other = row + step;
    if (row < 1 || other < 1 || other > list.GetRowCount())
        return;
    for (const QString &column : columns) {
        const QString text = list.CellText(column, row);
        list.SetCellText(column, list.CellText(column, other), row);
        list.SetCellText(column, text, other);
    }
    list.SetRow(other);
}

// ---- Answers of a question, and skill groups of a service area

class TTwoListsForm : public TBForm
{
public:
    void FormShow() override;
    void FormClose(TCloseAction &action) override;

protected:
    struct Kind {
        const char *Caption, *Which, *Chosen, *Others;
        const char *ChosenProcedure, *OthersProcedure;
        TColumns ChosenColumns, OthersColumns;
    };
    explicit TTwoListsForm(const Kind &kind) : FKind(kind) {}
    Field<TJexCombo> DesignLists(Page &page); // answers the field that says whose lists these are
    void DesignButtons(Page &page);
    void Fill();
    void Changed(bool changed);
    virtual QString Key() const = 0;
    virtual void Store(int place, const QString &code, const QString &text) = 0; // one row; the old ones are gone
    virtual void DeleteStored() = 0;
    virtual void ShowChoice() {} // the current one of the chosen, after every change

    TJexCombo *pdcbWhich = Own<TJexCombo>("pdcbWhich");
    TJexGridSQL *gridChosen = Own<TJexGridSQL>("gridChosen"), *gridOthers = Own<TJexGridSQL>("gridOthers");

private:
    void Save();
    const Kind FKind;
    bool FChanged = false;
    TJexButton *btnRight = Own<TJexButton>("btnMoveRight"), *btnLeft = Own<TJexButton>("btnMoveLeft"),
               *btnUp = Own<TJexButton>("btnMoveUp"), *btnDown = Own<TJexButton>("btnMoveDown"),
               *btnSave = Own<TJexButton>("btnSave"), *btnCancel = Own<TJexButton>("btnCancel"),
               *btnClose = Own<TJexButton>("btnClose");
};

Field<TJexCombo> TTwoListsForm::DesignLists(Page &page)
{
    SetScreenID("AD01");
    SetCaption(FKind.Caption);
    DesignTitle(page, *this);
    resize(Scaled(920, this), Scaled(560, this));
    auto which = page.Add(pdcbWhich, FKind.Which).NoClear().Width(260).NotSaved();
    which.OnChange([this] { Fill(); });
    Page &left = page.Column().Group(QString(" %1 ").arg(FKind.Chosen)),
         &right = page.Column().Group(QString(" %1 ").arg(FKind.Others));
    const auto move = [this](auto step) {
        return [this, step] {
            step();
            Changed(true);
        };
    };
    left.Add(gridChosen);
    Page &order = left.Row();
    order.Add(btnUp, "Move &Up").OnClick(move([this] {
        SwapRow(*gridChosen, -1, {FKind.ChosenColumns.Code, FKind.ChosenColumns.Text});
    }));
    order.Add(btnDown, "Move &Down").OnClick(move([this] {
        SwapRow(*gridChosen, 1, {FKind.ChosenColumns.Code, FKind.ChosenColumns.Text});
    }));
    const auto out = move([this] { MoveRow(*gridChosen, FKind.ChosenColumns, *gridOthers, FKind.OthersColumns); });
    const auto in = move([this] { MoveRow(*gridOthers, FKind.OthersColumns, *gridChosen, FKind.ChosenColumns); });
    order.Add(btnRight, "Move &Right >").OnClick(out);
    right.Add(gridOthers);
    right.Row().Add(btnLeft, "< Move &Left").OnClick(in);
    gridOthers->OnDblClick = in;
    for (const auto &[grid, procedure] :
         {std::pair(gridChosen, FKind.ChosenProcedure), std::pair(gridOthers, FKind.OthersProcedure)}) {
        grid->SetJexSQLProcedure(procedure);
        grid->SetSortAllowed(false); // the rows' order is what is kept
    }
    return which;
}

void TTwoListsForm::DesignButtons(Page &page)
{
    Page &buttons = page.Buttons();
    buttons.Add(btnSave, "&Save").OnClick([this] { Save(); });
    buttons.Add(btnCancel, "Cancel").OnClick([this] { Fill(); });
    buttons.Add(btnClose, "&Close").OnClick([this] { bExitClick(); });
}

void TTwoListsForm::FormShow()
{
    TBForm::FormShow();
    pdcbWhich->SetItemIndex(0);
    Fill();
}

void TTwoListsForm::Fill()
{
    for (TJexGridSQL *grid : {gridChosen, gridOthers}) {
        grid->SetJexSQLParameters(Sql("?", Key()));
        grid->RefreshSQL();
    }
    Changed(false);
}

void TTwoListsForm::Changed(bool changed)
{
    FChanged = changed;
    for (int row = 1; changed && row <= gridChosen->GetRowCount(); ++row)
        gridChosen->SetCellText("Order", QString::number(row), row);
    SetEnabled(pdcbWhich, !changed);
    SetEnabled(btnClose, !changed);
    SetEnabled(btnSave, changed);
    SetEnabled(btnCancel, changed);
    const bool any = gridChosen->GetRowCount() > 0;
    for (TJexButton *button : {btnRight, btnUp, btnDown})
        SetEnabled(button, any);
    SetEnabled(btnLeft, gridOthers->GetRowCount() > 0);
    ShowChoice();
}

void TTwoListsForm::Save()
{
    Transaction transaction(*db1);
    DeleteStored();
    for (int row = 1, place = 0; row <= gridChosen->GetRowCount(); ++row)
        if (const QString code = gridChosen->CellText(FKind.ChosenColumns.Code, row); !code.isEmpty())
            Store(++place, code, gridChosen->CellText(FKind.ChosenColumns.Text, row));
    transaction.Commit();
    Fill();
}

void TTwoListsForm::FormClose(TCloseAction &action)
{
    if (FChanged) { // Escape takes the moves back first
        Fill();
        action = TCloseAction::None;
        return;
    }
    TBForm::FormClose(action);
}

constexpr std::pair<const char *, const char *> Questions[] = {{"Shift Availability", "IO_ShiftAvailability"},
                                                               {"Assignment Duration", "IO_AssignmentDuration"},
                                                               {"Notice Required", "IO_NoticeRequired"},
                                                               {"School Type", "IO_EducationInstitution"},
                                                               {"Degree Type", "IO_EducationDegree"},
                                                               {"Recruiting Source", "IO_RecruitingSource"},
                                                               {"Lifting Weight", "IO_Weight"}};

class TfrmDravikMultiChoice : public TTwoListsForm
{
public:
    TfrmDravikMultiChoice()
        : TTwoListsForm({"Dravik Multiple Choices",
                         "Question",
                         "Choices",
                         "Unmapped IO Codes",
                         "GRID_LIST_MULTICHOICE",
                         "GRID_LIST_MULTIUNMAPPED",
                         {"Code", "Label"},
                         {"Code", "Description"}})
    {
    }
    void Design() override
    {
        Page page(this);
        QStringList questions;
        for (const auto &[question, table] : Questions)
            questions << question;
        DesignLists(page).Items(questions);
        Page &choice = page.Row();
        choice.Add(pdeMapped, "Mapped IO Code").Width(360).ReadOnly().NotSaved();
        choice.Add(btnEdit, "&Edit Choice").OnClick([this] { EditChoice(); });
        gridChosen->OnClick = [this] { ShowChoice(); };
        gridChosen->OnDblClick = [this] { EditChoice(); };
        DesignButtons(page);
    }

protected:
    QString Key() const override { return Questions[std::max(0, pdcbWhich->GetItemIndex())].second; }
    void DeleteStored() override
    {
        db1->ExecuteCommand(Sql("DELETE FROM Dravik_MultiChoice WHERE IO_Table = ?", Key()));
    }
    void Store(int place, const QString &code, const QString &text) override
    {
        db1->ExecuteCommand(
            Sql("INSERT INTO Dravik_MultiChoice (IO_Table, Code, Dravik_Name, Dravik_Order) VALUES (?, ?, ?, ?)", Key(),
                code, text, place));
    }
    void ShowChoice() override
    {
        const QString code = gridChosen->CellText("Code");
        SetEnabled(btnEdit, !code.isEmpty());
        pdeMapped->SetEditText(code.isEmpty() ? QString() : code + " - " + gridChosen->CellText("Label"));
    }

private:
    void EditChoice()
    {
        if (gridChosen->GetRow() < 1)
            return;
        if (const auto label = AskText("Dravik Label", "New Dravik Label", gridChosen->CellText("Label"))) {
            gridChosen->SetCellText("Label", label->trimmed().left(100));
            Changed(true);
        }
    }
    TJexxEdit *pdeMapped = Own<TJexxEdit>("pdeMapped");
    TJexButton *btnEdit = Own<TJexButton>("btnEdit");
};

class TfrmDravikServiceAreas : public TTwoListsForm
{
public:
    TfrmDravikServiceAreas()
        : TTwoListsForm({"Dravik Service Areas",
                         "Service Area",
                         "Skill Groups in this Service Area",
                         "Available Skill Groups",
                         "GRID_LIST_INSERVICEAREA",
                         "GRID_LIST_OUTSERVICEAREA",
                         {"Group", "Description"},
                         {"Group", "Description"}})
    {
    }
    void Design() override
    {
        Page page(this);
        DesignLists(page).Codes("IO_ServiceArea");
        DesignButtons(page);
    }

protected:
    QString Key() const override { return pdcbWhich->GetCDCode(); }
    void DeleteStored() override
    {
        db1->ExecuteCommand(Sql("DELETE FROM ChartToServiceArea WHERE ServiceArea = ?", Key()));
    }
    void Store(int place, const QString &code, const QString &) override
    {
        db1->ExecuteCommand(Sql("INSERT INTO ChartToServiceArea (ServiceArea, SkillChart, Sequence) VALUES (?, ?, ?)",
                                Key(), code, place));
    }
};

// ---- Skill groups

class TfrmDravikSkillGroups : public TSkillTreeForm
{
public:
    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;

protected:
    void SkillDoubleClicked() override { AddSkill(); }

private:
    enum class Mode { Browse, New, Edit };
    void SetMode(Mode mode);
    void FillGroups(const QString &group);
    void ShowGroup();
    void AddSkill();
    void EditName();
    void Save();
    void Delete();

    Mode FMode = Mode::Browse;
    TJexCombo *pdcbGroup = Own<TJexCombo>("pdcbGroup");
    TJexxEdit *pdeCode = Own<TJexxEdit>("pdeCode"), *pdeName = Own<TJexxEdit>("pdeName");
    TJexGridSQL *gridMembers = Own<TJexGridSQL>("gridMembers");
    QLabel *lblMember = Own<QLabel>("lblMember");
    TJexButton *btnAdd = Own<TJexButton>("btnMoveLeft"), *btnRemove = Own<TJexButton>("btnMoveRight"),
               *btnUp = Own<TJexButton>("btnMoveUp"), *btnDown = Own<TJexButton>("btnMoveDown"),
               *btnEditName = Own<TJexButton>("btnEditName"), *btnNew = Own<TJexButton>("btnNew"),
               *btnEdit = Own<TJexButton>("btnEdit"), *btnDelete = Own<TJexButton>("btnDelete"),
               *btnSave = Own<TJexButton>("btnSave"), *btnCancel = Own<TJexButton>("btnCancel"),
               *btnClose = Own<TJexButton>("btnClose");
};

void TfrmDravikSkillGroups::Design()
{
    SetScreenID("AD01");
    SetCaption("Dravik Skill Groups");
    resize(Scaled(980, this), Scaled(620, this));
    Page page(ScrollingPlace());
    DesignTitle(page, *this);
    Page &left = page.Column(), &group = left.Group(" Skill Group ");
    group.Add(pdcbGroup, "Skill Group").Codes("IO_SkillChart").NoClear().Width(260).NotSaved().OnChange([this] {
        ShowGroup();
    });
    group.Add(pdeCode, "Code").Length(10).NotSaved();
    group.Add(pdeName, "Group Name").Length(60).Width(260).NotSaved();
    Page &edit = group.Row();
    edit.Add(btnNew, "&New Skill Group").OnClick([this] { SetMode(Mode::New); });
    edit.Add(btnEdit, "&Edit Skill Group").OnClick([this] { SetMode(Mode::Edit); });
    edit.Add(btnDelete, "&Delete Skill Group").OnClick([this] { Delete(); });

    Page &members = left.Group(" Skills ");
    members.Add(gridMembers);
    gridMembers->SetJexSQLProcedure("GRID_LIST_SKILLGROUP");
    gridMembers->SetSortAllowed(false);
    gridMembers->OnClick = [this] {
        const QString code = gridMembers->CellText("Skill");
        lblMember->setText(code.isEmpty() ? QString() : code + " - " + gridMembers->CellText("Description"));
    };
    gridMembers->OnDblClick = [this] { EditName(); };
    members.Add(lblMember);
    Page &order = members.Row();
    const QStringList columns{"Skill", "Description", "Name"};
    order.Add(btnUp, "Move &Up").OnClick([this, columns] { SwapRow(*gridMembers, -1, columns); });
    order.Add(btnDown, "Move Do&wn").OnClick([this, columns] { SwapRow(*gridMembers, 1, columns); });
    order.Add(btnRemove, "Move &Right >").OnClick([this] { gridMembers->DeleteRow(gridMembers->GetRow()); });
    members.Row().Add(btnEditName, "Edit Skill Na&me").OnClick([this] { EditName(); });

    Page &right = page.Column();
    DesignSkills(right, "Find Skill");
    right.Row().Add(btnAdd, "< Move &Left").OnClick([this] { AddSkill(); });
    Page &buttons = page.Buttons();
    buttons.Add(btnSave, "&Save").OnClick([this] { Save(); });
    buttons.Add(btnCancel, "Cancel").OnClick([this] { ShowGroup(); });
    buttons.Add(btnClose, "&Close").OnClick([this] { bExitClick(); });
}

void TfrmDravikSkillGroups::FormShow()
{
    TSkillTreeForm::FormShow();
    FillGroups({});
}

void TfrmDravikSkillGroups::SetMode(Mode mode)
{
    FMode = mode;
    const bool browsing = mode == Mode::Browse, any = pdcbGroup->Count() > 0;
    SetEnabled(pdcbGroup, browsing);
    SetEnabled(pdeCode, mode == Mode::New);
    SetEnabled(pdeName, !browsing);
    for (QWidget *edited :
         std::initializer_list<QWidget *>{pcSkills, btnAdd, btnRemove, btnUp, btnDown, btnEditName, btnSave, btnCancel})
        SetEnabled(edited, !browsing);
    for (TJexButton *button : {btnEdit, btnDelete})
        SetEnabled(button, browsing && any);
    SetEnabled(btnNew, browsing);
    SetEnabled(btnClose, browsing);
    if (mode == Mode::New) {
        pdeCode->Clear();
        pdeName->Clear();
        gridMembers->Clear();
        lblMember->clear();
        pdeCode->SetFocus();
    }
}

void TfrmDravikSkillGroups::FillGroups(const QString &group)
{
    pdcbGroup->FillCombo();
    pdcbGroup->SelectCode(group);
    if (pdcbGroup->GetItemIndex() < 0)
        pdcbGroup->SetItemIndex(0);
    ShowGroup();
}

void TfrmDravikSkillGroups::ShowGroup()
{
    pdeCode->SetEditText(pdcbGroup->GetCDCode());
    pdeName->SetEditText(pdcbGroup->GetEditText().section(" - ", 1));
    gridMembers->SetJexSQLParameters(Sql("?", pdcbGroup->GetCDCode()));
    gridMembers->RefreshSQL();
    SetMode(Mode::Browse);
}

void TfrmDravikSkillGroups::AddSkill()
{
    if (FMode == Mode::Browse || FSkill.isEmpty())
        return;
    gridMembers->AddBlankRow();
    gridMembers->SetCellText("Skill", FSkill);
    gridMembers->SetCellText("Description", FDescription);
    gridMembers->SetCellText("Name", FDescription);
}

void TfrmDravikSkillGroups::EditName()
{
    if (FMode == Mode::Browse || gridMembers->GetRow() < 1)
        return;
    if (const auto name = AskText("Dravik Skill Name", "New Dravik Skill Name", gridMembers->CellText("Name")))
        gridMembers->SetCellText("Name", name->trimmed().left(254));
}

void TfrmDravikSkillGroups::Save()
{
    if (!MayChange(GetScreenID()))
        return;
    const QString group = pdeCode->GetEditText(), name = pdeName->GetEditText();
    if (group.isEmpty() || name.isEmpty()) {
        ShowMessageBox({.Text = "Please enter a code and a name for this skill group.", .Type = TMsgType::Error});
        return (group.isEmpty() ? pdeCode : pdeName)->SetFocus();
    }
    if (FMode == Mode::New && db1->DoesTableRowExist("IO_SkillChart", Sql("Code = ?", group))) {
        ShowMessageBox({.Text = "A skill group with this code already exists.", .Type = TMsgType::Error});
        return pdeCode->SetFocus();
    }
    Transaction transaction(*db1);
    if (FMode == Mode::New)
        db1->ExecuteCommand(Sql("INSERT INTO IO_SkillChart (Code, Description) VALUES (?, ?)", group, name));
    else
        db1->ExecuteCommand(Sql("UPDATE IO_SkillChart SET Description = ? WHERE Code = ?", name, group));
    db1->ExecuteCommand(Sql("DELETE FROM SkillToChart WHERE SkillChart = ?", group));
    for (int row = 1; row <= gridMembers->GetRowCount(); ++row)
        if (const QString skill = gridMembers->CellText("Skill", row); !skill.isEmpty())
            db1->ExecuteCommand(Sql("INSERT INTO SkillToChart (SkillChart, SkillCode, SkillName) VALUES (?, ?, ?)",
                                    group, skill, gridMembers->CellText("Name", row)));
    transaction.Commit();
    FillGroups(group);
}

void TfrmDravikSkillGroups::Delete()
{
    if (!MayDelete(GetScreenID()))
        return;
    const QString group = pdcbGroup->GetCDCode();
    if (!Confirmed("Delete Dravik Skill Group\r\n\r\n" + group + "\r\n\r\nContinue ?", mbNo))
        return;
    Transaction transaction(*db1);
    db1->ExecuteCommand(Sql("DELETE FROM SkillToChart WHERE SkillChart = ?", group));
    db1->ExecuteCommand(Sql("DELETE FROM ChartToServiceArea WHERE SkillChart = ?", group));
    db1->ExecuteCommand(Sql("DELETE FROM IO_SkillChart WHERE Code = ?", group));
    transaction.Commit();
    FillGroups({});
}

void TfrmDravikSkillGroups::FormClose(TCloseAction &action)
{
    if (FMode != Mode::Browse) { // Escape ends the edit first
        ShowGroup();
        action = TCloseAction::None;
        return;
    }
    TSkillTreeForm::FormClose(action);
}

template <class T> void Show(const TOpenRequest &)
{
    OpenModalInQueue<T>([](auto &) {});
}
const ScreenEntered Entered[] = {
    {{.Loader = TLoader::LoadDravikMultiChoice,
      .ScreenID = "AD01",
      .Open = Show<TfrmDravikMultiChoice>,
      .Sample = {.Key = {}, .Modal = true}}},
    {{.Loader = TLoader::LoadDravikServiceAreas,
      .ScreenID = "AD01",
      .Open = Show<TfrmDravikServiceAreas>,
      .Sample = {.Key = {}, .Modal = true}}},
    {{.Loader = TLoader::LoadDravikSkillGroups, .ScreenID = "AD01", .Open = Show<TfrmDravikSkillGroups>}}};
} // namespace

#include "employees/resumes/CreateResume.h"

#include "controls/fields/SpellCheck.h"
#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "controls/layout/RequiredFields.h"
#include "employees/resumes/ResumeGenerator.h"
#include "employees/resumes/ResumeTemplate.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/RichEditor.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/RecordNames.h"

struct TfrmCreateResume::Source {
    TJexGridSQL *TfrmCreateResume::*Grid;
    TJexGroupBox *TfrmCreateResume::*Group;
    const char *Title, *Procedure;
    TLoader Loader;             // what a row opens,
    const char *Key;            // and the column of its key
    const char *Table, *Column; // where the choice is kept; none for skills
    const char *Tag;
    QString (*Lines)(const TJexGridSQL &grid);
};

const TfrmCreateResume::Source TfrmCreateResume::Sources[] = {
    {&TfrmCreateResume::gridSkill, &TfrmCreateResume::grpSkill, "Skills", "GRID_SELECT_EMPLOYEE_SKILL",
     TLoader::LoadSkillForm, "", "", "", "$$$Skills$$$", SkillLines},
    {&TfrmCreateResume::gridPastEmployer, &TfrmCreateResume::grpPastEmployer, "Past Employers",
     "GRID_SELECT_EMPLOYEE_PAST_EMPLOYER", TLoader::LoadPastEmployerForm, "Past Employer ID", "EmployeePastEmployer",
     "Past_Employer_ID", "$$$PastEmployers$$$", EmployerLines},
    {&TfrmCreateResume::gridEducation, &TfrmCreateResume::grpEducation, "Education", "GRID_SELECT_EMPLOYEE_EDUCATION",
     TLoader::LoadEducationForm, "Education ID", "EmployeeEducation", "EDUCATION_ID", "$$$Education$$$",
     EducationLines},
    {&TfrmCreateResume::gridCredential, &TfrmCreateResume::grpCredentials, "Credentials",
     "GRID_SELECT_EMPLOYEE_CREDENTIAL", TLoader::LoadCredentialForm, "Credential Code", "EmployeeCredentials",
     "Credential_ID", "$$$Credentials$$$", CredentialLines},
};

TfrmCreateResume::TfrmCreateResume()
{
    SetScreenID("EM32");
    resize(Scaled(1060, this), Scaled(720, this));
    mnuMain->Insert(2, "Edit Biography", 0, [this] { EditBiography(); });
    mnuMain->Insert(3, "Refresh", 0, [this] { Refresh(); });
}

// ---- Design

void TfrmCreateResume::Design()
{
    Page page(Content());
    page.Add(pdcbTemplate, "Resume Template").Codes("CodeResumeTemplate").Sorted().Required();
    page.Group(grpBiography, " Biography ").Add(BIORTF);
    BIORTF->setReadOnly(true);
    BIORTF->OnDblClick = [this] { EditBiography(); };
    BIORTF->setContextMenuPolicy(Qt::ActionsContextMenu);
    On(BIORTF->addAction("Edit Biography"), &QAction::triggered, [this] { EditBiography(); });
    BIORTF->setMaximumHeight(Scaled(70, this));
    Page &left = page.Column(), &right = page.Column();
    int place = 0;
    for (const Source &source : Sources)
        AddList((place++ % 2 ? right : left).Group(this->*source.Group, QString(" %1 ").arg(source.Title)), source);
    page.Row()
        .Add(chkSaveEmployerEducation, "&Save Employer, Education, and Credentials Selections")
        .CaptionRight()
        .NotSaved()
        .Hint("Save the current employer, education, and credentials checkboxes to the database");
    chkSaveEmployerEducation->SetStateWithNoEvent(true);
}

void TfrmCreateResume::AddList(Page &group, const Source &source)
{
    TJexGridSQL *grid = this->*source.Grid;
    group.Add(grid);
    grid->SetJexSQLProcedure(source.Procedure);
    const auto count = [this, &source, grid] {
        (this->*source.Group)
            ->SetLabel(QString(" %1:  %2 Selected ").arg(source.Title).arg(grid->ColumnCheckCount("Select")));
        SetEnabled(grid, grid->GetRowCount() > 0);
    };
    grid->OnSQLDone = count;
    grid->AfterCheckboxEvent = [count](bool, int, int) { count(); };
    grid->OnDblClick = [this, &source, grid] {
        if (*source.Key)
            OpenScreen(source.Loader, {.Key = grid->CellText(source.Key), .Context = FEmployeeID});
        else
            OpenScreen(source.Loader, {.Key = FEmployeeID});
    };
    auto *menu = new TJexPopupMenu(grid);
    const auto tick = [grid, count](bool all) {
        grid->SetCheckbox(all, "Select");
        count();
    };
    menu->Add("Select &All", [tick] { tick(true); })->setShortcut(Qt::CTRL | Qt::Key_A);
    menu->Add("&Unselect All", [tick] { tick(false); })->setShortcut(Qt::CTRL | Qt::Key_U);
    grid->PopupMenu = menu;
}

// The keys of the menus of the lists, for the one that has the focus.
void TfrmCreateResume::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const bool all = key == Qt::Key_A;
    if (shift == Qt::ControlModifier && (all || key == Qt::Key_U))
        for (const Source &source : Sources)
            if (TJexGridSQL *grid = this->*source.Grid; grid->isAncestorOf(ActiveControl())) {
                key = 0;
                grid->SetCheckbox(all, "Select");
                return grid->OnSQLDone();
            }
    TBaseOKCancelForm::FormKeyDown(key, shift);
}

// ---- Loading

void TfrmCreateResume::Initialize(const QString &employeeId, const QString &biography)
{
    FEmployeeID = employeeId;
    FBiography = biography;
    SetTitle("Data to include in the resume for " + GetEmployeeFullName(employeeId));
    pdcbTemplate->SelectCode(db1->ExecuteCommand("SELECT Code FROM CodeResumeTemplate WHERE IsDefault = 1"));
    Refresh();
}

void TfrmCreateResume::Refresh()
{
    BIORTF->SetRtfText(FBiography);
    for (const Source &source : Sources) {
        (this->*source.Grid)->SetJexSQLParameters(Sql("?", FEmployeeID));
        (this->*source.Grid)->RefreshSQL();
    }
}

void TfrmCreateResume::EditBiography()
{
    EditRichText(*BIORTF, "Edit Biography", Caption(), [](TRichEdit &text) { CheckRichTextSpelling(text); });
}

QString TfrmCreateResume::BiographyRtf() const
{
    return BIORTF->PlainText().trimmed().isEmpty() ? QString() : BIORTF->RtfText();
}

// ---- Making the resume

bool TfrmCreateResume::Save()
{
    TRichEdit text;
    text.SetRtfText(ReadResumeTemplate(pdcbTemplate->GetCDCode()));
    if (chkSaveEmployerEducation->GetChecked())
        SaveSelections();
    TagValues values = PersonValues(FEmployeeID);
    values.emplace_back("$$$Biography$$$", BIORTF->PlainText().trimmed());
    for (const Source &source : Sources)
        values.emplace_back(source.Tag, source.Lines(*(this->*source.Grid)));
    ReplaceTags(*text.document(), values);
    ReplaceTags(*text.document(), ExtraValues(FEmployeeID));
    FResume = text.RtfText();
    return true;
}

void TfrmCreateResume::SaveSelections()
{
    for (const Source &source : Sources) {
        const TJexGridSQL &grid = *(this->*source.Grid);
        for (int row = 1; row <= grid.GetRowCount() && *source.Table; ++row)
            db1->ExecuteCommand(Sql("UPDATE ? SET IncludeInAutoResume = ? WHERE EMPLOYEE_ID = ? AND ? = ?",
                                    SqlName(source.Table), grid.CellText("Select", row) == u"1", FEmployeeID,
                                    SqlName(source.Column), grid.CellText(source.Key, row)));
    }
}

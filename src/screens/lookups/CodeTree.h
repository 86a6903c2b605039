#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "platform/forms/Handler.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <QTreeWidget>
#include <optional>

class TJexGridSQL;

// Occupations, industries, skills, credentials and assignment requirements: long lists whose finer codes begin with the
// coarser ones. The workstation keeps copies of them, and they are shown as trees with a search.

enum TDialogLookupType {
    ltDOTCode = 0,
    ltSkillCode = 1,
    ltIndustryCode = 2,
    ltSOCCode = 3,
    ltCredentialCode = 5,
    ltAssignmentRequirements = 6
};

// The whole tree as this workstation has it, code and description in two columns; none when it has no copy. What the
// caller puts into no tree is the caller's to delete.
std::optional<QList<QTreeWidgetItem *>> ReadCodeTree(TDialogLookupType type);

// Lets the user choose a code for a field and shows its description; true when one was chosen.
bool LookupCodeTree(TDialogLookupType type, TJexxEdit &code, QLabel *description);
inline bool LoadDOTLookUp(TJexxEdit &code, QLabel *description = nullptr)
{
    return LookupCodeTree(ltDOTCode, code, description);
}
inline bool LoadIndustryLookUp(TJexxEdit &code, QLabel *description = nullptr)
{
    return LookupCodeTree(ltIndustryCode, code, description);
}
inline bool LoadSOCLookUp(TJexxEdit &code, QLabel *description = nullptr)
{
    return LookupCodeTree(ltSOCCode, code, description);
}
inline bool LoadSkillLookUp(TJexxEdit &code, QLabel *description = nullptr)
{
    return LookupCodeTree(ltSkillCode, code, description);
}
inline bool LoadCredentialLookup(TJexxEdit &code, QLabel *description = nullptr)
{
    return LookupCodeTree(ltCredentialCode, code, description);
}
inline bool LoadAssignmentRequirementsLookup(TJexxEdit &code, QLabel *description = nullptr)
{
    return LookupCodeTree(ltAssignmentRequirements, code, description);
}

// Skills and occupations of an employee or an order stand in a grid that the calling screen saves. These dialogs write
// its current row, or add rows; true when they did.
void PickSkills(TJexGridSQL &grid); // many, one after another, from the tree
bool EditSkill(TJexGridSQL &grid, bool ofOrder);
bool EditDOT(TJexGridSQL &grid);
bool AddManyCodes(TJexGridSQL &grid, TDialogLookupType type, bool ofOrder = false); // typed as a list

// Whoever types in a tree is looking for a word, not for the place of a code.
class TCodeTree : public QTreeWidget
{
public:
    std::function<void(const QString &)> OnTyped;
    void keyboardSearch(const QString &typed) override { Fire(OnTyped, typed); }
};

class TDialogLookupOccupationalTitle : public TBaseOKCancelForm
{
public:
    explicit TDialogLookupOccupationalTitle(QWidget *parent = nullptr);
    // False, after telling why, when the workstation has no copy of the list. With a grid every skill that is chosen
    // goes there, and the dialog stays open.
    bool Initialize(TDialogLookupType type, const QString &code, TJexGridSQL *skills = nullptr);
    const QString &Code() const { return FCode; }
    const QString &Description() const { return FDescription; }

    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TPageControl *pageMain = Own<TPageControl>("pageMain");
    TTabSheet *tsExplore = Own<TTabSheet>("tsExplore", pageMain, "Explore"),
              *tsFind = Own<TTabSheet>("tsFind", pageMain, "Find");
    TCodeTree *TreeView1 = Own<TCodeTree>("TreeView1"), *lvFindResult = Own<TCodeTree>("lvFindResult");
    TJexxEdit *dfFind = Own<TJexxEdit>("dfFind");
    TJexCheckbox *pdcbAutoApply = Own<TJexCheckbox>("pdcbAutoApply"); // with a grid: stay open for the next one

protected:
    bool Save() override;

private:
    void LoadTitles(QTreeWidgetItem &group);
    void SelectCode(const QString &code);
    void ShowFound();
    void Find();
    void Synchronize();
    void Choose();
    TMenuItem *FSynchronize;
    TDialogLookupType FDialogType = ltSkillCode;
    TJexGridSQL *FSkillGrid = nullptr;
    QString FInitialCode, FCode, FDescription;
};

// One skill or one occupation.
class TfrmCodeRow : public TBaseOKCancelForm
{
public:
    explicit TfrmCodeRow(QWidget *parent = nullptr);
    void Initialize(TJexGridSQL &grid, bool isDOT, bool ofOrder);

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;

    TJexxEdit *pdeCode = Own<TJexxEdit>("pdeCode"), *pdeIndustry = Own<TJexxEdit>("pdeIndustry");
    QLabel *lblCode = Own<QLabel>("lblCode"), *lblIndustry = Own<QLabel>("lblIndustry");
    TJexNumEdit *pdeYears = Own<TJexNumEdit>("pdeYears");
    TJexCheckbox *pdcbAJE = Own<TJexCheckbox>("pdcbAJE");
    TJexCombo *pdcbConfidence = Own<TJexCombo>("pdcbConfidence");
    TJexxMemo *pdmComment = Own<TJexxMemo>("pdmComment");

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    void Load();
    void IndustryExit();
    bool ShowDescription(); // false for an unknown code
    bool AnotherRowHasIt() const;
    TJexGridSQL *FGrid = nullptr;
    bool FIsDOT = false, FInsert = false;
};

class TfrmManyCodeSelection : public TBaseOKCancelForm
{
public:
    explicit TfrmManyCodeSelection(QWidget *parent = nullptr);
    void Initialize(TJexGridSQL &grid, TDialogLookupType type, bool ofOrder);
    void Design() override;

    TJexxMemo *memoCodes = Own<TJexxMemo>("memoCodes");

protected:
    bool Save() override;

private:
    TJexGridSQL *FGrid = nullptr;
    TDialogLookupType FType = ltSkillCode;
};

// The codes of a typed list with the years of experience, where given: "0501=3; 0502=18M; 0711" are 3 years, 2 (months
// are rounded) and none.
struct TTypedCode {
    QString Code;
    std::optional<int> Years;
};
QList<TTypedCode> ParseTypedCodes(const QString &text);

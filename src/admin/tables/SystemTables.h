#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/SetupForm.h"

#include <span>

// The rooms of "Manage System Tables": code lists and the larger tables that an agency is set up by. All have a code, a
// description and a default; what else a row has is on a page of its own.

class TfrmManageSystemTables;

// What is special about the rows of a table. The design of its page fills in what it needs.
struct TTablePage {
    TfrmManageSystemTables &Form;
    TTabSheet *Sheet;
    std::function<void()> OnLoaded = {};  // a row, or a new one
    std::function<void()> OnMode = {};    // what may be used, after every change of the mode
    std::function<void()> OnEdit = {};    // an edit begins
    std::function<bool()> IsChanged = {}; // what the fields don't tell
    std::function<bool()> OnCheck = {};   // false, after telling, when the row can't be saved so
    std::function<void()> OnSave = {};    // what is written with the row
    std::function<void()> OnDelete = {};  // what goes before the row
    std::shared_ptr<void> Kept = {};      // of a page that has much to remember
};

// How the rows of a table are edited.
struct TTableKind {
    const char *Tables;                                    // with blanks between them; none: all that aren't named
    void (*Design)(TTablePage &row, Page &page) = nullptr; // what a row has besides
    int KeyLength = 3, TextLength = 50;                    // of what is entered; stored ones may be longer
    const char *Key = "Code", *Text = "Description";
    bool KeyMayChange = false;
    const char *KeyCaption = "Code", *TextCaption = "Description";  // without one the field isn't shown
    const char *List = "GRID_LIST_IOCodeTable", *ListKey = nullptr; // the list's name for the key, where it has another
};
std::span<const TTableKind> TableKinds();

class TfrmManageSystemTables : public TSetupForm
{
public:
    explicit TfrmManageSystemTables(bool asInterview);
    void FormCreate() override;
    void FormShow() override;
    bool ChangesMade() override;
    void bSaveClick() override;

    TJexCombo *IOTables = Own<TJexCombo>("IOTables");
    QLabel *lblFixed = Own<QLabel>("lblFixed"), *lblMakers = Own<QLabel>("lblMakers");
    TPageControl *PageEditors = Own<TPageControl>("PageEditors");
    TJexxEdit *pdeCode = Own<TJexxEdit>("pdeCode"), *pdeDescription = Own<TJexxEdit>("pdeDescription");
    TJexCheckbox *pdcbDefault = Own<TJexCheckbox>("pdcbDefault");

    // ---- For the pages
    const QString &TableName() const { return FTableName; }
    const QString &RowKey() const { return FKey; }
    bool EditingRow() const { return Editing(); }
    bool JustLooking() const { return Browsing(); }
    bool AddingRow() const { return AddingRecord(); }
    QString ListCell(const char *column) const; // of the chosen row; empty while one is added
    bool IsMakersRow() const { return ListCell("ISJexOnly") == u"1"; }
    bool NotFilledIn(QWidget *field); // tells the general message; false, so that a check can end with it
    void AllowSave(bool allowed) { FSave->SetEnabled(allowed && Editing()); }
    using TSetupForm::DecidesNothing;
    using TSetupForm::LoadPart;
    using TSetupForm::Refuse;
    // A row that is edited by itself, after Edit(1).
    void AddPart(const QString &table, QWidget *fields, std::function<TTableRecord()> key)
    {
        FParts.push_back({.Table = table, .Fields = fields, .Key = std::move(key)});
    }

protected:
    void DesignRecord(QWidget *place) override;
    QWidget *ListSide() override;
    TJexxEdit *KeyField() const override { return KeyIsText() ? pdeDescription : pdeCode; }
    bool EditsKnownKeys() const override { return false; }
    QString WholeKey(const QString &typed) const override { return KeyIsText() ? typed : typed.toUpper(); }
    QString KeyFault(const QString &key) const override;
    void LoadRecord() override;
    void Loaded() override;
    void EditBegins(int part) override;
    void ShowMode() override;
    bool MayBeSaved(int part) override;
    void SaveRelated(int part) override;
    void Saved(int) override { Changed(); }
    QString DeleteQuestion() const override { return "Delete the current item?"; }
    void DeleteRecord() override;
    void Deleted() override { Changed(); }

private:
    enum Command { ToAdd = 1, ToEdit = 2, ToDelete = 4 }; // as the screens of their own know them
    void Choose(Command command);
    void OpenTable();
    void ChooseTable();
    void ShowTable(const TTableKind &kind);
    void LineUp();
    void ChooseDefault();
    bool MayHaveMore() const;
    void Changed();
    bool KeyIsText() const { return qstrcmp(FKind->Key, FKind->Text) == 0; }
    bool Renamed() const;

    const bool FAsInterview;
    TMenuItem *FRefresh;
    QString FTableName, FRule, FTaken;
    bool FHasDefault = false, FOpening = false, FChosenMeanwhile = false;
    const TTableKind *FKind;
    std::vector<TTablePage> FPages; // by the order of the kinds
    TTablePage *FPage = nullptr;
    TJexDef *FCaptions = nullptr; // of a table without fields of its own
};

// A code within a row: capital letters and digits.
void KeepCode(TTablePage &row, Field<TJexxEdit> field);

void DesignDeduction(TTablePage &row, Page &page);
void DesignCheckbook(TTablePage &row, Page &page);
void DesignPayBillCode(TTablePage &row, Page &page);
void DesignVacationPlan(TTablePage &row, Page &page);

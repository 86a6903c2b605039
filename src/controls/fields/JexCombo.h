#pragma once

#include "controls/fields/JexPanel.h"

#include <QStringList>
#include <QVariant>
#include <map>

class TJexComboControl;
class TForm;

// The drop-down field. Its list comes from a code table; most items read "code - description", and its value is the
// code. Delete clears it; F2 or a right click opens the list with a search.
class TJexCombo : public TJexPanel
{
public:
    explicit TJexCombo(QWidget *parent = nullptr);

    // --- List ---
    void SetCodes(const QString &table, TJexIOTable shownAs); // what FillCombo fills it from
    virtual void FillCombo();
    void FillComboCommand(const QString &statement); // the first column of its rows
    void SetItems(const QStringList &items);         // a list of the screen's own
    QStringList GetItems() const;
    void AddItem(const QString &text, int position, const QVariant &data = {}); // unless its code is there
    void Clear() override; // text and all items; ClearItemIndex clears the value alone
    int Count() const;
    QString KeyType() const { return FKeyType; }
    void SetKeyType(const QString &type) { FKeyType = type.trimmed(); } // a filter of some code tables
    void SetSorted(bool sorted) { FSorted = sorted; }
    bool Sorted() const { return FSorted; }
    void SetStyleDropDown(bool typed); // true: texts that are not in the list may be typed
    void SetDropDownWidth(int width);  // -1: as wide as the items, 0: as the box
    bool AllowClear = true;            // an empty selection is possible; required fields have it off
    bool IgnoreSecurity = false;
    bool IgnoreIOINI = true; // false: the workstation's own code lists come first

    // --- Value ---
    QString GetEditText() const; // trimmed
    QString GetCode() const { return GetEditText(); }
    QString GetCDCode() const; // the code of "code - description"
    QString CodeOrDescription(const QString &item, bool wantDescription) const;
    QString GetLEditText() const { return FOrigText; }
    QString GetSQLText() const override;
    int GetItemIndex() const;
    int GetDefaultItemIndex() const { return FDefaultItemIndex; }
    void SetDefaultItemIndex(int index) { FDefaultItemIndex = index; }

    virtual void SetItemIndex(int index);
    void ClearItemIndex(); // also of a required field
    void SetEditText(const QString &text);
    void SetLEditText(const QString &text); // as loaded value
    void LoadCode(const QString &code);     // the same, by its code
    // By the whole text, the code or the description, in any letter case. Without a match the field is cleared.
    void SelectItem(const QString &text);
    void SelectCode(const QString &code);
    void SelectDescription(const QString &description);
    void SelectDefault(); // the code table's default
    void SelectComboBoxItem(const QString &beginning);
    int IndexOfCode(const QString &code) const;
    int IndexOfDescription(const QString &description) const;

    // --- Special lists ---
    void GetVendorPaymentAddresses(const QString &vendor);
    QString CurrentVendorPaymentAddressID() const;
    void SelectVendorPaymentAddressID(const QString &id);
    void DepartmentsForCorporation(const QString &corporation);
    void BranchesForTaxGroup(const QString &taxGroup);
    void AddInvisibleCodeToCombo(const QString &code); // one that the list doesn't show, from the code lists

    Event BoxOnChange; // the user chose another item
    KeyEvent A_OnKeyDown;
    void SetOnClick(Event click) { FOnClick = std::move(click); }
    void MyLookup();
    virtual void LoadLookupSelection();

    bool CheckChange() const override;
    void ClearChange() override { SetLEditText(GetEditText()); }
    void LoadValue(const QString &text) override { SetLEditText(text); }
    void LoadNoRecord() override;
    QString RequiredText() const override { return GetEditText(); }
    void SetRequired(bool required) override;
    void SetBoxIsReadOnly(bool readOnly) override;
    void Loaded() override;
    TJexComboControl *Box() const { return FBox; }

protected:
    bool MayBeEnabled() const override { return TakesInput() && !BoxIsReadOnly(); }
    void Restore() override;
    bool KeyDown(QKeyEvent &key) override;
    bool RightClick(const QPoint &position) override;
    void Chosen(); // tells the screen: the click handler, else the change handler
    void ReplaceItems(const QStringList &items, const QList<QVariant> &data = {});
    void FillFromCodeTable();

private:
    bool FillFromCodeLists();
    int IndexOfText(const QString &text, bool filingStatusToo) const;
    QString CodeOfItem(int index) const;
    QString DefaultDescription() const;
    void Restore(const QString &code, const QString &loadedText, bool firstWhenGone);

    TJexComboControl *FBox;
    QString FOrigText, FKeyType;
    int FDefaultItemIndex = -1;
    bool FSorted = false;
    bool FIsWholeTable = false; // else the list was chosen from several tables, or changed by the screen
    Event FOnClick;
};

// Fills every drop-down field of a screen.
void GetCombos(TForm *form);

// The code lists that the workstation keeps in its code file, by table name in capitals. Filled at login. The first
// line is "NO_DEFAULT" or the default item's line; each further one reads "00001=code - description", where another
// number hides it.
extern std::map<QString, QStringList> IOS;

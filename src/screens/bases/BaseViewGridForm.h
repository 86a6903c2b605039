#pragma once

#include "controls/grids/JexGridSQL.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/bases/BaseScrollForm.h"

class TJexxEdit;

// The base of list screens: one grid, and Close, Select, Refresh, Print Grid and Help at the left.
class TBaseViewGridForm : public TBaseScrollForm
{
public:
    explicit TBaseViewGridForm(QWidget *parent = nullptr);

    // Ends a modal list with OK and closes another one. Descendants act on the chosen row.
    virtual void mnuSelectClick();
    virtual void mnuRefreshClick(); // what is ticked stays so
    virtual void CheckboxEvent(bool ticked, int column, int row);
    virtual void EnableDisable(); // the menu follows the rows

    void FormCreate() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexSmoothMenu *mnuMain = Own<TJexSmoothMenu>("mnuMain");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");

protected:
    // The headings of a list that waits for a search: by parameters that find nothing, such as this name.
    static constexpr char NobodysName[] = "zzzzzzz";
    void ShowHeadings(const QString &parameters);
    void TellFound(const QString &found); // below the rows, unless Escape has stopped them
    // The field of a list that is searched. What is typed in the rows begins a new search.
    void SearchWith(TJexxEdit *field);
    // Enter in that field searches, and once more opens what was found: the current row is a hit of what stands there.
    bool HasFound() const;
    bool IsOfSearch() const;                                  // nobody is typing what to find next
    bool HasSearched() const { return !FSearched.isEmpty(); } // for some text
    bool eventFilter(QObject *rows, QEvent *event) override;
    TMenuItem *FCloseMenuItem, *FSelectMenuItem, *FRefreshMenuItem, *FPrintGridMenuItem, *FHelpMenuItem;
    // Rows ticked in the column "Select".
    bool FCheckboxSelected = false, FMultiCheckboxSelected = false;

private:
    TJexxEdit *FSearchField = nullptr;
    QString FSearched; // whose hits are shown
};

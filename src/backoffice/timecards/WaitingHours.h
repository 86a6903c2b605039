#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/grids/JexGridSQL.h"
#include "screens/bases/BaseOKCancelForm.h"

class Page;

// Hours that people entered elsewhere and that wait to become timecard batches: a list by branch or by customer, of
// which the ticked rows are imported, all or none.
class TWaitingHoursForm : public TBaseOKCancelForm
{
public:
    struct Kind {
        const char *ScreenID, *Title;
        const char *Summary, *Customers; // the procedures behind the list and the choice of customers
        const char *MakeBatches;         // turns what was checked out into batches
    };
    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexRadioButton *rbBranch = Own<TJexRadioButton>("rbBranch"), *rbCustomer = Own<TJexRadioButton>("rbCustomer");
    TJexCombo *pdcbBranch = Own<TJexCombo>("pdcbBranch"), *pdcbCustomer = Own<TJexCombo>("pdcbCustomer");
    TJexGridSQL *gridSummary = Own<TJexGridSQL>("gridSummary");

protected:
    explicit TWaitingHoursForm(const Kind &kind);
    void Refresh();
    QString Cell(const char *column, int row = 0) const; // of the current row, unless one is named
    void ShowLines(const char *screenId, const QString &title, const char *procedure, const QString &parameters);

    virtual void DesignBelow(Page &) {}           // what stands under the list
    virtual void ShowDetails() = 0;               // of the current row
    virtual bool MayBeImported() { return true; } // the place to ask
    virtual QString CheckOut(int row) const = 0;  // the statement that reserves a row's hours

private:
    void Import();
    const Kind &FKind;
    TMenuItem *FDetails, *FSelectAll, *FImport;
};

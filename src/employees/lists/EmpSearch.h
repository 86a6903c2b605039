#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/JexPopupMenu.h"
#include "screens/bases/BaseViewGridForm.h"

// The lists in which employees are found by a text: a search field above the rows, and the commands on an employee on
// each of them.
class TEmpSearchForm : public TBaseViewGridForm
{
public:
    void DoSearch(bool isRefresh = false); // a refresh never asks whether all rows are wanted
    void mnuRefreshClick() override { DoSearch(); }

    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexxEdit *pdeEmpCriteria = Own<TJexxEdit>("pdeEmpCriteria");
    TJexButton *bSearch = Own<TJexButton>("bSearch");
    TJexCheckbox *chkKeepListOpen = Own<TJexCheckbox>("chkKeepListOpen");
    TJexPopupMenu *popEmployee = Own<TJexPopupMenu>("popEmployee");

protected:
    explicit TEmpSearchForm(const char *criteria); // the caption of the search field
    virtual bool MaySearch(const QString &, bool) { return true; }
    virtual void Done() {} // a row's command has been run

private:
    bool FInSearch = false;
};

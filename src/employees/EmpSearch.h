#pragma once

#include "controls/JexButton.h"
#include "controls/JexCheckbox.h"
#include "controls/JexPopupMenu.h"
#include "controls/JexxEdit.h"
#include "screens/BaseViewGridForm.h"

// The lists in which employees are found by a text: a search field above the rows, and the commands on an employee on
// each of them.
class TEmpSearchForm : public TBaseViewGridForm
{
public:
    void DoSearch(bool isRefresh = false); // a refresh never asks whether all rows are wanted
    void mnuRefreshClick() override { DoSearch(); }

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

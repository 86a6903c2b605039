#pragma once

#include "controls/JexButton.h"
#include "controls/JexCheckbox.h"
#include "controls/JexPopupMenu.h"
#include "controls/JexxEdit.h"
#include "screens/BaseViewGridForm.h"

// The employee lookup: employees and applicants are found by a text, opened, called, written to. As a dialog it hands
// the chosen one back.
class TfrmEmpLookUp : public TBaseViewGridForm
{
public:
    enum class Use { Open, Pick, QuickAssign };
    explicit TfrmEmpLookUp(Use use = Use::Open);

    void DoSearch(bool isRefresh = false); // a refresh never asks whether all rows are wanted
    void mnuSelectClick() override;
    void mnuRefreshClick() override { DoSearch(); }
    void bExitClick() override;
    void EnableDisable() override;

    void FormCreate() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexxEdit *pdeEmpCriteria = Own<TJexxEdit>("pdeEmpCriteria");
    TJexButton *bSearch = Own<TJexButton>("bSearch");
    TJexCheckbox *chkKeepListOpen = Own<TJexCheckbox>("chkKeepListOpen");
    TJexPopupMenu *popEmployee = Own<TJexPopupMenu>("popEmployee");

    QString FEmployeeID, FEmployeeName; // the chosen row

private:
    void MakeMenus();
    void BeforeMenu(int row);
    void EmployeeClick(int tag);
    void NewEmployee();
    void TickAll(const char *column, bool tick);
    QStringList Ticked(const char *tickColumn, const char *column) const;
    void SendMessages(bool email);
    void SendSelectedEmployeesToZozuDudid();
    bool HasAny(const char *column) const;
    void Done(); // closes the list, unless it is to stay

    Use FUse;
    bool FInSearch = false;
    TMenuItem *FAddMenuItem, *FMailMenuItem, *FTextMenuItem, *FZozuDudidMenuItem;
};

#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/layout/JexPopupMenu.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/register/ScreenRegister.h"

struct TRelatedList;

// The list of what belongs to an employee, an assignment, an order or a customer: an employee's education, an order's
// assignments ... It is opened by the loader LoadListForm, whose request is that of screens/register/ContextMenus.h or
// employees/master/EmployeeMenu.h: the record in Key, and the kind of list as the last text of More.
//
// The screens that it opens get the chosen record in Key (none for a new one), the record that the list belongs to in
// Context, and its name in More.
class TfrmListView : public TBaseViewGridForm
{
public:
    TfrmListView();
    void Initialize(const TOpenRequest &request);
    bool IsFor(const TOpenRequest &request) const;

    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void mnuSelectClick() override;
    void mnuRefreshClick() override { RefreshGrid(); }
    void EnableDisable() override;

    TJexPopupMenu *popCommands = Own<TJexPopupMenu>("popCommands"); // on the row; also the Options menu
    TJexCheckbox *chkKeepListOpen = Own<TJexCheckbox>("chkKeepListOpen");

private:
    void OfferCommands();
    void RefreshGrid();
    void FitHeight();
    void Open(const QString &key);
    void Done(); // closes the list, unless it is to stay

    const TRelatedList *FKind = nullptr;
    QString FKey, FName;
    TMenuItem *FOptions, *FNew;
};

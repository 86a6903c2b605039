#pragma once

#include "controls/fields/JexxEdit.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/database/Database.h"
#include "orders/master/OrderMenu.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/BaseViewGridForm.h"

// The orders that a saved search found last.
class TfrmOrderSearchResults : public TBaseViewGridForm
{
public:
    TfrmOrderSearchResults();
    void CreateID(const QString &searchKey, const QString &description);
    const QString &SearchKey() const { return FSearchKey; }

    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void mnuSelectClick() override;
    void mnuRefreshClick() override { ShowResults(); }
    void EnableDisable() override;

    void SetCriteria();
    void MarkBeginning(); // of a range that is removed together
    void RemoveRange();
    void DeleteRange(int beginRow, int endRow); // from the result: the orders themselves stay

    TJexPopupMenu *popOrder = Own<TJexPopupMenu>("popOrder");

private:
    void MakeMenus();
    void ShowResults();
    void Rename();
    RecordLock Hold() const; // a shared search is changed by one user at a time, and as long as it is there
    bool IsCareer() const;   // the current order
    void BeforeMenu();

    QString FSearchKey, FSearchDescription;
    TOrderMenu FOrderMenu{*popOrder, *viewGridSQL};
    TMenuItem *FRemove;
    QAction *FMark, *FRemoveRange;
};

// Names a new order search, or an old one anew.
class TfrmOrderSearchDescription : public TBaseOKCancelForm
{
public:
    TfrmOrderSearchDescription();
    void CreateID(const QString &description, const QString &searchKey);
    QString GetSearchDescription() const { return pdeDescription->GetEditText(); }
    const QString &SearchKey() const { return FSearchKey; }

    void Design() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription");

protected:
    bool Save() override;

private:
    QString FSearchKey;
};

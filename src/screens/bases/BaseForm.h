#pragma once

#include "platform/forms/SmoothMenu.h"
#include "screens/bases/BaseScrollForm.h"

// The menu of the record screens: employees, customers, orders and their kin, with the history, calendar and dossier of
// each, and the fields that administrators add. How a record is edited and saved is the matter of TRecordForm.
class TBaseForm : public TBaseScrollForm
{
public:
    explicit TBaseForm(QWidget *parent = nullptr);

    virtual void bViewHistoryClick();
    virtual void bAddHistoryClick();
    virtual void bAddQuickHistoryClick();
    virtual void bCalendarClick();
    virtual void bAuditTrailClick();
    virtual void bPrintClick();
    virtual void bRefreshClick(); // descendants reload their fields and call this
    virtual void bDeleteClick() {}

    // In edit mode there is a record: its history, calendar, dossier and options can be opened.
    virtual void SetButtons(bool formMode);

    void LockRow() override;
    void SetIDVariablesAndLockRow(const QString &primaryId, const QString &contextId) override;

    void FormCreate() override;
    void FormShow() override;
    void FormDestroy() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexSmoothMenu *MenuRegular = Own<TJexSmoothMenu>("MenuRegular");

protected:
    void RunFormShow() override;
    virtual void SaveAndStayOpen() {}
    void ApplyRights();                                               // on Save and Delete
    virtual QString HistoryContext() const { return FScreenContext; } // whose history and calendar the menu opens
    bool FFormMode = false;
    bool FOfCareerOrder = false; // their history has a form of its own

private:
    class TPageControl *CustomFieldPages() const;
    void OfferAdministration();
    void RebuildCustomFields();
    void EditCustomFields();
    TMenuItem *Item(const char *caption) const { return MenuRegular->MenuItemByCaption(caption); }
    void Enable(const char *caption, bool enabled);
    bool FCustomFieldsCreated = false;
};

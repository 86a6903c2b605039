#pragma once

#include "platform/forms/SmoothMenu.h"
#include "screens/bases/BaseScrollForm.h"

// The base of the record masters: employees, customers, orders and their kin. One menu for all of them, the save that
// closes the screen or stays, and the question about unsaved changes that respects the record's lock.
//
// What is edited, and how it is saved, is the matter of TRecordForm.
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
    void bSaveClick() override; // the end of every save

    // In edit mode there is a record: its history, calendar, dossier and options can be opened.
    virtual void SetButtons(bool formMode);

    void LockRow() override;
    void SetIDVariablesAndLockRow(const QString &primaryId, const QString &contextId) override;

    void FormCreate() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormDestroy() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexSmoothMenu *MenuRegular = Own<TJexSmoothMenu>("MenuRegular");
    std::function<void()> FOnLoseChanges; // the user closes the screen without saving

protected:
    void RunFormShow() override;
    void SaveAndStayOpen();
    void StayOpen(const QString &message); // after the save that is under way, which the message tells of
    bool StaysOpen() const { return !FClosing && (!FCloseWindow || Docked()); }
    void CloseWithoutAsking();                                        // there is nothing left to save
    virtual QString HistoryContext() const { return FScreenContext; } // whose history and calendar the menu opens
    bool FFormMode = false;
    bool FOfCareerOrder = false; // their history has a form of its own

private:
    void ApplyRights(); // on Save and Delete
    class TPageControl *CustomFieldPages() const;
    void OfferAdministration();
    void RebuildCustomFields();
    void EditCustomFields();
    TMenuItem *Item(const char *caption) const { return MenuRegular->MenuItemByCaption(caption); }
    void Enable(const char *caption, bool enabled);
    QString FDisplayMessageID;
    bool FCustomFieldsCreated = false;
    bool FClosing = false; // the save that is under way was asked for by Close
};

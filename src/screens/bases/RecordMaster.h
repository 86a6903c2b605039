#pragma once

#include "controls/fields/JexButton.h"
#include "controls/layout/JexPopupMenu.h"
#include "screens/bases/BaseForm.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"

class Page;
class TJexPanel;

// The base of the record masters: customers, divisions, contacts, orders, assignments. They differ in their fields;
// loading, saving, deleting and the commands on the record are the same.
class TRecordMaster : public TBaseForm
{
public:
    struct Kind {
        const char *ScreenID;
        const char *Name;    // "Customer": its table, key and procedures are named after it
        const char *Related; // what goes with it, parted by commas
        RecordKind Commands;
        bool (*Command)(const QString &id, int tag);
        MailTarget Mail;
        const char *ServiceID;       // the column with its number in the timesheet service
        TLoader Post;                // tells the service of a change
        const char *Table = nullptr; // where it isn't the name with "Master"
    };

    const QString &ID() const { return FID; }
    void Open(const QString &id);

    void FormShow() override;
    void SetButtons(bool updateMode) override;
    void bSaveClick() override;
    void bDeleteClick() override;
    void bPrintClick() override;
    void bRefreshClick() override;

    TJexPopupMenu *popCommands = Own<TJexPopupMenu>("popCommands");
    TJexButton *pbZozuDudid = Own<TJexButton>("pbZozuDudid");

protected:
    explicit TRecordMaster(const Kind &kind);
    virtual void PrepareNewRecord() {}         // defaults
    virtual void ShowRelated() {}              // what labels tell of the fields, after every load
    virtual bool MayBeSaved() { return true; } // the last check; tells what is wrong
    // What else belongs to the record, in the transaction of its save. False, after telling, saves nothing at all.
    virtual bool SaveRelated(bool /*isNew*/) { return true; }
    virtual void Saved(bool /*isNew*/) {} // what follows the save
    virtual void Deleted() {}
    virtual QString AddedMessage() const;   // after the first save
    virtual QString RecordName() const = 0; // for the window's caption
    virtual QString Title() const { return FCaptionHeader + " - " + RecordName(); }
    virtual bool OffersCommands() const { return true; }
    virtual QString MailID() const { return FID; } // to whom the mail commands write
    void LoadRecord();
    void ShowName();
    void BecomeNew(); // what is on the screen will be saved as another record
    bool KnownToService() const { return FServiceID > 0; }
    void ReadServiceID();                                // the service may have given it meanwhile
    void AddServiceButton(Page &page, const char *path); // to the record's page there
    // The agency names some fields itself. Where it leaves that to each record, the free label shows.
    void NameOwnField(const char *key, TJexPanel *field, TJexPanel *freeLabel = nullptr);

private:
    const Kind &FKind;
    const QString FTable, FKey;
    QString FID;
    int FServiceID = 0;
};

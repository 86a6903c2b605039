#pragma once

#include "controls/JexButton.h"
#include "controls/JexPopupMenu.h"
#include "screens/BaseForm.h"
#include "screens/ContextMenus.h"

class Page;
class TJexPanel;

// The base of the three record masters on the customer's side. They differ in their fields; loading, saving, deleting
// and the commands on the record are the same.
class TClientForm : public TBaseForm
{
public:
    struct Kind {
        const char *ScreenID;
        const char *Name;    // "Customer": its table, key and procedures are named after it
        const char *Related; // what goes with it, parted by commas
        RecordKind Commands;
        bool (*Command)(const QString &id, int tag);
        MailTarget Mail;
        const char *ServiceID; // the column with its number in the timesheet service
        const char *Post;      // tells the service of a change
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
    TJexButton *btnLinkedInCompanyProfile = Own<TJexButton>("btnLinkedInCompanyProfile");

protected:
    explicit TClientForm(const Kind &kind);
    virtual void PrepareNewRecord() {}         // defaults
    virtual void ShowRelated() {}              // what labels tell of the fields, after every load
    virtual bool MayBeSaved() { return true; } // the last check; tells what is wrong
    virtual void Saved(bool) {}                // what follows the save, of a new record when true
    virtual QString RecordName() const = 0;    // for the window's caption
    virtual QString CustomerID() const = 0;
    QString CustomerName() const;
    virtual bool OffersCommands() const { return true; }
    void AddWebButtons(Page &page); // the customer's pages in the timesheet service and on LinkedIn
    void SearchLinkedIn(const QString &kind, const QString &words);
    bool KnownToService() const { return FServiceID > 0; }
    void ReadServiceID(); // the service may have given it meanwhile
    // The agency names some fields itself. Where it leaves that to each record, the free label shows.
    void NameOwnField(const char *key, TJexPanel *field, TJexPanel *freeLabel = nullptr);

private:
    void LoadRecord();
    void ShowName();
    void AllowBillingSummary();
    const Kind &FKind;
    const QString FTable, FKey;
    QString FID;
    int FServiceID = 0;
};

#pragma once

#include "controls/fields/JexButton.h"
#include "controls/layout/JexPopupMenu.h"
#include "screens/bases/RecordForm.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"

class Page;
class TJexPanel;

// The base of the record masters: customers, divisions, contacts, orders, assignments. What they have besides their
// fields: the commands on the record, e-mail and letters, and their number in the timesheet service.
class TRecordMaster : public TRecordForm
{
public:
    struct Kind {
        const char *ScreenID;
        const char *Name;   // "Customer": its table and key are named after it
        const char *Delete; // the procedure
        RecordKind Commands;
        bool (*Command)(const QString &id, int tag);
        MailTarget Mail;
        const char *ServiceID;       // the column with its number in the timesheet service
        const char *Table = nullptr; // where it isn't the name with "Master"
    };

    // A new record is for those who may write: others would get one in which nothing can be entered.
    bool Open(const QString &id) { return (!id.isEmpty() || MayChange(GetScreenID())) && TRecordForm::Open(id); }
    void FormShow() override;
    void SetButtons(bool updateMode) override;

    TJexPopupMenu *popCommands = Own<TJexPopupMenu>("popCommands");
    TJexButton *pbZozuDudid = Own<TJexButton>("pbZozuDudid");

protected:
    explicit TRecordMaster(const Kind &kind);
    virtual QString RecordName() const = 0; // for the window's caption
    virtual QString Title() const { return FCaptionHeader + " - " + RecordName(); }
    virtual bool OffersCommands() const { return true; }
    virtual QString MailAddress() const; // where the mail commands write
    void ShowName();

    TTableRecord Key() const override { return {{FKey, FID}}; }
    QString AddedMessage() const override;
    bool DeleteRecord() override;
    QString DeletedMessage() const override { return "Delete successful" + LeftAtService(); }
    QString LeftAtService() const; // after a deletion
    void FieldsLoaded() override { ReadServiceID(); }
    void TellOthers(bool isNew) override;

    bool KnownToService() const { return FServiceID > 0; }
    void ReadServiceID();                                // the service may have given it meanwhile
    void AddServiceButton(Page &page, const char *path); // to the record's page there
    // The agency names some fields itself. Where it leaves that to each record, the free label shows.
    void NameOwnField(const char *key, TJexPanel *field, TJexPanel *freeLabel = nullptr);

private:
    const Kind &FKind;
    const QString FKey;
    int FServiceID = 0;
};

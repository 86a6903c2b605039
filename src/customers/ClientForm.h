#pragma once

#include "controls/JexPopupMenu.h"
#include "screens/BaseForm.h"
#include "screens/ContextMenus.h"

class TJexPanel;

// The base of the three record masters on the customer's side. They differ in their fields; loading, saving, deleting
// and the commands on the record are the same.
class TClientForm : public TBaseForm
{
public:
    struct Kind {
        const char *ScreenID, *Name; // "customer"
        const char *Table, *Key;     // of the record
        const char *DeleteProcedure;
        const char *Related; // what goes with it, parted by commas
        const char *Dossier;
        const char *Labels; // of the agency's own fields: "Customer_UD_"
        RecordKind Commands;
        bool (*Command)(const QString &id, int tag);
    };

    const QString &ID() const { return FID; }
    void Open(const QString &id);

    void FormCreate() override;
    void FormShow() override;
    void SetButtons(bool updateMode) override;
    void bSaveClick() override;
    void bDeleteClick() override;
    void bPrintClick() override;
    void bRefreshClick() override;

    TJexPopupMenu *popCommands = Own<TJexPopupMenu>("popCommands");

protected:
    explicit TClientForm(const Kind &kind);
    virtual void PrepareNewRecord() {}         // defaults
    virtual void ShowRelated() {}              // what labels tell of the fields, after every load
    virtual bool MayBeSaved() { return true; } // the last check; tells what is wrong
    virtual QString RecordName() const = 0;    // for the window's caption
    virtual bool OffersCommands() const { return true; }
    // The agency names some fields itself. Where it leaves that to each record, the free label shows.
    void NameOwnField(const char *key, TJexPanel *field, TJexPanel *freeLabel = nullptr);

private:
    void LoadRecord();
    void ShowName();
    const Kind &FKind;
    QString FID;
};

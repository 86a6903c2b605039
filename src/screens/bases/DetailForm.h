#pragma once

#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "screens/bases/BaseForm.h"
#include "screens/register/ScreenRegister.h"

#include <span>

class TDetailForm;

// A small record that belongs to a customer, a division or an order: a competitor, a project, a requirement ... Each
// area enters a table of them, with what fields they have.
struct TDetailKind {
    TLoader Loader;
    const char *ScreenID;
    const char *Table, *Dossier;
    const char *Owner;   // "Customer_ID", "Division_ID" or "Order_ID"
    const char *Key;     // its own key from a sequence; empty: the owner has one such record
    const char *CodeKey; // in place of a key of its own: a code that the user chooses
    void (*Design)(TDetailForm &form, Page &page);
    const char *InUse = "";                                            // what is told when others refer to it
    void (*Summary)(const QString &ownerId, QWidget &label) = nullptr; // tells more of the owner than its name
};
// Enters them in the register of screens.
void EnterDetails(std::span<const TDetailKind> kinds);

class TDetailForm : public TBaseForm
{
public:
    explicit TDetailForm(const TDetailKind &kind);
    void Open(const QString &ownerId, const QString &id);
    bool Shows(const TDetailKind &kind, const QString &ownerId, const QString &id) const;
    const QString &OwnerID() const { return FOwnerID; }
    QString DivisionID() const;  // whose contacts are offered
    void AddContact(Page &page); // a contact of the division, with comments
    Field<TJexxEditKey> AddContactKey(Page &page, const char *label, const char *column);

    std::function<void()> OnNew; // further defaults of a new record

    void Design() override;
    void FormShow() override;
    void bSaveClick() override;
    void bDeleteClick() override;
    void bPrintClick() override;
    void bRefreshClick() override;

    TJexxEdit *pdeOwner = Own<TJexxEdit>("pdeOwner");
    QLabel *lblOwner = Own<QLabel>("lblOwner");

private:
    void LoadRecord();
    void ComeToExisting();
    QString Where() const;
    struct Owner;
    static const Owner Owners[];
    const TDetailKind &FKind;
    const Owner &FOwner;
    QString FOwnerID, FOwnerName, FID;
};

#pragma once

#include "controls/JexxEdit.h"
#include "controls/Page.h"
#include "screens/BaseForm.h"

#include <span>

class TfrmClientDetail;

// A small record that belongs to a customer or a division: a competitor, a credit detail, a project ... The table in
// DetailForm.cpp says which there are and what fields they have.
struct TDetailKind {
    const char *Loader, *ScreenID;
    const char *Table, *Dossier;
    const char *Owner;   // "Customer_ID" or "Division_ID"
    const char *Key;     // its own key from a sequence; empty: the owner has one such record
    const char *CodeKey; // in place of a key of its own: a code that the user chooses
    void (*Design)(TfrmClientDetail &form, Page &page);
    const char *InUse = ""; // what is told when others refer to it
};
// Enters them in the register of screens.
void EnterDetails(std::span<const TDetailKind> kinds);

class TfrmClientDetail : public TBaseForm
{
public:
    explicit TfrmClientDetail(const TDetailKind &kind);
    void Open(const QString &ownerId, const QString &id);
    bool Shows(const TDetailKind &kind, const QString &ownerId, const QString &id) const;
    bool OfCustomer() const;
    const QString &OwnerID() const { return FOwnerID; }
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
    const TDetailKind &FKind;
    QString FOwnerID, FID;
};

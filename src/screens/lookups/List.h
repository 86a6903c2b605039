#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/JexPopupMenu.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/register/ScreenRegister.h"

#include <optional>

// One kind of record in the general list.
struct TListKind {
    const char *ScreenID, *Caption, *Procedure;
    const char *Key; // the column of the record's key
    // What choosing a row opens: the screen whose rights count, and its loader.
    const char *Opens;
    TLoader Loader;
    // "T" in front of the search box, "H" hidden items, "M" my own entries, "P" also profile descriptions, "N" new
    // entries, "D" deleting, "E" mail addresses.
    const char *Parts;
};

// The list of customers, divisions, contacts, vendors, order searches and matches: on the desktop it opens the chosen
// record, as a lookup it gives its cells to a field.
class TvwL : public TBaseViewGridForm
{
public:
    explicit TvwL(QWidget *parent = nullptr);
    void Initialize(const TListKind &kind, bool lookup, const QString &search = {}, const QString &parameters = {});
    void OfferNew(const QString &ownerId) { FNewOf = ownerId; } // of a lookup, before Initialize
    QString Chosen(const QString &column) const { return viewGridSQL->CellText(column); }
    QString Key() const { return viewGridSQL->CellText(FKind->Key); }
    bool IsLookup() const { return FLookup; }

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void mnuSelectClick() override;
    void mnuRefreshClick() override { Search(false); }
    void EnableDisable() override;

    std::function<void(const QString &key)> OnChoose; // in place of opening the record; an empty key: a new one

    TJexPopupMenu *popCommands = Own<TJexPopupMenu>("popCommands"); // on the record; also the Options menu
    QWidget *pnlTop = Own<QWidget>("pnlTop");
    TJexxEdit *pdeCriteria = Own<TJexxEdit>("pdeCriteria");
    TJexButton *bSearch = Own<TJexButton>("bSearch");
    TJexCheckbox *pdckMyOnly = Own<TJexCheckbox>("pdckMyOnly"),
                 *pdckDescription = Own<TJexCheckbox>("pdckSearchBillingProfileDescription"),
                 *ShowHiddenCheckbox = Own<TJexCheckbox>("ShowHiddenCheckbox"),
                 *chkKeepListOpen = Own<TJexCheckbox>("chkKeepListOpen");

private:
    bool Has(char part) const { return QByteArray(FKind->Parts).contains(part); }
    void Search(bool asked);
    QString Parameters(const QString &search) const;
    void Open(const QString &key);
    void New();
    QStringList Keys() const;
    void CloseUnlessKept();
    void OfferCommands();
    void Delete();
    void Rename();
    void SendToService();
    TMenuItem *FNew, *FDelete, *FRename, *FMail, *FService, *FOptions;
    const TListKind *FKind;
    QString FGiven; // parameters behind the search text
    QString FNewOf; // whose a new record will be
    bool FLookup = false;
};

// Let the user choose a record, or a new one: then the key is empty. Nothing when the list was closed.
std::optional<QString> ChooseOrNew(const TListKind &kind);
std::optional<QString> ChooseQuillon();

// Let the user choose a record for a key field; the names of what was chosen come back. False when nothing was.
bool LookUpCustomer(TJexxEdit &customer, QString &name);
bool LookUpDivision(TJexxEdit &division, QString &customerName);
bool LookUpVendor(TJexxEdit &vendor, QString &name, bool affiliatedOnly = false, bool deductionOnly = false);
struct TBillingProfileChoice {
    QString Key, CustomerID, CustomerName, Description;
};
bool LookUpBillingProfile(TJexxEdit &profile, TBillingProfileChoice &chosen);
bool LookUpProfileOfCustomer(TJexxEdit &profile, const QString &customerId);
struct TContactChoice {
    QString Key, Name, Phone, Extension, Facsimile, Email;
};
bool LookUpContact(TJexxEdit &contact); // among all of them
// Contacts of a customer, or of a division's; with neither among all.
bool LookUpContact(const QString &customerId, const QString &divisionId, TContactChoice &chosen);
bool LookUpWorksiteSupplement(const QString &customerId, QString &supplementId, QString &description);

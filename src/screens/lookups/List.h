#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexxEdit.h"
#include "screens/bases/ListForm.h"

// One kind of record in the general list.
struct TListKind {
    TListScreen List;
    const char *Rights; // the screen that a choice leads to: who may not see it chooses nothing
    bool HasSearch = false;
    bool HasOwners = false; // the user can see the own ones only
    bool MayDelete = false;
    bool MailsToMany = false;
};

// The list of customers, divisions, contacts, vendors, order searches and matches: on the desktop it opens the chosen
// record, as a lookup it gives its cells to a field.
class TvwL : public TListForm
{
public:
    struct TLookup {
        QString Search, Parameters; // behind the search text
        QString NewOf;              // whose a new record will be
        QString Current;            // the record that the field holds
        QStringList Hidden;         // columns that say the same in every row
    };
    explicit TvwL(const TListKind &kind, const TLookup &lookup = {}, bool isLookup = true);

    void Design() override;
    void FormShow() override;
    void CalledAgain() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void RecordSaved(const QString &screenId, const QString &id) override;
    void mnuSelectClick() override;
    void mnuRefreshClick() override { Search(false); }
    void EnableDisable() override;

    QWidget *pnlTop = Own<QWidget>("pnlTop");
    TJexxEdit *pdeCriteria = Own<TJexxEdit>("pdeCriteria");
    TJexButton *bSearch = Own<TJexButton>("bSearch");
    TJexCheckbox *pdckMyOnly; // of order searches and matches

protected:
    void New() override;
    void FitHeight() override {} // the next search may find more

private:
    QString SearchParameters(const QString &text) const;
    void Search(bool asked);
    bool FollowsChanges() const;
    QStringList Keys() const;
    void Delete();
    void Rename();
    void ChangeOwner();
    void SendToService();
    const TListKind &FPick;
    const TLookup FGiven;
    const bool FIsLookup; // it gives its cells to a field
    TMenuItem *FDelete, *FRename, *FMail, *FService;
};

// Let the user choose a record, or a new one: then the key is empty. Nothing when the list was closed.
std::optional<QString> ChooseOrNew(const TListKind &kind, const QString &search = {});
std::optional<QString> ChooseQuillon(const QString &job);

// Let the user choose a record for a key field; the names of what was chosen come back. False when nothing was.
bool LookUpCustomer(TJexxEdit &customer, QString &name);
bool LookUpDivision(TJexxEdit &division, QString &customerName);
bool LookUpVendor(TJexxEdit &vendor, QString &name, bool affiliatedOnly = false, bool deductionOnly = false);
struct TBillingProfileChoice {
    QString Key, CustomerID, CustomerName, Description;
};
bool LookUpBillingProfile(TJexxEdit &profile, TBillingProfileChoice &chosen);
// The key of what was typed: its zeros are filled in, a name is looked for.
QString TypedBillingProfile(TJexxEdit &profile);
bool LookUpProfileOfCustomer(TJexxEdit &profile, const QString &customerId, const QString &branch = {});
struct TContactChoice {
    QString Key, Name, Phone, Extension, Facsimile, Email;
};
bool LookUpContact(TJexxEdit &contact); // among all of them
// Contacts of a customer, or of a division's; with neither among all. The list opens at the one whose key is given.
bool LookUpContact(const QString &customerId, const QString &divisionId, TContactChoice &chosen);
bool LookUpPastEmployer(const QString &employeeId, TJexxEdit &employer, QString &name);
bool LookUpWorksiteSupplement(const QString &customerId, QString &supplementId, QString &description);

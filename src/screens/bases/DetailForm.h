#pragma once

#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "screens/bases/RecordForm.h"
#include "screens/bases/RecordOwner.h"
#include "screens/register/ScreenRegister.h"

#include <span>

class TDetailForm;

// A record that belongs to an employee, a customer, a division or an order: a licence, a competitor, a requirement ...
// Each area enters a table of them, with a function that says what fields they have:
//
//     static void Competitor(TDetailForm &, Page &page) { page.New<TJexxDate>("pdeDate", "Date", "ActualDate"); ... }
//     static const TDetailKind Kinds[] = {{.Loader = TLoader::LoadCustomerCompetitorForm,
//                                          .ScreenID = "CM04",
//                                          .Name = "frmCustCompetitor",
//                                          .Table = "CustomerCompetitor",
//                                          .Owner = "Customer_ID",
//                                          .Key = "Competitor_ID",
//                                          .Design = Competitor}};
//     static const bool Entered = EnterDetails(Kinds);
struct TDetailKind {
    TLoader Loader;
    const char *ScreenID;
    const char *Name; // under which the captions that users change are stored
    const char *Table;
    const char *Owner;        // "Employee_ID", "Customer_ID", "Division_ID" or "Order_ID"
    const char *Key = "";     // its own key from a sequence; empty: the owner has one such record
    const char *CodeKey = ""; // in place of a key of its own: a code that the user chooses
    void (*Design)(TDetailForm &form, Page &page) = nullptr;
    const char *Dossier = "";                                          // what prints it, where it isn't the name
    const char *InUse = "";                                            // what is told when others refer to it
    void (*Summary)(const QString &ownerId, QWidget &label) = nullptr; // tells of the owner, in place of the usual
    TUser::TPermission Needs = nullptr;                                // the user's own, to change it
};
// Enters them in the register of screens. The request's Key is the record, none for a new one, and its Context the
// owner; where the owner has one such record, the Key is the owner. Those of employees that the table of screens names
// as steps are shown by the directed add.
bool EnterDetails(std::span<const TDetailKind> kinds);

class TDetailForm : public TRecordForm
{
public:
    explicit TDetailForm(const TDetailKind &kind);
    // Opens the screen of a record, or comes back to the one that is open for it.
    static void Load(const TDetailKind &kind, const TOpenRequest &request);
    const QString &OwnerID() const { return FOwnerID; }
    const char *OwnerColumn() const { return FKind.Owner; }
    void MayMove();             // to another owner. For the function Design of a record with a key of its own
    QString Code() const;       // what the user chose, or what is stored
    QString DivisionID() const; // whose contacts are offered

    // What is special about a kind. Design sets them.
    std::function<void()> OnNew;        // further defaults of a new record
    std::function<void()> OnLoaded;     // what follows from the fields, after every load
    std::function<void()> OnCodeChosen; // for a new record
    std::function<bool()> OnCheck;      // the last check before the save: return form.Refuse("...", field);
    std::function<bool()> OnSave;       // what else belongs to the record, in the transaction of its save
    std::function<void()> OnAdded;      // once a new record is stored
    std::function<QString()> OnDelete;  // what goes with the record, for the question: "- 2 attachments \r"
    std::function<void()> OnRefresh;    // after every load, and when somebody comes back: what others may have changed
    using TRecordForm::MustBeOfCustomer;
    using TRecordForm::Refuse;

    void Design() override;
    void FormShow() override;
    void FormActivate() override;
    void SetButtons(bool updateMode) override;

protected:
    TTableRecord Key() const override;
    QString LockID() const override;
    QString OwnerKey() const override { return FOwnerID; }
    QString NewKey() override;
    bool KeyIsTyped() const override { return *FKind.CodeKey; }
    bool MayEdit() const override { return TRecordForm::MayEdit() && (!FKind.Needs || User.*FKind.Needs); }
    void FieldsLoaded() override;
    void PrepareNewRecord() override { Fire(OnNew); }
    void ShowRelated() override { Fire(OnLoaded); }
    bool MayBeSaved() override;
    bool SaveRelated(bool) override { return !OnSave || OnSave(); }
    void Saved(bool isNew) override
    {
        if (isNew)
            Fire(OnAdded);
    }
    bool MayBeDeleted() override;
    bool DeleteRecord() override;
    QString DeletedMessage() const override;

private:
    TJexxEditKey *CodeField() const;
    bool OfClient() const;
    void CodeExit();
    TJexxEditKey &OwnerField() const;
    void OwnerExit();

    const TDetailKind &FKind;
    const TRecordOwner FOwner;
    QString FOwnerID;
    bool FMoves = false;
};

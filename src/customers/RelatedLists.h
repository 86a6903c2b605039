#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/layout/JexPopupMenu.h"
#include "customers/CallReportMenu.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"

#include <optional>

// What belongs to a customer, a division or a contact: its orders, assignments, contacts, call reports ... One screen
// shows them all; the table in RelatedLists.cpp says which there are.
struct TClientList {
    enum TOwner { Customer, Division, Contact };
    TLoader Loader;
    const char *ScreenID, *Caption; // "List" and the owner's name come around the caption
    TOwner Owner;
    const char *Procedure; // its last column is the key of a row's record
    const char *TargetID;
    TLoader Opens;
    bool HasNew = false;
    std::optional<RecordKind> Commands = {};
    const char *More = ""; // parameters behind the owner's key
    bool KnowsHidden = false;
};

class TfrmCustListView : public TBaseViewGridForm
{
public:
    explicit TfrmCustListView(QWidget *parent = nullptr);
    void Initialize(const TClientList &list, const QString &ownerId);
    const QString &OwnerID() const { return FOwnerID; }

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void mnuSelectClick() override;
    void mnuRefreshClick() override;
    void EnableDisable() override;

    TJexPopupMenu *popCommands = Own<TJexPopupMenu>("popCommands");
    TJexCheckbox *ckShowHidden = Own<TJexCheckbox>("ckShowHidden"),
                 *chkKeepListOpen = Own<TJexCheckbox>("chkKeepListOpen");

private:
    QString Key() const; // of the current row
    void Open(const QString &key);
    void CloseUnlessKept();
    bool ShowsCallReports() const;
    TMenuItem *FNew, *FOptions, *FRelease;
    TCallReportMenu FCallReports;
    const TClientList *FList = nullptr;
    QString FOwnerID, FTitle;
};

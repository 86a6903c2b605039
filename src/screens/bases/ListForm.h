#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/layout/JexPopupMenu.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"

#include <optional>
#include <span>

class TListForm;

// A list of records on a grid. Each area enters a table of its own:
//
//     {.Loader = TLoader::LoadCustomerCompetitorList, .ScreenID = "VW20", .Caption = "List Customer Competitors - %1",
//      .Procedure = "GRID_vwCustomerCompetitor", .Key = "Competitor ID", .Owner = "Customer_ID",
//      .Opens = TLoader::LoadCustomerCompetitorForm, .New = true},
struct TListScreen {
    TLoader Loader;
    const char *ScreenID;
    const char *Caption;                       // "%1": the owner's name
    const char *Procedure;                     // answers the rows; the owner's key is its first parameter
    const char *Key;                           // the column with the key of a row's record
    const char *Owner = "";                    // "Customer_ID": whose records these are; empty: everybody's
    TLoader Opens = TLoader::None;             // what Enter opens: the row's key in Key, the owner's in Context
    bool New = false;                          // F4 makes another one
    std::optional<RecordKind> Commands = {};   // on the row's record
    void (*Design)(TListForm &list) = nullptr; // what is special about it
};
bool EnterLists(std::span<const TListScreen> lists);

// What lists of these have in common, whosever they are: the commands on a row, and the name of soft bookings.
void OfAssignments(TListForm &list);
void OfCareerOrders(TListForm &list);
void NameSoftBooked(TListForm &list); // as the agency counts them

class TListForm : public TBaseViewGridForm
{
public:
    explicit TListForm(const TListScreen &kind);
    static void Load(const TListScreen &kind, const TOpenRequest &request);
    const QString &OwnerID() const { return FOwnerID; }
    QString Key() const; // of the current row; empty without one
    QString Cell(const char *column) const { return viewGridSQL->CellText(column); }

    // ---- For the function Design of a kind
    // On the row, in Options and on a right click: opens a screen as Enter does.
    void AddOption(const QString &caption, TLoader loader);
    void AddFilter(const char *name, const QString &caption); // a check box; its state is the next parameter, 0 or 1
    std::function<QString()> Parameters;                      // in place of the owner's key, as SQL text
    std::function<bool(const QString &key)> OnOpen;           // in place of the loader; true: the list may close

    void Open(const QString &key); // empty: a new record

    void Design() override;
    void FormShow() override;
    void CalledAgain() override { mnuRefreshClick(); }
    void FormClose(TCloseAction &action) override;
    void RecordSaved(const QString &screenId, const QString &id) override;
    void mnuSelectClick() override;
    void mnuRefreshClick() override;
    void EnableDisable() override;

    TJexPopupMenu *popCommands = Own<TJexPopupMenu>("popCommands");
    TJexCheckbox *chkKeepListOpen = Own<TJexCheckbox>("chkKeepListOpen");

protected:
    virtual void New() { Open({}); }
    virtual void FitHeight(); // a short list is a low window
    void CloseUnlessKept();
    const TListScreen &FKind;
    TMenuItem *FOptions, *FNew;

private:
    void Open(const QString &key, TLoader loader);
    QString FOwnerID;
    std::vector<TJexCheckbox *> FFilters;
};

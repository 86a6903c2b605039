#pragma once

#include "platform/forms/SmoothMenu.h"
#include "screens/bases/BaseScrollForm.h"

// The base of dialogs and editors: Close, Save and Help at the left. A dialog says what it stores, and nothing else:
//
//     bool TfrmChangeRates::Save()
//     {
//         for (const QString &assignment : FTicked)
//             db1->ExecuteCommand(Sql("UPDATE OrderAssignment SET RateRGPay = ? WHERE Assignment_ID = ?", Pay(),
//             assignment));
//         return true;
//     }
//
// On Save the base takes the edit in progress, checks typed keys and required fields, asks MayBeSaved, runs Save in one
// transaction and then Finish, and closes with OK. On Close it asks when fields of a table have been changed.
//
// A colleague may have been quicker. So what the fields were loaded with (GetFields), the chosen rows of the lists, and
// what was read by ReadShown are read again when the transaction begins; if anything differs, nothing is stored, and
// the user is told what has changed.
class TBaseOKCancelForm : public TBaseScrollForm
{
public:
    explicit TBaseOKCancelForm(QWidget *parent = nullptr);

    virtual void mnuMainMenuItemClick(TMenuItem &item);
    void bSaveClick() override;

    bool ChangesMade() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexSmoothMenu *mnuMain = Own<TJexSmoothMenu>("mnuMain");

protected:
    virtual bool MayBeSaved() { return true; }       // the last check, and the place to ask; see Refuse
    virtual bool Save() { return true; }             // false, after Refuse, or an exception stores nothing at all
    virtual bool SavesAgain() const { return true; } // Save can be called anew when the server has undone its changes
    virtual bool RolledBack() { return false; }      // after such a Save, outside the transaction; true tries once more
    virtual void Saved() {}                          // mail, other screens: what doesn't belong in a transaction

    // What a dialog does instead of storing: it prints, sends, writes a file. False keeps it open, for what is left or
    // for the next one.
    virtual bool Finish();

    void CloseWithoutAsking(int result = mrOk);
    void CheckForChanges() { FCheckForChanges = true; } // Close asks for changes of other fields too
    virtual int AskToSave();                            // mrYes, mrNo or mrCancel

    void RunFormShow() override;

private:
    bool Store();
    bool AnythingToLose();
    bool StoredFieldChanged();
    bool FCheckForChanges = false;
    bool FStored = false; // Close asks nothing
    bool FSaving = false;
    QString FUntouched; // what the fields held when the dialog came up
};

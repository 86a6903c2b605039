#pragma once

#include "controls/layout/JexStatusBar.h"
#include "foundation/Context.h"
#include "screens/bases/BForm.h"

#include <QLabel>
#include <QScrollArea>

class TJexSmoothMenu;

// A screen with a menu at its left, content that scrolls, and a status bar; of a record that it can lock.
//
// Descendants place their controls on Content():
//
//     void TfrmWorkSite::Design() { Page page(Content(), "WorkSite"); page.Add(...); }
class TBaseScrollForm : public TBForm
{
public:
    explicit TBaseScrollForm(QWidget *parent = nullptr);

    void SetScreenID(const QString &id) override; // also the context and its colour
    void SetScreenContext(const QString &letters);
    TJexContext JexContext() const { return FJexContext; }

    // The record that the screen holds, and the one it belongs to (mostly the same). Reads when and by whom it was made
    // and locks it; an empty primary id is a new record.
    virtual void SetIDVariablesAndLockRow(const QString &primaryId, const QString &contextId);
    virtual void LockRow();
    void UnlockRow();
    void SetLockTableName(const QString &name) { FLockTableName = name.trimmed(); }
    bool Locked() const { return FbLocked; } // nobody else edits the record meanwhile
    const QString &PrimaryID() const { return FPrimaryID; }
    const QString &ContextID() const { return FContextID; }

    virtual bool ChangesMade(); // a new record, or a field that is not as it was loaded

    void FormCreate() override;
    void FormShow() override;
    void FormDestroy() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexStatusBar *StatusBar1 = Own<TJexStatusBar>("StatusBar1");
    QScrollArea *baseScrollBox = Own<QScrollArea>("baseScrollBox");
    QWidget *pnlLeftMenu = Own<QWidget>("pnlLeftMenu");
    QLabel *lblScreenID = Own<QLabel>("lblScreenID"); // a double click resets customised captions
    QWidget *pnlContext = Own<QWidget>("pnlContext"); // in the colour of the context

protected:
    void RunFormShow() override;
    bool eventFilter(QObject *watched, QEvent *event) override;
    QWidget *Content() const;
    void PlaceMenu(TJexSmoothMenu *menu); // in the left panel; the descendant's constructor calls it
    void SetTitle(const QString &title);  // a caption that stays, in place of the screen's name
    // The field that is being edited takes its value. False when it took the focus back: it has told why.
    [[nodiscard]] bool CommitEdit();

    // Tells what is wrong, and where; false, so that a check can end with it.
    bool Refuse(const QString &why, QWidget *field = nullptr);

    // The first step of every save: asks for the right, takes the edit in progress and checks the keys that were typed.
    // False, after telling, when one of them names no record, or when leaving the field was refused.
    bool InitializeSaveVariables();

    bool ContextExists(const QString &id) const; // the employee, customer, order ... that the screen is about

    QString FScreenContext; // the first two letters of the screen id
    QString FPrimaryID, FContextID;
    QString FCreationDate, FCreationUser, FModifyDate;
    QString FLockTableName, FCaptionHeader;
    QString FFormKey, FFormName; // for the printed dossier
    bool FbLocked = false;       // the record is locked for this screen, or new
    bool FWasNew = false;        // there was no record when the screen opened
    bool FDontSetFocus = false;  // a check for changes leaves the focus alone

private:
    void ShowID();
    void WidenToContent();
    void GetCreationData();
    TJexContext FJexContext = ctLink;
    bool FEverShown = false, FHasTitle = false;
};

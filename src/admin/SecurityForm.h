#pragma once

#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/bases/BaseScrollForm.h"

// The base of the screens that give rights: whose they are is chosen at the top, the rights stand below. Save stores
// what has been changed; whoever chooses another one or leaves without it is asked first.
class TSecurityForm : public TBaseScrollForm
{
public:
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    void bSaveClick() override;

    TJexSmoothMenu *mnuMain = Own<TJexSmoothMenu>("mnuMain");
    TJexCombo *pdcbChosen = Own<TJexCombo>("pdcbChosen");

protected:
    TSecurityForm(const char *screenId, const QString &title);

    virtual QStringList Choices() const; // users, where nothing else is told
    virtual bool OfUsers() const { return true; }
    virtual void Load() = 0;                                    // the rights of the chosen one
    virtual void Store() = 0;                                   // in a transaction
    virtual QString PendingChanges() const = 0;                 // "There are changes pending on ..."
    virtual QStringList LeftWithoutGroup() const { return {}; } // who could no longer work after saving
    virtual void ShowMode();

    void AddChosen(Page &page, const QString &caption);
    void ShowChoices(const QString &chosen); // reads them again
    void Reload();
    virtual bool MayLeave();

    QString FChosen; // "RUTH - Ruth Hale"
    QString ChosenCode() const { return pdcbChosen->CodeOrDescription(FChosen, false); }
    TMenuItem *FSave, *FCancel;
};

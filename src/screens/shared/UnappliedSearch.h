#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/layout/Page.h"
#include "screens/bases/BaseViewGridForm.h"

// The window beside a screen that applies unapplied cash: whose documents have some, and below them the documents. It
// can stay open for the next one, and comes up where it was.
class TUnappliedSearch : public TBaseViewGridForm
{
public:
    std::function<void(const QString &document)> OnChosen; // the screen takes it

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void mnuSelectClick() override;
    void EnableDisable() override;
    QString Chosen() const { return viewGridSQL->CellText("Document ID"); }

protected:
    virtual void DesignSearch(Page &) {}
    virtual void Search() { gridOwners->RefreshSQL(); }
    virtual void ShowDocuments() = 0; // of the current owner

    TJexGridSQL *gridOwners = Own<TJexGridSQL>("gridOwners");
    QLabel *lblOwners = Own<QLabel>("lblOwners"), *lblDocuments = Own<QLabel>("lblDocuments"),
           *lblSelected = Own<QLabel>("lblSelected");
    TJexCheckbox *chkKeepListOpen = Own<TJexCheckbox>("chkKeepListOpen");
};

#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/JexStatusBar.h"
#include "foundation/values/Currency.h"
#include "screens/bases/BForm.h"

#include <QLabel>

class TJexGridSQL;
class TJexPopupMenu;

// Enters the transactions of a journal entry one after the other. Enter goes to the button and presses it; the next
// transaction begins with the amount that balances the last one.
class TfrmGLJournalTransaction : public TBForm
{
public:
    // The grid lists the entry's transactions. The dialog shows its current row, or begins with a new transaction.
    TfrmGLJournalTransaction(TJexGridSQL &transactions, int journal, bool editable, bool isNew,
                             const QString &defaultDepartment);

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

private:
    void DesignMenu();
    void LoadRow();
    void Store();
    void Balance();
    void Step(int by);
    void ChooseRecentAccount();
    void ShowTotals();
    void EnableDisable();
    void FocusFirst();
    void Remember();
    void OfferAgain(const QString &description);
    Currency Difference() const; // debits less credits

    TJexCombo *pdcbDescription = Own<TJexCombo>("pdcbDescription"), *pdcbRecent = Own<TJexCombo>("pdcbRecent"),
              *pdcbAccount = Own<TJexCombo>("pdcbAccount"), *pdcbCorporation = Own<TJexCombo>("pdcbCorporation"),
              *pdcbDepartment = Own<TJexCombo>("pdcbDepartment");
    TJexxEdit *pdeSubaccount = Own<TJexxEdit>("pdeSubaccount");
    TJexNumEdit *pdneDebit = Own<TJexNumEdit>("pdneDebit"), *pdneCredit = Own<TJexNumEdit>("pdneCredit"),
                *pdneDebitTotal = Own<TJexNumEdit>("pdneDebitTotal"),
                *pdneCreditTotal = Own<TJexNumEdit>("pdneCreditTotal");
    TJexStatusBar *StatusBar1 = Own<TJexStatusBar>("StatusBar1");
    QLabel *lblNumber = Own<QLabel>("lblNumber"), *lblDifference = Own<QLabel>("lblDifference");
    TJexButton *btnDifference = Own<TJexButton>("btnDifference"), *btnUpdate = Own<TJexButton>("btnUpdate"),
               *btnPrevious = Own<TJexButton>("btnPrevious"), *btnNext = Own<TJexButton>("btnNext"),
               *btnClose = Own<TJexButton>("btnClose");
    QAction *FStartAtDescription, *FClearAccount;
    TJexGridSQL &FTransactionGrid;
    int FJournalID, FTransactionID = 0;
    QString FBatchCorporation, FDefaultDepartment;
    bool FEditable, FNewMode;
};

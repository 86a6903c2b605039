#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxMemo.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/database/Database.h"
#include "payroll/checks/CheckPrinting.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/BaseViewGridForm.h"

#include <array>
#include <deque>

// "Brevane - Print Checks": calculated batches become checks, deposit slips or paycard slips, each kind on its own tab.
class TfrmBrevanePrintChecks : public TBaseOKCancelForm
{
public:
    TfrmBrevanePrintChecks(TPayType first, TVessickData *instantPayment);

    void Design() override;
    void FormShow() override;

    struct Tab {
        TTabSheet *Page;
        TJexGridSQL *Grid;
        TJexNumEdit *Number;
    };
    TPageControl *PageControl1 = Own<TPageControl>("PageControl1");
    TTabSheet *tsChecks = Own<TTabSheet>("tsChecks", PageControl1, "Checks"),
              *tsDirectDeposit = Own<TTabSheet>("tsDirectDeposit", PageControl1, "Direct Deposit"),
              *tsPaycard = Own<TTabSheet>("tsPaycard", PageControl1, "Paycard");
    const std::array<Tab, 3> Tabs{{
        {tsChecks, Own<TJexGridSQL>("gridChecks"), Own<TJexNumEdit>("pdnumStartingCheckNumber")},
        {tsDirectDeposit, Own<TJexGridSQL>("gridDirectDeposit"), Own<TJexNumEdit>("pdnumStartingDepositNumber")},
        {tsPaycard, Own<TJexGridSQL>("gridPaycard"), Own<TJexNumEdit>("pdnumStartingPayCardNumber")},
    }};
    TJexCombo *pdcbCheckbook = Own<TJexCombo>("pdcbCheckbook"), *pdcbSorting = Own<TJexCombo>("pdcbSorting"),
              *pdcbPrinter = Own<TJexCombo>("pdcbPrinter");
    TJexxMemo *jexmemoCheckStubMessage = Own<TJexxMemo>("jexmemoCheckStubMessage");
    TJexRadioButton *rbPrintChecks = Own<TJexRadioButton>("rbPrintChecks"),
                    *rbAlignmentOnly = Own<TJexRadioButton>("rbAlignmentOnly"),
                    *rbVerifyOnly = Own<TJexRadioButton>("rbVerifyOnly");
    QLabel *lblDuplicateCheckNumber = Own<QLabel>("lblDuplicateCheckNumber");
    TJexPopupMenu *popGrid = Own<TJexPopupMenu>("popGrid");

private:
    const Tab &Current() const { return Tabs[std::size_t(PageControl1->ActivePageIndex())]; }
    TPayType PayType() const { return TPayType(PageControl1->ActivePageIndex() + 1); }
    int StartingNumber() const { return Current().Number->GetEditText().toInt(); }
    std::vector<int> TickedRows() const;
    std::vector<int> ChosenRows(); // those, else the only one
    void TickAll(bool tick);

    void ShowWhatIsLeft();
    void ShowTab();
    void RefreshGrid();
    bool PaysAtOnce() const { return FInstantPayment && !FInstantPayment->FPayrollComment.isEmpty(); }
    int RowOfInstantPayment(const TJexGridSQL &grid) const; // 0: it isn't there
    void SelectInstantPayment();
    void ReadNextNumber();
    void TellOfFailure();
    int FirstNumber(int count); // that may be printed now
    void WarnOfUsedNumbers();
    void OptionChosen();

    bool MayBePrinted();
    bool DepositsHaveTheirCheckbook(const std::vector<int> &rows);
    std::deque<RecordLock> LockBatches(const std::vector<int> &rows);
    void PrintNow(TEnumPrintDestination destination);
    bool Print(TEnumPrintDestination destination, TEnumCheckAlignment alignment); // false: nothing is on paper
    void WriteManualChecks();
    void ConfirmWhatIsInThePrinter();
    void RollBack();

    const TPayType FFirst;
    TVessickData *FInstantPayment;
    int FOffered = 0; // the next number, when it was read: another one was typed
    TMenuItem *FPrint, *FPreview, *FManual, *FSelectAll, *FUnselectAll;
};

// Which checks came out of the printer as they should? The others wait for the next run.
class TfrmBrevaneConfirmChecks : public TBaseViewGridForm
{
public:
    TfrmBrevaneConfirmChecks(const QString &batch, TPayType payType);
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void mnuSelectClick() override; // saves
    void ConnectionReplaced() override;

    TJexPopupMenu *popGrid = Own<TJexPopupMenu>("popGrid");

private:
    void ConfirmAbove();
    void DropUnconfirmed();
    bool FSaved = false;
};

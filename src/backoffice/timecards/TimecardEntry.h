#pragma once

#include "backoffice/timecards/Timecard.h"
#include "backoffice/timecards/TimecardGrid.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexGroupBox.h"
#include "controls/layout/JexPopupMenu.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <QLabel>

// What a timecard is entered for.
struct TTimecardRequest {
    int BatchKey = 0;
    QString BatchType, Branch, Frequency;
    QDate BatchEndingDate, StartDate;
    QString TimecardKey = "-1"; // "-1": a new one
    bool CanEditPayroll = false, CanEditBilling = false;
    bool IsApproved = false; // that is why neither can be edited
    QString AssignmentKey;   // of a new one, when it was looked up before
};

// "Advanced Timecard": the hours of one employee for one assignment and week, or the invoice entry of a placement. All
// of it by keyboard: the employee's number, Enter, hours, "/" for the same employee's next timecard or "*" for the next
// employee.
class TfrmPennonAdvanced : public TBaseOKCancelForm
{
public:
    TfrmPennonAdvanced();
    void Initialize(const TTimecardRequest &request);

    // What the next timecard of the batch begins with.
    QDate WeekEnding() const { return dfWeekEnding->GetDate(); }
    QDate StartDate() const { return dfStartDate->GetDate(); }
    QString Frequency() const { return pdcmbFrequency->GetCDCode(); }
    bool IsStored() const { return FTimecard->IsStored(); }

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;
    bool ChangesMade() override;

    TPageControl *pcMain = Own<TPageControl>("pcMain");
    TTabSheet *tsTimecard = Own<TTabSheet>("tsTimecard", pcMain, "Timecard"),
              *tsDeductions = Own<TTabSheet>("tsDeductions", pcMain, "Deductions");
    TJexxEdit *dfEmployeeKey = Own<TJexxEdit>("dfEmployeeKey"), *dfOrderNumber = Own<TJexxEdit>("dfOrderNumber"),
              *dfAssignmentKey = Own<TJexxEdit>("dfAssignmentKey"),
              *dfDocumentNumber = Own<TJexxEdit>("dfDocumentNumber"), *dfInvoiceId = Own<TJexxEdit>("dfInvoiceId"),
              *pdePONumber = Own<TJexxEdit>("pdePONumber");
    TJexxDate *dfWeekEnding = Own<TJexxDate>("dfWeekEnding"), *dfStartDate = Own<TJexxDate>("dfStartDate");
    TJexCombo *dfCheckHandling = Own<TJexCombo>("dfCheckHandling"), *pdcmbFrequency = Own<TJexCombo>("pdcmbFrequency");
    TJexNumEdit *dfDaysWorked = Own<TJexNumEdit>("dfDaysWorked"), *dfWeeksWorked = Own<TJexNumEdit>("dfWeeksWorked");
    TJexCheckbox *pdcbOverrideACAFee = Own<TJexCheckbox>("pdcbOverrideACAFee");
    QLabel *lblEmployee = Own<QLabel>("lblEmployee"), *lblJob = Own<QLabel>("lblJob"),
           *lblComment = Own<QLabel>("lblComment"), *lblTimecardType = Own<QLabel>("lblTimecardType"),
           *lblWorkState = Own<QLabel>("lblWorkState"), *lblRates = Own<QLabel>("lblRates"),
           *lblBurden = Own<QLabel>("lblBurden");
    TJexGroupBox *AdditionalBurdenGroup = Own<TJexGroupBox>("AdditionalBurdenGroup");
    TJexButton *btnBurden = Own<TJexButton>("btnBurden"), *btnCalculator = Own<TJexButton>("btnCalculator");
    TTimecardGrid *Grid = Own<TTimecardGrid>("Grid");
    TJexGridSQL *gridDeductions = Own<TJexGridSQL>("gridDeductions");
    TJexPopupMenu *popLine = Own<TJexPopupMenu>("popLine");

protected:
    bool MayBeSaved() override;
    bool Save() override;
    void Saved() override;
    int AskToSave() override;

private:
    void DesignTimecard();
    void ShowFieldsOfKind(bool isCareer);
    void ShowFields();     // of the timecard as it was loaded
    void ShowAssignment(); // what follows from the assignment or order
    void Collect();        // the fields into the timecard
    bool IsModified() const;
    bool
    IsToBeStored() const; // also a new one whose person was chosen: closing it loses nothing, saving it wants hours

    void EmployeeEntered();
    QString OnlyAssignmentOf(const QString &employee) const; // empty: there are several, or none
    void SearchEmployee(const QString &text);
    void SearchOrder();
    void Choose(const QString &record);
    void InvoiceEntered();
    void LookupInvoice();
    void LineChanged();
    void EditOtherInfo(int page);
    void ClearDiscounts(bool all);
    void ShowBurden();
    void EditBurden();

    void RefreshDeductions();
    QString Company() const; // that pays these hours
    void EditDeduction(const QString &rowKey);
    void DeleteDeduction();
    void EnableDeductions();
    void AskAboutDeductions(); // that were entered for the employee who had this timecard

    TTimecardRequest FRequest;
    std::unique_ptr<TTimecard> FTimecard;
    TTimecardLine *FMenuLine = nullptr; // the one that was right-clicked
    TMenuItem *FAddDeduction, *FEditDeduction, *FDeleteDeduction;
    QString FChosen;        // the employee or order as it stands in its field
    QString FDeductedFrom;  // the employee for whom deductions may have been entered with this timecard
    QString FMoved;         // which of them are another one's, as a condition
    bool FReplaces = false; // another employee or order than the stored timecard's
    bool FDropEmpty = false, FKeepEmployee = false, FSearching = false, FHasAsked = false;
};

void ResetNoPrompt(); // "Yes to All" counts no longer

#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexDateTime.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "orders/assignments/PayCodes.h"
#include "orders/assignments/QuickOffer.h"
#include "orders/assignments/RateFields.h"
#include "orders/schedules/ScheduledHours.h"
#include "screens/bases/BaseOKCancelForm.h"

// What an employee answered to the offer of a temporary order. An accepted offer makes the assignment; its terms come
// from the order and can be changed here.
class TfrmQuillonAssignOffer : public TBaseOKCancelForm
{
public:
    explicit TfrmQuillonAssignOffer(const TOfferRequest &request);
    const QString &LastResponse() const { return FLastResponse; } // empty when nothing was saved

    void Design() override;
    void FormShow() override;
    void FormActivate() override;
    void FormClose(TCloseAction &action) override;
    bool ChangesMade() override;

    std::array<TJexRadioButton *, 4> Results; // in the order of TOfferResult
    TJexDateTime *pdmeStart = Own<TJexDateTime>("pdmeStart");
    TRateFields Rates{*this};
    TPayCodeButton PayCodes{*this}, VendorPayCodes{*this, true};
    TJexNumEdit *pdneWeeklyHours = Own<TJexNumEdit>("pdneWeeklyHours"),
                *pdneHoursTotal = Own<TJexNumEdit>("pdneHoursTotal");
    TJexxDate *pdmeEndEstimate = Own<TJexxDate>("pdmeEndEstimate");
    TJexxEdit *pdeSchedule = Own<TJexxEdit>("pdeSchedule");
    TJexCheckbox *pdckSoftBooked = Own<TJexCheckbox>("pdckSoftBooked"), *pdckHistory = Own<TJexCheckbox>("pdckHistory"),
                 *pdckCalendar = Own<TJexCheckbox>("pdckCalendar");
    TJexCombo *pdcbReason = Own<TJexCombo>("pdcbReason"), *pdcbTaxState = Own<TJexCombo>("pdcbTaxState");
    TJexxMemo *pdmComment = Own<TJexxMemo>("pdmComment");
    QLabel *lblReason = Own<QLabel>("lblReason"); // why the offer can't be accepted

protected:
    bool MayBeSaved() override;
    bool HasRates(); // or may do without
    bool Save() override;
    bool RolledBack() override;
    void Saved() override;

private:
    void DesignAccepted(Page &page);
    void DesignSchedule(Page &group);
    void DesignVendor(Page &group);
    void DesignTaxesAndSales(Page &group);
    void DesignInvoice(Page &group);

    TOfferResult Result() const;
    bool FollowsAnother() const { return FRequest.Previous && !FRequest.Previous->Accepted_AssignmentID.isEmpty(); }
    void ResultChosen();
    void ProposeTime();
    QString ProposedStart() const;
    void ShowAnswer(const char *reasons, const char *caption, const TPreviousQuillonOfferResponse::TAnswer *previous);
    void Reload();
    void LoadOrder();
    void ShowSummaries();
    void ShowTaxState();
    void ShowInvoiceFields();
    void ShowSchedule();
    void ShowPayCodes();
    void ReadCounts();
    void AllowAccepted();
    QString WhyNotAccepted() const;
    void OpenCalendar();
    bool StoreAssignment();
    bool MayStillBePlaced();
    void Discard();                           // what belongs to an assignment that doesn't come about
    std::vector<TJexPanel *> Answers() const; // what the user fills in
    QString Reason() const { return pdcbReason->GetEditText().section("- ", 1).trimmed(); }

    const TOfferRequest FRequest;
    const QString FEmployeeName;
    const QString FTemporaryID; // of the pay codes' rates, as long as there is no assignment
    QString FAssignmentID, FLastResponse;
    QString FTaken;   // somebody else was faster
    QString FRefusal; // what spoke against it when it was opened
    TEligibility FEligibility;
    TRateContext FRateContext;
    DateTime FOrderStart;
    int FOnOrder = 0, FOfEmployee = 0; // assignments as the user has seen them
    bool FIsProvisional = false;       // made for the calendar; goes unless the offer is accepted
    bool FIsAdvanced = false, FFirstAcceptance = true, FResultChosen = false;
    TScheduledHours FHours{*pdmeStart, *pdmeEndEstimate, *pdneWeeklyHours, *pdneHoursTotal};

    TMenuItem *FBrowser;
    QWidget *pnlAccepted = Own<QWidget>("pnlAccepted"), *pnlAnswer = Own<QWidget>("pnlAnswer");
    QLabel *lblOrder = Own<QLabel>("lblOrder"), *lblEmployee = Own<QLabel>("lblEmployee"),
           *lblReceivables = Own<QLabel>("lblReceivables"), *lblBillingOffer = Own<QLabel>("lblBillingOffer"),
           *lblPayGrade = Own<QLabel>("lblPayGrade"), *lblVendor = Own<QLabel>("lblVendor"),
           *lblShifts = Own<QLabel>("lblShifts"), *lblOrderSchedule = Own<QLabel>("lblOrderSchedule");
    TJexxEditKey *pdeVendorKey = Own<TJexxEditKey>("pdeVendorKey");
    TJexButton *pbCalendar = Own<TJexButton>("pbCalendar");
    std::array<TJexxEdit *, 3> FInvoiceFields;
    TJexxEdit *pdePurchaseOrder = Own<TJexxEdit>("pdePurchaseOrder");
};

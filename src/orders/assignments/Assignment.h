#pragma once

#include "controls/fields/JexDateTime.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxMemo.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexGroupBox.h"
#include "orders/assignments/PayCodes.h"
#include "orders/assignments/RateFields.h"
#include "orders/master/Commissions.h"
#include "orders/master/HealthFee.h"
#include "orders/schedules/ScheduledHours.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/RecordMaster.h"

// An assignment: one employee on one temporary order, with the rates, the schedule and how it ended. New ones come from
// an offer.
class TfrmAssignment : public TRecordMaster
{
public:
    TfrmAssignment();
    QString OrderID() const { return pdeOrderID->GetEditText(); }
    void RefreshPayCodeCount();
    QDate ScheduleDay; // on which the schedule's calendar opens; none: today

    void Design() override;
    void FormShow() override;
    void FormDestroy() override;
    void SetButtons(bool updateMode) override;

    TPageControl *pcAssignment = Own<TPageControl>("pcAssignment");
    TTabSheet *tsMain = Own<TTabSheet>("tsMain", pcAssignment, "Main"),
              *tsRates = Own<TTabSheet>("tsRates", pcAssignment, "Rates"),
              *tsBilling = Own<TTabSheet>("tsBilling", pcAssignment, "Billing"),
              *tsCommissions = Own<TTabSheet>("tsCommissions", pcAssignment, "Commissions"),
              *tsCredentials = Own<TTabSheet>("tsCredentials", pcAssignment, "Credentials"),
              *tsSymmetry = Own<TTabSheet>("tsSymmetry", pcAssignment, "Symmetry");

    // Who works where
    QLabel *lblNumbers = Own<QLabel>("lblNumbers"), *lblWarning = Own<QLabel>("lblWarning");
    TJexxEdit *pdeEmployeeID = Own<TJexxEdit>("pdeEmployeeID"), *pdeOrderID = Own<TJexxEdit>("pdeOrderID"),
              *pdeDivisionID = Own<TJexxEdit>("pdeDivisionID"), *pdeCustomerID = Own<TJexxEdit>("pdeCustomerID");
    QLabel *lblEmployee = Own<QLabel>("lblEmployee"), *lblOrder = Own<QLabel>("lblOrder"),
           *lblDivision = Own<QLabel>("lblDivision");
    TJexCheckbox *pdckSoftBooked = Own<TJexCheckbox>("pdckSoftBooked");

    // When
    TJexGroupBox *grpSchedule = Own<TJexGroupBox>("grpSchedule");
    TJexDateTime *pdmeStart = Own<TJexDateTime>("pdmeStart");
    TJexxDate *pdmeEndEstimate = Own<TJexxDate>("pdmeEndEstimate");
    TJexxEdit *pdeEndEstimateComment = Own<TJexxEdit>("pdeEndEstimateComment");
    TJexNumEdit *pdneWeeklyHours = Own<TJexNumEdit>("pdneWeeklyHours"),
                *pdneHoursTotal = Own<TJexNumEdit>("pdneHoursTotal");
    TJexxEdit *pdeSchedule = Own<TJexxEdit>("pdeSchedule");
    QLabel *lblShifts = Own<QLabel>("lblShifts"); // of the advanced schedule
    TJexButton *pbCalendar = Own<TJexButton>("pbCalendar"), *pbShifts = Own<TJexButton>("pbShifts");

    // How it ended
    TJexxDate *pdmeEndActual = Own<TJexxDate>("pdmeEndActual");
    TJexCombo *pdcbEndReason = Own<TJexCombo>("pdcbEndReason");
    TJexxMemo *pdmEndComment = Own<TJexxMemo>("pdmEndComment");
    std::array<TJexRadioButton *, 4> SendBack;

    // Rates and billing
    TRateFields Rates{*this};
    TPayCodeButton PayCodes{*this}, VendorPayCodes{*this, true};
    TJexxEditKey *pdeVendorKey = Own<TJexxEditKey>("pdeVendorKey");
    QLabel *lblVendor = Own<QLabel>("lblVendor");
    std::array<TJexNumEdit *, 3> VendorRates;
    TJexNumEdit *pdneCareerFee = Own<TJexNumEdit>("pdneCareerFee");
    THealthFee HealthFee{*this};
    std::array<TJexxEdit *, 3> InvoiceFields, UserFields;
    TJexxEdit *pdePurchaseOrder = Own<TJexxEdit>("pdePurchaseOrder");
    TJexCombo *pdcbTaxState = Own<TJexCombo>("pdcbTaxState"), *pdcbTaxLocal = Own<TJexCombo>("pdcbTaxLocal"),
              *pdcbCommissionUser = Own<TJexCombo>("pdcbCommissionUser"), *pdcbOwner = Own<TJexCombo>("pdcbOwner"),
              *pdcbCommissionPlan = Own<TJexCombo>("pdcbCommissionPlan");
    TJexxEditKey *pdeSOCCode = Own<TJexxEditKey>("pdeSOCCode");
    QLabel *lblSOC = Own<QLabel>("lblSOC");
    TCommissions Commissions{*this};

    TJexGridSQL *gridCredentials = Own<TJexGridSQL>("gridCredentials"), *gridTaxes = Own<TJexGridSQL>("gridTaxes");
    TJexCheckbox *pdckInactiveTaxes = Own<TJexCheckbox>("pdckInactiveTaxes");

protected:
    void ShowRelated() override;
    bool MayBeSaved() override;
    void Saved(bool isNew) override;
    bool MayBeDeleted() override;
    QString DeletedMessage() const override { return LeftAtService().trimmed(); }
    void Deleted() override;
    QString RecordName() const override;
    QString Title() const override { return FCaptionHeader + ' ' + ID() + " - " + RecordName(); }

private:
    void DesignMainPage(Page &page);
    void DesignSchedule(Page &group);
    void DesignEnd(Page &group);
    void DesignRatesPage(Page &page);
    void DesignBillingPage(Page &page);
    void DesignGrids();
    void ShowSchedule();
    void RespectDoNotService();
    void CheckStateTaxes();
    void VendorExit();
    void PageShown();
    bool ActualEndIsMeant();
    void OfferEstimatedEnd(QDate end);
    void TellDoubts();
    void GoOnAfter(QDate end, const QString &what);
    void Reopened(QDate ended);
    void StartsLater(QDate start);
    bool FillsPlace() const;
    int SendBackCode() const;
    void OpenCalendar();
    void ShowTime();

    TScheduledHours FHours{*pdmeStart, *pdmeEndEstimate, *pdneWeeklyHours, *pdneHoursTotal};
    TRateContext FRateContext;
    const bool FUsingTaxEngine;
    bool FMayChange = true;
    QDate FStarts, FLasts, FEnded; // as they are stored
    bool FFillsPlace = false, FSoftBooked = false;
    int FSendBackCode = 0;
};

// An order whose last assignment has ended can be closed as well: asks, and leads there.
void OfferToCloseOrder(const QString &orderId, const char *question);
// Somebody isn't to be sent back after these assignments, but may be booked there again.
void OfferToEndUnwanted(const QStringList &assignments);

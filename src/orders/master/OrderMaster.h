#pragma once

#include "controls/layout/JexGroupBox.h"
#include "orders/assignments/PayCodes.h"
#include "orders/assignments/RateFields.h"
#include "orders/master/HealthFee.h"
#include "orders/master/OrderAssignments.h"
#include "orders/master/OrderForm.h"
#include "orders/schedules/ScheduledHours.h"
#include "platform/forms/StringGrid.h"

// The master of a temporary order: how many people a division needs, from when to when, at which rates, and who works
// on it.
class TfrmOrderMaster : public TOrderForm
{
public:
    TfrmOrderMaster();
    void UpdateInformation(); // its assignments have changed
    void DuplicateOrder() override;
    void CopyFromLibrary(const TLibraryOrder &order) override;
    void Assign(const QString &employeeId) override;
    TWage Wage() const override { return {Rates.Pay[0]->GetValue(), Rates.Pay[0]->GetValue()}; }
    QDate ScheduleDay; // on which the schedule's calendar opens; none: today

    void Design() override;
    void FormDestroy() override;
    void SetButtons(bool updateMode) override;
    bool ChangesMade() override;

    TTabSheet *tsMain = Own<TTabSheet>("tsMain", pcOrder, "Main"),
              *tsPayBill = Own<TTabSheet>("tsPayBill", pcOrder, "Pay / Bill"),
              *tsAdditional = Own<TTabSheet>("tsAdditional", pcOrder, "Additional"),
              *tsCategories = Own<TTabSheet>("tsCategories", pcOrder, "Categories"),
              *tsInternet = Own<TTabSheet>("tsInternet", pcOrder, "Internet"),
              *tsPosting = Own<TTabSheet>("tsDataFrenzy", pcOrder, "Job Posting"),
              *tsControl = Own<TTabSheet>("tsControl", pcOrder, "Control"),
              *tsAssignments = Own<TTabSheet>("tsAssignments", pcOrder, "Assignments");

    // Main
    TJexxEditKey *pdeStartContactKey = Own<TJexxEditKey>("pdeStartContactKey");
    QLabel *lblStartContact = Own<QLabel>("lblStartContact");
    TJexxEdit *pdeStartComment = Own<TJexxEdit>("pdeStartComment");
    TJexNumEdit *pdneScheduleHoursTotal = Own<TJexNumEdit>("pdneScheduleHoursTotal");
    TJexDateTime *pdmeStart = Own<TJexDateTime>("pdmeStart");
    TJexxDate *pdmeEndEstimate = Own<TJexxDate>("pdmeEndEstimate");
    TJexxEdit *pdeEndEstimateComment = Own<TJexxEdit>("pdeEndEstimateComment");
    TJexNumEdit *pdneWeeklyHours = Own<TJexNumEdit>("pdneWeeklyHours"),
                *pdneQuantityNeeded = Own<TJexNumEdit>("pdneQuantityNeeded");
    TJexxEdit *pdeSchedule = Own<TJexxEdit>("pdeSchedule");
    QLabel *lblShort = Own<QLabel>("lblShort");
    TJexGroupBox *grpSchedule = Own<TJexGroupBox>("grpSchedule"),
                 *grpAdvancedSchedule = Own<TJexGroupBox>("grpAdvancedSchedule");
    QLabel *lblAdvancedSchedule = Own<QLabel>("lblAdvancedSchedule");
    TJexButton *pbCalendar = Own<TJexButton>("pbCalendar");

    // Pay / Bill
    TRateFields Rates{*this};
    TJexCombo *pdcbUCState = Own<TJexCombo>("pdcbUCState"), *pdcbLocalTaxCode = Own<TJexCombo>("pdcbLocalTaxCode"),
              *pdcbSickPlan = Own<TJexCombo>("pdcbSickPlan"), *pdcbVacationPlan = Own<TJexCombo>("pdcbVacationPlan");
    THealthFee HealthFee{*this};
    TPayCodeButton PayCodes{*this};

    // Additional
    TJexxEditKey *pdeSupplementID = Own<TJexxEditKey>("pdeSupplementID");
    QLabel *lblSupplement = Own<QLabel>("lblSupplement");
    TJexxEdit *pdeUser1 = Own<TJexxEdit>("pdeUser1"), *pdeUser2 = Own<TJexxEdit>("pdeUser2"),
              *pdeUser3 = Own<TJexxEdit>("pdeUser3");
    TJexNumEdit *pdneLowerSalary = Own<TJexNumEdit>("pdneLowerSalary"),
                *pdneUpperSalary = Own<TJexNumEdit>("pdneUpperSalary"),
                *pdneCareerFee = Own<TJexNumEdit>("pdneCareerFee");
    TJexCombo *pdcbMethodPayment = Own<TJexCombo>("pdcbMethodPayment");

    // Categories
    TJexCombo *pdcbConfidence = Own<TJexCombo>("pdcbConfidence");
    TJexxEditKey *pdeSOCCode = Own<TJexxEditKey>("pdeSOCCode");
    QLabel *lblSOC = Own<QLabel>("lblSOC");
    TJexxEdit *pdeSpecialty = Own<TJexxEdit>("pdeSpecialty");
    TStringGrid *FSpecialtyGrid = Own<TStringGrid>("FSpecialtyGrid"); // code in column 2, years in column 3

    // Internet: the web timecards
    TJexCheckbox *pdckExpenses = Own<TJexCheckbox>("pdckExpenses");
    TJexxEdit *pdeApproverMail = Own<TJexxEdit>("pdeApproverMail"), *pdeTemplateID = Own<TJexxEdit>("pdeTemplateID");
    TJexNumEdit *pdneGroupID = Own<TJexNumEdit>("pdneGroupID");

    // Control
    TJexCombo *pdcbPerformance = Own<TJexCombo>("pdcbPerformance");

    TOrderAssignments Assignments{*this, tsAssignments};

protected:
    void PrepareNewRecord() override;
    void ShowRelated() override;
    bool MayBeSaved() override;
    bool SaveRelated(bool isNew) override;
    void Saved(bool isNew) override;
    QString AddedMessage() const override;
    void DivisionTaken(const TDivisionFacts &division) override;
    void BillingChanged() override { Rates.Show(); }
    void ProfileTaken(bool chosen) override;
    THealthFee *Fee() override { return &HealthFee; }
    void TakeFromProfile() override;
    void TakeRemainingDefaults() override;
    bool IsHandedDown(const TJexPanel &field) const override;
    void PageShown() override;

private:
    void DesignMainPage(Page &page);
    void DesignSchedule(Page &column);
    void DesignPayBillPage(Page &page);
    void DesignAdditionalPage(Page &page);
    void DesignCategoriesPage(Page &page);
    void DesignInternetPage(Page &page);
    void DesignControlPage(Page &page);
    void MakeMenu();
    void ShowShort(int active, int inProcessing);
    void ShowAdvancedSchedule();
    void LoadSpecialties();
    QStringList Specialties() const;
    void SaveSpecialties();
    bool WCCodeIsActive();
    bool EndIsMeant();
    void CopyFromOriginal();
    TRateContext RateContext() const;

    TScheduledHours FHours{*pdmeStart, *pdmeEndEstimate, *pdneWeeklyHours, *pdneScheduleHoursTotal};
    bool FSpecialtyChanged = false;
    int FWebTemplate = 0;               // of the billing profile
    int FActive = 0, FInProcessing = 0; // assignments; the latter are only soft-booked
    TMenuItem *FQuickAssign, *FMatch;
    QAction *FConvert;
};

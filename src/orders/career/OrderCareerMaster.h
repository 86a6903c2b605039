#pragma once

#include "controls/fields/JexLinkEdit.h"
#include "controls/fields/JexxPhone.h"
#include "orders/career/Conversion.h"
#include "orders/master/Commissions.h"
#include "orders/master/OrderForm.h"

// The master of a career order: somebody is sought whom the customer hires for good, for a fee on the salary.
class TfrmOrderCareerMaster : public TOrderForm
{
public:
    TfrmOrderCareerMaster();
    void RefreshPlacement(); // somebody was placed, or has fallen off
    void DuplicateOrder() override;
    void ConvertFrom(const TOrderConversion &source); // a new order, in place of Open
    const TOrderConversion &Source() const { return FConversion; }
    void CopyFromLibrary(const TLibraryOrder &order) override;
    void Assign(const QString &employeeId) override { PlaceEmployee(employeeId); }
    TWage Wage() const override { return {pdneLowerSalary->GetValue(), pdneUpperSalary->GetValue(), true}; }

    void Design() override;
    void SetButtons(bool updateMode) override;

    TTabSheet *tsMain = Own<TTabSheet>("tsMain", pcOrder, "Main"),
              *tsAdditional = Own<TTabSheet>("tsAdditional", pcOrder, "Additional"),
              *tsBilling = Own<TTabSheet>("tsBilling", pcOrder, "Billing / Invoicing"),
              *tsPlacement = Own<TTabSheet>("tsPlacement", pcOrder, "Placement"),
              *tsInternet = Own<TTabSheet>("tsInternet", pcOrder, "Internet"),
              *tsPosting = Own<TTabSheet>("tsDataFrenzy", pcOrder, "Job Posting"),
              *tsControl = Own<TTabSheet>("tsControl", pcOrder, "Control"),
              *tsCommissions = Own<TTabSheet>("tsCommissions", pcOrder, "Commissions");

    // Main
    TJexxPhone *pdmeTakenFacsimile = Own<TJexxPhone>("pdmeTakenFacsimile");
    TJexLinkEdit *pdeTakenEmail = Own<TJexLinkEdit>("pdeTakenEmail");
    TJexNumEdit *pdneLowerSalary = Own<TJexNumEdit>("pdneLowerSalary"),
                *pdneUpperSalary = Own<TJexNumEdit>("pdneUpperSalary"),
                *pdneAdditional = Own<TJexNumEdit>("pdneAdditional");
    QLabel *lblTotalCompensation = Own<QLabel>("lblTotalCompensation");
    TJexxDate *pdmeStart = Own<TJexxDate>("pdmeStart"), *pdmeOpenedSince = Own<TJexxDate>("pdmeOpenedSince"),
              *pdmeEndEstimate = Own<TJexxDate>("pdmeEndEstimate");

    // Additional
    TJexxMemo *pdmRequired = Own<TJexxMemo>("pdmRequired"), *pdmOther = Own<TJexxMemo>("pdmOther"),
              *pdmInstructions = Own<TJexxMemo>("pdmInstructions"), *pdmRelocation = Own<TJexxMemo>("pdmRelocation");

    // Billing / Invoicing
    TJexNumEdit *pdnePlacementFee = Own<TJexNumEdit>("pdnePlacementFee");
    QLabel *lblPotentialIncome = Own<QLabel>("lblPotentialIncome"), *lblFeeSchedule = Own<QLabel>("lblFeeSchedule"),
           *lblSignedLetter = Own<QLabel>("lblSignedLetter");
    TJexxDate *pdmeInvoiceDate = Own<TJexxDate>("pdmeInvoiceDate"),
              *pdmeInvoicePrinted = Own<TJexxDate>("pdmeInvoicePrinted");
    TJexxEdit *pdeInvoiceReference = Own<TJexxEdit>("pdeInvoiceReference"),
              *pdeInvoiceNumber = Own<TJexxEdit>("pdeInvoiceNumber");
    TJexNumEdit *pdneInvoiceAmount = Own<TJexNumEdit>("pdneInvoiceAmount");
    TJexCheckbox *pdckInvoiceApproved = Own<TJexCheckbox>("pdckInvoiceApproved");
    QLabel *lblInvoiceAmount = Own<QLabel>("lblInvoiceAmount");
    QLabel *lblInvoiceState = Own<QLabel>("lblInvoiceState");
    TJexxEditKey *pdeVendor = Own<TJexxEditKey>("pdeVendor");
    QLabel *lblVendor = Own<QLabel>("lblVendor");
    TJexNumEdit *pdneVendorFee = Own<TJexNumEdit>("pdneVendorFee");

    // Placement
    TJexxEditKey *pdeEmployeeID = Own<TJexxEditKey>("pdeEmployeeID");
    QLabel *lblEmployee = Own<QLabel>("lblEmployee");
    TJexxDate *pdmeStarted = Own<TJexxDate>("pdmeStarted");
    TJexNumEdit *pdneSalaryAccepted = Own<TJexNumEdit>("pdneSalaryAccepted"),
                *pdneActualFee = Own<TJexNumEdit>("pdneActualFee");
    TJexButton *pbRemovePlacement = Own<TJexButton>("pbRemovePlacement");

    // Control
    TJexCombo *pdcbOrderSource = Own<TJexCombo>("pdcbOrderSource");

    TCommissions Commissions{*this};

    // What only temporary orders show, with the values of a career order
    TJexxEdit *pdeUCState = Own<TJexxEdit>("pdeUCState"), *pdeWeeklyHours = Own<TJexxEdit>("pdeWeeklyHours"),
              *pdePerformance = Own<TJexxEdit>("pdePerformance");

protected:
    void PrepareNewRecord() override;
    void ShowRelated() override;
    bool MayBeSaved() override;
    bool StoreFields(bool isNew) override;
    bool SaveRelated(bool isNew) override;
    void Saved(bool isNew) override;
    QString AddedMessage() const override;
    void TakeRemainingDefaults() override;
    void ShowContacts() override;
    void DivisionTaken(const TDivisionFacts &) override { ShowFeeSchedule(); }
    void PageShown() override;

private:
    void DesignMainPage(Page &page);
    void DesignAdditionalPage(Page &page);
    void DesignBillingPage(Page &page);
    void DesignInvoicing(Page &group);
    void DesignPlacementPage(Page &page);
    void DesignInternetPage(Page &page);
    void DesignControlPage(Page &page);
    void DesignCommissionsPage(Page &page);
    void MakeMenu();
    void LoadCareerFields();
    void ShowMoney();
    bool MoneyIsValid();
    void MoneyExit();
    void ShowFeeSchedule();
    void ShowPlacement();
    void ShowInvoicing();
    void InvoiceApprovalClicked();
    bool MayPlace();
    void PlaceEmployee(const QString &employeeId);
    void RemovePlacement();
    Decimal TotalCompensation() const;
    bool IsCareerBillingCode() const;
    void TakeFromSource();
    void SaveConversion();
    void ConversionSaved();
    QString StaysUntilHired() const;

    TOrderConversion FConversion; // what this order was made of
    QString FCaller;              // whose facsimile and mail address are shown
    bool FHasCareerRow = false;
    TMenuItem *FMatch;
};

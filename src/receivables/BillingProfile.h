#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexLinkEdit.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxPhone.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/RecordForm.h"
#include "screens/lookups/PostalCode.h"

#include <QRadioButton>

class Page;

// How a customer is billed: address, terms, the shape of the invoices and who gets them.
class TfrmBillingProfile : public TRecordForm
{
public:
    TfrmBillingProfile();
    void OfCustomer(const QString &customerId) { FCustomerID = customerId; } // of a new profile

    void Design() override;
    void FormShow() override;
    void SetButtons(bool updateMode) override;

    TPageControl *pcBilling = Own<TPageControl>("pcBilling");
    TTabSheet *tsDetails = Own<TTabSheet>("tsDetails", pcBilling, "Details"),
              *tsInvoicing = Own<TTabSheet>("tsInvoicing", pcBilling, "Invoicing"),
              *tsCredit = Own<TTabSheet>("tsCredit", pcBilling, "Credit"),
              *tsInternet = Own<TTabSheet>("tsInternet", pcBilling, "Internet");
    TJexxEdit *pdeDescription = Own<TJexxEdit>("pdeDescription"), *pdeCustomer = Own<TJexxEdit>("pdeCustomer"),
              *pdePostalCode = Own<TJexxEdit>("pdePostalCode"),
              *pdePostalCodePlus = Own<TJexxEdit>("pdePostalCodePlus"),
              *pdeGeoLocationKey = Own<TJexxEdit>("pdeGeoLocationKey"), *pdeWCCode = Own<TJexxEdit>("pdeWCCode"),
              *pdeTaxGroup = Own<TJexxEdit>("pdeTaxGroup"), *pdePurchaseOrder = Own<TJexxEdit>("pdePurchaseOrder"),
              *pdeCC = Own<TJexxEdit>("pdeCC"), *pdeBankRTN = Own<TJexxEdit>("pdeBankRTN"),
              *pdeACAType = Own<TJexxEdit>("pdeACAType");
    TJexLinkEdit *pdeEmail = Own<TJexLinkEdit>("pdeEmail");
    TJexCombo *pdcbBranch = Own<TJexCombo>("pdcbBranch"), *pdcbSales = Own<TJexCombo>("pdcbSales"),
              *pdcbTax = Own<TJexCombo>("pdcbTaxSchedule"), *pdcbDelivery = Own<TJexCombo>("pdcbDelivery"),
              *pdcbTemplate = Own<TJexCombo>("pdcbTemplate");
    TJexCheckbox *pdckACASynchronized = Own<TJexCheckbox>("pdckACASynchronized");
    TJexNumEdit *pdneACAAmount = Own<TJexNumEdit>("pdneACAAmount");
    QRadioButton *rbACAPercent = Own<QRadioButton>("rbACAPercent"), *rbACAAmount = Own<QRadioButton>("rbACAAmount");
    TJexButton *btnPOTracking = Own<TJexButton>("btnPOTracking");
    QLabel *lblCustomer = Own<QLabel>("lblCustomer"), *lblCityState = Own<QLabel>("lblCityState"),
           *lblCounty = Own<QLabel>("lblCounty"), *lblCountry = Own<QLabel>("lblCountry"),
           *lblWCCode = Own<QLabel>("lblWCCode"), *lblTaxGroup = Own<QLabel>("lblTaxGroup"),
           *lblBalance = Own<QLabel>("lblBalance"), *lblBank = Own<QLabel>("lblBank");

protected:
    TTableRecord Key() const override { return {{"BillingProfileKey", FID}}; }
    QString LockID() const override { return FID; }
    QString OwnerKey() const override { return pdeCustomer->GetEditText(); }
    QString HistoryContext() const override { return "CM"; }
    void PrepareNewRecord() override;
    void ShowRelated() override;
    bool MayBeSaved() override;
    bool SaveRelated(bool isNew) override;
    bool MayBeDeleted() override;
    bool DeleteRecord() override;
    QString DeletedMessage() const override { return "Delete successful"; }

private:
    void DesignDetails(Page &page);
    void DesignInvoicing(Page &page);
    void DesignInvoiceFields(Page &group);
    void DesignCredit(Page &page);
    void DesignInternet(Page &page);
    void BranchChanged();
    bool IsExemptAsMeant();
    void FollowTaxGroup(); // the fee for health coverage
    void ShowACAFee();
    void FollowDelivery();
    void FollowInvoiceFields();
    void ShowRecipients();
    void ShowWCCode();

    QString FCustomerID;
    std::array<TJexCheckbox *, 3> FRequired{}, FBreak{}; // of the invoice fields
    TPostalFields FPlace{pdeGeoLocationKey, pdePostalCode, lblCityState, lblCountry, lblCounty};
};

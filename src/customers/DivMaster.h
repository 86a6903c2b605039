#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexLinkEdit.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "controls/fields/JexxPhone.h"
#include "controls/layout/JexGroupBox.h"
#include "customers/AddressFields.h"
#include "customers/ClientForm.h"
#include "customers/OrderCalendar.h"
#include "platform/forms/PageControl.h"

// The division master: a site or department of a customer, where orders come from and people work.
class TfrmDivMaster : public TClientForm, public TAddressFields
{
public:
    TfrmDivMaster();
    void Design() override;
    void FormShow() override;

    TPageControl *pcDivision = Own<TPageControl>("pcDivision");
    TTabSheet *tsMain = Own<TTabSheet>("tsMain", pcDivision, "Main"),
              *tsOther = Own<TTabSheet>("tsOther", pcDivision, "Other"),
              *tsCalendar = Own<TTabSheet>("tsCalendar", pcDivision, "Calendar");
    TOrderCalendar Calendar{*this, tsCalendar, "GRID_DIVISION_PLANNER", "Customer"};

    TJexxEditKey *pdeCustomer = Own<TJexxEditKey>("pdeCustomer");
    QLabel *lblCustomer = Own<QLabel>("lblCustomer");
    TJexxEdit *pdeName = Own<TJexxEdit>("pdeName");
    TJexxPhone *pdmePhone = Own<TJexxPhone>("pdmePhone");
    TJexxFax *pdmeFacsimile = Own<TJexxFax>("pdmeFacsimile");
    TJexLinkEdit *pdeEmail = Own<TJexLinkEdit>("pdeEmail"), *pdeEmail2 = Own<TJexLinkEdit>("pdeEmail2"),
                 *pdeWWW = Own<TJexLinkEdit>("pdeWWW");
    TJexCombo *pdcbBranch = Own<TJexCombo>("pdcbBranch"), *pdcbService = Own<TJexCombo>("pdcbService"),
              *pdcbSales = Own<TJexCombo>("pdcbSales"), *pdcbSalesLevel = Own<TJexCombo>("pdcbSalesLevel");
    TJexxEditKey *pdeProfile = Own<TJexxEditKey>("pdeProfile");
    QLabel *lblProfile = Own<QLabel>("lblProfile"), *lblReceivable = Own<QLabel>("lblReceivable");
    TJexButton *pbReceivables = Own<TJexButton>("pbReceivables");
    TJexCombo *pdcbStage = Own<TJexCombo>("pdcbStage");
    TJexNumEdit *pdeProbability = Own<TJexNumEdit>("pdeProbability");
    TJexCheckbox *pdckHidden = Own<TJexCheckbox>("pdckHidden");

    TJexCombo *pdcbStateTax = Own<TJexCombo>("pdcbStateTax"), *pdcbLocalTax = Own<TJexCombo>("pdcbLocalTax"),
              *pdcbPSD = Own<TJexCombo>("pdcbPSD"), *pdcbCommission = Own<TJexCombo>("pdcbCommission");
    TJexxEdit *pdeGNIS = Own<TJexxEdit>("pdeGNIS"), *pdeGNIS_Work_Munic = Own<TJexxEdit>("pdeGNIS_Work_Munic"),
              *pdeGNIS_Work_School = Own<TJexxEdit>("pdeGNIS_Work_School"); // the tax engine's codes of the place
    TJexGroupBox *gbSymmetry = Own<TJexGroupBox>("gbSymmetry");
    QLabel *lblGNIS = Own<QLabel>("lblGNIS");
    TJexButton *btnSetupGNIS = Own<TJexButton>("btnSetupGNIS");
    TJexxEditKey *pdeIndustry = Own<TJexxEditKey>("pdeIndustry");
    QLabel *lblIndustry = Own<QLabel>("lblIndustry");
    TJexxEdit *pdeUser1 = Own<TJexxEdit>("pdeUser1"), *pdeUser2 = Own<TJexxEdit>("pdeUser2"),
              *pdeUser3 = Own<TJexxEdit>("pdeUser3");
    TJexxEdit *pdeEmail3 = Own<TJexxEdit>("pdeEmail3"), *pdeEmail3Label = Own<TJexxEdit>("pdeEmail3Label"),
              *pdeEmail4 = Own<TJexxEdit>("pdeEmail4"), *pdeEmail4Label = Own<TJexxEdit>("pdeEmail4Label");
    TJexxMemo *pdmAlert = Own<TJexxMemo>("pdmAlert");

protected:
    void PrepareNewRecord() override;
    void ShowRelated() override;
    bool IsHandedDown(const TJexPanel &field) const override;
    bool MayBeSaved() override;
    QString RecordName() const override { return lblCustomer->text() + " - " + pdeName->GetEditText(); }
    QString CustomerID() const override { return pdeCustomer->GetEditText(); }
    QString MailAddress() const override { return pdeEmail->GetEditText(); }

private:
    void DesignMainPage(class Page &page);
    void DesignOtherPage(class Page &page);
    void DesignTaxes(class Page &group);
    void DesignTaxPlace(class Page &group);
    void ForgetTaxPlace();
    void ChooseTaxPlace();
    void ShowTaxPlace();
    void LookupCustomer();
    void CustomerExit();
    void StageChanged();
    void BranchChanged();
    void LookupProfile();
    void ShowProfile();
    bool ProfileIsOfCustomer();
    QString PurchaseOrdersLeft() const;
    bool MayGoToCustomer();
    void TakeFromCustomer();
    QString FLastCustomerID, FLastPostalCode, FLastPostalCodePlus;
};

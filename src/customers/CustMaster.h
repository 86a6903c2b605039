#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexLinkEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/JexGroupBox.h"
#include "customers/ClientForm.h"
#include "customers/OrderCalendar.h"

// The customer master: one client company.
class TfrmCustMaster : public TClientForm
{
public:
    TfrmCustMaster();
    void Design() override;

    TPageControl *pcCustomer = Own<TPageControl>("pcCustomer");
    TTabSheet *tsMain = Own<TTabSheet>("tsMain", pcCustomer, "Main"),
              *tsCalendar = Own<TTabSheet>("tsCalendar", pcCustomer, "Calendar");

    TJexxEdit *pdeCustomerName = Own<TJexxEdit>("pdeCustomerName"), *pdeLegalName = Own<TJexxEdit>("pdeLegalName");
    TJexCombo *pdcbBusinessEntity = Own<TJexCombo>("pdcbBusinessEntity"),
              *pdcbWorkforceSize = Own<TJexCombo>("pdcbWorkforceSize"), *pdcbSource = Own<TJexCombo>("pdcbSource");
    TJexxEdit *pdeYearEstablished = Own<TJexxEdit>("pdeYearEstablished");
    TJexxEditKey *pdeIndustryCode = Own<TJexxEditKey>("pdeIndustryCode");
    QLabel *lblIndustry = Own<QLabel>("lblIndustry");
    TJexLinkEdit *pdeEmail = Own<TJexLinkEdit>("pdeEmail"), *pdeEmail2 = Own<TJexLinkEdit>("pdeEmail2"),
                 *pdeWWW = Own<TJexLinkEdit>("pdeWWW");
    TJexxDate *pdeSourceDate = Own<TJexxDate>("pdeSourceDate");
    TJexxEdit *pdeSourceComment = Own<TJexxEdit>("pdeSourceComment");
    TJexxEdit *pdeUser1 = Own<TJexxEdit>("pdeUser1"), *pdeUser2 = Own<TJexxEdit>("pdeUser2"),
              *pdeUser3 = Own<TJexxEdit>("pdeUser3");
    TJexxEdit *pdeUser4 = Own<TJexxEdit>("pdeUser4"), *pdeUser4Label = Own<TJexxEdit>("pdeUser4Label");
    TJexxEdit *pdeUser5 = Own<TJexxEdit>("pdeUser5"), *pdeUser5Label = Own<TJexxEdit>("pdeUser5Label");
    TJexCheckbox *pdckDoNotService = Own<TJexCheckbox>("pdckDoNotService");
    TJexGroupBox *gbSalesgenie = Own<TJexGroupBox>("gbSalesgenie");
    TJexxEdit *pdeSalesVolume = Own<TJexxEdit>("pdeSalesVolume"), *pdePrimarySIC = Own<TJexxEdit>("pdePrimarySIC");

    TOrderCalendar Calendar{*this, tsCalendar, "GRID_CUSTOMER_PLANNER", "Division"};

protected:
    void ShowRelated() override;
    QString RecordName() const override { return pdeCustomerName->GetEditText(); }
    QString CustomerID() const override { return ID(); }
    QString MailAddress() const override { return pdeEmail->GetEditText(); }
    bool OffersCommands() const override { return !pdckDoNotService->GetChecked(); }
    bool MayBeSaved() override;
};

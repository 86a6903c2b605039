#pragma once

#include "controls/JexCheckbox.h"
#include "controls/JexCombo.h"
#include "controls/JexLinkEdit.h"
#include "controls/JexxDate.h"
#include "controls/JexxEdit.h"
#include "controls/JexxMemo.h"
#include "controls/JexxPhone.h"
#include "customers/ClientForm.h"
#include "platform/forms/PageControl.h"
#include "screens/lookups/PostalCode.h"

// The contact master: a person at a customer's division.
class TfrmContMaster : public TClientForm
{
public:
    TfrmContMaster();
    void Prepare(const QString &divisionId, const QString &employeeId); // of a new contact, before Open
    void Design() override;
    void bSaveClick() override;

    TPageControl *pcContact = Own<TPageControl>("pcContact");
    TTabSheet *tsMain = Own<TTabSheet>("tsMain", pcContact, "Main"),
              *tsAdditional = Own<TTabSheet>("tsAdditional", pcContact, "Additional"),
              *tsInternet = Own<TTabSheet>("tsInternet", pcContact, "Internet");

    TJexxEditKey *pdeDivision = Own<TJexxEditKey>("pdeDivision");
    QLabel *lblDivision = Own<QLabel>("lblDivision");
    TJexxEdit *pdeSalutation = Own<TJexxEdit>("pdeSalutation"), *pdeFirstName = Own<TJexxEdit>("pdeFirstName"),
              *pdeMiddleName = Own<TJexxEdit>("pdeMiddleName"), *pdeLastName = Own<TJexxEdit>("pdeLastName"),
              *pdeSuffix = Own<TJexxEdit>("pdeSuffix"), *pdeNickname = Own<TJexxEdit>("pdeNickname"),
              *pdeTitle = Own<TJexxEdit>("pdeTitle"), *pdeMailStop = Own<TJexxEdit>("pdeMailStop"),
              *pdeBirthday = Own<TJexxEdit>("pdeBirthday");
    TJexxPhone *pdmePhone = Own<TJexxPhone>("pdmePhone"), *pdmeMobile = Own<TJexxPhone>("pdmeMobile");
    TJexxEdit *pdeExtension = Own<TJexxEdit>("pdeExtension");
    TJexxFax *pdmeFacsimile = Own<TJexxFax>("pdmeFacsimile");
    TJexxEdit *pdeAddress1 = Own<TJexxEdit>("pdeAddress1"), *pdeAddress2 = Own<TJexxEdit>("pdeAddress2"),
              *pdePostalCode = Own<TJexxEdit>("pdePostalCode"),
              *pdePostalCodePlus = Own<TJexxEdit>("pdePostalCodePlus"),
              *pdeGeoLocationKey = Own<TJexxEdit>("pdeGeoLocationKey");
    QLabel *lblCityState = Own<QLabel>("lblCityState"), *lblCounty = Own<QLabel>("lblCounty"),
           *lblCountry = Own<QLabel>("lblCountry");
    TJexCombo *pdcbBestCallTime = Own<TJexCombo>("pdcbBestCallTime"),
              *pdcbAutoPlanning = Own<TJexCombo>("pdcbAutoPlanning"), *pdcbOwner = Own<TJexCombo>("pdcbOwner");
    QLabel *lblNextDate = Own<QLabel>("lblNextDate");
    TJexCheckbox *pdckPrimary = Own<TJexCheckbox>("pdckPrimary"), *pdckHidden = Own<TJexCheckbox>("pdckHidden");

    TJexCombo *pdcbSource = Own<TJexCombo>("pdcbSource");
    TJexxDate *pdeSourceDate = Own<TJexxDate>("pdeSourceDate");
    TJexxEdit *pdeSourceComment = Own<TJexxEdit>("pdeSourceComment");
    TJexxEdit *pdeUser1 = Own<TJexxEdit>("pdeUser1"), *pdeUser2 = Own<TJexxEdit>("pdeUser2"),
              *pdeUser3 = Own<TJexxEdit>("pdeUser3");
    TJexxMemo *pdmProfile = Own<TJexxMemo>("pdmProfile");

    TJexLinkEdit *pdeEmail = Own<TJexLinkEdit>("pdeEmail"), *pdeEmail2 = Own<TJexLinkEdit>("pdeEmail2"),
                 *pdeWWW = Own<TJexLinkEdit>("pdeWWW");
    TJexxEdit *pdeEmail3 = Own<TJexxEdit>("pdeEmail3"), *pdeEmail3Label = Own<TJexxEdit>("pdeEmail3Label"),
              *pdeEmail4 = Own<TJexxEdit>("pdeEmail4"), *pdeEmail4Label = Own<TJexxEdit>("pdeEmail4Label");
    TJexxEdit *pdePERSON_ID = Own<TJexxEdit>("pdePERSON_ID");

protected:
    void PrepareNewRecord() override;
    void ShowRelated() override;
    QString RecordName() const override { return pdeFirstName->GetEditText() + ' ' + pdeLastName->GetEditText(); }

private:
    void DivisionExit();
    void TakeAddressOfDivision();
    void LookupDivision();
    TPostalFields FPlace{pdeGeoLocationKey, pdePostalCode, lblCityState, lblCountry, lblCounty};
    QString FDivisionID, FEmployeeID, FLastValidDivisionID;
};

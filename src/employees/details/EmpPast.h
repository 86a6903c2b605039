#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexLinkEdit.h"
#include "controls/fields/JexMaskEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxPhone.h"
#include "employees/details/EmpDetail.h"
#include "screens/lookups/PostalCode.h"

// Where an employee has been before, at a school or an employer: from when to when, where that is, and whether
// somebody has asked there.
class TEmpPastForm : public TEmpDetailForm
{
public:
    TJexMaskEdit *pdmeStartDate = Own<TJexMaskEdit>("pdmeStartDate"), *pdmeEndDate = Own<TJexMaskEdit>("pdmeEndDate");
    TJexxPhone *pdmePhone = Own<TJexxPhone>("pdmePhone");
    TJexxFax *pdmeFacsimile = Own<TJexxFax>("pdmeFacsimile");
    TJexLinkEdit *email = Own<TJexLinkEdit>("email"), *www = Own<TJexLinkEdit>("www");
    TJexxEdit *pdeAddress1 = Own<TJexxEdit>("pdeAddress1"), *pdeAddress2 = Own<TJexxEdit>("pdeAddress2");
    TJexxEdit *pdePostalCode = Own<TJexxEdit>("pdePostalCode");
    TJexxEdit *pdePostalCodePlus = Own<TJexxEdit>("pdePostalCodePlus");
    QLabel *lblCityState = Own<QLabel>("lblCityState"), *lblCounty = Own<QLabel>("lblCounty");
    QLabel *lblCountry = Own<QLabel>("lblCountry");
    TJexxEdit *pdeGeoLocationKey = Own<TJexxEdit>("pdeGeoLocationKey");
    TJexCheckbox *pdckReferenceCheck = Own<TJexCheckbox>("pdckReferenceCheck");
    TJexxDate *pdmeReferenceDate = Own<TJexxDate>("pdmeReferenceDate");
    TJexCheckbox *pdckIncludeInAutoResume = Own<TJexCheckbox>("pdckIncludeInAutoResume");

protected:
    using TEmpDetailForm::TEmpDetailForm;
    void AddMonths(Page &page);
    void AddAddress(Page &page);
    void RecordLoaded() override { FillGeoLocationBlock(FPlace); }
    bool MayBeSaved() override;

private:
    TPostalFields FPlace{pdeGeoLocationKey, pdePostalCode, lblCityState, lblCountry, lblCounty};
};

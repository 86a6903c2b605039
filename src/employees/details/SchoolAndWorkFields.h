#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexLinkEdit.h"
#include "controls/fields/JexMaskEdit.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxEdit.h"
#include "controls/fields/JexxMemo.h"
#include "controls/fields/JexxPhone.h"
#include "employees/details/FieldSet.h"
#include "screens/lookups/PostalCode.h"

class Page;

// Where a school or a former employer is. While its postal code is known, city and state follow from it.
struct TPlaceFields : FieldSet {
    TPlaceFields(TForm &screen, const QByteArray &prefix) : FieldSet(screen, prefix) {}

    TJexxEdit *pdePostal = Make<TJexxEdit>("pdePostal"), *pdePostalPlus = Make<TJexxEdit>("pdePostalPlus");
    TJexxEdit *pdeCity = Make<TJexxEdit>("pdeCity");
    TJexCombo *pdcbState = Make<TJexCombo>("pdcbState");
    QLabel *lblCounty = Make<QLabel>("lblCounty"), *lblCountry = Make<QLabel>("lblCountry");
    TJexxEdit *pdeGeoLocationKey = Make<TJexxEdit>("pdeGeoLocationKey");

    void DesignPlace(Page &page, const char *states);
    void ShowPlace(); // after a load
    void LeavePostal();
    TPostalFields Postal{pdeGeoLocationKey, pdePostal, nullptr, lblCountry, lblCounty};

private:
    void FollowPostalCode();
};

struct TEducationFields : TPlaceFields {
    using TPlaceFields::TPlaceFields;

    TJexxEdit *pdeInstitution = Make<TJexxEdit>("pdeInstitution");
    TJexCombo *pdcbInstitutionType = Make<TJexCombo>("pdcbInstitutionType");
    TJexCombo *pdcbDegree = Make<TJexCombo>("pdcbDegree");
    TJexxEdit *pdeMajorStudy = Make<TJexxEdit>("pdeMajorStudy");
    TJexMaskEdit *pdmeStart = Make<TJexMaskEdit>("pdmeStart"), *pdmeEnd = Make<TJexMaskEdit>("pdmeEnd");
    TJexxEdit *pdeAddress1 = Make<TJexxEdit>("pdeAddress1"), *pdeAddress2 = Make<TJexxEdit>("pdeAddress2");

    void Design(Page &page);
};

struct TPastEmployerFields : TPlaceFields {
    using TPlaceFields::TPlaceFields;

    TJexxEdit *pdeCompany = Make<TJexxEdit>("pdeCompany"), *pdeBusinessType = Make<TJexxEdit>("pdeBusinessType");
    TJexxPhone *pdmePhone = Make<TJexxPhone>("pdmePhone");
    TJexLinkEdit *pdeEmail = Make<TJexLinkEdit>("pdeEmail");
    TJexxEdit *pdeJobTitle = Make<TJexxEdit>("pdeJobTitle");
    TJexxMemo *pdmemoJob = Make<TJexxMemo>("pdmemoJob");
    TJexMaskEdit *pdmeStart = Make<TJexMaskEdit>("pdmeStart"), *pdmeEnd = Make<TJexMaskEdit>("pdmeEnd");
    TJexNumEdit *pdnumStartPay = Make<TJexNumEdit>("pdnumStartPay"), *pdnumEndPay = Make<TJexNumEdit>("pdnumEndPay");
    TJexCheckbox *pdckPartTime = Make<TJexCheckbox>("pdckPartTime");
    TJexxEdit *pdeSupervisor = Make<TJexxEdit>("pdeSupervisor");
    TJexxEdit *pdeSupervisorTitle = Make<TJexxEdit>("pdeSupervisorTitle");
    TJexxEdit *pdeHiringPerson = Make<TJexxEdit>("pdeHiringPerson");
    TJexxEdit *pdeHiringPersonTitle = Make<TJexxEdit>("pdeHiringPersonTitle");
    TJexxEdit *pdeHowGotJob = Make<TJexxEdit>("pdeHowGotJob");
    TJexCheckbox *pdckReferenceAllowed = Make<TJexCheckbox>("pdckReferenceAllowed");
    TJexCheckbox *pdckReferenceCheck = Make<TJexCheckbox>("pdckReferenceCheck");
    TJexCombo *pdcbTermination = Make<TJexCombo>("pdcbTermination");
    TJexxMemo *pdmemoTermination = Make<TJexxMemo>("pdmemoTermination");

    void Design(Page &page);
};

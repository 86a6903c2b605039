#pragma once

#include "controls/fields/JexxEdit.h"
#include "platform/forms/Form.h"
#include "screens/lookups/PostalCode.h"

class Page;

// The address of a division, a contact or a new client.
class TAddressFields
{
public:
    explicit TAddressFields(TForm *screen) : FScreen(screen) {}

private:
    template <class T> T *Make(const char *name) { return FScreen->Own<T>(name); }
    TForm *FScreen;

public:
    TJexxEdit *pdeAddress1 = Make<TJexxEdit>("pdeAddress1"), *pdeAddress2 = Make<TJexxEdit>("pdeAddress2");
    TJexxEdit *pdePostalCode = Make<TJexxEdit>("pdePostalCode");
    TJexxEdit *pdePostalCodePlus = Make<TJexxEdit>("pdePostalCodePlus");
    TJexxEdit *pdeGeoLocationKey = Make<TJexxEdit>("pdeGeoLocationKey");
    QLabel *lblCityState = Make<QLabel>("lblCityState"), *lblCounty = Make<QLabel>("lblCounty");
    QLabel *lblCountry = Make<QLabel>("lblCountry");

protected:
    void AddAddress(Page &page);
    TPostalFields FPlace{pdeGeoLocationKey, pdePostalCode, lblCityState, lblCountry, lblCounty};
};

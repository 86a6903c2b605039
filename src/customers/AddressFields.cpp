#include "customers/AddressFields.h"

#include "controls/layout/Page.h"

void TAddressFields::AddAddress(Page &page)
{
    page.Add(pdeAddress1, "Address 1", "Address1").Length(30).Null();
    page.Add(pdeAddress2, "Address 2", "Address2").Length(30).Null();
    page.Add(pdePostalCode, "Postal Code", "PostalCode").Length(6).Required().OnExit([this] {
        LeavePostalCode(FPlace);
    });
    page.Beside(pdePostalCodePlus, "", "PostalCodePlus").Length(4).Null().Lookup([this] { LookupPostalCode(FPlace); });
    pdePostalCode->SetOnLookup(pdePostalCodePlus->A_OnLookup); // F2
    page.Unseen(pdeGeoLocationKey, "GeoLocationKey").Numeric().Initial("0");
    page.Add(lblCityState);
    page.Beside(lblCounty);
    page.Beside(lblCountry);
}

#include "employees/details/EmpPast.h"

#include "controls/layout/Page.h"
#include "foundation/values/Dates.h"

void TEmpPastForm::AddMonths(Page &page)
{
    page.Add(pdmeStartDate, "Start Month / Year", "Start_Date").Mask(MonthYear).Null();
    page.Add(pdmeEndDate, "End Month / Year", "End_Date").Mask(MonthYear).Null();
}

void TEmpPastForm::AddAddress(Page &page)
{
    page.Add(pdmePhone, "Phone", "Phone").Null();
    page.Add(pdmeFacsimile, "Facsimile", "Facsimile").Null();
    page.Add(email, "EMail", "InternetSMTPEmail").Length(75).Mail().Null();
    page.Add(www, "WWW", "InternetHTTPWeb").Length(100).Null();
    page.Add(pdeAddress1, "Address 1", "Address1").Length(30).Null();
    page.Add(pdeAddress2, "Address 2", "Address2").Length(30).Null();
    const auto lookup = [this] { LookupPostalCode(FPlace); };
    page.Add(pdePostalCode, "Postal Code", "PostalCode").Length(6).Null().OnExit([this] { LeavePostalCode(FPlace); });
    pdePostalCode->SetOnLookup(lookup); // F2; the button stands behind the extension
    page.Beside(pdePostalCodePlus, "", "PostalCodePlus").Length(4).Null().Lookup(lookup);
    page.Add(lblCityState);
    page.Beside(lblCounty);
    page.Beside(lblCountry);
    page.Unseen(pdeGeoLocationKey, "GeoLocationKey").Numeric().Null();
}

bool TEmpPastForm::MayBeSaved()
{
    for (TJexMaskEdit *month : {pdmeStartDate, pdmeEndDate}) {
        if (ValidMonthYear(month->GetEditText()))
            continue;
        ShowMessageBox({.Text = "The month / year entered is invalid. Please enter a valid month / year.",
                        .Type = TMsgType::Error});
        month->SetFocus();
        return false;
    }
    return true;
}

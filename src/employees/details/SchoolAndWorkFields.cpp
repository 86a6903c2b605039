#include "employees/details/SchoolAndWorkFields.h"

#include "controls/layout/Page.h"
#include "foundation/database/Lookups.h"

// ---- The place

void TPlaceFields::DesignPlace(Page &page, const char *states)
{
    page.Add(pdePostal, "Postal Code", "PostalCode").Length(6).Null().OnExit([this] { LeavePostal(); });
    page.Beside(pdePostalPlus, "", "PostalCodePlus").Length(4).Null().Lookup([this] {
        LookupPostalCode(Postal);
        FollowPostalCode();
    });
    page.Beside(lblCounty);
    page.Beside(lblCountry);
    page.Add(pdeCity, "City", "City").Length(20).Null();
    page.Add(pdcbState, "State", "StateCode").Codes(states).Null();
    page.Unseen(pdeGeoLocationKey, "GeoLocationKey").Null();
    pdePostal->SetOnLookup(pdePostalPlus->A_OnLookup); // F2
}

void TPlaceFields::ShowPlace()
{
    FillGeoLocationBlock(Postal);
    FollowPostalCode();
}

void TPlaceFields::LeavePostal()
{
    LeavePostalCode(Postal);
    FollowPostalCode();
}

void TPlaceFields::FollowPostalCode()
{
    const bool isKnown = !Postal.Known.isEmpty();
    if (isKnown) {
        const AddressInfo place = GeoLocationKeyToAddressInfo(pdeGeoLocationKey->GetEditText());
        pdeCity->SetEditText(place.City);
        pdcbState->SelectCode(place.StateCode); // so that the save takes it
    }
    pdeCity->SetBoxIsReadOnly(isKnown);
    pdcbState->SetBoxIsReadOnly(isKnown);
}

// ---- Schools

void TEducationFields::Design(Page &page)
{
    Page &left = page.Column(), &right = page.Column();
    left.Add(pdeInstitution, "Institution Name", "institution_name").Length(50).Required();
    left.Add(pdcbInstitutionType, "Institution Type", "institution_type").Required().Codes("io_EducationInstitution");
    left.Add(pdcbDegree, "Degree Type", "Degree").Codes("io_EducationDegree").Null();
    left.Add(pdeMajorStudy, "Major Study", "Major_study").Length(50).Null();
    left.Add(pdmeStart, "Start Month / Year", "Start_Date").Mask(MonthYear).Null();
    left.Add(pdmeEnd, "End month / Year", "End_Date").Mask(MonthYear).Null();
    right.Add(pdeAddress1, "Address 1", "Address1").Length(30);
    right.Add(pdeAddress2, "Address 2", "Address2").Length(30);
    DesignPlace(right, "CodePRState");
}

// ---- Former employers

void TPastEmployerFields::Design(Page &page)
{
    Page &left = page.Column(), &right = page.Column();
    left.Add(pdeCompany, "Company Name", "company_name").Length(50).Required();
    left.Add(pdeBusinessType, "Type of Business", "BusinessType").Length(50);
    DesignPlace(left, "CodeGeoState");
    left.Add(pdmePhone, "Phone", "Phone").Null();
    left.Add(pdeEmail, "Email", "InternetSMTPEmail").Length(75).Null().Mail();
    left.Add(pdeSupervisor, "Supervisor Name", "Supervisor_Name").Length(50).Null();
    left.Add(pdeSupervisorTitle, "Supervisor Title", "Supervisor_Title").Length(50).Null();
    left.Add(pdeHiringPerson, "Hiring Person", "HiringPerson").Length(50);
    left.Add(pdeHiringPersonTitle, "Hiring Person Title", "HiringPersonTitle").Length(50);
    left.Add(pdeHowGotJob, "How did you get this job?", "HowGotJob").Length(50);

    right.Add(pdeJobTitle, "Job Title", "Job_Title").Length(50).Null();
    right.Add(pdmemoJob, "Job Description", "Job_Description").Length(254).Lines(3).Null();
    right.Add(pdmeStart, "Start Month/Year", "Start_Date").Mask(MonthYear).Null();
    right.Add(pdmeEnd, "End Month/Year", "End_Date").Mask(MonthYear).Null();
    right.Add(pdnumStartPay, "Start Pay", "Hourly_Start_Pay").Length(8).Null().Numeric();
    right.Add(pdnumEndPay, "End Pay", "Hourly_End_Pay").Length(8).Null().Numeric();
    right.Add(pdckPartTime, "Part Time", "Part_Time");
    right.Add(pdcbTermination, "Termination Code", "Termination_Code").Codes("io_TerminationCode").Null();
    right.Add(pdmemoTermination, "Comments", "Termination_Comment").Length(254).Lines(3).Null();
    right.Add(pdckReferenceAllowed, "Reference Check Allowed", "Reference_allowed");
    right.Add(pdckReferenceCheck, "RC", "Reference_Check").Hint("Reference checked");
}

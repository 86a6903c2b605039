#include "employees/details/ApplicationFields.h"

#include "controls/layout/Page.h"
#include "screens/shared/OwnFields.h"

void TApplicationFields::DesignGeneral(Page &page)
{
    Page &left = page.Column(), &right = page.Column();
    left.Add(pdmeApplicationDate, "Application Date", "Application_Date").Required();
    left.Add(pdcbRecruitingSource, "Recruiting Source", "Recruiting_Source").Required().Codes("io_recruitingsource");
    left.Add(pdeRecruitingDetails, "Recruiting Details", "Recruiting_Source_Detail").Length(50);
    left.Add(pdcbLifting, "Lifting Ability", "Lifting_Ability").Codes("io_weight");
    left.Add(pdckSmoking, "Smoking Acceptable", "Smoking_Acceptable");
    left.Add(pdeUser1, OwnFieldName("Application_UD_1"), "User_Defined_1").Length(50);
    left.Add(pdeUser2, OwnFieldName("Application_UD_2"), "User_Defined_2").Length(50);
    left.Add(pdeUser3, OwnFieldName("Application_UD_3"), "User_Defined_3").Length(50);
    left.Add(pdmemoComment, "Comment", "Comment").Length(4096).Lines(6);

    Page &license = right.Group(" Driver License ");
    license.Add(pdeLicenseNumber, "Number", "Driver_License_Number").Length(25);
    license.Add(pdcbLicenseState, "State", "Driver_License_State").Codes("CodeGeoState");
    Page &drugTest = right.Group(" Drug Test ");
    drugTest.Add(pdckDrugTest, "Willing to Take", "Drug_Test_Response");
    drugTest.Add(pdmeDrugTestDate, "Date", "Drug_Test_Taken_Date").Null();
    drugTest.Add(pdcbDrugTestResult, "Result", "Drug_Test_Taken_Result").Codes("io_drugtestresult");
    drugTest.Add(pdmemoDrugTest, "Details", "Drug_Test_Comment").Length(254).Lines(4);
    drugTest.Add(pdckDrugTestMet, "Requirement Met", "IsDrugTestRequirementMet");
}

void TApplicationFields::DesignScreening(Page &page)
{
    Page &left = page.Column(), &right = page.Column();
    Page &conviction = left.Group(" Conviction ");
    conviction.Add(pdmemoConviction, "Offense Details", "Conviction_Detail").Length(254).Lines(4);
    conviction.Add(pdeConvictionCity, "City", "Conviction_City").Length(20);
    conviction.Add(pdcbConvictionState, "State", "Conviction_State").Codes("CodeGeoState");
    conviction.Add(pdmeConvictionDate, "Month / Year", "Conviction_Date").Mask(MonthYear);
    conviction.Add(pdckNoConvictionMet, "No Prior Convictions Requirement Met", "IsNoPriorConvictionRequirementMet")
        .CaptionRight();
    Page &investigation = right.Group(" FBI / Police Investigation ");
    investigation.Add(pdcbClearance, "U.S. Clearance", "US_Security_Clearance").Codes("io_USSecurityClearance");
    investigation.Add(pdmeFBIDate, "Date", "FBI_Date").Null();
    investigation.Add(pdmemoFBI, "Details", "FBI_Comment").Length(254).Lines(4);
    Page &bonding = right.Group(" Bonding ");
    bonding.Add(pdckPastBonding, "Past Bonding", "Bond_Past_Bonding");
    bonding.Add(pdmeBondDate, "Submission Date", "Bond_Date").Null();
    bonding.Add(pdmemoBond, "Details", "Bond_Comment").Length(254).Lines(4);
}

void TApplicationFields::DesignDisability(Page &group)
{
    group.Add(pdcbDisability, "Disability", "disability_ofccp").Required().Codes("OFCCP_DISABILITY_CODES");
}

void TApplicationFields::DesignVeteran(Page &group)
{
    group.Add(pdcbVeteranPre, "Veteran Pre-Offer", "veteran_ofccp_pre")
        .Required()
        .Codes("OFCCP_VETERAN_PRE_OFFER_CODES");
}

/*
 * Builds and runs the screen for the application row of one employee. Two static objects enter it
 * under EM13, once for opening on its own and once as a step of the directed add. The base form
 * calls DesignFields, which fills four tabs with controls tied to columns of EmployeeApplication;
 * the base then loads and saves through those controls. This class adds a default date for a new
 * record, rights on tabs when the form is shown, and date checks before a save.
 */
#include "employees/EmpApp.h"

#include "controls/Page.h"
#include "controls/WindowLib.h"
#include "foundation/Security.h"
#include "screens/ScreenRegister.h"

// The lambda goes through OpenEmployeeDetail, so asking twice for the same employee brings back
// the screen already open. EM13 is the same id that the constructor hands to TEmpDetailForm.
static const ScreenEntered Entered{
    {.Loader = "LoadEmployeeApplicationForm",
     .ScreenID = "EM13",
     .Open = [](const TOpenRequest &request) { OpenEmployeeDetail<TfrmEmpApp>(request.Key); },
     .Sample = {.Key = "00000001"}}};
// MakeEmployeeDetail builds a fresh form for the step instead of looking for an open one.
static const DirectedAddStep Step("EM13", MakeEmployeeDetail<TfrmEmpApp>);

// ---- Design

void TfrmEmpApp::DesignFields(Page &page)
{
    SetCaption("Employee Application");
    page.Add(pcApplication);
    // Each tab gets a Page of its own on the same table, since the page passed in holds just the
    // employee line and the tab control.
    Page general(tsGeneral, "EmployeeApplication");
    DesignGeneralPage(general);
    Page criminal(tsCriminal, "EmployeeApplication");
    DesignCriminalPage(criminal);
    Page contracts(tsContracts, "EmployeeApplication");
    DesignContractsPage(contracts);
    Page compliance(tsCompliance, "EmployeeApplication");
    DesignCompliancePage(compliance);
    // Comes after DesignGeneralPage has put the three fields on with a placeholder caption, which
    // the agency's captions then replace.
    LabelUserDefined({{"Application_UD_1", pdeUser1}, {"Application_UD_2", pdeUser2}, {"Application_UD_3", pdeUser3}});
    resize(Scaled(960, this), Scaled(680, this));
}

void TfrmEmpApp::DesignGeneralPage(Page &page)
{
    Page &left = page.Column(), &right = page.Column();
    left.Add(pdmeApplicationDate, "Application Date", "Application_Date").Required();
    left.Add(pdcbRecruitingSource, "Recruiting Source", "Recruiting_Source").Required().Codes("io_recruitingsource");
    left.Add(pdeRecruitingDetails, "Recruiting Details", "Recruiting_Source_Detail").Length(50);
    left.Add(pdcbLifting, "Lifting Ability", "Lifting_Ability").Codes("io_weight");
    left.Add(pdckSmoking, "Smoking Acceptable", "Smoking_Acceptable");
    left.Add(pdeUser1, "user-defined", "User_Defined_1").Length(50);
    left.Add(pdeUser2, "user-defined", "User_Defined_2").Length(50);
    left.Add(pdeUser3, "user-defined", "User_Defined_3").Length(50);
    left.Add(pdmemoComment, "Comment", "Comment").Length(4096).Lines(6);

    Page &license = right.Group(" Driver License ");
    license.Add(pdeLicenseNumber, "Number", "Driver_License_Number").Length(25);
    license.Add(pdcbLicenseState, "State", "Driver_License_State").Codes("CodeGeoState");
    Page &drugTest = right.Group(" Drug Test ");
    drugTest.Add(pdckDrugTest, "Willing to Take", "Drug_Test_Response");
    // A date entered here is checked again by MayBeSaved, which refuses one after today.
    drugTest.Add(pdmeDrugTestDate, "Date", "Drug_Test_Taken_Date").Null();
    drugTest.Add(pdcbDrugTestResult, "Result", "Drug_Test_Taken_Result").Codes("io_drugtestresult");
    drugTest.Add(pdmemoDrugTest, "Details", "Drug_Test_Comment").Length(254).Lines(4);
    drugTest.Add(pdckDrugTestMet, "Requirement Met", "IsDrugTestRequirementMet");
}

void TfrmEmpApp::DesignCriminalPage(Page &page)
{
    Page &left = page.Column(), &right = page.Column();
    Page &conviction = left.Group(" Conviction ");
    conviction.Add(pdmemoConviction, "Offense Details", "Conviction_Detail").Length(254).Lines(4);
    conviction.Add(pdeConvictionCity, "City", "Conviction_City").Length(20);
    conviction.Add(pdcbConvictionState, "State", "Conviction_State").Codes("CodeGeoState");
    // A masked month and year, not a TJexxDate, so IsNotInTheFuture cannot take this field.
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

void TfrmEmpApp::DesignContractsPage(Page &page)
{
    // Five rounds, i from 0 to 4, while names and columns count from 1: the first round makes
    // pdckContract1 and binds Contract_Check_1, Contract_Date_1 and Contract_Comment_1. A longer
    // array would need matching columns in the table.
    for (std::size_t i = 0; i < Contracts.size(); ++i) {
        const QString number = QString::number(i + 1);
        // Creates a control with the form as parent, stores it through the reference and hands it
        // to Adopt. This takes the place of Own in a member initialiser, because these names carry
        // a running number.
        const auto own = [&](auto *&field, const char *name) {
            using T = std::remove_pointer_t<std::remove_reference_t<decltype(field)>>;
            // T is the control type behind the pointer: for check, decltype gives TJexCheckbox *&,
            // and taking off reference and pointer leaves TJexCheckbox.
            field = new T(this);
            Adopt(field, name + number);
        };
        // Bound by reference, so the pointers set by own land in Contracts[i]; a copy would leave
        // the array unset.
        auto &[check, date, details] = Contracts[i];
        own(check, "pdckContract");
        own(date, "pdmeContractDate");
        own(details, "pdmemoContract");
        page.Add(check, "Contract " + number, "Contract_Check_" + number);
        page.Beside(date, "Date", "Contract_Date_" + number).Null();
        page.Beside(details, "Details", "Contract_Comment_" + number).Length(254).Lines(2).Width(360);
    }
}

void TfrmEmpApp::DesignCompliancePage(Page &page)
{
    Page &left = page.Column(), &right = page.Column();
    Page &disability = left.Group(" Disability ");
    disability.Add(pdcbDisability, "Disability", "disability_ofccp").Required().Codes("OFCCP_DISABILITY_CODES");
    disability.Add(pdmemoDisability, "Description", "disability_description").Length(254).Lines(4);
    disability.Add(pdmemoAccommodation, "Accommodation", "disability_accommodation").Length(254).Lines(4);
    Page &before = right.Group("  Veteran Status - Pre Offer ");
    before.Add(pdcbVeteranPre, "Veteran Pre-Offer", "veteran_ofccp_pre")
        .Required()
        .Codes("OFCCP_VETERAN_PRE_OFFER_CODES");
    Page &after = right.Group(" Veteran Status - Post Offer");
    // These checkboxes have no members in the class; the column name serves as control name too.
    // Another status takes one more pair here and a column of that name.
    for (const auto &[caption, column] :
         {std::pair("Armed Forces Service Medal Veteran", "veteran_ofccp_post_service_medal"),
          std::pair("Active Wartime or Campaign Badge Veteran", "veteran_ofccp_post_wartime_or_campaign"),
          std::pair("Recently Separated Veteran", "veteran_ofccp_post_recently_separated"),
          std::pair("Disabled Veteran", "veteran_ofccp_post_disabled"),
          std::pair("Protected Veteran, Decline Self-Identification", "veteran_ofccp_post_declined"),
          std::pair("Not a Protected Veteran", "veteran_ofccp_post_not_protected")})
        after.Add(Own<TJexCheckbox>(column), caption, column).CaptionRight();
}

// ---- The screen's life

void TfrmEmpApp::FormShow()
{
    TEmpDetailForm::FormShow();
    // Without form security the tabs stay as they are. With it, three tabs each depend on a right
    // of their own, asked anew whenever the form is shown; the general tab has none.
    if (!JexSecurityManager.FormSecurityActive())
        return;
    tsCriminal->SetOwnEnabled(JexSecurityManager.HasObjectSecurity("EM13-CRIME"));
    tsContracts->SetOwnEnabled(JexSecurityManager.HasObjectSecurity("EM13-CONTRACT"));
    tsCompliance->SetOwnEnabled(JexSecurityManager.HasObjectSecurity("EM13-COMPLY"));
}

void TfrmEmpApp::PrepareNewRecord()
{
    // LoadRecord calls this for an employee without a row, after GetFields, so the load cannot
    // overwrite the date. Today also passes the check in MayBeSaved.
    pdmeApplicationDate->SelectToday();
}

// Returns true when the field may be saved; otherwise it shows the reason and puts the focus on
// the field, so the caller needs no message.
bool TfrmEmpApp::IsNotInTheFuture(TJexxDate *field, const QString &name)
{
    // Today itself passes: on 10 March, 10 March is accepted and 11 March refused. An invalid
    // QDate sorts before the valid ones, so a field that counts as valid while giving no date
    // passes too.
    if (field->ValidDataValue() && !(field->GetDate() > QDate::currentDate()))
        return true;
    // ValidDataValue is asked again to tell the two failures apart: a valid date that is too late
    // gets the text with the name, other input gets the field's own message.
    ShowMessageBox({.Text = field->ValidDataValue()
                                ? QString("Please enter a value for %1\nthat is on or before today").arg(name)
                                : field->InvalidDataMessage(),
                    .Type = TMsgType::Error});
    SetControlFocus(field);
    return false;
}

bool TfrmEmpApp::MayBeSaved()
{
    // Stops at the first failure, so one message appears at a time and the focus stays on that
    // field.
    return IsNotInTheFuture(pdmeApplicationDate, "Application Date") &&
           IsNotInTheFuture(pdmeDrugTestDate, "Drug Test Date");
}

#include "employees/details/EmpApp.h"

#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "foundation/user/Security.h"
#include "screens/register/ScreenRegister.h"

static const ScreenEntered Entered{
    {.Loader = TLoader::LoadEmployeeApplicationForm,
     .ScreenID = "EM13",
     .Open = [](const TOpenRequest &request) { OpenEmployeeDetail<TfrmEmpApp>(request.Key); },
     .Sample = {.Key = "00000001"}}};
static const DirectedAddStep Step("EM13", MakeEmployeeDetail<TfrmEmpApp>);

// ---- Design

void TfrmEmpApp::DesignFields(Page &page)
{
    SetCaption("Employee Application");
    page.Add(pcApplication);
    Page general(tsGeneral, "EmployeeApplication");
    DesignGeneral(general);
    Page criminal(tsCriminal, "EmployeeApplication");
    DesignScreening(criminal);
    Page contracts(tsContracts, "EmployeeApplication");
    DesignContractsPage(contracts);
    Page compliance(tsCompliance, "EmployeeApplication");
    DesignCompliancePage(compliance);
    LabelUserDefined({{"Application_UD_1", pdeUser1}, {"Application_UD_2", pdeUser2}, {"Application_UD_3", pdeUser3}});
    resize(Scaled(1010, this), Scaled(680, this));
}

void TfrmEmpApp::DesignContractsPage(Page &page)
{
    for (std::size_t i = 0; i < Contracts.size(); ++i) {
        const QString number = QString::number(i + 1);
        const auto own = [&](auto *&field, const char *name) {
            using T = std::remove_pointer_t<std::remove_reference_t<decltype(field)>>;
            field = new T(this);
            Adopt(field, name + number);
        };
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
    DesignDisability(disability);
    disability.Add(pdmemoDisability, "Description", "disability_description").Length(254).Lines(4);
    disability.Add(pdmemoAccommodation, "Accommodation", "disability_accommodation").Length(254).Lines(4);
    DesignVeteran(right.Group("  Veteran Status - Pre Offer "));
    Page &after = right.Group(" Veteran Status - Post Offer");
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
    if (!JexSecurityManager.FormSecurityActive())
        return;
    tsCriminal->SetOwnEnabled(JexSecurityManager.HasObjectSecurity("EM13-CRIME"));
    tsContracts->SetOwnEnabled(JexSecurityManager.HasObjectSecurity("EM13-CONTRACT"));
    tsCompliance->SetOwnEnabled(JexSecurityManager.HasObjectSecurity("EM13-COMPLY"));
}

void TfrmEmpApp::PrepareNewRecord()
{
    pdmeApplicationDate->SelectToday();
}

bool TfrmEmpApp::IsNotInTheFuture(TJexxDate *field, const QString &name)
{
    if (field->ValidDataValue() && !(field->GetDate() > QDate::currentDate()))
        return true;
    ShowMessageBox({.Text = field->ValidDataValue()
                                ? QString("Please enter a value for %1\nthat is on or before today").arg(name)
                                : field->InvalidDataMessage(),
                    .Type = TMsgType::Error});
    SetControlFocus(field);
    return false;
}

bool TfrmEmpApp::MayBeSaved()
{
    return IsNotInTheFuture(pdmeApplicationDate, "Application Date") &&
           IsNotInTheFuture(pdmeDrugTestDate, "Drug Test Date");
}

#include "controls/layout/WindowLib.h"
#include "employees/details/ApplicationFields.h"
#include "foundation/user/Security.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/DetailForm.h"

// The application of an employee: source, screening, contracts, and what the person says about disability and service.
namespace
{
void DesignContracts(Page &page)
{
    for (const char *number : {"1", "2", "3", "4", "5"}) {
        const auto with = [&](const char *text) { return QString(text) + number; };
        page.New<TJexCheckbox>(with("pdckContract"), with("Contract "), with("Contract_Check_"));
        page.NewBeside<TJexxDate>(with("pdmeContractDate"), "Date", with("Contract_Date_")).Null();
        page.NewBeside<TJexxMemo>(with("pdmemoContract"), "Details", with("Contract_Comment_"))
            .Length(254)
            .Lines(2)
            .Width(360);
    }
}

void DesignCompliance(TApplicationFields &fields, Page &page)
{
    Page &left = page.Column(), &right = page.Column();
    Page &disability = left.Group(" Disability ");
    fields.DesignDisability(disability);
    disability.New<TJexxMemo>("pdmemoDisability", "Description", "disability_description").Length(254).Lines(4);
    disability.New<TJexxMemo>("pdmemoAccommodation", "Accommodation", "disability_accommodation").Length(254).Lines(4);
    fields.DesignVeteran(right.Group("  Veteran Status - Pre Offer "));
    Page &after = right.Group(" Veteran Status - Post Offer");
    for (const auto &[caption, column] :
         {std::pair("Armed Forces Service Medal Veteran", "veteran_ofccp_post_service_medal"),
          std::pair("Active Wartime or Campaign Badge Veteran", "veteran_ofccp_post_wartime_or_campaign"),
          std::pair("Recently Separated Veteran", "veteran_ofccp_post_recently_separated"),
          std::pair("Disabled Veteran", "veteran_ofccp_post_disabled"),
          std::pair("Protected Veteran, Decline Self-Identification", "veteran_ofccp_post_declined"),
          std::pair("Not a Protected Veteran", "veteran_ofccp_post_not_protected")})
        after.New<TJexCheckbox>(column, caption, column).CaptionRight();
}

void Application(TDetailForm &form, Page &page)
{
    form.resize(Scaled(1010, &form), Scaled(680, &form));
    const auto fields = std::make_shared<TApplicationFields>(form, "");
    TPageControl *pages = page.New<TPageControl>("pcApplication");
    // Each with the right that it asks for.
    const auto tab = [&](const char *name, const char *caption, const char *right, const auto &design) {
        auto *sheet = form.Own<TTabSheet>(name, pages, caption);
        Page inside(sheet, "EmployeeApplication");
        design(inside);
        if (!*right || Allows(right))
            return;
        sheet->SetOwnEnabled(false);
        for (TJexPanel *field : form.All<TJexPanel>())
            if (sheet->isAncestorOf(field))
                field->SetRequired(false); // others fill it in
    };
    tab("tsGeneral", "General", "", [&](Page &inside) { fields->DesignGeneral(inside); });
    tab("tsCriminal", "Criminal ", "EM13-CRIME", [&](Page &inside) { fields->DesignScreening(inside); });
    tab("tsContracts", "Contracts", "EM13-CONTRACT", DesignContracts);
    tab("tsCompliance", "Compliance", "EM13-COMPLY", [&](Page &inside) { DesignCompliance(*fields, inside); });
    fields->pdmeApplicationDate->SetTodayWhenNew(true);
    form.OnCheck = [fields, &form] {
        for (const auto &[field, name] : {std::pair(fields->pdmeApplicationDate, "Application Date"),
                                          std::pair(fields->pdmeDrugTestDate, "Drug Test Date")}) {
            if (!field->ValidDataValue())
                return form.Refuse(field->InvalidDataMessage(), field);
            if (field->GetDate() > QDate::currentDate())
                return form.Refuse(QString("Please enter a value for %1\nthat is on or before today").arg(name), field);
        }
        return true;
    };
}

const TDetailKind kinds[] = {
    {.Loader = TLoader::LoadEmployeeApplicationForm,
     .ScreenID = "EM13",
     .Name = "frmEmpApp",
     .Table = "EmployeeApplication",
     .Owner = "Employee_ID",
     .Design = Application,
     .Dossier = "frmEmployeeApplication"},
};
const bool entered = EnterDetails(kinds);
} // namespace

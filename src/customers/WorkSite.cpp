#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxMemo.h"
#include "foundation/services/Paths.h"
#include "foundation/user/User.h"
#include "platform/system/IniFile.h"
#include "screens/bases/DetailForm.h"
#include "screens/lookups/List.h"

// Where and under what conditions people work: the work site of a division, and job profiles of a customer to which
// orders refer.

namespace
{
struct Item {
    const char *Name, *Label, *Column, *Codes = "";
};

void Text(TDetailForm &form, Page &page, const Item &item)
{
    page.Add(form.Own<TJexxEdit>(item.Name), item.Label, item.Column).Length(50).Null();
}

void Memo(TDetailForm &form, Page &page, const Item &item, int length = 4096)
{
    page.Add(form.Own<TJexxMemo>(item.Name), item.Label, item.Column).Length(length).Lines(2).Null();
}

void Tick(TDetailForm &form, Page &page, const Item &item)
{
    page.Add(form.Own<TJexCheckbox>(item.Name), item.Label, item.Column);
}

Field<TJexCombo> Choice(TDetailForm &form, Page &page, const Item &item)
{
    return page.Add(form.Own<TJexCombo>(item.Name), item.Label, item.Column).Codes(item.Codes);
}

void WorkSite(TDetailForm &form, Page &page)
{
    form.resize(Scaled(1340, &form), Scaled(760, &form));
    Page &left = page.Column(), &middle = page.Column(), &right = page.Column();
    auto *contact = form.Own<TJexxEdit>("pdeContactName");
    left.Add(contact, "Contact Name", "Contact_Name").Length(50).Required().Lookup([&form, contact] {
        TContactChoice chosen;
        if (LookUpContact({}, form.OwnerID(), chosen))
            contact->SetEditText(chosen.Name);
    });
    auto inspector =
        Choice(form, left, {"pdcbInspector", "Inspection User", "Inspection_User", "CFG_UserProfile"}).Required();
    left.Add(form.Own<TJexxDate>("pdeInspection"), "Inspection Date", "Inspection_Date").Required();
    Choice(form, left, {"pdcbSmoking", "Smoking Policy", "Smoking_Policy", "IO_SmokingPolicy"}).Required();
    Choice(form, left, {"pdcbActivity", "Activity Level", "Activity_Level", "IO_ActivityLevel"}).Required();
    Text(form, left, {"pdeOrientation", "Orientation Time", "Orientation_Time"});
    const TIniFile labels(CustomLabelINIFileName());
    for (int i = 1; i <= 3; ++i) {
        const QString number = QString::number(i), label = labels.ReadString("CustomLabel", "WorkSite_UD_" + number);
        left.Add(form.Own<TJexxEdit>(("pdeUser" + number).toLatin1()),
                 label.isEmpty() ? "User Defined " + number : label, "User_Defined_" + number)
            .Length(50)
            .Null();
    }
    Page &shifts = left.Group(" Shift / Break Schedule ");
    for (int i = 1; i <= 3; ++i) {
        const QString number = QString::number(i);
        shifts.Add(form.Own<TJexxEdit>(("pdeShift" + number).toLatin1()), "Shift " + number, "Hours_Shift_" + number)
            .Length(50)
            .Null();
        shifts
            .Add(form.Own<TJexxEdit>(("pdeBreak" + number).toLatin1()), "Break " + number,
                 "Lunch_Break_Shift_" + number)
            .Length(50)
            .Null();
    }
    Memo(form, middle, {"pdmTravel", "Travel Directions", "Travel_Directions"});
    Memo(form, middle, {"pdmCross", "Cross Street", "Cross_Streets"});
    Memo(form, middle, {"pdmReporting", "Reporting Procedures", "Reporting_Procedure"});
    Memo(form, middle, {"pdmGreeting", "Telephone Greeting", "Telephone_Greeting"}, 254);
    Memo(form, middle, {"pdmDress", "Dress Code", "Dress_Code"});
    Memo(form, middle, {"pdmContacting", "For Contacting", "Procedure_For_Contacting"}, 254);
    Memo(form, middle, {"pdmQuality", "Judging Quality", "Judging_Quality"});
    Memo(form, middle, {"pdmFirstAid", "First Aid Station", "Location_First_Aid"}, 254);
    Memo(form, middle, {"pdmHAZCOM", "Location of HAZCOM", "Location_HAZCOM"}, 254);
    Memo(form, middle, {"pdmSelection", "Selection Comment", "Selection_Comment"});
    Memo(form, middle, {"pdmOther", "Other Comment", "Other_Comment"});

    Page &facilities = right.Group(" Eating / Break Facilities ");
    Tick(form, facilities, {"pdckCafeteria", "Cafeteria", "Cafeteria"});
    Tick(form, facilities, {"pdckRefrigerator", "Refrigerator", "Refrigerator"});
    Tick(form, facilities, {"pdckVending", "Vending Machine", "Vending_Machines"});
    Tick(form, facilities, {"pdckMicrowave", "Microwave", "Microwave"});
    Tick(form, facilities, {"pdckLeave", "Allowed to Leave Premises", "Can_Leave_Premises"});
    Tick(form, facilities, {"pdckBus", "Near Bus Line", "Bus_Route"});
    Page &access = right.Group(" Americans with Disabilities Act ");
    Tick(form, access, {"pdckRestroom", "Restrooms Accessible", "Disabled_Restroom"});
    Memo(form, access, {"pdmAccess", "Accessibility", "Disabled_Accessibility"});
    Memo(form, access, {"pdmAccommodation", "Accommodation", "Disabled_Accomodation"});
    Memo(form, access, {"pdmADA", "Other Comments", "ADA_Comment"}, 254);
    form.OnNew = [inspector] { User.SelectUser(*inspector.operator->()); };
}

void Supplement(TDetailForm &form, Page &page)
{
    form.resize(Scaled(960, &form), Scaled(640, &form));
    Page &left = page.Column(), &right = page.Column();
    left.Add(form.Own<TJexxEdit>("pdeDescription"), "Description", "Description").Length(50).Required();
    left.Add(form.Own<TJexxDate>("pdeDate"), "Date", "ActualDate").Required();
    Page &tasks = left.Group(" Task Profile ");
    Choice(form, tasks, {"pdcbLifting", "Lifting Weight", "Lifting_Weight", "IO_Weight"}).Null();
    for (const Item &item : {Item{"pdcbPushing", "Pushing/Pulling", "Pushing_Pulling"},
                             {"pdcbSimple", "Simple Grasp", "Simple_grasp"},
                             {"pdcbFirm", "Firm Grasp", "Firm_Grasp"},
                             {"pdcbStanding", "Standing", "Standing"},
                             {"pdcbSitting", "Sitting", "Sitting"},
                             {"pdcbBending", "Bending", "Bending"},
                             {"pdcbReaching", "Reaching", "Reaching"}})
        Choice(form, tasks, {item.Name, item.Label, item.Column, "IO_TaskFrequency"}).Null();
    Page &safety = right.Group(" Safety ");
    for (const Item &item : {Item{"pdcbHead", "Head Protection", "Head_protection"},
                             {"pdcbEye", "Eye Face Protection", "Eye_Face_Protection"},
                             {"pdcbHearing", "Hearing Protection", "Hearing_Protection"},
                             {"pdcbShoes", "Safety Shoes", "Safety_Shoes"},
                             {"pdcbGloves", "Work Gloves", "Work_Gloves"},
                             {"pdcbRespirator", "Respirator", "Respirator"}})
        Choice(form, safety, {item.Name, item.Label, item.Column, "IO_EquipmentProvider"}).Null();
    Memo(form, safety, {"pdmSafety", "Safety Comments", "Safety_Comment"}, 254);
    Page &job = right.Group(" Job ");
    job.Add(form.Own<TJexxMemo>("pdmJob"), "Job Description", "Job_Description").Length(4096).Lines(3).Required();
    Memo(form, job, {"pdmEquipment", "Equipment Used", "Equipment_Used"}, 254);
    Memo(form, job, {"pdmFunctions", "Essential Functions", "Essential_Functions"}, 254);
}

const TDetailKind kinds[] = {
    {TLoader::LoadWorkSiteMasterForm, "WS02", "WorkSite", "frmWorksite", "Division_ID", "", "", WorkSite},
    {TLoader::LoadWorkSiteSupplementForm, "WS01", "WorksiteSupplement", "frmWorksiteSupplement", "Customer_ID",
     "Supplement_ID", "", Supplement,
     "Unable to delete this Worksite Supplement.\nIt is most likely being used in existing orders."},
};
const bool entered = (EnterDetails(kinds), true);
} // namespace

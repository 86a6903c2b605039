#include "controls/layout/RequiredFields.h"
#include "controls/layout/WindowLib.h"
#include "employees/employees.h"
#include "employees/master/EmpMaster.h"
#include "employees/resumes/CreateResume.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Onboarding.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/RtfReader.h"
#include "screens/register/ContextMenus.h"

#include <span>

namespace
{
// What the Options menu opens, in two columns.
struct Option {
    const char *Caption;
    TLoader Loader = {};
};
constexpr Option Related[] = {
    {"Appli&cation", TLoader::LoadEmployeeApplicationForm},
    {"&Assignments", TLoader::LoadEmployeeAssignmentList},
    {"Assignment Re&quirements Met", TLoader::LoadEmployeeAssignmentRequirementsList},
    {"A&vailability", TLoader::LoadEmployeeAvailabilityForm},
    {"Ca&reer Orders", TLoader::LoadEmployeeCareerOrderList},
    {"Crede&ntials", TLoader::LoadEmployeeCredentialList},
    {"&DOT Codes", TLoader::LoadDOTCodeForm},
    {"&Education", TLoader::LoadEmployeeEducationList},
    {"Past Emp&loyers", TLoader::LoadEmployeePastEmployerList},
    {"Test &Scores", TLoader::LoadEmployeeTestScore},
    {"S&kills", TLoader::LoadSkillForm},
    {"-"},
    {"View Resume Status", TLoader::ShowEmployeeResumeStatus},
    {"E&xport to Outlook", TLoader::AddOrUpdateEmployeeFolderItem},
    {"Add to &Hot List", TLoader::LoadAddToHotList},
    {"ACA Details", TLoader::LoadEmployeeACASummaryForm},
    {"&Interview Worksheet", TLoader::LoadEmployeeInterviewForm},
    {"Intervie&w Summary", TLoader::LoadEmployeeSummaryForm},
};
constexpr Option Work[] = {
    {"&Payroll Master", TLoader::LoadEmployeePayrollMaster},
    {"Benefits Inquiry", TLoader::LoadBenefitsInquiry},
    {"Pa&yroll Inquiry", TLoader::LoadEmployeePayrollInquiryForm},
    {"Create Manual Check Entry", TLoader::LoadManualCheckEntry},
    {"Tamsin - Assignment &Merit", TLoader::LoadEmployeeMeritList},
    {"Tamsin - Employee Satis&faction", TLoader::LoadEmployeeSatisfactionList},
    {"&Target DOT Match", TLoader::LoadEmployeeTargetDOTList},
    {"Tar&get Skill Match", TLoader::LoadEmployeeTargetSkillList},
    {"&Quillon", TLoader::LoadEmployeeQuillonList},
    {"Quick Assign", TLoader::QuickOfferAssignmentFromEmployee},
    {"Create as Contact", TLoader::LoadContactMasterForm},
    {"Send To ZozuDudid", TLoader::ZozuDudid_SendEmployee},
};
} // namespace

void TfrmEmpMaster::MakeOptions()
{
    TMenuItem *options = MenuRegular->OptionsMenu();
    for (const auto &column : {std::span<const Option>(Related), std::span<const Option>(Work)}) {
        TMenuSection &section = options->AddSection();
        for (const Option &each : column)
            section.Add(each.Caption, int(each.Loader), [this, &each] { RunOption(each.Loader); })
                ->SetEnabled(MayOpen(each.Loader));
    }
    TMenuSection &letters = options->AddSection();
    letters
        .Add("Word Document...", 0,
             [this] { OpenScreen(TLoader::LoadTemplateLetter, {.Key = FID, .Context = "EMPLOYEE"}); })
        ->SetEnabled(MayOpen(TLoader::LoadTemplateLetter) && IsWordEnabled());
    letters.Add("Send Email with Outlook", 0, [this] { email->Doit(); });
    const int place = MenuRegular->IndexOf(options) + 1;
    MenuRegular->Insert(place, "Show as<br>Contact", 0, [this] { ShowAsContactClick(); });
}

void TfrmEmpMaster::RunOption(TLoader loader)
{
    if (loader == TLoader::LoadAddToHotList)
        AddToHotList();
    else if (loader == TLoader::LoadContactMasterForm)
        CreateAsContactClick();
    else if (loader == TLoader::LoadManualCheckEntry && !EmployeeHasPayrollMaster(FID))
        ShowMessageBox(
            {.Text = "Please create a Payroll Master for this employee before creating a manual check entry"});
    else
        OpenScreen(loader, {.Key = FID, .More = {pdeFName->GetEditText(), pdeLName->GetEditText()}});
}

void TfrmEmpMaster::AllowMail()
{
    MenuRegular->OptionsMenu()
        ->SubMenuItemByCaption("Send Email with Outlook")
        ->SetEnabled(IsOutlookEnabled() && !email->GetEditText().isEmpty());
}

void TfrmEmpMaster::ShowResumeStatus()
{
    if (!FID.isEmpty())
        OpenScreen(TLoader::ShowEmployeeResumeStatus, {.Key = FID});
}

// In update mode there is a record that the commands can work on.
void TfrmEmpMaster::SetButtons(bool updateMode)
{
    TEmployeeRecordForm::SetButtons(updateMode);
    for (const char *caption : {"History", "Calendar", "Print", "Audit Trail", "Options"})
        if (TMenuItem *item = MenuRegular->MenuItemByCaption(caption))
            item->SetVisible(updateMode);
    if (MenuDirectedAdd) // it begins here: at first there is nothing to delete or to leave out
        for (const char *caption : {"Delete", "Skip"})
            MenuDirectedAdd->MenuItemByCaption(caption, true)->SetVisible(updateMode);
    if (!updateMode)
        return;
    const auto option = [this](TLoader loader) { return MenuRegular->OptionsMenu()->SubMenuItemByTag(int(loader)); };
    for (const auto &[loader, allowed] :
         {std::pair(TLoader::LoadAddToHotList, pdcbStatus->GetCDCode() == u"1" || !RemoveInactivesFromHotList()),
          std::pair(TLoader::LoadEmployeeACASummaryForm, Allows("EM39", stReadWriteChangeDelete)),
          std::pair(TLoader::ZozuDudid_SendEmployee, EnableZozuDudidMenu()),
          std::pair(TLoader::LoadEmployeePayrollInquiryForm, EmployeeHasPayrollHistory(FID))})
        option(loader)->SetEnabled(allowed && MayOpen(loader));
    const bool showsDOT = !db1->ConfigSysYesNo(Setting::HideDOT);
    for (const auto &[loader, visible] :
         {std::pair(TLoader::LoadManualCheckEntry, User.IsPayrollView),
          std::pair(TLoader::AddOrUpdateEmployeeFolderItem, User.MSOutlookAccessOK && ContactSynch),
          std::pair(TLoader::LoadDOTCodeForm, showsDOT), std::pair(TLoader::LoadEmployeeTargetDOTList, showsDOT)})
        option(loader)->SetVisible(visible);
    AllowMail();
}

void TfrmEmpMaster::CheckDeleteEmployeeSecurity()
{
    TMenuItem *item = MenuRegular->MenuItemByCaption("Delete");
    if (item && !Allows("EM01-DELETE-EMPLOYEE", stReadWriteChangeDelete))
        item->SetEnabled(false);
}

void TfrmEmpMaster::bDeleteClick()
{
    CheckDeleteEmployeeSecurity();
    if (const TMenuItem *item = MenuRegular->MenuItemByCaption("Delete"); item && item->Enabled())
        TEmployeeRecordForm::bDeleteClick();
}

bool TfrmEmpMaster::MayBeDeleted()
{
    QString related;
    for (const char *kind : {"Application", "Availability", "Education", "Interview", "Interview Summary",
                             "Past Employer", "Payroll", "Test Score", "Agenda", "History"})
        related += QString("- Any related %1 items. \n").arg(kind);
    related += "- Any related Resumes. \n";
    return Confirmed("You are about to remove this record. Removing this record will also remove the following: \n\n" +
                         related + "\nContinue with DELETE ?",
                     mbNo);
}

bool TfrmEmpMaster::DeleteRecord()
{
    db1->ExecuteDeleteCommand(Sql("EXECUTE DELETE_EMPLOYEE ?", FID));
    return true;
}

void TfrmEmpMaster::bRefreshClick()
{
    TEmployeeRecordForm::bRefreshClick();
    CheckDeleteEmployeeSecurity();
}

// ---- The contact that an employee also is

void TfrmEmpMaster::ShowHideContactMenuItems()
{
    const bool isContact = !pdePERSON_ID->GetEditText().isEmpty();
    if (TMenuItem *show = MenuRegular->MenuItemByCaption("Show as Contact")) {
        show->SetVisible(isContact);
        show->SetEnabled(MayOpen(TLoader::LoadContactMasterForm));
    }
    TMenuItem *create = MenuRegular->OptionsMenu()->SubMenuItemByCaption("Create as Contact");
    create->SetVisible(!isContact && !FWasNew);
    create->SetEnabled(MayOpen(TLoader::LoadContactMasterForm));
}

void TfrmEmpMaster::ShowAsContactClick()
{
    OpenScreen(TLoader::LoadContactMasterForm, {.Key = pdePERSON_ID->GetEditText()});
}

void TfrmEmpMaster::CreateAsContactClick()
{
    if (ChangesMade() || MissingRequired(this) || ClassificationIsRefused()) {
        ShowMessageBox({.Text = "Please save this employee to finalize the data before making him or her a contact.",
                        .Type = TMsgType::Error});
        return;
    }
    if (const QString contact = // a colleague may have been quicker
        db1->ExecuteCommand(Sql("SELECT PERSON_ID FROM EmployeeMaster WHERE Employee_ID = ?", FID));
        !contact.isEmpty() ? OpenScreen(TLoader::LoadContactMasterForm, {.Key = contact})
                           : OpenScreen(TLoader::LoadContactMasterForm, {.More = {FID}}))
        Close();
}

// ---- The resume generator

void TfrmEmpMaster::GenerateResume()
{
    const auto generator = MakeDialog<TfrmCreateResume>();
    generator->Initialize(FID, Biography.Rtf());
    if (generator->ShowModal() != mrOk || !Resume.CheckResumeSaveToHistory(rsGenerateResume))
        return;
    Resume.Replace(generator->ResumeRtf());
    TakeBiography(generator->BiographyRtf());
}

void TfrmEmpMaster::TakeBiography(const QString &rtf)
{
    const auto text = [](const QString &biography) { return RtfToPlainText(biography.toLatin1()).trimmed(); };
    const QString before = text(Biography.Rtf()), now = text(rtf);
    if (before == now)
        return;
    constexpr int shown = 60;
    if (before.isEmpty() ||
        Confirmed(
            QString(
                "Replace the biography on the Biography tab\n\n( %1 ... )\n\nwith the biography from the generated resume\n\n( %2 ... ) ?\n")
                .arg(before.left(shown).trimmed(), now.left(shown).trimmed())))
        Biography.Replace(rtf);
}

// ---- Hot list

void TfrmEmpMaster::AddToHotList()
{
    if (!OpenScreen(TLoader::LoadAddToHotList,
                    {.Key = FID, .More = {pdeFName->GetEditText(), pdeLName->GetEditText()}, .Modal = true}))
        return;
    // The dialog has written the record; the screen shows it and doesn't take it for a change of its own.
    const TNamedRow now = db1->Row(Sql("SELECT hotdate, hotcomment FROM EmployeeMaster WHERE EMPLOYEE_ID = ?", FID));
    hotdate->LoadValue(now.Text("hotdate"));
    hotcomment->LoadValue(now.Text("hotcomment"));
    AdjustEmployeeInfoAndApprovedLabel();
}

// At once, not with the next save.
void TfrmEmpMaster::ClearHotList()
{
    if (!hotdate->GetDate().isValid() || !MayChange("EM01") || !Confirmed("Clear Hot List status?"))
        return;
    if (!FID.isEmpty())
        OpenScreen(TLoader::RemoveEmployeeFromHotlist, {.Key = FID});
    hotdate->LoadValue({});
    hotcomment->LoadValue({});
    ShowHotList();
}

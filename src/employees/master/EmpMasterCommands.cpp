#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/RequiredFields.h"
#include "controls/layout/WindowLib.h"
#include "employees/employees.h"
#include "employees/master/EmpMaster.h"
#include "employees/resumes/CreateResume.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Onboarding.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/RtfReader.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"

#include <QEvent>

namespace
{
// What the Options menu opens.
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
    {"Send To ZozuDudid", TLoader::ZozuDudid_SendEmployee},
};
} // namespace

void TfrmEmpMaster::MakeOptions()
{
    TMenuItem *options = MenuRegular->OptionsMenu();
    const auto add = [&](const auto &commands) -> TMenuSection & {
        TMenuSection &section = options->AddSection();
        for (const Option &each : commands) {
            TMenuItem *item = section.Add(each.Caption, 0, [this, &each] {
                if (each.Loader == TLoader::LoadManualCheckEntry && !EmployeeHasPayrollMaster(FID))
                    ShowMessageBox({.Text = "Please create a Payroll Master for this employee before creating a manual "
                                            "check entry"});
                else
                    OpenScreen(each.Loader, {.Key = FID, .More = {pdeFName->GetEditText(), pdeLName->GetEditText()}});
            });
            item->SetEnabled(FindScreen(each.Loader));
        }
        return section;
    };
    add(Related).Add("Add to &Hot List", 0, [this] { AddToHotList(); });
    add(Work).Add("Create as Contact", 0, [this] { CreateAsContactClick(); });
    auto *mail = Own<TJexPopupMenu>("popMail");
    AddMailCommands(*mail, MailTarget::Employee, [this] { return FID; });
    TMenuSection &letters = options->AddSection();
    for (QAction *command : mail->actions())
        letters.Add(command->text(), 0, [command] { command->trigger(); })->SetEnabled(command->isEnabled());
    const int place = MenuRegular->IndexOf(options) + 1;
    MenuRegular->Insert(place, "Show as<br>Contact", 0, [this] { ShowAsContactClick(); });
}

// In update mode there is a record that the commands can work on.
void TfrmEmpMaster::SetButtons(bool updateMode)
{
    TEmployeeRecordForm::SetButtons(updateMode);
    for (const char *caption : {"History", "Calendar", "Print", "Audit Trail", "Options"})
        if (TMenuItem *item = MenuRegular->MenuItemByCaption(caption))
            item->SetVisible(updateMode);
    TMenuItem *options = MenuRegular->OptionsMenu();
    const auto allow = [&](const char *caption, bool allowed) {
        if (TMenuItem *item = options ? options->SubMenuItemByCaption(caption) : nullptr)
            item->SetEnabled(item->Enabled() && allowed);
    };
    if (!updateMode)
        return;
    if (TMenuItem *hot = options->SubMenuItemByCaption("Add to Hot List"))
        hot->SetEnabled(FindScreen(TLoader::LoadAddToHotList) &&
                        (pdcbStatus->GetCDCode() == u"1" || !RemoveInactivesFromHotList()));
    allow("ACA Details", JexSecurityManager.GetObjSecurity("EM39") == stReadWriteChangeDelete);
    allow("Send To ZozuDudid", EnableZozuDudidMenu());
    allow("Payroll Inquiry", User.IsPayrollView && EmployeeHasPayrollHistory(FID));
    for (const auto &[caption, visible] : {std::pair("Create Manual Check Entry", User.IsPayrollView),
                                           std::pair("Export to Outlook", User.MSOutlookAccessOK && ContactSynch),
                                           std::pair("DOT Codes", !db1->ConfigSysYesNo("Korvel\\HideDOT")),
                                           std::pair("Target DOT Match", !db1->ConfigSysYesNo("Korvel\\HideDOT"))})
        if (TMenuItem *item = options->SubMenuItemByCaption(caption))
            item->SetVisible(visible);
}

void TfrmEmpMaster::CheckDeleteEmployeeSecurity()
{
    TMenuItem *item = MenuRegular->MenuItemByCaption("Delete");
    if (item && JexSecurityManager.FormSecurityActive() &&
        JexSecurityManager.GetObjSecurity("EM01-DELETE-EMPLOYEE") != stReadWriteChangeDelete)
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
    return ShowMessageBox({.Text = "You are about to remove this record. Removing this record will also remove the "
                                   "following: \n\n" +
                                   related + "\nContinue with DELETE ?",
                           .Type = TMsgType::Confirmation,
                           .Buttons = mbYes | mbNo,
                           .Default = mbNo}) == mrYes;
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

void TfrmEmpMaster::bExitClick()
{
    if (Resume.MayClose())
        TEmployeeRecordForm::bExitClick();
}

// ---- The contact that an employee also is

void TfrmEmpMaster::ShowHideContactMenuItems()
{
    const bool isContact = !pdePERSON_ID->GetEditText().isEmpty();
    if (TMenuItem *show = MenuRegular->MenuItemByCaption("Show as Contact")) {
        show->SetVisible(isContact);
        show->SetEnabled(FindScreen(TLoader::LoadContactMasterForm));
    }
    TMenuItem *create = MenuRegular->OptionsMenu()->SubMenuItemByCaption("Create as Contact");
    create->SetVisible(!isContact && !FWasNew);
    create->SetEnabled(FindScreen(TLoader::LoadContactMasterForm));
}

void TfrmEmpMaster::ShowAsContactClick()
{
    OpenScreen(TLoader::LoadContactMasterForm, {.Key = pdePERSON_ID->GetEditText()});
}

void TfrmEmpMaster::CreateAsContactClick()
{
    if (ChangesMade() || MissingRequired(this)) {
        ShowMessageBox({.Text = "Please save this employee to finalize the data before making him or her a contact.",
                        .Type = TMsgType::Error});
        return;
    }
    if (OpenScreen(TLoader::LoadContactMasterForm, {.More = {FID}}))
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
        ShowMessageBox(
            {.Text = QString("Replace the biography on the Biography tab\n\n( %1 ... )\n\nwith the biography "
                             "from the generated resume\n\n( %2 ... ) ?\n")
                         .arg(before.left(shown).trimmed(), now.left(shown).trimmed()),
             .Type = TMsgType::Confirmation,
             .Buttons = mbYes | mbNo}) == mrYes)
        Biography.Replace(rtf);
}

// ---- Hot list

void TfrmEmpMaster::AddToHotList()
{
    if (!OpenScreen(TLoader::LoadAddToHotList,
                    {.Key = FID, .More = {pdeFName->GetEditText(), pdeLName->GetEditText()}, .Modal = true}))
        return;
    // The dialog has written the record; the screen shows it and doesn't take it for a change of its own.
    const QStringList now =
        db1->GetArrayString(Sql("SELECT hotdate, hotcomment FROM EmployeeMaster WHERE EMPLOYEE_ID = ?", FID));
    hotdate->LoadValue(now.value(0));
    hotcomment->LoadValue(now.value(1));
    AdjustEmployeeInfoAndApprovedLabel();
}

bool TfrmEmpMaster::eventFilter(QObject *watched, QEvent *event)
{
    if (watched == lasthot && event->type() == QEvent::MouseButtonDblClick)
        Guarded([this] { ClearHotList(); });
    if (watched == lblUpdatedResume && event->type() == QEvent::MouseButtonDblClick && !FID.isEmpty())
        Guarded([this] { OpenScreen(TLoader::ShowEmployeeResumeStatus, {.Key = FID}); });
    return TEmployeeRecordForm::eventFilter(watched, event);
}

// At once, not with the next save.
void TfrmEmpMaster::ClearHotList()
{
    if (!hotdate->GetDate().isValid() || !MayChange("EM01") ||
        ShowMessageBox({.Text = "Clear Hot List status?", .Type = TMsgType::Confirmation, .Buttons = mbYes | mbNo}) !=
            mrYes)
        return;
    if (!FID.isEmpty())
        OpenScreen(TLoader::RemoveEmployeeFromHotlist, {.Key = FID});
    hotdate->LoadValue({});
    hotcomment->LoadValue({});
    ShowHotList();
}

#include "employees/master/EmployeeMenu.h"

#include "controls/layout/JexPopupMenu.h"
#include "desktop/Hooks.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Onboarding.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "platform/forms/Component.h"
#include "screens/register/ScreenRegister.h"

#include <QKeySequence>

namespace
{
struct Command {
    const char *Caption; // "-": a line
    int Tag = -1;
    TLoader Loader = {};
    const char *Context = "";
    const char *Mode = ""; // of the calendar's editor
    const char *Shortcut = "";
};

const Command Commands[] = {
    {"Master", 0, TLoader::LoadEmployeeMasterForm},
    {"Appli&cation", 1, TLoader::LoadEmployeeApplicationForm},
    {"&Assignments", 2, TLoader::LoadEmployeeAssignmentList},
    {"Assignment Re&quirements Met", 3, TLoader::LoadEmployeeAssignmentRequirementsList},
    {"A&vailability", 4, TLoader::LoadEmployeeAvailabilityForm},
    {"Ca&reer Orders", 5, TLoader::LoadEmployeeCareerOrderList},
    {"Crede&ntials", 6, TLoader::LoadEmployeeCredentialList},
    {"&DOT Codes", 7, TLoader::LoadDOTCodeForm},
    {"&Education", 8, TLoader::LoadEmployeeEducationList},
    {"&Interview Worksheet", 9, TLoader::LoadEmployeeInterviewForm},
    {"Intervie&w Summary", 10, TLoader::LoadEmployeeSummaryForm},
    {"Past Emp&loyers", 11, TLoader::LoadEmployeePastEmployerList},
    {"&Payroll Master", 12, TLoader::LoadEmployeePayrollMaster},
    {"Benefits Inquiry", 13, TLoader::LoadBenefitsInquiry},
    {"Pa&yroll Inquiry", 14, TLoader::LoadEmployeePayrollInquiryForm},
    {"Tamsin - Employee Satis&faction", 15, TLoader::LoadEmployeeSatisfactionList},
    {"Tamsin - Assignment &Merit", 16, TLoader::LoadEmployeeMeritList},
    {"Test &Scores", 17, TLoader::LoadEmployeeTestScore},
    {"S&kills", 18, TLoader::LoadSkillForm},
    {"ACA Details", 19, TLoader::LoadEmployeeACASummaryForm},
    {"-"},
    {"Tar&get Skill Match", 20, TLoader::LoadEmployeeTargetSkillList},
    {"&Target DOT Match", 21, TLoader::LoadEmployeeTargetDOTList},
    {"&Quillon", 22, TLoader::LoadEmployeeQuillonList},
    {"Quick Assign", 23, TLoader::QuickOfferAssignmentFromEmployee},
    {"-"},
    {"Add History", 24, TLoader::LoadCompletePlannerForm, "EM", "HISTORY", "F7"},
    {"Add Quick History", 25, TLoader::LoadHistoryAddQuick, "EM", "", "Shift+F7"},
    {"View History", 26, TLoader::LoadHistoryView, "EM", "", "F6"},
    {"Add Calendar", 27, TLoader::LoadCompletePlannerForm, "EM", "TASK", "F8"},
    {"-"},
    {"Add to &Hot List", 28, TLoader::LoadAddToHotList},
    {"Remove from Hot List", 29, TLoader::RemoveEmployeeFromHotlist},
    {"Send To ZozuDudid", 30, TLoader::ZozuDudid_SendEmployee},
};

const ScreenEntered DispatcherEntered({.Loader = TLoader::DoEmployeePopup,
                                       .ScreenID = ForEverybody,
                                       .Open = [](const TOpenRequest &request) {
                                           DoEmployeePopup(request.Key, request.Context.toInt());
                                       }});
const bool Offered = (DesktopHooks::AddEmployeeCommands = AddEmployeeCommands, true);
} // namespace

void AddEmployeeCommands(TJexPopupMenu &menu, const std::function<void(int tag)> &onClick)
{
    const bool hideDOT = db1->ConfigSysYesNo("Korvel\\HideDOT");
    for (const Command &each : Commands) {
        if (each.Tag < 0) {
            menu.addSeparator();
            continue;
        }
        QAction *item = menu.Add(each.Caption, [onClick, tag = each.Tag] { onClick(tag); });
        SetTag(item, each.Tag);
        item->setEnabled(MayOpen(each.Loader));
        if (*each.Shortcut)
            item->setShortcut(QKeySequence(each.Shortcut));
        if (each.Tag == 7 || each.Tag == 21)
            item->setVisible(!hideDOT);
        if (each.Tag == 30)
            item->setVisible(EnableZozuDudidMenu());
    }
}

void AllowEmployeeCommands(TJexPopupMenu &menu, bool hasPayroll, bool isActive)
{
    const auto allow = [&menu](const char *caption, TLoader loader, bool allowed) {
        if (QAction *item = menu.ItemByCaption(caption))
            item->setEnabled(allowed && MayOpen(loader));
    };
    allow("ACA Details", TLoader::LoadEmployeeACASummaryForm,
          JexSecurityManager.Allows("EM39", stReadWriteChangeDelete));
    allow("Pa&yroll Inquiry", TLoader::LoadEmployeePayrollInquiryForm, hasPayroll);
    allow("Add to &Hot List", TLoader::LoadAddToHotList, isActive || !RemoveInactivesFromHotList());
}

bool DoEmployeePopup(const QString &employeeId, int tag)
{
    for (const Command &each : Commands) {
        if (each.Tag != tag || tag < 0)
            continue;
        const QStringList names = db1->GetArrayString(
            Sql("SELECT First_Name, Last_Name FROM EmployeeMaster WHERE EMPLOYEE_ID = ?", employeeId));
        return OpenScreen(each.Loader,
                          {.Key = employeeId, .Context = each.Context, .More = names + QStringList{each.Mode}});
    }
    return false;
}

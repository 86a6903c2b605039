#include "screens/register/ContextMenus.h"

#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Onboarding.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "platform/forms/Handler.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/net/Mail.h"
#include "screens/register/ScreenRegister.h"

#include <QStandardPaths>
#include <span>

using namespace std::string_view_literals;

namespace
{
// What is known of a record and of those it belongs to.
struct Facts {
    QString Id, CustomerName, CustomerID, DivisionID, OrderID, EmployeeID, BillingProfile;
};

struct Command {
    int Tag;             // each command of a menu has a number of its own
    const char *Caption; // empty: reserved, does nothing
    TLoader Loader = {};
    const char *Context = "";
    const char *Kind = "";
    QString Facts::*Key = &Facts::Id;
};
constexpr int Line = -1;
constexpr char OfKind[] = "RecordKind"; // whose commands a menu has

constexpr TLoader History = TLoader::LoadHistoryView, Quick = TLoader::LoadHistoryAddQuick,
                  Planner = TLoader::LoadCompletePlannerForm;

const Command EmployeeCommands[] = {
    {0, "Master", TLoader::LoadEmployeeMasterForm},
    {1, "Appli&cation", TLoader::LoadEmployeeApplicationForm},
    {2, "&Assignments", TLoader::LoadEmployeeAssignmentList},
    {3, "Assignment Re&quirements Met", TLoader::LoadEmployeeAssignmentRequirementsList},
    {4, "A&vailability", TLoader::LoadEmployeeAvailabilityForm},
    {5, "Ca&reer Orders", TLoader::LoadEmployeeCareerOrderList},
    {6, "Crede&ntials", TLoader::LoadEmployeeCredentialList},
    {7, "&DOT Codes", TLoader::LoadDOTCodeForm},
    {8, "&Education", TLoader::LoadEmployeeEducationList},
    {9, "&Interview Worksheet", TLoader::LoadEmployeeInterviewForm},
    {10, "Intervie&w Summary", TLoader::LoadEmployeeSummaryForm},
    {11, "Past Emp&loyers", TLoader::LoadEmployeePastEmployerList},
    {12, "&Payroll Master", TLoader::LoadEmployeePayrollMaster},
    {13, "Benefits Inquiry", TLoader::LoadBenefitsInquiry},
    {14, "Pa&yroll Inquiry", TLoader::LoadEmployeePayrollInquiryForm},
    {15, "Tamsin - Employee Satis&faction", TLoader::LoadEmployeeSatisfactionList},
    {16, "Tamsin - Assignment &Merit", TLoader::LoadEmployeeMeritList},
    {17, "Test &Scores", TLoader::LoadEmployeeTestScore},
    {18, "S&kills", TLoader::LoadSkillForm},
    {19, "ACA Details", TLoader::LoadEmployeeACASummaryForm},
    {Line, "-"},
    {20, "Tar&get Skill Match", TLoader::LoadEmployeeTargetSkillList},
    {21, "&Target DOT Match", TLoader::LoadEmployeeTargetDOTList},
    {22, "&Quillon", TLoader::LoadEmployeeQuillonList},
    {23, "Quick Assign", TLoader::QuickOfferAssignmentFromEmployee},
    {Line, "-"},
    {24, "Add History", Planner, "EM", "HISTORY"},
    {25, "Add Quick History", Quick, "EM"},
    {26, "View History", History, "EM"},
    {27, "Add Calendar", Planner, "EM", "TASK"},
    {Line, "-"},
    {28, "Add to &Hot List", TLoader::LoadAddToHotList},
    {29, "Remove from Hot List", TLoader::RemoveEmployeeFromHotlist},
    {30, "Send To ZozuDudid", TLoader::ZozuDudid_SendEmployee},
};

const Command CustomerCommands[] = {
    {0, "&Master", TLoader::LoadCustomerMasterForm},
    {1, "&Assignments", TLoader::LoadCustomerAssignmentList},
    {2, "Assignment Re&quirements", TLoader::LoadCustomerAssignmentRequirements},
    {3, "&Benefits", TLoader::LoadCustomerBenefitForm},
    {4, "Billing &Profiles", TLoader::LoadCustomerBillingProfileList},
    {5, "Billing Profile &Summary", TLoader::LoadCustBillingProfileSummaryFormFromCustomerID},
    {6, "Ca&reer Orders", TLoader::LoadCustomerCareerOrderList},
    {7, "C&ompetitors", TLoader::LoadCustomerCompetitorList},
    {8, "&Contact Master", TLoader::LoadCustomerContactList},
    {9, "Contact Sa&les Call Reports", TLoader::LoadCustomerContactCallReportList},
    {10, ""},
    {11, "Credit D&etails", TLoader::LoadCustomerCreditDetailList},
    {12, "&Divisions", TLoader::LoadCustomerDivisionList},
    {13, "Tamsin - Assignment Merit", TLoader::LoadCustomerAssignmentMeritList},
    {14, "Tamsin - Employee Satisfaction", TLoader::LoadCustomerEmployeeSatisfactionList},
    {15, "&Temp Orders", TLoader::LoadCustomerOrderList},
    {16, "&Worksite Supplement", TLoader::LoadCustomerWorksiteSupplementList},
    {17, "&View History", History, "CM"},
    {18, "Add &History", Planner, "CM", "HISTORY"},
    {19, "Add Qu&ick History", Quick, "CM"},
    {20, "Add Cale&ndar Item", Planner, "CM", "TASK"},
};

const Command DivisionCommands[] = {
    {0, "&Master", TLoader::LoadDivisionMasterForm},
    {1, "&Assignments", TLoader::LoadDivisionAssignmentList},
    {2, "Assignment Re&quirements", TLoader::LoadDivisionAssignmentRequirementsList},
    {3, "&Billing Profiles", TLoader::LoadCustomerBillingProfileList, "", "", &Facts::CustomerID},
    {4, "Billing Profile &Summary", TLoader::LoadCustBillingProfileSummaryForm, "", "", &Facts::BillingProfile},
    {5, "Career Master", TLoader::LoadDivisionCareerMasterForm},
    {6, "Ca&reer Orders", TLoader::LoadDivisionCareerOrderList},
    {7, "&Contacts Master", TLoader::LoadDivisionContactList},
    {8, "Contacts Sa&les Call Reports", TLoader::LoadDivisionContactCallReportList},
    {9, "Tamsin - Employee Satisfaction", TLoader::LoadDivisionEmployeeSatisfactionList},
    {10, "Tamsin - Assignment Merit", TLoader::LoadDivisionAssignmentMeritList},
    {11, "Special &Projects/Peak Seasons", TLoader::LoadDivisionProjectList},
    {12, "Target &DOTs", TLoader::LoadDivisionTargetDOTList},
    {13, "Target S&kills", TLoader::LoadDivisionTargetSkillList},
    {14, "&Temp Orders", TLoader::LoadDivisionOrderList},
    {15, "&Worksite Master", TLoader::LoadWorkSiteMasterForm},
    {16, "Worksite Supplements", TLoader::LoadDivisionWorksiteSupplementList, "", "", &Facts::CustomerID},
    {17, "Create &Order from Job Library", TLoader::LoadJobLibrary, "DV"},
    {18, "&View History", History, "DV"},
    {19, "Add &History", Planner, "DV", "HISTORY"},
    {20, "Add Qu&ick History", Quick, "DV"},
    {21, "Add Cale&ndar Item", Planner, "DV", "TASK"},
    {22, "Send To ZozuDudid", TLoader::PostDivisionToZozuDudid},
};

const Command ContactCommands[] = {
    {0, "&Master", TLoader::LoadContactMasterForm},
    {1, "Sa&les Call Reports", TLoader::LoadContactCallReportList},
    {2, "&Event Details", TLoader::LoadContactEventDetailForm},
    {3, "&Recent Contacts", TLoader::GetRecentContactInfo},
    {4, "&View History", History, "CT"},
    {5, "Create &Order from Job Library", TLoader::LoadJobLibrary, "CT"},
    {6, "Add &History", Planner, "CT", "HISTORY"},
    {7, "Add Qu&ick History", Quick, "CT"},
    {8, "Add Cale&ndar Item", Planner, "CT", "TASK"},
    {9, "Send To ZozuDudid", TLoader::ZozuDudid_SendContact},
};

const Command AssignmentCommands[] = {
    {0, "&Master", TLoader::LoadAssignmentForm},
    {1, ""},
    {2, "Tamsin - &Print Assignment Merit", TLoader::PrintSingleTamsin, "MERIT"},
    {3, "Tamsin - &Enter Assignment Merit", TLoader::LoadAssignmentMeritList},
    {4, "Tamsin - Print Employee &Satisfaction", TLoader::PrintSingleTamsin, "SATISFACTION"},
    {5, "Tamsin - Enter Employee Satis&faction", TLoader::LoadAssignmentSatisfactionList},
    {6, "Print Payroll Processin&g Information", TLoader::PrintDossier, "frmOAProcessID"},
    {7, "&Convert To Career Order", TLoader::ConvertAssignmentToCareerOrder},
    {8, "&View History", History, "OA"},
    {9, "Add &History", Planner, "OA", "HISTORY"},
    {10, "Add Qu&ick History", Quick, "OA"},
    {11, "Add Cale&ndar Item", Planner, "OA", "TASK"},
    {15, "&Travel Directions", TLoader::AssignmentTravelDirections},
};

const Command OrderCommands[] = {
    {0, "&Master", TLoader::LoadOrderMasterForm}, // of a career order: its own master
    {1, "&Assignments", TLoader::LoadOrderAssignmentList},
    {2, "Assignment Re&quirements", TLoader::LoadOrderAssignmentRequirementsList},
    {3, "&Benefits", TLoader::LoadCustomerBenefitForm, "", "", &Facts::CustomerID},
    {4, "B&illing Master", TLoader::LoadCustBillingProfileSummaryFormFromDivisionID, "", "", &Facts::DivisionID},
    {5, "&Division Career Master", TLoader::LoadDivisionCareerMasterForm, "", "", &Facts::DivisionID},
    {6, "Ca&reer Order Supplement", TLoader::LoadOrderCareerSupplement},
    {7, "&Past Orders", TLoader::LoadPastOrderList},
    {8, "Tamsin - Assignment Merit", TLoader::LoadOrderMeritList},
    {9, "Tamsin - Employee Satisfaction", TLoader::LoadOrderSatisfactionList},
    {10, "S&kills Required", TLoader::LoadOrderSkillForm},
    {11, "&Worksite Master", TLoader::LoadWorkSiteMasterForm, "", "", &Facts::DivisionID},
    {12, "Worksite &Supplement", TLoader::LoadCustomerWorksiteSupplementList, "", "", &Facts::CustomerID},
    {13, "Print &Order Statistic Report", TLoader::PrintDossier, "frmOrderConfirmation"},
    {14, "&Quillon", TLoader::QuillonLibraryOrLookup},
    {15, "Quick Assi&gn", TLoader::QuickOfferAssignmentFromOrder},
};

const Command DocumentCommands[] = {
    {0, "&Billing Summary", TLoader::LoadCustBillingProfileSummaryFormFromCustomerID},
    {1, "&Divisions", TLoader::LoadCustomerDivisionList},
    {2, "Customer &History", History, "CM"},
    {3, "Document De&tails", TLoader::LoadInvoiceDetails},
};

std::span<const Command> CommandsOf(RecordKind kind)
{
    switch (kind) {
    case RecordKind::Employee:
        return EmployeeCommands;
    case RecordKind::Customer:
        return CustomerCommands;
    case RecordKind::Division:
        return DivisionCommands;
    case RecordKind::Contact:
        return ContactCommands;
    case RecordKind::Assignment:
        return AssignmentCommands;
    case RecordKind::Order:
        return OrderCommands;
    case RecordKind::Document:
        break;
    }
    return DocumentCommands;
}

const Command *Find(RecordKind kind, int tag)
{
    for (const Command &command : CommandsOf(kind))
        if (command.Tag == tag && tag != Line)
            return &command;
    return nullptr;
}

// History and calendar have the same keys in every list.
const char *ShortcutOf(const Command &command)
{
    switch (command.Loader) {
    case History:
        return "F6";
    case Quick:
        return "Shift+F7";
    case Planner:
        return command.Kind == "HISTORY"sv ? "F7" : "F8";
    default:
        return "";
    }
}

bool Is(const Command &command, const TCommandID &id)
{
    return command.Loader == id.Loader && (!*id.Way || QLatin1String(id.Way) == QLatin1String(command.Context) ||
                                           QLatin1String(id.Way) == QLatin1String(command.Kind));
}

bool Run(const Command *command, const Facts &facts, const QString &initialTab = {})
{
    if (!command)
        return false;
    TOpenRequest request{.Key = facts.*command->Key,
                         .Context = initialTab.isEmpty() ? command->Context : initialTab,
                         .More = {facts.CustomerName, facts.CustomerID, facts.DivisionID, facts.OrderID,
                                  facts.EmployeeID, command->Kind}};
    return command->Loader == TLoader::None || OpenScreen(command->Loader, request);
}

Facts DivisionFacts(const QString &division)
{
    const TNamedRow row =
        db1->Row(Sql("SELECT CM.Customer_Name, DM.Customer_ID, DM.BillingProfileKey FROM DivisionMaster DM "
                     "JOIN CustomerMaster CM ON CM.CUSTOMER_ID = DM.Customer_ID WHERE DM.DIVISION_ID = ?",
                     division));
    return {.Id = division,
            .CustomerName = row.Text("Customer_Name"),
            .CustomerID = row.Text("Customer_ID"),
            .DivisionID = division,
            .BillingProfile = row.Text("BillingProfileKey")};
}
} // namespace

void AddCommands(RecordKind kind, TJexPopupMenu &menu, std::function<void(int tag)> onClick)
{
    const bool hideDOT = db1->ConfigSysYesNo(Setting::HideDOT);
    menu.setProperty(OfKind, int(kind));
    for (const Command &command : CommandsOf(kind)) {
        if (command.Tag == Line)
            menu.addSeparator();
        if (command.Tag == Line || !*command.Caption)
            continue;
        QAction *item = menu.Add(command.Caption, [onClick, tag = command.Tag] { onClick(tag); });
        SetTag(item, command.Tag);
        item->setShortcut(QKeySequence(ShortcutOf(command)));
        const bool isSent =
            command.Loader == TLoader::PostDivisionToZozuDudid || command.Loader == TLoader::ZozuDudid_SendContact;
        item->setEnabled(MayOpen(command.Loader) && (!isSent || EnableZozuDudidMenu()));
        if (command.Loader == TLoader::ZozuDudid_SendEmployee)
            item->setVisible(EnableZozuDudidMenu());
        if (command.Loader == TLoader::LoadDivisionTargetDOTList || command.Loader == TLoader::LoadDOTCodeForm ||
            command.Loader == TLoader::LoadEmployeeTargetDOTList)
            item->setVisible(!hideDOT);
    }
}

int TagOf(RecordKind kind, const TCommandID &id)
{
    return std::ranges::find_if(CommandsOf(kind), [&](const Command &command) { return Is(command, id); })->Tag;
}

bool ReadsStored(RecordKind kind, int tag)
{
    const Command *command = Find(kind, tag);
    return command && (command->Loader == TLoader::PrintDossier || command->Loader == TLoader::PrintSingleTamsin ||
                       command->Loader == TLoader::ConvertAssignmentToCareerOrder);
}

void AllowEmployeeCommands(TJexPopupMenu &menu, bool hasPayroll, bool isActive)
{
    const auto allow = [&menu](TLoader loader, bool allowed) {
        for (QAction *item : menu.actions())
            if (!item->isSeparator() && Tag(item) == TagOf(RecordKind::Employee, loader))
                item->setEnabled(allowed && MayOpen(loader));
    };
    allow(TLoader::LoadEmployeeACASummaryForm, Allows("EM39", stReadWriteChangeDelete));
    allow(TLoader::LoadEmployeePayrollInquiryForm, hasPayroll);
    allow(TLoader::LoadAddToHotList, isActive || !RemoveInactivesFromHotList());
}

void OfferOnly(TJexPopupMenu &menu, std::span<const TCommandName> commands)
{
    const QList<QAction *> all = menu.actions();
    const auto end = std::ranges::find_if(all, &QAction::isSeparator);
    QAction *const next = end == all.end() ? nullptr : *end;
    std::for_each(all.begin(), end, [&](QAction *item) { menu.removeAction(item); });
    for (const TCommandName &command : commands) {
        if (command.Caption == "-"sv) {
            menu.insertSeparator(next);
            continue;
        }
        const int tag = TagOf(RecordKind(menu.property(OfKind).toInt()), command.Command);
        QAction *const item = *std::find_if(all.begin(), end, [&](QAction *each) { return Tag(each) == tag; });
        item->setText(command.Caption);
        item->setShortcut(QKeySequence(command.Shortcut));
        menu.insertAction(next, item);
    }
}

bool DoEmployeePopup(const QString &id, int tag)
{
    const Command *command = Find(RecordKind::Employee, tag);
    if (!command)
        return false;
    const TNamedRow row = db1->Row(Sql("SELECT First_Name, Last_Name FROM EmployeeMaster WHERE EMPLOYEE_ID = ?", id));
    return OpenScreen(command->Loader, {.Key = id,
                                        .Context = command->Context,
                                        .More = {row.Text("First_Name"), row.Text("Last_Name"), command->Kind}});
}

bool DoCustomerPopup(const QString &id, int tag)
{
    const Command *command = Find(RecordKind::Customer, tag);
    if (!command)
        return false;
    const QString name = db1->ExecuteCommand(Sql("SELECT Customer_Name FROM CustomerMaster WHERE CUSTOMER_ID = ?", id));
    return Run(command, {.Id = id, .CustomerName = name, .CustomerID = id});
}

bool DoDivisionPopup(const QString &id, int tag)
{
    const Command *command = Find(RecordKind::Division, tag);
    return command && Run(command, DivisionFacts(id));
}

bool DoContactPopup(const QString &id, int tag)
{
    const Command *command = Find(RecordKind::Contact, tag);
    if (!command)
        return false;
    Facts facts =
        DivisionFacts(db1->ExecuteCommand(Sql("SELECT Division_ID FROM ContactMaster WHERE CONTACT_ID = ?", id)));
    facts.Id = id;
    return Run(command, facts);
}

bool DoAssignmentPopup(const QString &id, int tag)
{
    const Command *command = Find(RecordKind::Assignment, tag);
    if (!command)
        return false;
    const TNamedRow row =
        db1->Row(Sql("SELECT CM.Customer_Name, OA.Customer_ID, OA.Division_ID, OA.ORDER_ID, OA.EMPLOYEE_ID "
                     "FROM OrderAssignment OA JOIN CustomerMaster CM ON OA.Customer_ID = CM.CUSTOMER_ID "
                     "WHERE OA.ASSIGNMENT_ID = ?",
                     id));
    return Run(command, {id, row.Text("Customer_Name"), row.Text("Customer_ID"), row.Text("Division_ID"),
                         row.Text("ORDER_ID"), row.Text("EMPLOYEE_ID")});
}

bool DoOrderPopup(const QString &id, int tag, bool typePrefix, const QString &initialTab)
{
    const Command *found = Find(RecordKind::Order, tag);
    if (!found)
        return false;
    const QString order = typePrefix ? id.mid(1, 8) : id;
    const bool career = typePrefix ? id.startsWith('C', Qt::CaseInsensitive)
                                   : db1->DoesTableRowExist("OrderCareer", Sql("ORDER_ID = ?", order));
    const TNamedRow row =
        db1->Row(Sql("SELECT CM.Customer_Name, OM.Customer_ID, OM.Division_ID FROM OrderMaster OM "
                     "JOIN CustomerMaster CM ON CM.CUSTOMER_ID = OM.Customer_ID WHERE OM.ORDER_ID = ?",
                     order));
    Command command = *found;
    if (tag == 0 && career)
        command.Loader = TLoader::LoadOrderCareerMasterForm;
    return Run(&command, {order, row.Text("Customer_Name"), row.Text("Customer_ID"), row.Text("Division_ID"), order},
               initialTab);
}

bool DoDocumentKeyPopup(const QString &customer, const QString &document, int tag)
{
    const Command *command = Find(RecordKind::Document, tag);
    const bool invoice = tag == 3;
    if (!command || (invoice && !document.startsWith(QLatin1String("IVC"), Qt::CaseInsensitive)))
        return false;
    const bool summary = tag == 0; // it begins with the document
    return OpenScreen(command->Loader,
                      {.Key = invoice ? document : customer, .Context = summary ? document : command->Context});
}

bool RunCommand(RecordKind kind, const QString &id, int tag)
{
    switch (kind) {
    case RecordKind::Employee:
        return DoEmployeePopup(id, tag);
    case RecordKind::Customer:
        return DoCustomerPopup(id, tag);
    case RecordKind::Division:
        return DoDivisionPopup(id, tag);
    case RecordKind::Contact:
        return DoContactPopup(id, tag);
    case RecordKind::Assignment:
        return DoAssignmentPopup(id, tag);
    case RecordKind::Order:
        return DoOrderPopup(id, tag);
    case RecordKind::Document:
        break;
    }
    return false;
}

void InitializeSmoothMenuFromPopup(TMenuItem &item, TJexGridSQL *grid, TJexPopupMenu &menu)
{
    if (grid)
        grid->PopupMenu = &menu;
    item.SetVisible(true);
    if (item.PlainCaption() == "options")
        item.SetCaption("&Options");
    item.SetPopupMenu(&menu);
}

// --- E-mail and letters ---

bool IsOutlookEnabled()
{
    return Allows("OUTLOOK");
}

bool IsWordEnabled()
{
    return Allows("MSWORD") && !QStandardPaths::findExecutable("soffice").isEmpty();
}

QString EMailAddressOf(MailTarget target, const QString &id)
{
    const auto address = [&](const char *statement) { return db1->ExecuteCommand(Sql(statement, id)); };
    switch (target) {
    case MailTarget::Employee:
        return address("SELECT InternetSMTPEmail FROM EmployeeMaster WHERE EMPLOYEE_ID = ?");
    case MailTarget::Customer:
        return address("SELECT InternetSMTPEmail FROM CustomerMaster WHERE CUSTOMER_ID = ?");
    case MailTarget::Division:
        return address("SELECT InternetSMTPEmail FROM DivisionMaster WHERE DIVISION_ID = ?");
    case MailTarget::Contact:
        return address("SELECT InternetSMTPEmail FROM ContactMaster WHERE CONTACT_ID = ?");
    case MailTarget::Vendor:
        return address("SELECT InternetSMTPEmail FROM VendorAffiliated WHERE Vendor_ID = ?");
    case MailTarget::Assignment:
        return address("SELECT InternetSMTPEmail FROM EmployeeMaster "
                       "WHERE EMPLOYEE_ID = (SELECT EMPLOYEE_ID FROM OrderAssignment WHERE ASSIGNMENT_ID = ?)");
    case MailTarget::Order:
        break;
    }
    return address("SELECT InternetSMTPEmail FROM DivisionMaster "
                   "WHERE DIVISION_ID = (SELECT Division_ID FROM OrderMaster WHERE ORDER_ID = ?)");
}

void AddMailCommands(TJexPopupMenu &menu, MailTarget target, const std::function<QString()> &id,
                     const std::function<QString()> &address)
{
    static constexpr const char *targets[] = {"EMPLOYEE", "CUSTOMER", "DIVISION",  "CONTACT",
                                              "ORDER",    "VENDOR",   "ASSIGNMENT"};
    const auto to = [=] { return address ? address() : EMailAddressOf(target, id()); };
    QAction *mail = menu.Add("Send Email with Outlook", [=] { DisplayMail({.To = {to()}}); });
    On(&menu, &QMenu::aboutToShow, [=] { mail->setEnabled(IsOutlookEnabled() && !to().isEmpty()); });
    menu.Add("Word Document...",
             [=] {
                 if (const QString key = id(); !key.isEmpty())
                     OpenScreen(TLoader::LoadTemplateLetter, {.Key = key, .Context = targets[int(target)]});
             })
        ->setEnabled(MayOpen(TLoader::LoadTemplateLetter) && IsWordEnabled());
}

void AddMailMenu(QWidget &control, MailTarget target, const QString &id)
{
    // The control shows one record after the other: its menu always means the last one.
    const bool known = control.property("MailID").isValid();
    control.setProperty("MailID", id);
    if (known)
        return;
    auto *menu = new TJexPopupMenu(&control);
    AddMailCommands(*menu, target, [&control] { return control.property("MailID").toString(); });
    control.setContextMenuPolicy(Qt::CustomContextMenu);
    On(&control, &QWidget::customContextMenuRequested,
       [&control, menu](const QPoint &place) { menu->Popup(control.mapToGlobal(place)); });
}

#include "customers/CallReportMenu.h"
#include "foundation/database/SqlText.h"
#include "orders/orders.h"
#include "screens/bases/ListForm.h"

// What belongs to a customer, a division or a contact: its orders, assignments, contacts, call reports ...
namespace
{
void WithHidden(TListForm &list)
{
    list.AddFilter("ckShowHidden", "Show &Hidden Items");
}

void Divisions(TListForm &list)
{
    static constexpr TCommandName commands[] = {
        {TLoader::LoadDivisionMasterForm, "Master"},
        {TLoader::LoadDivisionAssignmentList, "Assignments"},
        {TLoader::LoadDivisionAssignmentRequirementsList, "Assignment Requirements"},
        {TLoader::LoadCustomerBillingProfileList, "Billing Profiles"},
        {TLoader::LoadCustBillingProfileSummaryForm, "Billing Profile Summary"},
        {TLoader::LoadDivisionCareerMasterForm, "Career Master"},
        {TLoader::LoadDivisionCareerOrderList, "Career Orders"},
        {TLoader::LoadDivisionContactList, "Contacts Master"},
        {TLoader::LoadDivisionContactCallReportList, "Contacts Sales Call Reports"},
        {TLoader::LoadDivisionEmployeeSatisfactionList, "Tamsin - Employee Satisfaction"},
        {TLoader::LoadDivisionAssignmentMeritList, "Tamsin - Assignment Merit"},
        {TLoader::LoadDivisionProjectList, "Special Projects/Peak Seasons"},
        {TLoader::LoadDivisionTargetDOTList, "Target DOTs"},
        {TLoader::LoadDivisionTargetSkillList, "Target Skills"},
        {TLoader::LoadDivisionOrderList, "Temp Orders"},
        {TLoader::LoadWorkSiteMasterForm, "Worksite Master"},
        {TLoader::LoadDivisionWorksiteSupplementList, "Worksite Supplements"},
        {TLoader::None, "-"},
        {TLoader::LoadJobLibrary, "Create Order from Job Library"}};
    OfferOnly(*list.popCommands, commands);
    WithHidden(list);
}

void Contacts(TListForm &list)
{
    static constexpr TCommandName commands[] = {{TLoader::LoadContactMasterForm, "Contact Master"},
                                                {TLoader::LoadContactCallReportList, "Sales Call Reports"},
                                                {TLoader::LoadContactEventDetailForm, "Event Details"},
                                                {TLoader::LoadJobLibrary, "Create Order from Job Library"}};
    OfferOnly(*list.popCommands, commands);
    list.AddOption("Travel Directions", TLoader::ContactTravelDirections);
    WithHidden(list);
}

void CareerOrders(TListForm &list)
{
    OfCareerOrders(list);
    TMenuItem *career = list.mnuMain->MenuItemByCaption("New");
    career->SetCaption("Career");
    career->SetShortcut(QKeySequence("F4, Shift+F5")); // the second one as in the order lookup
}

void Profiles(TListForm &list)
{
    WithHidden(list);
    list.Parameters = [&list] { return Sql("?, NULL", list.OwnerID()); };
}

// They can become career orders.
void TempOrders(TListForm &list)
{
    static constexpr TCommandName commands[] = {
        {TLoader::LoadOrderMasterForm, "Master"},
        {TLoader::LoadOrderAssignmentList, "&Assignments"},
        {TLoader::LoadOrderAssignmentRequirementsList, "Assignment Re&quirements"},
        {TLoader::LoadCustomerBenefitForm, "&Benefits"},
        {TLoader::LoadDivisionCareerMasterForm, "Division Ca&reer Master"},
        {TLoader::LoadOrderCareerSupplement, "Career Order Su&pplement"},
        {TLoader::LoadPastOrderList, "Past &Orders"},
        {TLoader::LoadOrderMeritList, "Tamsin - Assignment &Merit"},
        {TLoader::LoadOrderSatisfactionList, "Tamsin - Employee Satis&faction"},
        {TLoader::LoadOrderSkillForm, "S&kills Required"},
        {TLoader::LoadWorkSiteMasterForm, "&Worksite Master"},
        {TLoader::LoadCustomerWorksiteSupplementList, "Worksite &Supplement"},
        {TLoader::PrintDossier, "Print Order S&tatistic Report"},
        {TLoader::QuillonLibraryOrLookup, "&Quillon"},
        {TLoader::QuickOfferAssignmentFromOrder, "Quick Assign"}};
    OfferOnly(*list.popCommands, commands);
    NameSoftBooked(list);
    const auto anybodyWorks = [&list] { return list.Cell("Active") == u"YES"; };
    QAction *convert = list.popCommands->Add(ConversionCaption(false),
                                             [=, &list] { ConvertToCareerOrder(list.Key(), anybodyWorks()); });
    const auto name = [=] { convert->setText(ConversionCaption(anybodyWorks())); };
    list.viewGridSQL->OnJustBeforePopupMenu = [name](int, int) { name(); };
    list.mnuMain->OnOpen = [name](TMenuItem &) { name(); };
}

// The commands depend on the report and on its file.
void CallReports(TListForm &list)
{
    TMenuItem *release = list.mnuMain->Insert(4, "Release");
    const auto menu = std::make_shared<TCallReportMenu>(*list.popCommands, *list.viewGridSQL, *release);
    menu->OnNew = [&list] { list.Open({}); };
    menu->OnOpen = [&list] { list.mnuSelectClick(); };
    const auto offer = [menu, &list] { menu->Offer(list.GetScreenID() == u"VW10"); };
    offer();
    list.viewGridSQL->OnJustBeforePopupMenu = [offer](int, int) { offer(); };
    list.mnuMain->OnOpen = [offer](TMenuItem &) { offer(); };
    list.OnMayClose = [menu] { return !menu->Viewing(); }; // or the file's program would have it open
}

// clang-format off
const TListScreen lists[] = {
    {TLoader::LoadCustomerAssignmentList,             "VW22", "List Customer Assignments - %1",             "GRID_vwCustomerAssignment",     "Assignment ID",    "Customer_ID", TLoader::LoadAssignmentForm, false, RecordKind::Assignment, OfAssignments},
    {TLoader::LoadCustomerBillingProfileList,         "VW23", "List Customer Billing Profiles - %1",        "GRID_VWCUSTOMERBILLINGPROFILE", "Profile Key",      "Customer_ID", TLoader::LoadBillingProfileForm, true, {}, Profiles},
    {TLoader::LoadCustomerContactList,                "VW24", "List Customer Contacts - %1",                "GRID_vwCustomerContact",        "Contact ID",       "Customer_ID", TLoader::LoadContactMasterForm, false, RecordKind::Contact, Contacts},
    {TLoader::LoadCustomerContactCallReportList,      "VW25", "List Customer Sales Call Reports - %1",      "GRID_vwCustomerCallReport",     "Call ID",          "Customer_ID", TLoader::LoadContactCallReportForm, false, {}, CallReports},
    {TLoader::LoadCustomerCreditDetailList,           "VW26", "List Customer Credit Details - %1",          "GRID_vwCustomerCreditDetail",   "Credit Detail ID", "Customer_ID", TLoader::LoadCustomerCreditDetailForm, true},
    {TLoader::LoadCustomerAssignmentRequirements,     "VW82", "List Customer Assignment Requirements - %1", "GRID_vwCustomerRequirements",   "Requirement Code", "Customer_ID", TLoader::LoadCustomerAssignmentRequirementsForm, true},
    {TLoader::LoadCustomerCompetitorList,             "VW20", "List Customer Competitors - %1",             "GRID_vwCustomerCompetitor",     "Competitor ID",    "Customer_ID", TLoader::LoadCustomerCompetitorForm, true},
    {TLoader::LoadCustomerDivisionList,               "VW27", "List Customer Divisions - %1",               "GRID_vwCustomerDivision",       "Division ID",      "Customer_ID", TLoader::LoadDivisionMasterForm, true, RecordKind::Division, Divisions},
    {TLoader::LoadCustomerCareerOrderList,            "VW32", "List Customer Career Orders - %1",           "GRID_vwCustomerOrderCareer",    "Order ID",         "Customer_ID", TLoader::LoadOrderCareerMasterForm, false, RecordKind::Order, CareerOrders},
    {TLoader::LoadCustomerOrderList,                  "VW28", "List Customer Temp Orders - %1",             "GRID_vwCustomerOrderTemp",      "Order ID",         "Customer_ID", TLoader::LoadOrderMasterForm, false, RecordKind::Order, TempOrders},
    {TLoader::LoadCustomerWorksiteSupplementList,     "VW29", "List Customer Worksite Supplements - %1",    "GRID_vwCustomerSupplement",     "Supplement ID",    "Customer_ID", TLoader::LoadWorkSiteSupplementForm, true},
    {TLoader::LoadCustomerAssignmentMeritList,        "VW30", "List Assignment Merit - %1",                 "GRID_vwCustomerMerit",          "Merit ID",         "Customer_ID", TLoader::LoadAssignmentMeritForm},
    {TLoader::LoadCustomerEmployeeSatisfactionList,   "VW31", "List Employee Satisfaction - %1",            "GRID_vwCustomerSatisfaction",   "Satisfaction ID",  "Customer_ID", TLoader::LoadEmployeeSatisfactionForm},
    {TLoader::LoadDivisionAssignmentList,             "VW48", "List Division Assignments - %1",             "GRID_vwDivisionAssignment",     "Assignment ID",    "Division_ID", TLoader::LoadAssignmentForm, false, RecordKind::Assignment, OfAssignments},
    {TLoader::LoadDivisionAssignmentRequirementsList, "VW83", "List Division Assignment Requirements - %1", "GRID_vwDivisionRequirements",   "Requirement Code", "Division_ID", TLoader::LoadDivisionAssignmentRequirementsForm, true},
    {TLoader::LoadDivisionCareerOrderList,            "VW49", "List Division Career Orders - %1",           "GRID_vwDivisionOrderCareer",    "Order ID",         "Division_ID", TLoader::LoadOrderCareerMasterForm, true, RecordKind::Order, CareerOrders},
    {TLoader::LoadDivisionContactList,                "VW41", "List Division Contacts - %1",                "GRID_vwDivisionContact",        "Contact ID",       "Division_ID", TLoader::LoadContactMasterForm, true, RecordKind::Contact, Contacts},
    {TLoader::LoadDivisionContactCallReportList,      "VW42", "List Division Sales Call Reports - %1",      "GRID_vwDivisionCallReport",     "Call ID",          "Division_ID", TLoader::LoadContactCallReportForm, false, {}, CallReports},
    {TLoader::LoadDivisionAssignmentMeritList,        "VW43", "List Assignment Merit - %1",                 "GRID_vwDivisionMerit",          "Merit ID",         "Division_ID", TLoader::LoadAssignmentMeritForm},
    {TLoader::LoadDivisionEmployeeSatisfactionList,   "VW44", "List Employee Satisfaction - %1",            "GRID_vwDivisionSatisfaction",   "Satisfaction ID",  "Division_ID", TLoader::LoadEmployeeSatisfactionForm},
    {TLoader::LoadDivisionOrderList,                  "VW50", "List Division Temp Orders - %1",             "GRID_vwDivisionOrderTemp",      "Order ID",         "Division_ID", TLoader::LoadOrderMasterForm, true, RecordKind::Order, TempOrders},
    {TLoader::LoadDivisionProjectList,                "VW40", "List Division Projects - %1",                "GRID_vwDivisionProject",        "Project ID",       "Division_ID", TLoader::LoadDivisionProjectForm, true},
    {TLoader::LoadDivisionTargetDOTList,              "VW46", "List Division Target DOTs - %1",             "GRID_vwDivisionTargetDOT",      "Target DOT ID",    "Division_ID", TLoader::LoadDivisionTargetDOTForm, true},
    {TLoader::LoadDivisionTargetSkillList,            "VW47", "List Division Target Skills - %1",           "GRID_vwDivisionTargetSkill",    "Target Skill ID",  "Division_ID", TLoader::LoadDivisionTargetSkillForm, true},
    {TLoader::LoadDivisionWorksiteSupplementList,     "VW45", "List Customer Worksite Supplements - %1",    "GRID_vwCustomerSupplement",     "Supplement ID",    "Customer_ID", TLoader::LoadWorkSiteSupplementForm, true},
    {TLoader::LoadContactCallReportList,              "VW10", "List Contact Sales Call Reports - %1",       "GRID_vwContactCallReport",      "Call ID",          "Contact_ID",  TLoader::LoadContactCallReportForm, true, {}, CallReports},
};
// clang-format on
const bool entered = EnterLists(lists);
} // namespace

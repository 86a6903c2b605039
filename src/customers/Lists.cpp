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
    list.popCommands->insertAction(list.popCommands->ItemByCaption("Quillon"), convert);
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
}

// clang-format off
const TListScreen lists[] = {
    {.Loader = TLoader::LoadCustomerAssignmentList, .ScreenID = "VW22", .Caption = "List Customer Assignments - %1",
     .Procedure = "GRID_vwCustomerAssignment", .Key = "Assignment ID", .Owner = "Customer_ID",
     .Opens = TLoader::LoadAssignmentForm, .Commands = RecordKind::Assignment, .Design = OfAssignments},
    {.Loader = TLoader::LoadCustomerBillingProfileList, .ScreenID = "VW23",
     .Caption = "List Customer Billing Profiles - %1", .Procedure = "GRID_VWCUSTOMERBILLINGPROFILE",
     .Key = "Profile Key", .Owner = "Customer_ID",
     .Opens = TLoader::LoadBillingProfileForm, .New = true, .Design = Profiles},
    {.Loader = TLoader::LoadCustomerContactList, .ScreenID = "VW24", .Caption = "List Customer Contacts - %1",
     .Procedure = "GRID_vwCustomerContact", .Key = "Contact ID", .Owner = "Customer_ID",
     .Opens = TLoader::LoadContactMasterForm, .Commands = RecordKind::Contact, .Design = Contacts},
    {.Loader = TLoader::LoadCustomerContactCallReportList, .ScreenID = "VW25",
     .Caption = "List Customer Sales Call Reports - %1", .Procedure = "GRID_vwCustomerCallReport", .Key = "Call ID",
     .Owner = "Customer_ID",
     .Opens = TLoader::LoadContactCallReportForm, .Design = CallReports},
    {.Loader = TLoader::LoadCustomerCreditDetailList, .ScreenID = "VW26",
     .Caption = "List Customer Credit Details - %1", .Procedure = "GRID_vwCustomerCreditDetail",
     .Key = "Credit Detail ID", .Owner = "Customer_ID",
     .Opens = TLoader::LoadCustomerCreditDetailForm, .New = true},
    {.Loader = TLoader::LoadCustomerAssignmentRequirements, .ScreenID = "VW82",
     .Caption = "List Customer Assignment Requirements - %1", .Procedure = "GRID_vwCustomerRequirements",
     .Key = "Requirement Code", .Owner = "Customer_ID",
     .Opens = TLoader::LoadCustomerAssignmentRequirementsForm, .New = true},
    {.Loader = TLoader::LoadCustomerCompetitorList, .ScreenID = "VW20", .Caption = "List Customer Competitors - %1",
     .Procedure = "GRID_vwCustomerCompetitor", .Key = "Competitor ID", .Owner = "Customer_ID",
     .Opens = TLoader::LoadCustomerCompetitorForm, .New = true},
    {.Loader = TLoader::LoadCustomerDivisionList, .ScreenID = "VW27", .Caption = "List Customer Divisions - %1",
     .Procedure = "GRID_vwCustomerDivision", .Key = "Division ID", .Owner = "Customer_ID",
     .Opens = TLoader::LoadDivisionMasterForm, .New = true, .Commands = RecordKind::Division, .Design = Divisions},
    {.Loader = TLoader::LoadCustomerCareerOrderList, .ScreenID = "VW32", .Caption = "List Customer Career Orders - %1",
     .Procedure = "GRID_vwCustomerOrderCareer", .Key = "Order ID", .Owner = "Customer_ID",
     .Opens = TLoader::LoadOrderCareerMasterForm, .Commands = RecordKind::Order, .Design = CareerOrders},
    {.Loader = TLoader::LoadCustomerOrderList, .ScreenID = "VW28", .Caption = "List Customer Temp Orders - %1",
     .Procedure = "GRID_vwCustomerOrderTemp", .Key = "Order ID", .Owner = "Customer_ID",
     .Opens = TLoader::LoadOrderMasterForm, .Commands = RecordKind::Order, .Design = TempOrders},
    {.Loader = TLoader::LoadCustomerWorksiteSupplementList, .ScreenID = "VW29",
     .Caption = "List Customer Worksite Supplements - %1", .Procedure = "GRID_vwCustomerSupplement",
     .Key = "Supplement ID", .Owner = "Customer_ID",
     .Opens = TLoader::LoadWorkSiteSupplementForm, .New = true},
    {.Loader = TLoader::LoadCustomerAssignmentMeritList, .ScreenID = "VW30", .Caption = "List Assignment Merit - %1",
     .Procedure = "GRID_vwCustomerMerit", .Key = "Merit ID", .Owner = "Customer_ID",
     .Opens = TLoader::LoadAssignmentMeritForm},
    {.Loader = TLoader::LoadCustomerEmployeeSatisfactionList, .ScreenID = "VW31",
     .Caption = "List Employee Satisfaction - %1", .Procedure = "GRID_vwCustomerSatisfaction", .Key = "Satisfaction ID",
     .Owner = "Customer_ID",
     .Opens = TLoader::LoadEmployeeSatisfactionForm},
    {.Loader = TLoader::LoadDivisionAssignmentList, .ScreenID = "VW48", .Caption = "List Division Assignments - %1",
     .Procedure = "GRID_vwDivisionAssignment", .Key = "Assignment ID", .Owner = "Division_ID",
     .Opens = TLoader::LoadAssignmentForm, .Commands = RecordKind::Assignment, .Design = OfAssignments},
    {.Loader = TLoader::LoadDivisionAssignmentRequirementsList, .ScreenID = "VW83",
     .Caption = "List Division Assignment Requirements - %1", .Procedure = "GRID_vwDivisionRequirements",
     .Key = "Requirement Code", .Owner = "Division_ID",
     .Opens = TLoader::LoadDivisionAssignmentRequirementsForm, .New = true},
    {.Loader = TLoader::LoadDivisionCareerOrderList, .ScreenID = "VW49", .Caption = "List Division Career Orders - %1",
     .Procedure = "GRID_vwDivisionOrderCareer", .Key = "Order ID", .Owner = "Division_ID",
     .Opens = TLoader::LoadOrderCareerMasterForm, .New = true, .Commands = RecordKind::Order, .Design = CareerOrders},
    {.Loader = TLoader::LoadDivisionContactList, .ScreenID = "VW41", .Caption = "List Division Contacts - %1",
     .Procedure = "GRID_vwDivisionContact", .Key = "Contact ID", .Owner = "Division_ID",
     .Opens = TLoader::LoadContactMasterForm, .New = true, .Commands = RecordKind::Contact, .Design = Contacts},
    {.Loader = TLoader::LoadDivisionContactCallReportList, .ScreenID = "VW42",
     .Caption = "List Division Sales Call Reports - %1", .Procedure = "GRID_vwDivisionCallReport", .Key = "Call ID",
     .Owner = "Division_ID",
     .Opens = TLoader::LoadContactCallReportForm, .Design = CallReports},
    {.Loader = TLoader::LoadDivisionAssignmentMeritList, .ScreenID = "VW43", .Caption = "List Assignment Merit - %1",
     .Procedure = "GRID_vwDivisionMerit", .Key = "Merit ID", .Owner = "Division_ID",
     .Opens = TLoader::LoadAssignmentMeritForm},
    {.Loader = TLoader::LoadDivisionEmployeeSatisfactionList, .ScreenID = "VW44",
     .Caption = "List Employee Satisfaction - %1", .Procedure = "GRID_vwDivisionSatisfaction", .Key = "Satisfaction ID",
     .Owner = "Division_ID",
     .Opens = TLoader::LoadEmployeeSatisfactionForm},
    {.Loader = TLoader::LoadDivisionOrderList, .ScreenID = "VW50", .Caption = "List Division Temp Orders - %1",
     .Procedure = "GRID_vwDivisionOrderTemp", .Key = "Order ID", .Owner = "Division_ID",
     .Opens = TLoader::LoadOrderMasterForm, .New = true, .Commands = RecordKind::Order, .Design = TempOrders},
    {.Loader = TLoader::LoadDivisionProjectList, .ScreenID = "VW40", .Caption = "List Division Projects - %1",
     .Procedure = "GRID_vwDivisionProject", .Key = "Project ID", .Owner = "Division_ID",
     .Opens = TLoader::LoadDivisionProjectForm, .New = true},
    {.Loader = TLoader::LoadDivisionTargetDOTList, .ScreenID = "VW46", .Caption = "List Division Target DOTs - %1",
     .Procedure = "GRID_vwDivisionTargetDOT", .Key = "Target DOT ID", .Owner = "Division_ID",
     .Opens = TLoader::LoadDivisionTargetDOTForm, .New = true},
    {.Loader = TLoader::LoadDivisionTargetSkillList, .ScreenID = "VW47", .Caption = "List Division Target Skills - %1",
     .Procedure = "GRID_vwDivisionTargetSkill", .Key = "Target Skill ID", .Owner = "Division_ID",
     .Opens = TLoader::LoadDivisionTargetSkillForm, .New = true},
    {.Loader = TLoader::LoadDivisionWorksiteSupplementList, .ScreenID = "VW45",
     .Caption = "List Customer Worksite Supplements - %1", .Procedure = "GRID_vwCustomerSupplement",
     .Key = "Supplement ID", .Owner = "Customer_ID",
     .Opens = TLoader::LoadWorkSiteSupplementForm, .New = true},
    {.Loader = TLoader::LoadContactCallReportList, .ScreenID = "VW10",
     .Caption = "List Contact Sales Call Reports - %1", .Procedure = "GRID_vwContactCallReport", .Key = "Call ID",
     .Owner = "Contact_ID",
     .Opens = TLoader::LoadContactCallReportForm, .New = true, .Design = CallReports},
};
// clang-format on
const bool entered = EnterLists(lists);
} // namespace

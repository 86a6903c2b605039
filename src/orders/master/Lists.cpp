#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "screens/bases/ListForm.h"

// What belongs to an order or an assignment.
namespace
{
// Those of the same customer; some are career orders, which have a screen of their own.
void PastOrders(TListForm &list)
{
    list.Parameters = [&list] {
        const QString order = list.OwnerID();
        return Sql("?, ?", db1->ExecuteCommand(Sql("SELECT Customer_ID FROM OrderMaster WHERE ORDER_ID = ?", order)),
                   order);
    };
    list.OnOpen = [](const QString &order) { return DoOrderPopup(order, OpenMaster); };
}

// clang-format off
const TListScreen lists[] = {
    {TLoader::LoadAssignmentMeritList,             "VW60", "Assignment Merit - %1",                 "GRID_vwAssignmentMerit",         "Merit ID",         "Assignment_ID", TLoader::LoadAssignmentMeritForm, true},
    {TLoader::LoadAssignmentSatisfactionList,      "VW61", "Employee Satisfaction - %1",            "GRID_vwAssignmentSatisfaction",  "Satisfaction ID",  "Assignment_ID", TLoader::LoadEmployeeSatisfactionForm, true},
    {TLoader::LoadOrderAssignmentList,             "VW62", "Order Assignments - %1",                "GRID_vwOrderAssignment",         "Assignment ID",    "Order_ID",      TLoader::LoadAssignmentForm, false, RecordKind::Assignment, OfAssignments},
    {TLoader::LoadOrderMeritList,                  "VW64", "Assignment Merit - %1",                 "GRID_vwOrderMerit",              "Merit ID",         "Order_ID",      TLoader::LoadAssignmentMeritForm},
    {TLoader::LoadOrderSatisfactionList,           "VW65", "Employee Satisfaction - %1",            "GRID_vwOrderSatisfaction",       "Satisfaction ID",  "Order_ID",      TLoader::LoadEmployeeSatisfactionForm},
    {TLoader::LoadPastOrderList,                   "VW63", "Past Orders - %1",                      "GRID_vwCustomerOrderPast",       "Order ID",         "Order_ID",      TLoader::LoadOrderMasterForm, false, RecordKind::Order, PastOrders},
    {TLoader::LoadOrderAssignmentRequirementsList, "VW84", "Order %2 Assignment Requirements - %1", "GRID_vwOrderMasterRequirements", "Requirement Code", "Order_ID",      TLoader::LoadOrderMasterAssignmentRequirementsForm, true},
};
// clang-format on
const bool entered = EnterLists(lists);
} // namespace

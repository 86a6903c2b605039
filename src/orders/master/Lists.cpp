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
    {.Loader = TLoader::LoadAssignmentMeritList, .ScreenID = "VW60", .Caption = "Assignment Merit - %1",
     .Procedure = "GRID_vwAssignmentMerit", .Key = "Merit ID", .Owner = "Assignment_ID",
     .Opens = TLoader::LoadAssignmentMeritForm, .New = true},
    {.Loader = TLoader::LoadAssignmentSatisfactionList, .ScreenID = "VW61", .Caption = "Employee Satisfaction - %1",
     .Procedure = "GRID_vwAssignmentSatisfaction", .Key = "Satisfaction ID", .Owner = "Assignment_ID",
     .Opens = TLoader::LoadEmployeeSatisfactionForm, .New = true},
    {.Loader = TLoader::LoadOrderAssignmentList, .ScreenID = "VW62", .Caption = "Order Assignments - %1",
     .Procedure = "GRID_vwOrderAssignment", .Key = "Assignment ID", .Owner = "Order_ID",
     .Opens = TLoader::LoadAssignmentForm, .Commands = RecordKind::Assignment, .Design = OfAssignments},
    {.Loader = TLoader::LoadOrderMeritList, .ScreenID = "VW64", .Caption = "Assignment Merit - %1",
     .Procedure = "GRID_vwOrderMerit", .Key = "Merit ID", .Owner = "Order_ID",
     .Opens = TLoader::LoadAssignmentMeritForm},
    {.Loader = TLoader::LoadOrderSatisfactionList, .ScreenID = "VW65", .Caption = "Employee Satisfaction - %1",
     .Procedure = "GRID_vwOrderSatisfaction", .Key = "Satisfaction ID", .Owner = "Order_ID",
     .Opens = TLoader::LoadEmployeeSatisfactionForm},
    {.Loader = TLoader::LoadPastOrderList, .ScreenID = "VW63", .Caption = "Past Orders - %1",
     .Procedure = "GRID_vwCustomerOrderPast", .Key = "Order ID", .Owner = "Order_ID",
     .Opens = TLoader::LoadOrderMasterForm, .Commands = RecordKind::Order, .Design = PastOrders},
    {.Loader = TLoader::LoadOrderAssignmentRequirementsList, .ScreenID = "VW84",
     .Caption = "Order %2 Assignment Requirements - %1", .Procedure = "GRID_vwOrderMasterRequirements",
     .Key = "Requirement Code", .Owner = "Order_ID",
     .Opens = TLoader::LoadOrderMasterAssignmentRequirementsForm, .New = true},
};
// clang-format on
const bool entered = EnterLists(lists);
} // namespace

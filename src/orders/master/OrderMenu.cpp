#include "orders/master/OrderMenu.h"

#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/user/User.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"

TOrderMenu::TOrderMenu(TJexPopupMenu &menu, TJexGridSQL &orders) : FMenu(menu), FOrders(orders)
{
    AddCommands(RecordKind::Order, menu, [this](int tag) { DoOrderPopup(Key(), tag, false, {}); });
    FConvert = menu.Add("Con&vert to Career Order", [this] { Convert(); });
    menu.Add("View Resume Status", [this] { OpenScreen(TLoader::ShowOrderResumeStatus, {.Key = Key()}); })
        ->setEnabled(FindScreen(TLoader::ShowOrderResumeStatus));
    if (QAction *print = menu.ItemByCaption("Print Order Statistic Report"))
        print->setEnabled(print->isEnabled() && User.IsPrintDossier);
}

QString TOrderMenu::Key() const
{
    return FOrders.GetRow() > 0 ? FOrders.CellText("Order ID").trimmed() : QString();
}

bool TOrderMenu::AnybodyWorks() const
{
    return FOrders.CellText("Active Assignments").compare(u"YES", Qt::CaseInsensitive) == 0;
}

void TOrderMenu::BeforeOpen()
{
    if (Key().isEmpty())
        return;
    const bool temporary = FOrders.CellText("Type").startsWith('T', Qt::CaseInsensitive);
    for (const char *item : {"&Assignments", "Tamsin - Assignment Merit", "Tamsin - Employee Satisfaction"})
        if (QAction *action = FMenu.ItemByCaption(item))
            action->setVisible(temporary);
    if (QAction *assign = FMenu.ItemByCaption("Quick Assi"))
        assign->setEnabled(temporary && FindScreen(TLoader::QuickOfferAssignmentFromOrder));
    FConvert->setVisible(temporary);
    FConvert->setText(AnybodyWorks() ? "Con&vert Active Assignments to Career Orders" : "Con&vert to Career Order");
    FConvert->setEnabled(AnybodyWorks() ? FindScreen(TLoader::ConvertActiveAssignmentsToCareerOrders) != nullptr
                                        : FindScreen(TLoader::ConvertTempOrderToCareerOrder) &&
                                              FOrders.CellText("Total In Process").toInt() == 0);
}

void TOrderMenu::Convert()
{
    OpenScreen(AnybodyWorks() ? TLoader::ConvertActiveAssignmentsToCareerOrders
                              : TLoader::ConvertTempOrderToCareerOrder,
               {.Key = Key()});
}

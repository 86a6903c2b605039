#include "orders/master/OrderMenu.h"

#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "orders/orders.h"
#include "platform/forms/Component.h"
#include "screens/register/ContextMenus.h"
#include "screens/register/ScreenRegister.h"

namespace
{
constexpr TCommandName Commands[] = {{TLoader::LoadOrderMasterForm, "Master"},
                                     {TLoader::LoadOrderAssignmentList, "&Assignments"},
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
                                     {TLoader::QuickOfferAssignmentFromOrder, "&Quick Assign"}};
} // namespace

TOrderMenu::TOrderMenu(TJexPopupMenu &menu, TJexGridSQL &orders) : FMenu(menu), FOrders(orders)
{
    AddCommands(RecordKind::Order, menu, [this](int tag) {
        if (tag == TagOf(RecordKind::Order, TLoader::LoadOrderAssignmentList))
            DoOrderPopup(Key(), OpenMaster, false, "Assignments");
        else
            DoOrderPopup(Key(), tag);
    });
    OfferOnly(menu, Commands);
    FConvert = menu.Add(ConversionCaption(false), [this] { ConvertToCareerOrder(Key(), AnybodyWorks()); });
    menu.insertAction(menu.ItemByCaption("Quillon"), FConvert);
    AddOrderHistoryCommands(
        menu, [this] { return Key(); }, [this] { return IsCareer(); });
}

void AddOrderHistoryCommands(TJexPopupMenu &menu, const std::function<QString()> &order,
                             const std::function<bool()> &isCareer)
{
    const auto add = [&](const char *caption, const char *shortcut, TLoader loader, const char *kind,
                         const char *careerKind) {
        QAction *item = menu.Add(caption, [=] {
            OpenScreen(loader, {.Key = order(), .Context = "OM", .More = {isCareer() ? careerKind : kind}});
        });
        item->setShortcut(QKeySequence(shortcut));
        item->setEnabled(MayOpen(loader));
    };
    menu.addSeparator();
    add("View History", "F6", TLoader::LoadHistoryView, "", "CAREER");
    add("Add History", "F7", TLoader::LoadCompletePlannerForm, "HISTORY", "CREATECAREERHISTORY");
    add("Add Quick History", "Shift+F7", TLoader::LoadHistoryAddQuick, "", "");
    add("Add Calendar Item", "F8", TLoader::LoadCompletePlannerForm, "TASK", "TASK");
    menu.Add("View Resume Status", [=] { OpenScreen(TLoader::ShowOrderResumeStatus, {.Key = order()}); })
        ->setEnabled(MayOpen(TLoader::ShowOrderResumeStatus));
}

QString TOrderMenu::Key() const
{
    return FOrders.GetRow() > 0 ? FOrders.CellText("Order ID") : QString();
}

bool TOrderMenu::IsCareer() const
{
    return IsCareerOrder(Key());
}

bool TOrderMenu::AnybodyWorks() const
{
    return FOrders.CellText("Active Assignments").compare(u"YES", Qt::CaseInsensitive) == 0;
}

void TOrderMenu::BeforeOpen()
{
    if (Key().isEmpty())
        return;
    const bool temporary = !IsCareer();
    for (const char *item : {"&Assignments", "Tamsin - Assignment Merit", "Tamsin - Employee Satisfaction"})
        FMenu.ItemByCaption(item)->setVisible(temporary);
    FMenu.ItemByCaption("Quick Assign")->setEnabled(temporary && MayOpen(TLoader::QuickOfferAssignmentFromOrder));
    FConvert->setVisible(temporary);
    FConvert->setText(ConversionCaption(AnybodyWorks()));
    FConvert->setEnabled(AnybodyWorks() ? MayOpen(TLoader::ConvertActiveAssignmentsToCareerOrders)
                                        : MayOpen(TLoader::ConvertTempOrderToCareerOrder) &&
                                              FOrders.CellText("Total In Process").toInt() == 0);
}

QString ConversionCaption(bool anybodyWorks)
{
    return anybodyWorks ? "Con&vert Active Assignments to Career Orders" : "Con&vert to Career Order";
}

void ConvertToCareerOrder(const QString &orderId, bool anybodyWorks)
{
    OpenScreen(anybodyWorks ? TLoader::ConvertActiveAssignmentsToCareerOrders : TLoader::ConvertTempOrderToCareerOrder,
               {.Key = orderId});
}

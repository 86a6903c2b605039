// The list of orders and assignments.
#include "orders/search/OrderLookup.h"
#include "foundation/user/User.h"
#include "orders/assignments/Assignment.h"
#include "orders/master/OrderMaster.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

namespace
{
class OrderLookup : public AgencyTest
{
protected:
    static TfrmOrderAssignmentLookUp *Opened(bool assignments)
    {
        LoadOrderAssignmentLookup(assignments);
        Serve();
        return g_wq.FindForm<TfrmOrderAssignmentLookUp>();
    }
};
} // namespace

TEST_F(OrderLookup, ShowsBothViewsAndOpensWhatIsChosen)
{
    auto *list = Opened(false);
    list->radAll->SetChecked(true);
    const int all = list->viewGridSQL->GetRowCount();
    EXPECT_GT(all, 0);
    SavePicture(list, "order-lookup1");
    EXPECT_EQ(LayoutFaults(list), "");
    list->ckCareer->SetChecked(false);
    const int temporary = list->viewGridSQL->GetRowCount();
    EXPECT_LT(temporary, all);
    list->ckTemp->SetChecked(false); // neither: career orders
    EXPECT_TRUE(list->ckCareer->GetChecked());
    EXPECT_EQ(list->viewGridSQL->GetRowCount(), all - temporary);
    list->ckTemp->SetChecked(true);
    list->ckCareer->SetChecked(false);

    Press(Qt::Key_F3);
    Serve();
    EXPECT_TRUE(g_wq.FindForm<TfrmOrderMaster>());
    EXPECT_EQ(Opened(true), list); // the same list, the other view
    EXPECT_GT(list->viewGridSQL->GetRowCount(), 0);
    SavePicture(list, "order-lookup2");
    EXPECT_NO_THROW(list->viewGridSQL->OnJustBeforePopupMenu(1, 1)); // else there is no menu
    list->mnuSelectClick();
    Serve();
    EXPECT_TRUE(g_wq.FindForm<TfrmAssignment>());
}

TEST_F(OrderLookup, HandsTheChosenOrderBack)
{
    WhenModal([](TForm &form) {
        auto &list = dynamic_cast<TfrmOrderAssignmentLookUp &>(form);
        EXPECT_FALSE(Enabled(list.radAssignments));
        EXPECT_FALSE(Enabled(list.ckCareer));
        list.radAll->SetChecked(true);
        list.mnuSelectClick();
    });
    const auto chosen = LookUpOrder(TOrderLookup::QuickAssign);
    ASSERT_TRUE(chosen);
    EXPECT_EQ(chosen->OrderID.size(), 8);
}

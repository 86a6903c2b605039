// Temporary orders and assignments that become career orders.
#include "orders/career/Conversion.h"
#include "foundation/database/Database.h"
#include "foundation/user/User.h"
#include "orders/master/OrderMaster.h"
#include "orders/orders.h"
#include "support/AgencyTest.h"

namespace
{
class Conversion : public AgencyTest
{
protected:
    Conversion()
    {
        Replace(OpenConverted, [this](const TOrderConversion &conversion) { Opened.push_back(conversion); });
    }
    std::vector<TOrderConversion> Opened;
};
} // namespace

TEST_F(Conversion, CollectsWhatTheCareerOrderIsMadeOf)
{
    WhenModal([](TForm &form) {
        SavePicture(&form, "convert-assignment");
        EXPECT_EQ(LayoutFaults(&form), "");
        auto &dialog = dynamic_cast<TfrmConvertAssignmentToCareerOrder &>(form);
        EXPECT_FALSE(dialog.lblEmployee->text().isEmpty());
        dialog.bSaveClick();
        EXPECT_TRUE(form.Showing()); // it closes the assignment only with a reason
        dialog.pdcbEndReason->SelectCode("QUT");
        dialog.pdneSalary->SetValue(52000);
        dialog.bSaveClick();
    });
    ConvertAssignmentToCareerOrder("00000085");
    ASSERT_EQ(Opened.size(), 1u);
    EXPECT_EQ(Opened[0].OrderID, "00000047");
    EXPECT_EQ(Opened[0].EndReason, "QUT");
    EXPECT_EQ(Opened[0].SalaryAccepted, Currency(52000));

    WhenModal([](TForm &form) {
        auto &dialog = dynamic_cast<TfrmConvertTempOrderToCareerOrder &>(form);
        dialog.radNo->SetChecked(true);
        dialog.bSaveClick();
    });
    ConvertTempOrderToCareerOrder("00000047");
    ASSERT_EQ(Opened.size(), 2u);
    EXPECT_FALSE(Opened[1].CloseSource);
}

TEST_F(Conversion, EmptyTemporaryOrderIsClosedOnRequest)
{
    const auto end = [this](bool close) {
        WhenModal([close](TForm &form) {
            auto &dialog = dynamic_cast<TfrmCloseConvertedOrder &>(form);
            (close ? dialog.radYes : dialog.radNo)->SetChecked(true);
            dialog.pdcbEndReason->SetItemIndex(0);
            dialog.bSaveClick();
        });
        OfferToCloseConvertedOrder("00000047");
        return db1->ExecuteCommand(
            "SELECT COUNT(*) FROM OrderMaster O JOIN History H ON H.Order_ID = O.Order_ID "
            "WHERE O.Order_ID = '00000047' AND O.Status = '4' AND End_Actual_date IS NOT NULL AND H.Event = 'GC'");
    };
    db1->ExecuteCommand("UPDATE OrderAssignment SET End_Actual_Date = '12/31/2026', End_Actual_Reason = 'FIN' "
                        "WHERE Order_ID = '00000047' AND End_Actual_Date IS NULL");
    LoadOrderMasterForm("00000047");
    const auto *order = g_wq.FindForm<TfrmOrderMaster>();
    EXPECT_EQ(end(false), "0");
    db1->ExecuteCommand("UPDATE OrderAssignment SET End_Actual_Date = Start_DateTime WHERE Order_ID = '00000047'");
    EXPECT_EQ(end(true), "1");
    EXPECT_EQ(order->pdcbStatus->GetCDCode(), "4"); // the open screen follows
}

// Pay and bill rates, their calculator, and the rates of further pay codes.
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/User.h"
#include "orders/assignments/DefaultPayCodes.h"
#include "orders/assignments/RateCalculator.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"

namespace
{
class Rates : public AgencyTest
{
protected:
    Rates()
    {
        GLOBAL_RateBasis = "MARGIN";
        GLOBAL_RateBasisOT = GLOBAL_RateBasisDT = {};
        db1->ExecuteCommand("UPDATE CustomerBillingProfile "
                            "SET MarkupRG = 1.5, MarkupOT = 0, MarkupDT = 1.3, MarginRG = 25, MarginOT = 100, "
                            "MarginDT = 0 WHERE BillingProfileKey = '00000002'");
        db1->ExecuteCommand("UPDATE JobBillRate SET MarkupOT = 1.4, MarginDT = 20 WHERE Billing_Code = 'WELD'");
    }
    const TRateContext Context{"00000002", "SPR", "WELD", "3365"};
};
} // namespace

TEST_F(Rates, DefaultBillsComeFromMarkupsOrMargins)
{
    GLOBAL_RateBasis = "MARKUP";
    EXPECT_EQ(DefaultBillRates(Context, {20, 30, 40}), (TThreeRates{30, 42, 52}));
    GLOBAL_RateBasis = "MARGIN";
    const TThreeRates bill = DefaultBillRates(Context, {20, 30, 40});
    const auto results = CalculateRates(Context, {{20, 30, 40}, bill});
    EXPECT_NEAR(results[0].Margin.ToDouble(), 25, 0.02);
    EXPECT_EQ(bill[1], Currency()); // no bill leaves 100 percent
    EXPECT_NEAR(results[2].Margin.ToDouble(), 20, 0.02);
    EXPECT_EQ(BillForMargin(15, 25), Currency(20));
}

TEST_F(Rates, EachKindIsJudgedByWhatWasAgreedForIt)
{
    db1->ExecuteCommand("UPDATE CustomerBillingProfile SET MarginRG = 0 WHERE BillingProfileKey = '00000002'");
    const auto results = CalculateRates(Context, {{20, 30, 40}, {30, 44, 52}});
    EXPECT_EQ(results[0].MarkupLight, TRateLight::Good);
    EXPECT_EQ(results[1].MarkupLight, TRateLight::Low); // nothing of its own: as regular time
    EXPECT_EQ(results[2].MarkupLight, TRateLight::Good);
}

TEST_F(Rates, CalculatorWorksBothWays)
{
    const auto form = MakeDialog<TFormRateCalculator>();
    form->Initialize(Context, {{20, 30, 40}, {30, 45, 60}});
    form->Show();
    SavePicture(form.get(), "rate-calculator");
    EXPECT_EQ(LayoutFaults(form.get()), "");
    form->MethodMarkupCustomer->SetChecked(true);
    form->MethodBill->SetChecked(true);
    EXPECT_EQ(form->Rates().Bill, (TThreeRates{30, 0, 52}));
    form->MethodPayOrCharge->SetChecked(true);
    EXPECT_EQ(form->Rates().Pay[0], Currency(20));

    form->MethodMarginCustomer->SetChecked(true); // of which no pay follows
    EXPECT_TRUE(TakeMessages().contains("not supported"));
    EXPECT_TRUE(form->MethodManual->GetChecked());
    EXPECT_TRUE(form->MethodMarginManual->GetChecked());
}

TEST_F(Rates, FurtherPayCodesKeepTheirRates)
{
    const TfrmOMDefaultPayCodes::Record record{"00000047", "00000085", false};
    auto *form = MakeForm<TfrmOMDefaultPayCodes>(record);
    form->Show();
    SavePicture(form, "pay-codes");
    EXPECT_EQ(LayoutFaults(form), "");
    auto *pay = form->Find<TJexNumEdit>("pdnumPayRate01");
    pay->SetFocus();
    Type(pay, "12");
    Press(Qt::Key_Tab);
    EXPECT_GT(form->Find<TJexNumEdit>("pdnumBillRate01")->GetValue(), Decimal(12)); // the first pay brings a bill
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(db1->ExecuteCommand("SELECT COUNT(*) FROM OrderAssignmentPayCodes "
                                  "WHERE ASSIGNMENT_ID = '00000085' AND RatePay = 12 AND VendorPay = 0"),
              "1");
    EXPECT_TRUE(g_wq.Forms().empty());
}

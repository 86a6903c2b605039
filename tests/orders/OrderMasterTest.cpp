// The master of temporary orders.
#include "orders/master/OrderMaster.h"
#include "controls/captions/CustomFields.h"
#include "controls/fields/EditMask.h"
#include "controls/layout/WindowLib.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/User.h"
#include "orders/orders.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Dossier.h"
#include "support/AgencyTest.h"

#include <QApplication>
#include <QComboBox>

namespace
{
class OrderMaster : public AgencyTest
{
protected:
    OrderMaster() { GLOBAL_RateBasisOT = GLOBAL_RateBasisDT = {}; }
    static TfrmOrderMaster *Opened(const QString &id, const QString &division = {})
    {
        LoadOrderMasterForm(id, {}, division);
        Serve();
        return g_wq.FindForm<TfrmOrderMaster>();
    }
    static int Count(const char *statement, const QString &id)
    {
        return db1->ExecuteCommand(Sql(statement, id)).toInt();
    }
    static void Leave(TJexNumEdit *field, const QString &text)
    {
        field->SetFocus();
        Type(field, text);
        Press(Qt::Key_Tab);
    }
    // What a new order needs besides its division.
    static void Fill(TfrmOrderMaster *form)
    {
        form->SetBillingCode("WELD");
        form->pdcbSalesType->SetItemIndex(0);
        form->pdmeStart->SetDateTime("10/05/2026 08:00 AM");
        form->pdmeEndEstimate->SetDate(QDate(2026, 12, 25));
        form->pdeSchedule->SetEditText("Monday to Friday");
        form->pdneScheduleHoursTotal->SetValue(400);
    }
};
} // namespace

TEST_F(OrderMaster, HalfAStartIsToldByItsOwnFieldAlone)
{
    TfrmOrderMaster *form = Opened("00000047");
    form->pdmeStart->DateBox()->SetText("1340");
    Type(form, "pdneWeeklyHours", "30");
    Press(Qt::Key_Tab);
    EXPECT_EQ(TakeMessages(), "");
}

// The customer's confirmation tells what the user sees, or the user knows that it doesn't.
TEST_F(OrderMaster, IsSavedBeforeItIsPrinted)
{
    QStringList printed;
    Replace(DossierHooks::PrintDossier, [&](const DossierHooks::Request &request) {
        printed << db1->ExecuteCommand(
            Sql("SELECT Quantity_Needed FROM OrderMaster WHERE Order_ID = ?", request.FormKey));
    });
    auto *form = Opened("00000047");
    const auto print = [&](int needed, int answer) {
        Leave(form->pdneQuantityNeeded, QString::number(needed));
        Answer(answer);
        form->popCommands->ItemByCaption("Statistics")->trigger();
        return form->pdneQuantityNeeded->GetEditText();
    };
    EXPECT_EQ(print(11, mrYes), "11");
    EXPECT_EQ(print(12, mrCancel), "12");
    EXPECT_EQ(print(13, mrNo), "13");
    EXPECT_EQ(printed, (QStringList{"11", "11"}));
}

TEST_F(OrderMaster, ShowsAnOrderWithItsAssignments)
{
    db1->ExecuteCommand("UPDATE CustomerBillingProfile SET InvoiceField01Required = 1");
    auto *form = Opened("00000047");
    for (int page = 0; page < form->pcOrder->PageCount(); ++page) {
        form->pcOrder->SetActivePageIndex(page);
        Serve();
        SavePicture(form, QString("order-master%1").arg(page + 1));
    }
    EXPECT_EQ(LayoutFaults(form), "");
    EXPECT_TRUE(form->Caption().contains("00000047"));
    EXPECT_FALSE(form->lblBillingProfile->text().isEmpty());
    EXPECT_TRUE(form->InvoiceFields[0]->Required());
    form->InvoiceFields[0]->SetRequired(false); // empty, which alone would ask for a save
    EXPECT_FALSE(form->ChangesMade());
    EXPECT_EQ(form->Assignments.gridAssignments->GetRowCount(), 4);
    db1->ExecuteCommand("UPDATE OrderAssignment SET Order_ID = '00000048' "
                        "WHERE Assignment_ID = (SELECT MAX(Assignment_ID) FROM OrderAssignment "
                        "WHERE Order_ID = '00000047')");
    form->bRefreshClick();
    EXPECT_EQ(form->Assignments.gridAssignments->GetRowCount(), 3);
}

TEST_F(OrderMaster, ReceivablesAreOfferedToWhoMaySeeThem)
{
    auto *form = Opened("00000047");
    for (const bool may : {false, true}) {
        User.IsBillingView = may;
        form->bRefreshClick();
        EXPECT_EQ(form->pbReceivables->isEnabled(), may);
    }
}

TEST_F(OrderMaster, NewOrderTakesAfterItsDivision)
{
    auto *form = Opened({}, "00000003");
    EXPECT_EQ(form->pdeBillingProfileKey->GetEditText(),
              db1->ExecuteCommand("SELECT BillingProfileKey FROM DivisionMaster WHERE Division_ID = '00000003'"));
    Fill(form);
    form->pdeSpecialty->SetEditText("NOSUCH");
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("NOSUCH isn't a valid specialty"));
    EXPECT_TRUE(form->ID().isEmpty());

    form->pdeSpecialty->SetEditText("MFG / drv/mfg/");
    Press(Qt::Key_F9);
    Serve();
    EXPECT_TRUE(TakeMessages().contains("successfully added"));
    ASSERT_FALSE(form->ID().isEmpty());
    EXPECT_EQ(
        db1->GetOneColumn(Sql("SELECT SpecialtyCode FROM OrderSpecialty WHERE ORDERKEY = ?", form->ID()), 1).size(), 2);
    EXPECT_EQ(Stored("OrderMaster.Specialty", form->ID()), "MFG/DRV"); // as its list spells them
    EXPECT_EQ(Stored("OrderMaster.OrderType", form->ID()), "T");
    EXPECT_EQ(Stored("OrderMaster.Customer_ID", form->ID()), "00000002");
    EXPECT_FALSE(form->ChangesMade());
}

TEST_F(OrderMaster, UntouchedNewOrderClosesWithoutQuestion)
{
    TimeConfigKey = "*8:00 AM"; // waits for its date
    EXPECT_EQ(Opened({}, "00000003")->pdmeStart->GetTimeText(), "0800AM");
    Press(Qt::Key_Escape);
    Serve();
    EXPECT_TRUE(g_wq.Forms().empty());
    EXPECT_EQ(TakeMessages(), "");
    TimeConfigKey.clear();
}

TEST_F(OrderMaster, TypingInANewOrderBeginsWithTheDivision)
{
    auto *form = Opened({});
    Type(QApplication::focusWidget(), "00000003");
    Press(Qt::Key_Tab);
    EXPECT_EQ(form->CustomerID(), "00000002");
}

TEST_F(OrderMaster, OvertimeFollowsTheRegularRates)
{
    auto *form = Opened({}, "00000003");
    form->SetBillingCode("WELD");
    form->pcOrder->SetActivePage(form->tsPayBill);
    Leave(form->Rates.Pay[0], "20");
    EXPECT_EQ(form->Rates.Rates().Pay, (TThreeRates{20, 30, 40}));
    EXPECT_GT(form->Rates.Rates().Bill[0], Currency(20)); // by the margin that the branch asks for
    Leave(form->Rates.Pay[1], "31");                      // agreed otherwise: it stays after a raise
    Leave(form->Rates.Pay[0], "22");
    EXPECT_EQ(form->Rates.Rates().Pay, (TThreeRates{22, 31, 44}));
    form->Rates.SetRates({});
    Leave(form->Rates.Bill[0], "50");
    Leave(form->Rates.Pay[0], "20");
    EXPECT_EQ(form->Rates.Rates().Bill[0], Currency(50)); // it was typed

    GLOBAL_RateBasisOT = Currency::FromCents(150);
    GLOBAL_RateBasisDT = 2;
    Leave(form->Rates.Bill[0], "20");
    EXPECT_EQ(form->Rates.Rates().Bill, (TThreeRates{20, 30, 40}));
}

TEST_F(OrderMaster, CustomerChangesOnlyWhenThatIsMeant)
{
    auto *form = Opened("00000047");
    const auto move = [&](int answer) {
        form->pdeDivisionID->SetFocus();
        Type(form, "pdeDivisionID", "00000001");
        Answer(answer);
        Press(Qt::Key_Tab);
        return form->pdeDivisionID->GetEditText();
    };
    EXPECT_EQ(move(mrNo), "00000003");
    EXPECT_EQ(move(mrYes), "00000001");
    EXPECT_EQ(form->CustomerID(), "00000001");
    EXPECT_EQ(form->pdeTakenContactKey->GetEditText(), ""); // who called belongs to the other one
    form->pdeTakenContactKey->SetEditText("00000004");
    TakeMessages();
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("This Contact identifier is not valid"));
    EXPECT_EQ(Stored("OrderMaster.Customer_ID", "00000047"), "00000002");

    db1->ExecuteCommand("UPDATE OrderAssignment SET PurchaseOrder = 'N-200', InvoiceField01Data = 'Dept 4' "
                        "UPDATE AIM_Timecard SET PONumber = 'N-200' "
                        "UPDATE OrderMaster SET Division_ID = '00000001' WHERE Order_ID = '00000047'");
    EXPECT_EQ(db1->ExecuteCommand(
                  "SELECT DISTINCT ISNULL(PurchaseOrder, ISNULL(InvoiceField01Data, 'none')) FROM OrderAssignment "
                  "WHERE Order_ID = '00000047'"),
              "none")
        << "they were the former customer's";
    EXPECT_EQ(db1->ExecuteCommand("SELECT COUNT(PONumber) - COUNT(CASE WHEN IsInvoicePosted = 1 THEN 1 END) "
                                  "FROM AIM_Timecard WHERE OrderKey = '00000047'"),
              "0")
        << "also on hours that aren't billed yet, and on no others";
}

TEST_F(OrderMaster, AnEndBeforeTheStartIsStoredOnlyWhenItIsMeant)
{
    auto *form = Opened("00000047");
    const QString before = Stored("OrderMaster.End_Estimate_Date", "00000047");
    const auto save = [&](std::initializer_list<int> answers) {
        form->pdmeEndEstimate->SetEditText("01/02/2020");
        for (const int answer : answers)
            Answer(answer);
        Press(Qt::Key_F9);
        Serve();
        return Stored("OrderMaster.End_Estimate_Date", "00000047");
    };
    EXPECT_EQ(save({mrNo}), before);
    TakeMessages();
    EXPECT_NE(save({mrYes}), before);
    EXPECT_FALSE(TakeMessages().contains("total number of hours")) << "they were those of the dates, and follow";
    Opened("00000047")->pdePositionTitle->SetEditText("Welder");
    Press(Qt::Key_F9);
    EXPECT_EQ(TakeMessages(), ""); // it was meant
}

TEST_F(OrderMaster, EndsWhilePeopleWorkThereOnlyWhenItIsMeant)
{
    const QString order = db1->ExecuteCommand("SELECT MIN(Order_ID) FROM OrderAssignment WHERE End_Actual_Date IS NULL "
                                              "AND Order_ID IN (SELECT Order_ID FROM OrderMaster WHERE OrderType = 'T' "
                                              "AND End_Actual_Date IS NULL)");
    auto *form = Opened(order);
    form->pdmeEndActualDate->SetEditText("01/01/2027");
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("needs both")); // the date alone closes nothing
    form->pdcbEndReason->SetItemIndex(0);
    for (const auto &[answer, ended] : {std::pair(mrNo, false), {mrYes, true}}) {
        Answer(answer);
        Press(Qt::Key_F9);
        EXPECT_TRUE(TakeMessages().contains("still open"));
        EXPECT_EQ(!Stored("OrderMaster.End_Actual_Date", order).isEmpty(), ended);
    }
    Opened(order)->pdmeEndActualDate->SetEditText("12/31/2026");
    Press(Qt::Key_F9);
    EXPECT_EQ(TakeMessages(), ""); // its end is corrected
}

TEST_F(OrderMaster, StatusAndEndGoTogether)
{
    const auto save = [this](const char *status, int answer) {
        Opened("00000047")->pdcbStatus->SelectCode(status);
        Answer(answer);
        Press(Qt::Key_F9);
        Serve();
        return TakeMessages();
    };
    EXPECT_TRUE(save("4", mrOk).contains("To close this order"));
    EXPECT_EQ(Stored("OrderMaster.Status", "00000047"), "2");
    g_wq.FindForm<TfrmOrderMaster>()->CloseWithoutAsking();
    db1->ExecuteCommand("UPDATE OrderMaster SET End_Actual_Date = '2027-01-01', End_Actual_Reason = 'FIL' "
                        "WHERE Order_ID = '00000047'");
    EXPECT_TRUE(save("1", mrYes).contains("open it again?"));
    EXPECT_EQ(Stored("OrderMaster.End_Actual_Date", "00000047"), "");
    EXPECT_EQ(Stored("OrderMaster.Status", "00000047"), "2"); // all places are still taken
}

TEST_F(OrderMaster, CodeWithoutARateInTheBranchIsRefused)
{
    auto *form = Opened("00000047");
    form->pcOrder->SetActivePage(form->tsPayBill);
    form->pdeBillingCode->SetFocus();
    Type(form, "pdeBillingCode", "XYZ");
    Press(Qt::Key_Tab);
    EXPECT_TRUE(TakeMessages().contains("not valid for this branch"));
    EXPECT_EQ(form->pdeBillingCode->GetEditText(), "WELD");
    Type(form, "pdeBillingCode", "weld");
    Press(Qt::Key_Tab);
    EXPECT_EQ(form->pdeBillingCode->GetEditText(), "WELD");

    db1->ExecuteCommand("UPDATE WCCODE_RATE SET ISVISIBLE = 0");
    form->pdePositionTitle->SetEditText("Changed");
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("not active"));
    db1->ExecuteCommand("DELETE WCCODE_RATE");
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("has no rate yet"));
    EXPECT_NE(Stored("OrderMaster.Position_Title", "00000047"), "Changed");
}

TEST_F(OrderMaster, DuplicateBringsWhatBelongsToIt)
{
    db1->ExecuteCommand("INSERT INTO OrderMasterPayCodes (ORDER_ID, PayCode, SortOrder, RatePay, RateBill) "
                        "VALUES ('00000047', 'HOL', 1, 26, 39)");
    db1->ExecuteCommand("UPDATE JexSysConfig SET ValueString = 'Yes' "
                        "WHERE ConfigKey IN ('Korvel\\DuplicateOrder\\DuplicateBillingProfile', "
                        "'Korvel\\DuplicateOrder\\DefaultRatesToZero')");
    db1->ExecuteCommand(
        "UPDATE O SET OrselApproverSMTP = C.InternetSMTPEmail, SupervisorContactKey = C.Contact_ID FROM OrderMaster O "
        "JOIN ContactMaster C ON C.Contact_ID = '00000004' WHERE O.Order_ID = '00000047'");
    SaveCustomField(*db1, {.ComponentID = "OM01000010", .Type = pctEdit, .Column = ColLeft});
    db1->ExecuteCommand("INSERT INTO JexCustomFieldValues VALUES ('OM01000010', '00000047', 'Gate 4')");
    auto *form = Opened("00000047");
    db1->ExecuteCommand("UPDATE OrderMaster SET IsJobLibrary = 1 WHERE Order_ID = '00000047'");
    const int skills = Count("SELECT COUNT(*) FROM OrderSkill WHERE ORDER_ID = ?", "00000047");
    form->DuplicateOrder();
    EXPECT_TRUE(form->Caption().contains("Copied from"));
    EXPECT_TRUE(form->pdneScheduleHoursTotal->GetValue().IsZero()); // until there are dates
    form->pcOrder->SetActivePage(form->tsAssignments);
    EXPECT_EQ(form->Assignments.gridAssignments->GetRowCount(), 0); // nobody is assigned to the copy
    form->pcOrder->SetActivePage(form->tsMain);
    Fill(form);
    form->pdeSupervisorContactKey->SetEditText({}); // nor does the former one approve the copy's hours
    Press(Qt::Key_F9);
    Serve();
    TakeMessages();
    ASSERT_FALSE(form->ID().isEmpty());
    ASSERT_NE(form->ID(), "00000047");
    EXPECT_EQ(Stored("OrderMaster.OrselApproverSMTP", form->ID()), "");
    EXPECT_NE(Stored("OrderMaster.OrselApproverSMTP", "00000047"), "");
    db1->ExecuteCommand("UPDATE OrderMaster SET SupervisorContactKey = NULL WHERE Order_ID = '00000047'");
    EXPECT_EQ(Stored("OrderMaster.OrselApproverSMTP", "00000047"), "");
    EXPECT_EQ(Stored("OrderMaster.Quantity_Active_Count", form->ID()), "0");
    EXPECT_EQ(Stored("OrderMaster.IsJobLibrary", form->ID()), "0");
    EXPECT_EQ(Count("SELECT COUNT(*) FROM OrderSkill WHERE ORDER_ID = ?", form->ID()), skills);
    EXPECT_EQ(
        Count("SELECT COUNT(*) FROM JexCustomFieldValues WHERE Value = 'Gate 4' AND ComponentKey = ?", form->ID()), 1);
    EXPECT_FALSE(form->ChangesMade());
    EXPECT_EQ(
        db1->ExecuteCommand(Sql("SELECT RatePay FROM OrderMasterPayCodes WHERE ORDER_ID = ?", form->ID())).toDouble(),
        0);
}

TEST_F(OrderMaster, WhatWasPublishedOrGivenUpIsNoChangeAnyMore)
{
    User.IsWebPublisher = true;
    auto *form = Opened("00000047");
    for (const bool saves : {true, false}) {
        form->pdckWebIsPublished->SetChecked(!form->pdckWebIsPublished->GetChecked());
        EXPECT_TRUE(form->ChangesMade());
        if (!saves)
            Answer(mrYes); // discard them
        saves ? void(form->SaveRecord()) : form->bRefreshClick();
        EXPECT_FALSE(form->ChangesMade()) << saves;
    }
}

// The caller and the salesman left years ago, the branch was closed, and the customer is billed by another profile.
TEST_F(OrderMaster, ACopyOfAnOldOrderLeavesOutWhatHasGone)
{
    db1->ExecuteCommand("UPDATE ContactMaster SET INACTIVE = 1 WHERE Contact_ID = '00000004' "
                        "UPDATE CustomerBillingProfile SET is_hidden = 1 WHERE BillingProfileKey = '00000002' "
                        "UPDATE CFG_UserProfile SET Active = 0 WHERE User_ID = 'SYLVIA' "
                        "UPDATE CFG_BranchProfile SET IsVisible = 0 WHERE Branch_ID = 'SPR' "
                        "UPDATE JobBillCode SET IsVisible = 0 "
                        "WHERE Billing_Code = (SELECT Billing_Code FROM OrderMaster WHERE Order_ID = '00000047')");
    auto *form = Opened("00000047");
    EXPECT_EQ(form->pdeTakenContactKey->GetEditText(), "00000004");
    EXPECT_EQ(form->pdcbBranch->GetCDCode(), "SPR");
    form->DuplicateOrder();
    for (const TJexxEditKey *field : {form->pdeTakenContactKey, form->pdeStartContactKey, form->pdeSupervisorContactKey,
                                      form->pdeBillingProfileKey})
        EXPECT_EQ(field->GetEditText(), "") << field->objectName().toStdString();
    EXPECT_EQ(form->pdcbBranch->GetCDCode(), "");
    EXPECT_EQ(form->pdeBillingCode->GetEditText(), "");
    EXPECT_EQ(form->pdcbCommissionUser->GetCDCode(), "RUTH");
    EXPECT_EQ(form->pdcbUserOwner->GetCDCode(), "OWEN");
}

// The customer went elsewhere, and hasn't paid: the copy isn't lost, but nobody can be assigned to it.
TEST_F(OrderMaster, ACopyOfALostOrderBeginsAnew)
{
    db1->ExecuteCommand("UPDATE OrderMaster SET pipeline_stage = 'LOST', pipeline_probability = 0 "
                        "WHERE Order_ID = '00000047' UPDATE CustomerMaster SET DoNotService = 1");
    auto *form = Opened("00000047");
    EXPECT_EQ(TakeMessages(), "");
    form->popCommands->ItemByCaption("Duplicate Order")->trigger();
    EXPECT_TRUE(TakeMessages().contains(CustomerNotServed));
    EXPECT_EQ(form->pdcbPipelineStage->GetCDCode(), "NEW");
    EXPECT_FALSE(form->pdneProbability->GetValue().IsZero());
    ClearChanges(form);
    form->Close();
    Opened({}, "00000003");
    EXPECT_TRUE(TakeMessages().contains(CustomerNotServed));
}

TEST_F(OrderMaster, AnOrderFromBeforeItsDivisionMovedIsntBilledToTheFormerCustomer)
{
    db1->ExecuteCommand("UPDATE OrderMaster SET End_Actual_date = GETDATE(), End_Actual_Reason = 'COM' "
                        "WHERE Order_ID = '00000047' "
                        "UPDATE D SET Customer_ID = '00000005', BillingProfileKey = '00000005' FROM DivisionMaster D "
                        "JOIN OrderMaster O ON O.Division_ID = D.Division_ID WHERE O.Order_ID = '00000047'");
    auto *form = Opened("00000047");
    form->pdmeEndActualDate->Clear();
    form->pdcbEndReason->ClearItemIndex();
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("Customer Billing Profile identifier is not valid"));
    db1->ExecuteCommand("UPDATE CustomerBillingProfile SET is_hidden = 1");
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("This billing profile is hidden"));
    EXPECT_EQ(Stored("OrderMaster.Status", "00000047"), "4");
    form->DuplicateOrder();
    EXPECT_EQ(form->pdeBillingProfileKey->GetEditText(), "");
}

// The order's branch may have none of its own.
TEST_F(OrderMaster, AnyBranchFindsABillingProfileOfItsCustomer)
{
    db1->ExecuteCommand("UPDATE CFG_BranchProfile SET PRTaxGroupKey = 'OTHER' WHERE Branch_ID = 'CHA'");
    const auto offered = [](const char *branch) {
        return db1->GetOneColumn(Sql("EXECUTE GRID_VWCUSTOMERBILLINGPROFILE '1', '00000005', ?", branch), 4).join(' ');
    };
    EXPECT_EQ(offered("PEO"), "00000005");
    EXPECT_EQ(offered("SPR"), "00000005");
    EXPECT_EQ(offered("CHA"), "00000005");
    Configure("Korvel\\Brevane\\SeparateEINS");
    EXPECT_EQ(offered("SPR"), "00000005");
    EXPECT_EQ(offered("CHA"), "");
    db1->ExecuteCommand("UPDATE CustomerBillingProfile SET CustomerKey = '00000005', ProfitCenterKey = 'SPR' "
                        "WHERE BillingProfileKey = '00000001'");
    EXPECT_EQ(offered("SPR"), "00000001");
    EXPECT_EQ(offered("PEO"), "00000005");
}

// A branch was closed, and its customers keep their billing profiles. Who can't see these can work on the orders.
TEST_F(OrderMaster, WhatAnotherBranchSharesStays)
{
    Configure("Security\\BranchFilter", "BRANCH");
    db1->ExecuteCommand(
        "UPDATE OrderMaster SET branch_id = 'SPR' WHERE Order_ID = '00000040' " // profile 19 is Peoria's
        "UPDATE DivisionMaster SET branch_id = 'SPR' WHERE branch_id = 'PEO'");
    LogIn("OWEN");
    Replace(CurrentUserID, "OWEN");
    auto *form = Opened("00000040");
    SetControlFocus(form->pdeBillingProfileKey);
    Press(Qt::Key_Tab);
    form->pdePositionTitle->SetEditText("Night welder");
    EXPECT_EQ(Save(), "");
    EXPECT_EQ(Stored("OrderMaster.Position_Title", "00000040"), "Night welder");
    form = Opened("00000040");
    SetControlFocus(form->pdeBillingProfileKey);
    Type(form->pdeBillingProfileKey, "00000029");
    Press(Qt::Key_Tab);
    EXPECT_TRUE(TakeMessages().startsWith("Access denied."));
    EXPECT_EQ(form->pdeBillingProfileKey->GetEditText(), "00000019");
}

TEST_F(OrderMaster, TheWrongCompanysBranchCanBeTakenBack)
{
    Replace(SeparateEINS, true);
    db1->ExecuteCommand("UPDATE CFG_BranchProfile SET PRTaxGroupKey = 'OTHER' WHERE Branch_ID = 'CHA' "
                        "DELETE FROM JobBillRate WHERE Branch_ID = 'CHA' "
                        "UPDATE OrderMaster SET PurchaseOrder = 'PO 7' WHERE Order_ID = '00000047'");
    auto *form = Opened("00000047");
    const QString branch = form->pdcbBranch->GetCDCode();
    const auto choose = [&](const QString &code) {
        form->pdcbBranch->SelectCode(code);
        emit form->pdcbBranch->findChild<QComboBox *>()->activated(form->pdcbBranch->GetItemIndex());
    };
    choose("CHA");
    EXPECT_TRUE(TakeMessages().contains("The old billing code has been cleared"));
    EXPECT_EQ(form->pdeBillingCode->GetEditText() + form->pdeBillingProfileKey->GetEditText(), "");
    choose(branch);
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(form->pdePurchaseOrder->GetEditText(), "PO 7");
    EXPECT_FALSE(form->ChangesMade());
}

TEST_F(OrderMaster, WhatIsMadeFromAnOrderTakesItsChangesAlong)
{
    auto *form = Opened("00000047");
    const auto change = [&](const char *title, int answer) {
        form->pdePositionTitle->SetEditText(title);
        Answer(answer);
    };
    change("Lead welder", mrCancel);
    form->popCommands->ItemByCaption("Duplicate Order")->trigger();
    EXPECT_EQ(form->ID(), "00000047");
    change("Head welder", mrYes);
    WhenModal([](TForm &employees) { employees.SetModalResult(mrCancel); });
    form->MenuRegular->Click(form->MenuRegular->MenuItemByCaption("Quick Assign"));
    Serve();
    EXPECT_EQ(Stored("OrderMaster.Position_Title", "00000047"), "Head welder");
    change("Typed by mistake", mrNo);
    form->popCommands->ItemByCaption("Duplicate Order")->trigger();
    EXPECT_EQ(form->ID(), "");
    EXPECT_EQ(form->pdePositionTitle->GetEditText(), "Head welder");
}

// A year has passed since the order that is repeated.
TEST_F(OrderMaster, ACopyIsBilledAsTheCustomerIsNow)
{
    db1->ExecuteCommand(
        "UPDATE OrderMaster SET PurchaseOrder = '2026', ACAFee_Amount = 0.20 WHERE Order_ID = '00000047' "
        "UPDATE CustomerBillingProfile SET PurchaseOrder = '2027', ACAFee_Amount = 0.35 "
        "WHERE BillingProfileKey = (SELECT BillingProfileKey FROM OrderMaster "
        "WHERE Order_ID = '00000047')");
    auto *form = Opened("00000047");
    Answer(mrYes);
    form->DuplicateOrder();
    EXPECT_TRUE(TakeMessages().contains("PO Number: 2027 instead of \"2026\"\nACA Fee: 0.35 instead of 0.20\n"));
    EXPECT_EQ(form->pdePurchaseOrder->GetEditText(), "2027");
    EXPECT_EQ(TextOf(form, "pdneACAFee"), "$0.35");
}

TEST_F(OrderMaster, AColleaguesOrderCanBeDuplicated)
{
    const auto colleague = Connect();
    colleague->ExecuteCommand(Sql("INSERT INTO CFG_Lock (Table_Name, Lock_Type, ID, Host_ID, User_ID, Lock_DateTime) "
                                  "VALUES ('OrderMaster', 'R', '00000047', ?, 'OWEN', GETDATE())",
                                  colleague->GetHostID()));
    auto *form = Opened("00000047");
    EXPECT_TRUE(TakeMessages().contains("in use by OWEN"));
    EXPECT_TRUE(form->pdmeStart->IsReadOnly());
    form->DuplicateOrder();
    EXPECT_FALSE(form->pdmeStart->IsReadOnly());
}

TEST_F(OrderMaster, OrderIsDeletedWithAllThatBelongsToIt)
{
    const QString id =
        db1->ExecuteCommand("SELECT TOP 1 Order_ID FROM OrderMaster O "
                            "WHERE OrderType = 'T' "
                            "AND NOT EXISTS (SELECT * FROM OrderAssignment A WHERE A.Order_ID = O.Order_ID)");
    db1->ExecuteCommand(Sql("INSERT portal_jobs_applied (Order_ID, Employee_ID) VALUES (?, '00000005') "
                            "UPDATE OrderMaster SET ZozuDudidId = 7 WHERE Order_ID = ?",
                            id, id));
    auto *form = Opened(id);
    Answer(mrYes);
    form->bDeleteClick();
    const QString told = TakeMessages();
    EXPECT_TRUE(told.contains("History items. \r- Applications from the web: 1. \r\rContinue"));
    EXPECT_TRUE(told.contains("ZozuDudid still has this order."));
    Serve();
    EXPECT_EQ(Count("SELECT COUNT(*) FROM OrderMaster WHERE Order_ID = ?", id), 0);
    EXPECT_TRUE(g_wq.Forms().empty());
}

TEST_F(OrderMaster, OrderForCandidatesSavesItselfAndTakesThem)
{
    QStringList taken;
    const ScreenEntered match{{.Loader = TLoader::DefaultQuillonFromSelectedCandidates,
                               .ScreenID = {},
                               .Open = [&](const TOpenRequest &request) { taken << request.Key << request.More; }}};
    OpenScreen(TLoader::LoadOrderMasterFormFromQuillon,
               {.Key = "00000009", .Context = "00000003", .More = {"Two electronic assemblers", "00000004,00000007"}});
    Serve();
    auto *form = g_wq.FindForm<TfrmOrderMaster>();
    ASSERT_FALSE(form->ID().isEmpty()) << TakeMessages().toStdString() << TakeShown().toStdString();
    EXPECT_EQ(taken, (QStringList{form->ID(), "Two electronic assemblers", "00000004,00000007"}));
    EXPECT_EQ(Stored("OrderMaster.schedule", form->ID()), "Standard Order from Quillon");
    EXPECT_EQ(Stored("OrderMaster.Billing_Code", form->ID()), "ELEC") << "not any assembler";
    RegisterScreen({.Loader = TLoader::DefaultQuillonFromSelectedCandidates, .ScreenID = {}, .Open = {}});
}

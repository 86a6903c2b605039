// The master of career orders.
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "orders/career/OrderCareerMaster.h"
#include "orders/orders.h"
#include "platform/net/Http.h"
#include "platform/system/OpenUrl.h"
#include "screens/bases/BaseViewGridForm.h"
#include "support/AgencyTest.h"

namespace
{
class OrderCareer : public AgencyTest
{
protected:
    static TfrmOrderCareerMaster *Opened(const QString &id, const QString &division = {})
    {
        LoadOrderCareerMasterForm(id, {}, division);
        Serve();
        return g_wq.FindForm<TfrmOrderCareerMaster>();
    }
    static QString Stored(const char *column, const QString &id)
    {
        return db1
            ->ExecuteCommand(Sql("SELECT ? FROM OrderMaster O JOIN OrderCareer C ON C.Order_ID = O.Order_ID "
                                 "WHERE O.Order_ID = ?",
                                 SqlName(column), id))
            .trimmed();
    }
    static void Fill(TfrmOrderCareerMaster *form)
    {
        form->pdePositionTitle->SetEditText("Controller");
        form->SetBillingCode("BOOK");
        form->pdmeStart->SetEditText("02/29/2028");
        form->pdmeOpenedSince->SelectToday();
        form->pdneLowerSalary->SetValue(40000);
        form->pdneUpperSalary->SetValue(50000);
        for (TJexCombo *field : {form->pdcbSalesType, form->pdcbOrderReason, form->pdcbOrderSource})
            field->SetItemIndex(0);
    }
};
} // namespace

TEST_F(OrderCareer, ShowsTheWholeOrder)
{
    db1->ExecuteCommand("UPDATE JexSysConfig SET ValueString = 'Yes' "
                        "WHERE ConfigKey IN ('Korvel\\CareerOrder\\ShowCommissions', "
                        "'Korvel\\CareerOrder\\ShowVendor')");
    LoadOrderMasterForm("00000091"); // each order has its own master
    Serve();
    auto *form = g_wq.FindForm<TfrmOrderCareerMaster>();
    ASSERT_TRUE(form);
    for (int page = 0; page < form->pcOrder->PageCount(); ++page) {
        form->pcOrder->SetActivePageIndex(page);
        Serve();
        SavePicture(form, QString("career-master%1").arg(page + 1));
    }
    EXPECT_EQ(LayoutFaults(form), "");
    EXPECT_EQ(form->pdmRequired->GetMemoText(), "At least three years of experience.");
    EXPECT_FALSE(form->ChangesMade());
}

TEST_F(OrderCareer, NewOrderIsWrittenInBothTables)
{
    auto *form = Opened({}, "00000003");
    Fill(form);
    form->pdneAdditional->SetValue(5000);
    form->pcOrder->SetActivePage(form->tsBilling);
    form->pdnePlacementFee->SetFocus();
    Type(form->pdnePlacementFee, "20");
    Press(Qt::Key_Tab);
    EXPECT_EQ(form->lblTotalCompensation->text(), "(Total Comp: $55,000.00)");
    EXPECT_TRUE(form->lblPotentialIncome->text().contains("$11,000.00"));

    Press(Qt::Key_F9);
    Serve();
    EXPECT_TRUE(TakeMessages().contains("successfully added"));
    ASSERT_FALSE(form->ID().isEmpty());
    EXPECT_EQ(Stored("OrderType", form->ID()), "C");
    EXPECT_TRUE(Stored("End_Estimate_Date", form->ID()).startsWith("2/29/2032"));
    EXPECT_EQ(Stored("PlacementFee", form->ID()).toDouble(), 20);
    EXPECT_FALSE(form->ChangesMade());
}

TEST_F(OrderCareer, LostCareerPartComesBackWithTheNextSave)
{
    db1->ExecuteCommand("DELETE FROM OrderCareer WHERE Order_ID = '00000092'");
    auto *form = Opened("00000092");
    EXPECT_FALSE(form->pdePositionTitle->GetEditText().isEmpty());
    Fill(form);
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Stored("Position_Title", "00000092"), "Controller");
}

TEST_F(OrderCareer, InvoiceIsApprovedOnlyForAPlacement)
{
    auto *form = Opened("00000091");
    form->pcOrder->SetActivePage(form->tsBilling);
    form->pdckInvoiceApproved->SetChecked(true);
    EXPECT_TRUE(TakeMessages().contains("Someone must be placed"));
    EXPECT_FALSE(form->pdckInvoiceApproved->GetChecked());

    form->pcOrder->SetActivePage(form->tsPlacement);
    form->pdeEmployeeID->SetFocus();
    Type(form, "pdeEmployeeID", "99999999");
    Press(Qt::Key_Tab);
    EXPECT_TRUE(TakeMessages().contains("Invalid employee identifier"));
    Type(form, "pdeEmployeeID", "00000005");
    WhenModal([](TForm &offer) {
        Type(&offer, "dfSalaryAccepted", "80000");
        Press(Qt::Key_F9);
    });
    Press(Qt::Key_Tab);
    EXPECT_TRUE(Enabled(form->pdneActualFee));
    form->pcOrder->SetActivePage(form->tsBilling);
    form->pdmeInvoiceDate->SelectToday();
    form->pdeInvoiceReference->SetEditText("4711");
    form->pdckInvoiceApproved->SetChecked(true);
    EXPECT_TRUE(form->pdckInvoiceApproved->GetChecked());
    EXPECT_FALSE(Enabled(form->pdmeInvoiceDate));
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(Stored("Employee_ID", "00000091"), "00000005");
    EXPECT_EQ(Stored("InvoiceIsApproved", "00000091"), "1");

    // A part of the fee is invoiced now, the rest later.
    form = Opened("00000091");
    Press(Qt::Key_F5);
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_TRUE(form->pdckInvoiceApproved->GetChecked()) << "nobody has taken it back";
    form->pcOrder->SetActivePage(form->tsBilling);
    const Decimal fee = form->pdneActualFee->GetValue();
    const auto invoiced = [&](const char *number, const Decimal &amount) {
        form->pdckInvoiceApproved->SetChecked(true);
        db1->ExecuteCommand(Sql("INSERT INTO AR_INVOICE_DETAIL (DocumentKey, SequenceKey, OrderKey, EmployeeKey, "
                                "SLSAmount) VALUES (?, 1, '00000091', '00000005', ?)",
                                number, amount));
        form->pdmeInvoicePrinted->SelectToday();
        form->pdckInvoiceApproved->SetChecked(false);
        return TakeMessages();
    };
    EXPECT_EQ(invoiced("IVC000000000098", 4000), "");
    EXPECT_EQ(form->pdneInvoiceAmount->GetValue(), fee - Decimal(4000));
    EXPECT_EQ(invoiced("IVC000000000099", fee - Decimal(4000)),
              "This placement has been invoiced: IVC000000000098, IVC000000000099. Please void that first.");
    EXPECT_TRUE(form->pdckInvoiceApproved->GetChecked());
    EXPECT_EQ(Stored("Status", "00000091"), "2");

    // Whoever was removed by mistake, and is placed again, isn't billed again.
    form->pdckInvoiceApproved->SetStateWithNoEvent(false);
    form->pdckInvoiceApproved->SetChecked(true);
    EXPECT_TRUE(TakeMessages().startsWith("This placement has been invoiced"));
    EXPECT_FALSE(form->pdckInvoiceApproved->GetChecked());
}

TEST_F(OrderCareer, DuplicateIsUnfilledAndKeepsItsHistoryOnce)
{
    db1->ExecuteCommand("UPDATE JexSysConfig SET ValueString = 'Yes' "
                        "WHERE ConfigKey IN ('Korvel\\DuplicateOrder\\DuplicateBillingProfile', "
                        "'Workflow\\CareerOrder\\DuplicateHistory')");
    db1->ExecuteCommand(
        "UPDATE OrderCareer SET Employee_ID = '00000005' WHERE Order_ID = '00000091' "
        "UPDATE CFG_UserProfile SET Active = 0 WHERE User_ID = 'OWEN'"); // half of its commission is his
    const auto entries = [](const QString &id) {
        return db1->ExecuteCommand(
            Sql("SELECT STR(COUNT(*)) + STR(SUM(CONVERT(int, IsPayrollRelated))) FROM History WHERE Order_ID = ?", id));
    };
    db1->ExecuteCommand("INSERT INTO History (History_ID, Event, Actual_DateTime, Order_ID, IsPayrollRelated) "
                        "VALUES ('90000001', 'GC', '01/05/2026', '00000091', 1)");
    auto *form = Opened("00000091");
    form->DuplicateOrder();
    Fill(form);
    Press(Qt::Key_F9);
    Serve();
    const QString copy = form->ID();
    ASSERT_FALSE(copy.isEmpty()) << TakeMessages().toStdString();
    ASSERT_NE(copy, "00000091");
    EXPECT_EQ(Stored("Employee_ID", copy), "");
    EXPECT_EQ(Stored("Recruiter1", copy) + Stored("Sales1", copy), "SYLVIA");
    EXPECT_EQ(entries(copy), entries("00000091"));
}

TEST_F(OrderCareer, TemporaryOrderBecomesOneAndIsClosed)
{
    db1->ExecuteCommand("UPDATE OrderMaster SET Career_Fee = NULL, CommissionUser = 'LEO' WHERE Order_ID = '00000047' "
                        "UPDATE CFG_UserProfile SET Active = 0 WHERE User_ID = 'LEO'");
    WhenModal([](TForm &form) {
        auto &dialog = dynamic_cast<TfrmConvertTempOrderToCareerOrder &>(form);
        dialog.pdcbEndReason->SetItemIndex(0);
        dialog.bSaveClick();
    });
    ConvertTempOrderToCareerOrder("00000047");
    auto *form = g_wq.FindForm<TfrmOrderCareerMaster>();
    Serve();
    ASSERT_TRUE(form);
    EXPECT_TRUE(form->pdmInstructions->GetMemoText().startsWith("Career Fee: 0.00   Temp To Hire Fee: "));
    EXPECT_EQ(form->pdeDivisionID->GetEditText(), "00000003");
    EXPECT_EQ(form->pdcbCommissionUser->GetCDCode(), User.ID) << "Leo has left";
    Fill(form);
    Press(Qt::Key_F9);
    Serve();
    ASSERT_FALSE(form->ID().isEmpty()) << TakeMessages().toStdString();
    EXPECT_EQ(Stored("OrderType", form->ID()), "C");
    EXPECT_EQ(db1->ExecuteCommand("SELECT COUNT(*) FROM OrderMaster O JOIN History H ON H.Order_ID = O.Order_ID "
                                  "WHERE O.Order_ID = '00000047' AND End_Actual_date IS NOT NULL AND OrderType = 'T' "
                                  "AND H.Event = 'GC'"),
              "1");
}

TEST_F(OrderCareer, HiredEmployeeIsPlacedAndTheLastOneLeavesAnEmptyOrder)
{
    db1->ExecuteCommand("UPDATE OrderAssignment SET End_Actual_Date = '01/05/2026' "
                        "WHERE Order_ID = '00000047' AND Assignment_ID <> '00000085'");
    db1->ExecuteCommand("UPDATE OrderAssignment SET End_Actual_Date = NULL WHERE Assignment_ID = '00000085'");
    const QString employee =
        db1->ExecuteCommand("SELECT Employee_ID FROM OrderAssignment WHERE Assignment_ID = '00000085'");
    WhenModal([](TForm &form) {
        EXPECT_TRUE(LayoutFaults(&form).isEmpty());
        SavePicture(&form, "convert-active");
        auto &list = dynamic_cast<TBaseViewGridForm &>(form);
        list.viewGridSQL->SetCheckbox(true, "Convert");
        list.mnuSelectClick();
    });
    WhenModal([](TForm &form) {
        auto &dialog = dynamic_cast<TfrmConvertAssignmentToCareerOrder &>(form);
        dialog.pdcbEndReason->SetItemIndex(0);
        dialog.pdneSalary->SetValue(50000);
        dialog.pdneFee->SetValue(10000);
        dialog.bSaveClick();
    });
    OpenScreen(TLoader::ConvertActiveAssignmentsToCareerOrders, {.Key = "00000047"});
    auto *form = g_wq.FindForm<TfrmOrderCareerMaster>();
    ASSERT_TRUE(form);
    Serve();
    EXPECT_EQ(form->pdnePlacementFee->GetValue(), Decimal(20));
    EXPECT_FALSE(Enabled(form->pdckInvoiceApproved)); // nobody is placed before the first save
    Fill(form);

    // Nobody may be placed yet: the assignment goes on.
    Configure("Korvel\\Backoffice\\StopNoCreditCheck");
    db1->ExecuteCommand("UPDATE IO_CreditStatus SET IsDefault = 1");
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(TakeMessages(), CreditNotChecked);
    EXPECT_TRUE(db1->DoesTableRowExist("OrderAssignment", "Assignment_ID = '00000085' AND End_Actual_Date IS NULL"));
    db1->ExecuteCommand("UPDATE IO_CreditStatus SET IsDefault = 0");

    db1->ExecuteCommand(Sql("UPDATE EmployeeMaster SET hotdate = GETDATE() WHERE Employee_ID = ?", employee));
    bool asked = false;
    WhenModal([&asked](TForm &form) {
        auto &dialog = dynamic_cast<TfrmCloseConvertedOrder &>(form);
        asked = true;
        dialog.radNo->SetChecked(true);
        dialog.bSaveClick();
    });
    Press(Qt::Key_F9);
    Serve();
    ASSERT_FALSE(form->ID().isEmpty()) << TakeMessages().toStdString();
    EXPECT_TRUE(asked);
    EXPECT_EQ(Stored("Employee_ID", form->ID()), employee);
    EXPECT_EQ(Stored("Status", form->ID()), "2");
    EXPECT_FALSE(db1->DoesTableRowExist("OrderAssignment", "Assignment_ID = '00000085' AND End_Actual_Date IS NULL"));
    EXPECT_EQ(AgencyTest::Stored("EmployeeMaster.hotdate", employee), "");
}

// The shifts until then stay, and the user is told to end the assignment.
TEST_F(OrderCareer, WhoeverIsHiredFromNextMonthOnWorksUntilThen)
{
    WhenModal([](TForm &form) {
        auto &dialog = dynamic_cast<TfrmConvertAssignmentToCareerOrder &>(form);
        dialog.pdcbEndReason->SetItemIndex(0);
        dialog.pdmEndComment->SetMemoText("Hired by the plant");
        dialog.pdneSalary->SetValue(50000);
        dialog.bSaveClick();
    });
    ConvertAssignmentToCareerOrder("00000135");
    Serve();
    auto *form = g_wq.FindForm<TfrmOrderCareerMaster>();
    ASSERT_TRUE(form);
    Fill(form);
    const QDate hired = QDate::currentDate().addDays(31);
    form->pdmeStart->SetDate(hired);
    form->pdmeStarted->SetDate(hired);
    Press(Qt::Key_F9);
    Serve();
    const QString told = TakeMessages();
    EXPECT_TRUE(told.endsWith("The assignment goes on until " + InDays(30) + ". Please end it then."))
        << told.toStdString();
    EXPECT_EQ(db1->ExecuteCommand("SELECT COUNT(*) FROM ORDER_ASSIGNMENT_SCHEDULE WHERE ASSIGNMENT_ID = '00000135'"),
              "15");
    EXPECT_EQ(AgencyTest::Stored("OrderAssignment.End_Actual_Comment", "00000135"), "Hired by the plant");
}

TEST_F(OrderCareer, OrderForCandidatesSavesItself)
{
    OpenScreen(TLoader::LoadOrderCareerMasterFormFromFennick,
               {.Key = "00000009", .Context = "00000003", .More = {"Two controllers", "ALL"}});
    Serve();
    auto *form = g_wq.FindForm<TfrmOrderCareerMaster>();
    ASSERT_FALSE(form->ID().isEmpty()) << TakeMessages().toStdString() << TakeShown().toStdString();
    EXPECT_EQ(Stored("Position_Title", form->ID()), "Two controllers");
}

TEST_F(OrderCareer, AnotherDivisionBringsItsOwner)
{
    auto *form = Opened("00000091");
    db1->ExecuteCommand("UPDATE DivisionMaster SET User_Service = 'TOM' WHERE Division_ID = '00000003'");
    form->pdeDivisionID->SetFocus();
    Type(form, "pdeDivisionID", "00000003");
    Press(Qt::Key_Tab);
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Stored("User_Owner", "00000091"), "TOM");
}

TEST_F(OrderCareer, PostingWaitsForTheSave)
{
    db1->ExecuteCommand("INSERT INTO portal_jobs_applied (Order_ID, Employee_ID) VALUES ('00000091', '00000005')");
    auto *form = Opened("00000091");
    form->pcOrder->SetActivePage(form->tsPosting);
    Serve();
    EXPECT_EQ(form->Posting.gridApplied->GetRowCount(), 1);
    form->Posting.Choose(TJobPosting::Remove);
    EXPECT_TRUE(form->ChangesMade());
    form->Posting.Choose(TJobPosting::None);
    EXPECT_FALSE(form->ChangesMade());

    form->Posting.Choose(TJobPosting::Submit);
    SavePicture(form, "career-posting");
    Press(Qt::Key_F9); // the dates are missing
    EXPECT_NE(TakeMessages(), "");
    EXPECT_EQ(Stored("wrenlow_posting_status", "00000091"), "");
    Type(form, "pdmJobExperience", "Three years");
    form->Find<TJexxDate>("pdmePostingBegin")->SelectToday();
    form->Find<TJexxDate>("pdmePostingEnd")->SelectToday(30);
    Press(Qt::Key_F9);
    Serve();
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Stored("wrenlow_posting_status", "00000091"), "05S");
    EXPECT_EQ(Stored("wrenlow_posting_title", "00000091"), "Accountant");

    form = Opened("00000091");
    db1->ExecuteCommand("EXECUTE WRENLOW_JOB_POSTING_ACTION '00000091', 'P'"); // a colleague posts it
    form->pcOrder->SetActivePage(form->tsPosting);
    EXPECT_TRUE(form->Posting.lblState->text().startsWith("Posted"));

    auto *end = form->Find<TJexxDate>("pdmePostingEnd");
    end->SelectToday(-3); // of the last time: else it would be over at once
    form->Posting.Choose(TJobPosting::Post);
    EXPECT_FALSE(end->GetDate().isValid());
    EXPECT_EQ(form->Find<TJexxDate>("pdmePostingBegin")->GetDate(), QDate::currentDate());
}

TEST_F(OrderCareer, IsPublishedAtTheJobBoard)
{
    const auto configure = [](const char *key, const char *value) {
        db1->ExecuteCommand(
            Sql("EXECUTE JexConfigWriteString ?, ?", QString("Korvel\\JobPosting\\DataFrenzy\\") + key, value));
    };
    configure("Activate", "Yes");
    configure("CompanyCode", "17");
    configure("JobPageAddress", "https://board.example/job.aspx");
    configure("ServicePassword", "secret");
    db1->ExecuteCommand("UPDATE CFG_UserProfile SET IsWebPublisher = 1");
    QUrl shown;
    Replace(OpenUrlHook, [&](const QUrl &url) {
        shown = url;
        return true;
    });
    auto *form = Opened("00000091");
    form->pcOrder->SetActivePage(form->tsPosting);
    Serve();
    SavePicture(form, "career-job-board");
    EXPECT_EQ(LayoutFaults(form), "");
    Click(form->Find<TJexCheckbox>("pdckDice")->GetEdt());
    Answer(mrYes); // it was posted
    Click(form->Find<TJexButton>("pbDataFrenzy"));
    const QByteArray page = HttpSend({.Url = shown.toString()}).Body;
    for (const char *field : {"name=\"txtPassword\" value=\"secret\"", "name=\"txtJobCode\" value=\"00000091\"",
                              "name=\"lsbJobWageType\" value=\"5\"", "name=\"5\" value=\"\""})
        EXPECT_TRUE(page.contains(field)) << field;
    EXPECT_TRUE(form->Find<QLabel>("lblDataFrenzy")->text().startsWith("Order posted on"));
    Answer(mrNo);
    form->bDeleteClick();
    EXPECT_TRUE(TakeMessages().contains("still posted in Data Frenzy"));
    Press(Qt::Key_F9);
    Serve();
    EXPECT_NE(Stored("DF_JobPublishCreateDate", "00000091"), "");
    EXPECT_NE(Stored("DF_JobAutoExpireDate", "00000091"), ""); // the usual end was proposed
}

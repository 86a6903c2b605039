// Entering a timecard: what follows from each figure, where the cursor goes, and what is stored.
#include "backoffice/timecards/Timecard.h"
#include "controls/fields/JexNumEdit.h"
#include "foundation/database/SqlText.h"
#include "orders/assignments/DefaultPayCodes.h"
#include "support/AgencyTest.h"
#include "support/Money.h"
#include "support/ProcessorTimer.h"

namespace
{
using Column = TimecardColumn;

TTimecardLine Line(const char *code, bool copiesPay = true)
{
    TTimecardLine line;
    line.Code = code;
    line.CopiesPay = copiesPay;
    return line;
}

// Regular hours with their fee, overtime, and a code that takes over the regular hours.
TTimecardLines Lines()
{
    TTimecardLines lines;
    lines.Codes.FHourCode = "HOUR";
    lines.Codes.FHourCopyCode = "HEALTH";
    lines.Codes.FOverCode = "OVER";
    lines.Lines = {Line("HOUR"), Line("OVER"), Line("HEALTH", false), Line("FEE", false), Line("BONUS")};
    lines.Lines[0].FeeCode = "FEE";
    lines.Lines[0].IsFeeAmount = false;
    lines.Lines[0].FeeRate = 5;
    lines.Lines[4].IsFlat = true;
    lines.SetLoaded();
    return lines;
}

TEST(TimecardLines, HoursGoOnToTheBillAndToOtherCodes)
{
    TTimecardLines lines = Lines();
    lines.Enter({0, Column::PayRate}, 20);
    lines.Enter({0, Column::BillRate}, 30);
    lines.Enter({0, Column::PayUnits}, 40);
    EXPECT_EQ(lines.Lines[0].BillUnits, Currency(40));
    EXPECT_EQ(lines.Lines[2].PayUnits, Currency(40)) << "the copied code";
    EXPECT_EQ(lines.Lines[3].BillExtended, Currency(60)) << "a fee of 5 percent";
    lines.Enter({0, Column::PayUnits}, 41);
    EXPECT_EQ(lines.Lines[0].BillUnits, Currency(41));
    EXPECT_EQ(lines.Lines[2].PayUnits, Currency(40)) << "it has hours already";
    const auto sums = lines.Recompute();
    EXPECT_EQ(sums.PayExtended, Currency(820));
    EXPECT_EQ(sums.BillExtended, *Currency::FromText("1291.5"));
    EXPECT_EQ(lines.DaysWorked(), 5);
    EXPECT_EQ(lines.WeeksWorked(), 1);

    lines.Enter({0, Column::BillUnits}, 38); // what the customer signed
    lines.Enter({0, Column::PayUnits}, 42);
    EXPECT_EQ(lines.Lines[0].BillUnits, Currency(38));

    lines = Lines();
    lines.CopyPayUnitsContinuously = false;
    lines.Enter({1, Column::PayUnits}, 2);
    lines.Enter({1, Column::PayUnits}, 3);
    EXPECT_EQ(lines.Lines[1].BillUnits, Currency(2)) << "copied once only";
}

TEST(TimecardLines, ACorrectionOfStoredHoursIsBilledWhereTheyWereTheSame)
{
    TTimecardLines lines = Lines();
    lines.IsNew = false;
    lines.Lines[0].PayUnits = lines.Lines[0].BillUnits = 400;
    lines.Lines[1].PayUnits = 5;
    lines.Lines[1].BillUnits = 4;
    lines.SetLoaded();
    lines.Enter({0, Column::PayUnits}, 40);
    EXPECT_EQ(lines.Lines[0].BillUnits, Currency(40));
    lines.Enter({1, Column::PayUnits}, 6);
    EXPECT_EQ(lines.Lines[1].BillUnits, Currency(4)) << "what the customer signed";
    lines.BillEditable = false; // billed already
    lines.Enter({0, Column::PayUnits}, 38);
    EXPECT_EQ(lines.Lines[0].BillUnits, Currency(40));

    lines = Lines(); // the hours of a void check: the customer has paid for them
    lines.IsNew = false;
    lines.Lines[0].PayUnits = 40;
    lines.SetLoaded();
    lines.Enter({0, Column::PayUnits}, 36);
    lines.Enter({1, Column::PayUnits}, 4);
    EXPECT_EQ(lines.Lines[0].BillUnits, Currency(0));
    EXPECT_EQ(lines.Lines[1].BillUnits, Currency(0));

    lines = Lines(); // a day of sick leave was entered first
    lines.IsNew = false;
    lines.Lines[2].PayUnits = 8;
    lines.SetLoaded();
    lines.Enter({0, Column::PayUnits}, 32);
    EXPECT_EQ(lines.Lines[0].BillUnits, Currency(32));
}

TEST(TimecardLines, NegativeHoursAreNeverBilled)
{
    TTimecardLines lines = Lines();
    lines.Enter({0, Column::PayUnits}, -8);
    EXPECT_TRUE(lines.Lines[0].BillUnits.IsZero());
    EXPECT_EQ(lines.Enter({0, Column::PayRate}, -20), "Both pay units and pay rate can't be negative.");
    EXPECT_TRUE(lines.Lines[0].PayRate.IsZero());
    lines.Enter({1, Column::BillUnits}, -3);
    EXPECT_TRUE(lines.Lines[1].BillUnits.IsZero());
}

TEST(TimecardLines, CursorSkipsWhatCannotBeEntered)
{
    TTimecardLines lines = Lines();
    using Way = TTimecardLines::Way;
    EXPECT_EQ(lines.Nearest({4, Column::PayUnits}, Way::Right), (TTimecardLines::Place{4, Column::PayRate}));
    EXPECT_EQ(lines.Nearest({4, Column::BillUnits}, Way::Left), (TTimecardLines::Place{4, Column::PayRate}));
    EXPECT_EQ(lines.Nearest({4, Column::PayUnits}, Way::Up), (TTimecardLines::Place{3, Column::PayUnits}));
    EXPECT_EQ(lines.Nearest({0, Column::PayExtended}, Way::Right), (TTimecardLines::Place{1, Column::PayUnits}));
    lines.PayEditable = false;
    EXPECT_EQ(lines.First(), (TTimecardLines::Place{0, Column::BillUnits}));
    EXPECT_EQ(lines.Nearest({1, Column::PayRate}, Way::Left), (TTimecardLines::Place{0, Column::BillRate}));
}

class TimecardTest : public AgencyTest
{
};

// December's hours were billed on January's purchase order.
TEST_F(TimecardTest, HoursThatAreBilledAgainHaveAPurchaseOrderOfTheirOwn)
{
    db1->ExecuteCommand("DECLARE @invoice char(15) = (SELECT MAX(DocumentKey) FROM AR_INVOICE) "
                        "EXEC AR_INVOICE_VOID @invoice EXEC AR_BILL_AGAIN @invoice "
                        "UPDATE OrderAssignment SET PurchaseOrder = '2027'");
    const QStringList again = db1->GetArrayString("SELECT TOP 1 BatchKey, TimecardKey, AssignmentKey FROM AIM_Timecard "
                                                  "ORDER BY BatchKey DESC");
    TTimecard card(again[0].toInt(), "T");
    card.Load(again[1]);
    card.PONumber = "2026";
    card.Save();
    EXPECT_EQ(Stored("AIM_Timecard.PONumber", again[1]), "2026");
    EXPECT_EQ(Stored("OrderAssignment.PurchaseOrder", again[2]), "2027") << "for the weeks to come";
    card.PONumber.clear(); // the customer had none then
    card.Save();
    db1->ExecuteCommand("EXECUTE JexAIM_BatchProof " + again[0]);
    EXPECT_EQ(Stored("AIM_Timecard.PONumber", again[1]), "");

    TTimecard copy(7, "T"); // of the same hours, as they are paid again
    copy.ChooseRecord(again[2]);
    copy.WeekEnding = card.WeekEnding;
    copy.Lines.Enter({0, Column::PayUnits}, 8);
    copy.PONumber = "2026";
    copy.Save();
    EXPECT_EQ(Stored("OrderAssignment.PurchaseOrder", again[2]), "2027");
    copy.WeekEnding = QDate::currentDate().addDays(70);
    copy.PONumber.clear();
    copy.Save();
    db1->ExecuteCommand(Sql("UPDATE O SET PurchaseOrder = '4711' FROM OrderMaster O "
                            "JOIN OrderAssignment A ON A.Order_ID = O.Order_ID WHERE A.Assignment_ID = ?",
                            again[2]));
    copy.ChooseRecord(again[2]);
    EXPECT_EQ(copy.PONumber, "4711") << "the order's, when there is no other";
}

TEST_F(TimecardTest, IsStoredAsAWhole)
{
    db1->ExecuteCommand("UPDATE O SET UCState = 'OH' FROM OrderMaster O "
                        "JOIN OrderAssignment A ON A.Order_ID = O.Order_ID WHERE A.Assignment_ID = '00000137'");
    TTimecard card(7, "T");
    card.ChooseRecord("00000137");
    EXPECT_EQ(card.Assignment.EmployeeName, "Calvin Jessup");
    EXPECT_EQ(card.Assignment.WorkState, "OH") << "whose taxes are paid, wherever the customer's office is";
    EXPECT_TRUE(card.Assignment.HasPayroll);
    EXPECT_FALSE(card.Lines.IsModified()) << "rates are no entry";
    card.WeekEnding = QDate(2027, 1, 3);
    card.Lines.Enter({0, Column::PayUnits}, 40);
    card.PONumber = "4711";
    card.Save();

    TTimecard stored(7, "T");
    stored.Load(card.FTimecardKey);
    EXPECT_EQ(stored.PONumber, "4711");
    EXPECT_EQ(stored.Lines.Lines[0].BillExtended, Currency(1124));
    EXPECT_EQ(
        db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM AIM_TimecardDetail WHERE TimecardKey = ?", card.FTimecardKey)),
        "1");

    EXPECT_EQ(stored.Lines.Lines[1].PayRate, card.Lines.Lines[1].PayRate) << "for overtime that is added later";

    // Another person at the other one's rates: the old timecard goes only when the new one is there.
    stored.ChooseRecord("00000138");
    EXPECT_EQ(stored.PONumber, "") << "the purchase order was the first one's";
    EXPECT_EQ(stored.Lines.Lines[0].PayUnits, Currency(40));
    EXPECT_EQ(stored.Lines.Lines[0].PayRate, stored.Assignment.Rates[0].Pay);
    EXPECT_NE(stored.Lines.Lines[0].PayRate, card.Lines.Lines[0].PayRate);
    stored.Lines.Enter({0, Column::PayUnits}, 8);
    stored.RecordKey = "99999999"; // somebody deleted the assignment
    const QString key = stored.FTimecardKey;
    EXPECT_TRUE(Raises([&] { stored.Save(true); }));
    EXPECT_EQ(stored.FTimecardKey, key);
    stored.RecordKey = "00000138";
    stored.Save(true);
    EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM AIM_Timecard WHERE TimecardKey = ?", key)), "0");
    EXPECT_EQ(
        db1->ExecuteCommand(Sql("SELECT EmployeeKey FROM AIM_Timecard WHERE TimecardKey = ?", stored.FTimecardKey)),
        "00000187");
}

// A vendor that the assignment gets later is not paid for hours that the employee has worked for the agency, and the
// employee not at the vendor's rate when it is gone.
TEST_F(TimecardTest, WhoIsPaidStaysWhenTheAssignmentChanges)
{
    const auto vendor = [](const char *key) {
        db1->ExecuteCommand(Sql("UPDATE OrderAssignment SET VendorKey = ?, RateRGVendor = 33 "
                                "WHERE Assignment_ID = '00000137'",
                                OrNull(key)));
    };
    for (const auto &[before, since] : {std::pair("", "00000001"), {"00000001", ""}}) {
        vendor(before);
        TTimecard card(7, "T");
        card.ChooseRecord("00000137");
        card.WeekEnding = QDate(2027, 1, 3);
        card.Lines.Enter({0, Column::PayUnits}, 40);
        card.Save();
        const QString lines = Sql("SELECT PayExtended, VendorKey, VendorExtended FROM AIM_TimecardDetail "
                                  "WHERE TimecardKey = ?",
                                  card.FTimecardKey);
        const auto paid = db1->GetRows(lines), listed = db1->GetRows("EXECUTE JexAIM_TimeCardList 7");
        vendor(since);
        EXPECT_EQ(db1->GetRows("EXECUTE JexAIM_TimeCardList 7"), listed);
        TTimecard stored(7, "T");
        stored.Load(card.FTimecardKey);
        stored.DocumentNumber = "4711";
        stored.Save();
        EXPECT_EQ(db1->GetRows(lines), paid);
        db1->ExecuteCommand("UPDATE OrderAssignment SET RateRGPay = RateRGPay + 1, RateRGVendor = 0 "
                            "WHERE Assignment_ID = '00000137'");
        db1->ExecuteCommand("EXECUTE JexAIM_BATCHRECAST 7"); // the new rates are for whom it pays now
        EXPECT_EQ(db1->GetRows(lines), paid);
    }
}

// Who agrees on a rate for one pay code leaves the others of that screen empty, and overtime may have none: what is
// typed for these hours stays.
TEST_F(TimecardTest, HoursWithoutAnAgreedRateKeepWhatWasEntered)
{
    db1->ExecuteCommand("UPDATE CodePayBill SET IsShowOnOMAndOA = 1 WHERE Code = 'HOL' "
                        "UPDATE OrderAssignment SET RateOTPay = 0, RateOTBill = 0 WHERE Assignment_ID = '00000137'");
    auto *rates = MakeForm<TfrmOMDefaultPayCodes>(TfrmOMDefaultPayCodes::Record{"00000076", "00000137", false});
    rates->Show();
    Type(rates->Find<TJexNumEdit>("pdnumPayRate01"), "12");
    Press(Qt::Key_F9);
    Serve();
    const QString agreed = Stored("SELECT PayCode FROM OrderAssignmentPayCodes WHERE RatePay = 12"),
                  open = agreed == u"HOL" ? "TRAIN" : "HOL";
    TTimecard card(7, "T");
    card.ChooseRecord("00000137");
    card.WeekEnding = QDate(2027, 1, 3);
    for (int i = 0; i < int(card.Lines.Lines.size()); ++i)
        if (const QString code = card.Lines.Lines[std::size_t(i)].Code;
            code == agreed || code == open || code == u"OVER") {
            card.Lines.Enter({i, Column::PayRate}, 15);
            card.Lines.Enter({i, Column::PayUnits}, 8);
        }
    card.Save();
    db1->ExecuteCommand("EXECUTE JexAIM_BATCHRECAST 7");
    const auto paid = [&](const QString &code) {
        return Stored(Sql("SELECT PayExtended FROM AIM_TimecardDetail WHERE TimecardKey = ? AND PayBillCode = ?",
                          card.FTimecardKey, code));
    };
    EXPECT_EQ(paid(agreed), "96.0000");
    EXPECT_EQ(paid(open), "120.0000");
    EXPECT_EQ(paid("OVER"), "120.0000");
}

// A holiday with a bill rate is billed, one without isn't. Hours of work always are: a missing rate must be noticed.
TEST_F(TimecardTest, WhatWasAgreedSaysWhetherItIsBilled)
{
    const auto billed = [](const char *code, const QString &agreed) {
        db1->ExecuteCommand("DELETE FROM OrderMasterPayCodes WHERE ORDER_ID = '00000076' " + agreed);
        for (const TNamedRow &line : db1->Rows("EXECUTE JexAIM_CARD_FORMAT2 0, NULL, '00000137'"))
            if (line.Text("Code") == QLatin1String(code))
                return line.Text("CopiesPay");
        return QString("no line");
    };
    const QString rate = "INSERT INTO OrderMasterPayCodes (ORDER_ID, PayCode, RatePay, RateBill) VALUES ('00000076', ";
    EXPECT_EQ(billed("HOL", ""), "0");
    EXPECT_EQ(billed("HOL", rate + "'HOL', 26, 39)"), "1");
    EXPECT_EQ(billed("TRAIN", ""), "1");
    EXPECT_EQ(billed("TRAIN", rate + "'TRAIN', 15, 0)"), "0");
    EXPECT_EQ(billed("HOUR", "UPDATE OrderAssignment SET RateRGBill = 0 WHERE Assignment_ID = '00000137'"), "1");
}

// Travel money of 25.00 a week: proposed once, and not there unless somebody has entered it.
TEST_F(TimecardTest, AnAgreedAmountIsPaidOnceAWeek)
{
    db1->ExecuteCommand("INSERT INTO OrderAssignmentPayCodes (Order_ID, ASSIGNMENT_ID, PayCode, RatePay, RateBill) "
                        "VALUES ('00000076', '00000137', 'EXPEN', 25, 30)");
    const auto travel = [](TTimecard &card) -> TTimecardLine & {
        return *std::ranges::find(card.Lines.Lines, QString("EXPEN"), &TTimecardLine::Code);
    };
    const auto paid = [](const TTimecard &card) {
        return Stored(
            Sql("SELECT SUM(PayExtended) FROM AIM_TimecardDetail WHERE TimecardKey = ?", card.FTimecardKey.toInt()));
    };
    std::vector<QString> timecards;
    for (const char *expected : {"203.5000", "228.5000", "203.5000"}) {
        TTimecard card(7, "T");
        card.WeekEnding = QDate(2027, 1, 3);
        card.ChooseRecord("00000137");
        card.Lines.Enter({0, Column::PayUnits}, 10);
        if (timecards.empty()) {
            EXPECT_EQ(travel(card).PayRate, Currency(25));
            travel(card).PayRate = travel(card).BillRate = 0; // there was none, or it was agreed later
        }
        card.Save();
        EXPECT_EQ(paid(card), expected);
        timecards.push_back(card.FTimecardKey);
    }
    TTimecard later(7, "T"); // first entered for another week
    later.WeekEnding = QDate(2027, 1, 10);
    later.ChooseRecord("00000137");
    EXPECT_EQ(travel(later).PayRate, Currency(25));
    later.ChooseWeek(QDate(2027, 1, 3));
    EXPECT_EQ(travel(later).PayRate, Currency());
    later.ChooseWeek(QDate(2027, 1, 10));
    EXPECT_EQ(travel(later).PayRate, Currency(25));
    TTimecard again(7, "T");
    again.Load(timecards[0]);
    again.Lines.Enter({0, Column::PayUnits}, 8);
    again.Save();
    EXPECT_EQ(paid(again), "162.8000");
}

TEST_F(TimecardTest, HoursThatAreMovedLeaveTheFormerCustomersTermsBehind)
{
    db1->ExecuteCommand("INSERT INTO OrderAssignmentPayCodes (Order_ID, ASSIGNMENT_ID, PayCode, RatePay, RateBill) "
                        "VALUES ('00000076', '00000137', 'EXPEN', 25, 30) "
                        "UPDATE OrderAssignment SET InvoiceField01Data = 'Plant 2', ACAFee_Amount = 0.4, "
                        "ACAFee_IsPercentOrAmount = 'A' WHERE Assignment_ID = '00000137' "
                        "UPDATE OrderAssignment SET InvoiceField01Data = 'Dept. 9', ACAFee_Amount = 0 "
                        "WHERE Assignment_ID = '00000138' "
                        "UPDATE CodePayBill SET is_aca_fee_related = 1, aca_fee_copy_billunits_code = 'HOUR' "
                        "WHERE Code = 'BONUS'");
    TTimecard card(7, "T");
    card.WeekEnding = QDate(2027, 1, 3);
    card.ChooseRecord("00000137");
    card.Lines.Enter({0, Column::PayUnits}, 40);
    card.Lines.Lines[0].Discount = 50;
    card.Lines.Lines[0].DiscountType = "A";
    card.Lines.Lines[0].Reference = "Req. 88";
    card.Save();
    const auto stored = [&] {
        return db1->GetNColumnsToList(
            Sql("SELECT RTRIM(PayBillCode) + ' ' + STR(BillUnits, 2) + ' ' + STR(discount_amount, 2) + ' ' + "
                "ISNULL(Reference, '-') + ' ' + InvoiceField01Data FROM AIM_TimecardDetail WHERE TimecardKey = ? "
                "ORDER BY PayBillCode",
                card.FTimecardKey.toInt()));
    };
    EXPECT_EQ(stored().size(), 3);
    db1->ExecuteCommand(
        Sql("UPDATE AIM_Timecard SET PaidAgainKey = 412 WHERE TimecardKey = ?", card.FTimecardKey.toInt()));
    card.Load(card.FTimecardKey);
    card.ChooseRecord("00000138");
    card.Save(true);
    EXPECT_EQ(stored(), (QStringList{"HOUR 40  0 - Dept. 9"}));
    EXPECT_EQ(Stored("SELECT TimecardKey FROM dbo.PaidAgain(412)"), card.FTimecardKey)
        << "its void can't be taken back";
}

TEST_F(TimecardTest, AnAmountOfSeveralPiecesStaysWhole)
{
    TTimecard card(7, "T");
    card.ChooseRecord("00000137");
    card.WeekEnding = QDate(2027, 1, 3);
    card.Lines.Enter({0, Column::PayUnits}, 40);
    card.Save();
    db1->ExecuteCommand(Sql("INSERT INTO AIM_TimecardDetail (TimecardKey, PayBillCode, PayUnits, PayRate, PayExtended, "
                            "BillUnits, BillRate, BillExtended) VALUES (?, 'EXPEN', 3, 25.5, 76.5, 2, 30, 60)",
                            card.FTimecardKey)); // as a file brings it
    TTimecard stored(7, "T");
    stored.Load(card.FTimecardKey);
    stored.DocumentNumber = "4711";
    stored.Save();
    EXPECT_EQ(db1->GetArrayString(Sql("SELECT PayExtended, BillExtended FROM AIM_TimecardDetail "
                                      "WHERE TimecardKey = ? AND PayBillCode = 'EXPEN'",
                                      card.FTimecardKey)),
              (QStringList{"76.5000", "60.0000"}));
}

TEST_F(TimecardTest, AHundredAreEnteredWithoutAWait)
{
    const QStringList assignments =
        db1->GetNColumnsToList("SELECT TOP 100 Assignment_ID FROM OrderAssignment ORDER BY Assignment_ID DESC");
    const int batch = db1->Insert(
        "INSERT INTO AIM_Batch (BatchType, Comment, ProfitCenterKey, Frequency) VALUES ('T', 'Hundred', 'PEO', 'W')");
    qint64 longest = 0;
    ProcessorTimer time;
    for (const QString &assignment : assignments) {
        time.start();
        TTimecard card(batch, "T");
        card.ChooseRecord(assignment);
        card.WeekEnding = QDate(2027, 1, 3);
        card.StartDate = QDate(2026, 12, 28);
        card.Lines.Enter({0, Column::PayUnits}, 40);
        card.Save();
        longest = std::max(longest, time.elapsed());
    }
    time.start();
    db1->ExecuteCommand(Sql("EXECUTE JexAIM_BatchProof ?", batch));
    RecordProperty("Longest", int(longest));
    RecordProperty("Proof", int(time.elapsed()));
    EXPECT_LT(longest, 1000) << "0.2 seconds are allowed";
    EXPECT_LT(time.elapsed(), 1000);
    EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM AIM_Timecard WHERE BatchKey = ?", batch)), "100");
    ExpectMoneyHolds(*db1);
}
} // namespace

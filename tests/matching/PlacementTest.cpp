// Giving places away, also when two recruiters do it at the same moment.
#include "support/AgencyTest.h"

#include "foundation/database/SqlText.h"

#include <thread>

namespace
{
class Placement : public AgencyTest
{
protected:
    Placement()
        : Order(db1->ExecuteCommand(
              "SELECT MIN(Order_ID) FROM OrderMaster WHERE OrderType = 'T' AND End_Actual_Date IS NULL"))
    {
        db1->ExecuteCommand(
            Sql("UPDATE OrderMaster SET quantity_needed = Quantity_Active_Count + 1 WHERE Order_ID = ?", Order));
        Count =
            db1->ExecuteCommand(Sql("SELECT Quantity_Active_Count FROM OrderMaster WHERE Order_ID = ?", Order)).toInt();
    }

    // What a recruiter does who has seen the order with Count people and the employee without work.
    QString Place(TJexDatabase &database, const QString &employee, const std::function<void()> &meanwhile = {})
    {
        Transaction transaction(database);
        const QString taken =
            database.ExecuteCommand(Sql("EXECUTE JexOA_PLACE_TAKEN ?, ?, ?, 0", Order, employee, Count));
        if (meanwhile)
            meanwhile();
        if (!taken.isEmpty())
            return taken;
        database.ExecuteCommand(
            Sql("INSERT INTO OrderAssignment (Assignment_ID, Order_ID, Employee_ID, Start_DateTime, CreateUser) "
                "VALUES (?, ?, ?, GETDATE(), 'JONES')",
                'P' + employee.right(7), Order, employee));
        transaction.Commit();
        return {};
    }

    // Somebody without work.
    static QString Free(int place)
    {
        return db1
            ->GetOneColumn("SELECT Employee_ID FROM EmployeeMaster "
                           "WHERE Assignment_Active_Count = 0 AND Assignment_Active_SoftBooked_Count = 0 "
                           "ORDER BY Employee_ID",
                           1)
            .value(place);
    }

    QString Order;
    int Count;
};
} // namespace

TEST_F(Placement, TheLastPlaceIsGivenAwayOnce)
{
    const QString first = Free(0), second = Free(1);
    const auto colleague = Connect();
    QString answer;
    std::thread other;
    EXPECT_EQ(Place(*db1, first, [&] { other = std::thread([&] { answer = Place(*colleague, second); }); }), QString());
    other.join();
    EXPECT_TRUE(answer.startsWith("The last opening on this order has just been filled: ") &&
                answer.contains("by JONES"))
        << answer.toStdString();
    EXPECT_EQ(db1->ExecuteCommand(
                  Sql("SELECT COUNT(*) FROM OrderAssignment WHERE Order_ID = ? AND CreateUser = 'JONES'", Order)),
              "1");
}

TEST_F(Placement, NobodyIsAssignedTwiceUnseen)
{
    const QString employee = Free(0);
    EXPECT_EQ(Place(*db1, employee), QString());
    ++Count; // the second recruiter has another order, with places left
    db1->ExecuteCommand(Sql("UPDATE OrderMaster SET quantity_needed = 99 WHERE Order_ID = ?", Order));
    EXPECT_TRUE(Place(*db1, employee).contains("has just been assigned to "));
}

TEST_F(Placement, NobodyGetsAPlaceOnAnOrderThatWasClosedMeanwhile)
{
    db1->ExecuteCommand(Sql("UPDATE OrderMaster SET End_Actual_Date = GETDATE(), End_Actual_Reason = 'FIL' "
                            "WHERE Order_ID = ?",
                            Order));
    EXPECT_THROW(Place(*db1, Free(0)), ESQLError);
}

// A career order has one place. Its offer is whole, or nothing of it happens.
TEST_F(Placement, ACareerOrderIsFilledOnceAndFreedByAFallOff)
{
    const QString order = db1->ExecuteCommand("SELECT MIN(Order_ID) FROM OrderMaster WHERE OrderType = 'C'");
    db1->ExecuteCommand(Sql("UPDATE OrderCareer SET Employee_ID = NULL WHERE Order_ID = ?", order));
    db1->ExecuteCommand(Sql("UPDATE OrderMaster SET Status = '1' WHERE Order_ID = ?", order));
    const auto offer = [&](const QString &employee) {
        db1->ExecuteCommand(
            Sql("EXECUTE CareerOrderOfferResponse '', ?, ?, '', 1, '01/05/2026 10:00', 50000, 10000, '', "
                "'Starts ''soon'''",
                order, employee));
    };
    const auto state = [&] {
        return db1->OKExecuteCommand(Sql("SELECT O.Status, C.Employee_ID, CONVERT(int, C.ActualFee) "
                                         "FROM OrderMaster O JOIN OrderCareer C ON C.Order_ID = O.Order_ID "
                                         "WHERE O.Order_ID = ?",
                                         order));
    };
    db1->ExecuteCommand("UPDATE EmployeeMaster SET hotdate = GETDATE() WHERE Employee_ID IN ('00000001', '00000002')");
    offer("00000001");
    EXPECT_EQ(state(), "2 00000001 10000");
    EXPECT_EQ(db1->GetOneColumn("SELECT Employee_ID FROM EmployeeMaster WHERE hotdate IS NOT NULL "
                                "AND Employee_ID IN ('00000001', '00000002')",
                                1),
              QStringList("00000002"));
    EXPECT_TRUE(
        db1->ExecuteCommand(Sql("EXECUTE ep_get_order 'ASSIGNSUMMARY', ?", order)).endsWith(", 1 of 1 assigned"));
    EXPECT_EQ(db1->ExecuteCommand("SELECT TOP 1 Comment FROM History WHERE Event = 'MO' "
                                  "AND DATEDIFF(day, Actual_DateTime, GETDATE()) = 0 ORDER BY History_ID DESC"),
              "Starts 'soon'");
    EXPECT_TRUE(
        db1->Row(Sql("EXECUTE JexEM_GET_CAREERHISTORY ?, '00000001'", order)).Text("Heading").endsWith(", Accepted"));
    const QString entries = db1->ExecuteCommand("SELECT COUNT(*) FROM History");
    EXPECT_TRUE(Raises([&] { offer("00000002"); }));
    EXPECT_TRUE(TakeShown().contains("has just been placed on this career order"));
    EXPECT_EQ(state(), "2 00000001 10000");
    EXPECT_EQ(db1->ExecuteCommand("SELECT COUNT(*) FROM History"), entries);

    // The order's screen stores 0 where no invoice amount was entered.
    db1->ExecuteCommand(Sql("UPDATE OrderCareer SET InvoiceAmount = 0, InvoiceIsApproved = 1, IsCommApproved = 1 "
                            "WHERE Order_ID = ? INSERT INTO AR_INVOICE_DETAIL (DocumentKey, SequenceKey, OrderKey, "
                            "EmployeeKey) VALUES ('IVC000000000099', 1, ?, '00000001')",
                            order, order));
    const auto invoice = [&] { return db1->ExecuteCommand(Sql("EXECUTE PLACEMENT_INVOICE ?", order)); };
    EXPECT_EQ(db1->Row(Sql("EXECUTE JexAIM_CARD_OC_RESOLVE ?", order)).Money("RegularBill"), Currency(10000));
    EXPECT_EQ(invoice(), "IVC000000000099");

    db1->ExecuteCommand(Sql("EXECUTE JexSYS_CompleteCareerAgenda ?, '00000001', 'FO', NULL", order));
    EXPECT_EQ(state().trimmed(), "1");
    offer("00000002"); // nothing that was approved or invoiced for the first one is about the second
    EXPECT_FALSE(db1->DoesTableRowExist("OrderCareer",
                                        Sql("Order_ID = ? AND (InvoiceIsApproved = 1 OR IsCommApproved = 1)", order)));
    EXPECT_EQ(invoice(), "");

    db1->ExecuteCommand(Sql("UPDATE OrderMaster SET End_Actual_Date = GETDATE(), End_Actual_Reason = 'FIL' "
                            "WHERE Order_ID = ? UPDATE OrderMaster SET End_Actual_Date = NULL, "
                            "End_Actual_Reason = NULL WHERE Order_ID = ?",
                            order, order));
    EXPECT_EQ(state(), "2 00000002 10000"); // open again, it is still filled
}

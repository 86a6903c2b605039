// What the database keeps of orders and assignments, whoever changes them.
#include "foundation/database/SqlText.h"
#include "support/AgencyTest.h"

namespace
{
class OrderTables : public AgencyTest
{
protected:
    static QStringList Row(const QString &statement) { return db1->GetArrayString(statement); }
    static void Change(const char *table, const char *key, const QString &id, const QString &changes)
    {
        db1->ExecuteCommand(QString("UPDATE %1 SET %2 WHERE %3 = ").arg(table, changes, key) + Sql("?", id));
    }
};

constexpr char Order[] = "00000047", Assignment[] = "00000085";     // three people work on it
constexpr char Scheduled[] = "00000074", OnSchedule[] = "00000135"; // day by day
} // namespace

TEST_F(OrderTables, StatusFollowsNeedScheduleAndEnd)
{
    const struct {
        const char *Changes, *Status;
    } cases[] = {{"quantity_needed = 9", "1"},
                 {"quantity_needed = 3", "2"},
                 {"Status = '3'", "3"},
                 {"quantity_needed = 4", "3"}, // an inquiry stays one
                 {"Status = '1', quantity_needed = 2", "2"},
                 {"End_Actual_date = GETDATE(), End_Actual_Reason = 'FIL'", "4"},
                 {"End_Actual_date = NULL, End_Actual_Reason = NULL", "2"}};
    for (const auto &[changes, status] : cases) {
        Change("OrderMaster", "Order_ID", Order, changes);
        EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT Status FROM OrderMaster WHERE Order_ID = ?", Order)), status)
            << changes;
    }

    // Who ends leaves the later days to others.
    const auto state = [] {
        return Row(Sql("SELECT (SELECT COUNT(*) FROM ORDER_ASSIGNMENT_SCHEDULE "
                       "WHERE ASSIGNMENT_ID = ? AND Start_DateTime > '20300103'), Status FROM OrderMaster "
                       "WHERE Order_ID = ?",
                       OnSchedule, Scheduled));
    };
    db1->ExecuteCommand(Sql("EXECUTE ORDER_SCHEDULE_DELETE_ALL ?", Scheduled));
    for (const char *day : {"20300102", "20300103", "20300104"}) {
        db1->ExecuteCommand(Sql("EXECUTE ORDER_SCHEDULE_INSERT ?, ?, ?, 480, 1", Scheduled, day, day));
        db1->ExecuteCommand(Sql("EXECUTE ORDER_ASSIGNMENT_SCHEDULE_INSERT ?, ?, ?", OnSchedule, Scheduled, day));
    }
    EXPECT_EQ(state(), (QStringList{"1", "2"}));
    const auto planned = [] {
        return Row(Sql("SELECT CONVERT(char(8), Start_DateTime, 112), CONVERT(char(8), End_Estimate_Date, 112), "
                       "quantity_needed FROM OrderMaster WHERE Order_ID = ?",
                       Scheduled));
    };
    EXPECT_NE(planned()[0], "20300102") << "people have worked there since October";
    db1->ExecuteCommand(Sql("UPDATE OrderAssignment SET Start_DateTime = '20300103' WHERE Order_ID = ? "
                            "EXECUTE ORDER_SCHEDULE_INSERT ?, '20300105', '20300105', 480, 1 "
                            "EXECUTE ORDER_SCHEDULE_DELETE ?, '20300105'",
                            Scheduled, Scheduled, Scheduled));
    EXPECT_EQ(planned(), (QStringList{"20300102", "20300104", "1"}));
    Change("OrderAssignment", "Assignment_ID", OnSchedule, "End_Actual_Date = '20300103', End_Actual_Reason = 'QUT'");
    EXPECT_EQ(state(), (QStringList{"0", "1"}));
}

TEST_F(OrderTables, AssignmentsGoWithTheirOrderToAnotherCustomer)
{
    const auto customers = [] {
        return db1->GetOneColumn(Sql("SELECT Customer_ID FROM OrderMaster WHERE Order_ID = ? "
                                     "UNION SELECT Customer_ID FROM OrderAssignment WHERE Order_ID = ?",
                                     Order, Order),
                                 1);
    };
    Change("OrderMaster", "Order_ID", Order, "Division_ID = '00000011'");
    EXPECT_EQ(customers(), QStringList{"00000007"});
    Change("DivisionMaster", "Division_ID", "00000011", "Customer_ID = '00000009'");
    EXPECT_EQ(customers(), QStringList{"00000009"});
}

TEST_F(OrderTables, WhoIsAssignedLeavesTheHotListWhereTheAgencyWantsIt)
{
    const auto isHot = [](const char *configured) {
        db1->ExecuteCommand("DELETE JexSysConfig WHERE ConfigKey = 'Workflow\\Automated Updates\\EMRemoveHotOnAssign'");
        db1->ExecuteCommand(Sql("INSERT INTO JexSysConfig (ConfigKey, ValueString) "
                                "VALUES ('Workflow\\Automated Updates\\EMRemoveHotOnAssign', ?)",
                                configured));
        Change("OrderAssignment", "Assignment_ID", Assignment, "IsBookedSoft = 1");
        db1->ExecuteCommand(Sql("UPDATE EmployeeMaster SET hotdate = GETDATE() "
                                "WHERE Employee_ID = (SELECT Employee_ID FROM OrderAssignment "
                                "WHERE Assignment_ID = ?)",
                                Assignment));
        Change("OrderAssignment", "Assignment_ID", Assignment, "IsBookedSoft = 0");
        return db1->ExecuteCommand(Sql("SELECT COUNT(hotdate) FROM EmployeeMaster E "
                                       "JOIN OrderAssignment A ON A.Employee_ID = E.Employee_ID "
                                       "WHERE Assignment_ID = ?",
                                       Assignment));
    };
    EXPECT_EQ(isHot("No"), "1");
    EXPECT_EQ(isHot("Yes"), "0");
}

class OrderTablesAtNewYear : AtNewYear, public OrderTables
{
};

TEST_F(OrderTablesAtNewYear, AuditTrailTellsEveryChangedField)
{
    Change("OrderAssignment", "Assignment_ID", Assignment,
           "RateRGPay = 21.5, Schedule = 'Nights', OwnerUser = OwnerUser");
    Change("OrderAssignment", "Assignment_ID", Assignment, "RateRGPay = 22, End_Estimate_Date = '20300131'");
    db1->ExecuteCommand(Sql("INSERT INTO OrderAssignmentPayCodes (ASSIGNMENT_ID, Order_ID, PayCode, RatePay, "
                            "RateBill) VALUES (?, ?, 'BO', 10, 15)",
                            Assignment, Order));
    QStringList changes;
    for (const QStringList &row : db1->GetRows(Sql("EXECUTE GRID_vwHistorySystem '7', 'OA', ?", Assignment)))
        if (row[2] == u"Changed")
            changes << row[1] + ' ' + row[3] + ": " + row[5];
    EXPECT_EQ(changes, (QStringList{"SA Schedule: Nights", "SA Regular Pay: 21.50", "SA Schedule Hours Total: 6920",
                                    "SA End Estimate Date: 01/31/2030", "SA Regular Pay: 22.00",
                                    "SA Pay Code BO: Pay 10.00, Bill 15.00"}));
}

TEST_F(OrderTables, ANightShiftTakesTheNextMorningToo)
{
    const QString employee =
        db1->ExecuteCommand(Sql("SELECT Employee_ID FROM OrderAssignment WHERE Assignment_ID = ?", OnSchedule));
    db1->ExecuteCommand(Sql("EXECUTE ORDER_SCHEDULE_INSERT ?, '20300102', '20300102 22:15', 480, 1", Scheduled));
    db1->ExecuteCommand(Sql("EXECUTE ORDER_ASSIGNMENT_SCHEDULE_INSERT ?, ?, '20300102 22:15'", OnSchedule, Scheduled));
    QStringList masks;
    for (const QStringList &row :
         db1->GetRows(Sql("EXECUTE GRID_EMPLOYEE_PLANNER '1', ?, '20300101', '20300110'", employee)))
        masks << row[2];
    EXPECT_EQ(masks, (QStringList{QString(44, '-') + "AAAA", QString(13, 'A') + QString(35, '-')}));
}

TEST_F(OrderTables, APlacementKeepsItsOrder)
{
    Change("OrderCareer", "Order_ID", "00000091", "Employee_ID = '00000004'");
    EXPECT_TRUE(Raises([] { db1->ExecuteCommand("EXECUTE DELETE_ORDER '00000091'"); }));
    EXPECT_TRUE(TakeShown().contains("has a placement"));
}

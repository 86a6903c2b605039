// What recruiters do with employees, orders and assignments, in any order: what is counted, and what follows from other
// records, is right after every step. "KORVEL_PLAYS=5000 ./test -R Plays" takes more steps than the usual 150.
#include "support/AgencyTest.h"
#include "support/Steps.h"

#include <random>

namespace
{
// The latest records, so that the steps meet each other.
#define EMPLOYEES "(SELECT TOP 20 Employee_ID AS employee FROM EmployeeMaster ORDER BY Employee_ID DESC) E"
#define ORDERS                                                                                                         \
    "(SELECT TOP 12 Order_ID AS job FROM OrderMaster WHERE OrderType = 'T' AND End_Actual_date IS NULL "               \
    "ORDER BY Order_ID DESC) O"
#define ASSIGNMENTS                                                                                                    \
    "(SELECT TOP 20 Assignment_ID AS assignment, Order_ID AS job, Employee_ID AS employee, End_Actual_Date "           \
    "FROM OrderAssignment ORDER BY Assignment_ID DESC) A"
#define SHIFTS                                                                                                         \
    "(SELECT TOP 20 S.ORDER_ID AS job, CONVERT(char(8), S.Start_Date, 112) AS shift FROM ORDER_SCHEDULE S "            \
    "JOIN OrderMaster O ON O.Order_ID = S.ORDER_ID AND O.OrderType = 'T' AND O.End_Actual_date IS NULL "               \
    "ORDER BY S.ORDER_ID DESC) S"

const Step Steps[] = {
    // ---- Employees
    {"Make inactive or active", "SELECT * FROM " EMPLOYEES,
     "UPDATE EmployeeMaster SET Status = CASE Status WHEN '1' THEN '2' ELSE '1' END WHERE Employee_ID = @employee"},
    {"Give time", "SELECT * FROM " EMPLOYEES " CROSS JOIN (VALUES ('I'), ('I'), ('D')) M (mode)", R"(
DECLARE @from datetime = DATEADD(hour, 5, @day), @to datetime = DATEADD(hour, 20, @day)
EXEC EM_UPDATE_MICRO_AVAIL @from, @to, 0, @employee, @mode)"},
    {"Merge an applicant", R"(
SELECT S.applicant, E.employee
FROM (SELECT TOP 5 Employee_ID AS applicant
  FROM EmployeeMaster
  WHERE Assignment_Total_Count = 0
    AND Employee_ID NOT IN (SELECT Employee_ID FROM OrderCareer WHERE Employee_ID > '')
  ORDER BY Employee_ID DESC) S
JOIN )" EMPLOYEES " ON E.employee <> S.applicant",
     "EXEC JexEM_MERGE_VELMORA @applicant, @employee"},
    {"Delete an employee", "SELECT * FROM " EMPLOYEES, "EXEC DELETE_EMPLOYEE @employee"},

    // ---- Customers
    {"Move a division", R"(
SELECT D.Division_ID AS division, P.CustomerKey AS customer, P.BillingProfileKey AS profile
FROM DivisionMaster D
JOIN CustomerBillingProfile P ON P.CustomerKey <> D.Customer_ID)",
     "UPDATE DivisionMaster SET Customer_ID = @customer, BillingProfileKey = @profile WHERE Division_ID = @division"},
    {"Move a contact", R"(
SELECT Contact_ID AS contact, D.Division_ID AS division
FROM ContactMaster T
JOIN DivisionMaster D ON D.Division_ID <> T.Division_ID)",
     "UPDATE ContactMaster SET Division_ID = @division WHERE Contact_ID = @contact"},
    {"Delete a contact", "SELECT Contact_ID AS contact FROM ContactMaster", "EXEC DELETE_CONTACT @contact"},

    // ---- Orders
    {"Need others",
     "SELECT * FROM " ORDERS " CROSS JOIN (VALUES (1), (2), (4)) Q (people) "
     "WHERE O.job NOT IN (SELECT ORDER_ID FROM ORDER_SCHEDULE)",
     "UPDATE OrderMaster SET quantity_needed = @people WHERE Order_ID = @job"},
    {"Close an order", "SELECT * FROM " ORDERS,
     "UPDATE OrderMaster SET End_Actual_date = @day, End_Actual_Reason = 'COM' WHERE Order_ID = @job"},
    {"Open an order again", "SELECT TOP 5 Order_ID AS job FROM OrderMaster WHERE Status = '4' ORDER BY Order_ID DESC",
     "UPDATE OrderMaster SET End_Actual_date = NULL, End_Actual_Reason = NULL WHERE Order_ID = @job"},
    {"Correct an order's division",
     "SELECT O.job, Division_ID AS division, BillingProfileKey AS profile FROM " ORDERS " CROSS JOIN DivisionMaster",
     "UPDATE OrderMaster SET Division_ID = @division, BillingProfileKey = @profile WHERE Order_ID = @job"},
    {"Plan a day", "SELECT * FROM " ORDERS " CROSS JOIN (VALUES (1, 6), (3, 22)) Q (people, hour)", R"(
DECLARE @start datetime = DATEADD(hour, @hour, @day)
EXEC ORDER_SCHEDULE_DELETE @job, @day
EXEC ORDER_SCHEDULE_INSERT @job, @day, @start, 480, @people)"},
    {"Change a shift", "SELECT * FROM " SHIFTS " CROSS JOIN (VALUES (1, 7), (4, 20)) Q (people, hour)", R"(
DECLARE @start datetime = DATEADD(hour, @hour, CONVERT(datetime, @shift))
EXEC ORDER_SCHEDULE_UPDATE @job, @shift, @start, 600, @people)"},
    {"Clear a day", "SELECT * FROM " SHIFTS, "EXEC ORDER_SCHEDULE_DELETE @job, @shift"},
    {"Delete an order", "SELECT * FROM " ORDERS, "EXEC DELETE_ORDER @job"},

    // ---- Assignments
    {"Place", "SELECT * FROM " ORDERS " CROSS JOIN " EMPLOYEES " CROSS JOIN (VALUES (0), (0), (1)) B (soft)", R"(
DECLARE @keys TABLE (Assignment char(8))
INSERT INTO @keys EXEC FetchNextSequence 'OrderAssignment'
INSERT INTO OrderAssignment (Assignment_ID, Order_ID, Employee_ID, Customer_ID, Division_ID, Start_DateTime,
  End_Estimate_Date, IsBookedSoft)
SELECT Assignment, @job, @employee, Customer_ID, Division_ID, @day, DATEADD(day, 20, @day), @soft
FROM OrderMaster
CROSS JOIN @keys
WHERE Order_ID = @job
EXEC QuillonAssignResponse @job, @employee, 1, @day)"},
    {"Put on the free days", "SELECT job, employee, assignment FROM " ASSIGNMENTS " WHERE End_Actual_Date IS NULL",
     "EXEC GRID_SCHEDULE_OVERLAY @job, @employee, @assignment"},
    {"Confirm", "SELECT Assignment_ID AS assignment FROM OrderAssignment WHERE IsBookedSoft = 1",
     "UPDATE OrderAssignment SET IsBookedSoft = 0 WHERE Assignment_ID = @assignment"},
    {"Extend", "SELECT assignment FROM " ASSIGNMENTS,
     "UPDATE OrderAssignment SET End_Estimate_Date = DATEADD(day, 30, @day) WHERE Assignment_ID = @assignment"},
    {"End", "SELECT assignment FROM " ASSIGNMENTS, R"(
UPDATE OrderAssignment SET End_Actual_Date = @day, End_Actual_Reason = 'END' WHERE Assignment_ID = @assignment)"},
    {"Go on", "SELECT assignment FROM " ASSIGNMENTS " WHERE End_Actual_Date IS NOT NULL", R"(
UPDATE OrderAssignment SET End_Actual_Date = NULL, End_Actual_Reason = NULL WHERE Assignment_ID = @assignment)"},
    {"Delete an assignment", "SELECT assignment FROM " ASSIGNMENTS, "EXEC DELETE_ASSIGNMENT @assignment"},

    // ---- Career orders and tasks
    {"Place for good", "SELECT Order_ID AS job, E.employee FROM OrderCareer CROSS JOIN " EMPLOYEES,
     "EXEC CareerOrderOfferResponse '', @job, @employee, '', 1, @day, 50000, 9000"},
    {"Fall off", "SELECT Order_ID AS job, Employee_ID AS employee FROM OrderCareer WHERE Employee_ID > ''",
     "EXEC JexSYS_CompleteCareerAgenda @job, @employee, 'FO', @day"},
    {"Plan a task", R"(
SELECT TOP 20 A.Employee_ID AS employee, O.Customer_ID AS customer, O.Division_ID AS division,
  O.TakenContactKey AS contact, O.Order_ID AS job, A.Assignment_ID AS assignment
FROM OrderMaster O
LEFT JOIN OrderAssignment A ON A.Order_ID = O.Order_ID
ORDER BY O.Order_ID DESC, A.Assignment_ID DESC)",
     R"(
EXEC PLANNER_INSERT @Subject = 'Call', @EventCode = 'FU', @DatetimeSuggested = @day, @EmployeeKey = @employee,
  @CustomerKey = @customer, @DivisionKey = @division, @ContactKey = @contact, @OrderKey = @job,
  @AssignmentKey = @assignment)"},
};

struct Rule {
    const char *Name, *Broken;
} const Rules[] = {
    {"An employee's assignments are counted", R"(
SELECT E.Employee_ID, E.Assignment_Active_Count, A.Active, A.Soft, A.Total, A.Ends
FROM EmployeeMaster E
CROSS APPLY (SELECT COUNT(*) AS Total, COUNT(CASE WHEN IsBookedSoft = 0 THEN Active END) AS Active,
    COUNT(CASE WHEN IsBookedSoft = 1 THEN Active END) AS Soft,
    MAX(CASE WHEN IsBookedSoft = 0 AND Active = 1 THEN End_Estimate_Date END) AS Ends
  FROM (SELECT *, CASE WHEN End_Actual_Date IS NULL THEN 1 END AS Active
    FROM OrderAssignment
    WHERE Employee_ID = E.Employee_ID) O) A
WHERE E.Assignment_Active_Count <> A.Active
  OR E.Assignment_Active_SoftBooked_Count <> A.Soft
  OR E.Assignment_Total_Count <> A.Total
  OR ISNULL(E.CALC_Estimated_End, 0) <> ISNULL(A.Ends, 0))"},
    {"An order's people are counted", R"(
SELECT O.Order_ID, O.Quantity_Active_Count, A.People, A.Soft
FROM OrderMaster O
CROSS APPLY (SELECT COUNT(CASE WHEN IsBookedSoft = 0 THEN 1 END) AS People,
    COUNT(CASE WHEN IsBookedSoft = 1 THEN 1 END) AS Soft
  FROM OrderAssignment
  WHERE Order_ID = O.Order_ID AND End_Actual_Date IS NULL) A
WHERE O.Quantity_Active_Count <> A.People OR O.Assignment_Active_SoftBooked_Count <> A.Soft)"},
    {"An order is closed, filled or lacks somebody", R"(
SELECT O.Order_ID, O.Status, R.Status
FROM OrderMaster O
LEFT JOIN OrderCareer K ON K.Order_ID = O.Order_ID
LEFT JOIN (SELECT [Order ID], MAX(CASE WHEN Day >= CONVERT(date, GETDATE()) THEN Short ELSE 0 END) AS Short
  FROM OrderCalendarRows
  GROUP BY [Order ID]) D ON D.[Order ID] = O.Order_ID AND O.OrderType = 'T'
CROSS APPLY (SELECT
    CASE
      WHEN O.End_Actual_date IS NOT NULL THEN '4'
      WHEN O.OrderType = 'C' AND K.Employee_ID > '' THEN '2'
      WHEN O.OrderType = 'T' AND ISNULL(D.Short, O.quantity_needed - O.Quantity_Active_Count) <= 0 THEN '2'
      ELSE '1'
    END AS Status) R
WHERE O.Status <> '3' AND O.Status <> R.Status)"},
    {"Orders, assignments and open tasks are of one customer", R"(
SELECT O.Order_ID, A.Assignment_ID, P.PlannerKey
FROM OrderMaster O
JOIN DivisionMaster D ON D.Division_ID = O.Division_ID
LEFT JOIN OrderAssignment A ON A.Order_ID = O.Order_ID
LEFT JOIN Planner P ON P.OrderKey = O.Order_ID AND P.IsCompleted = 0
WHERE O.Customer_ID <> D.Customer_ID
  OR A.Customer_ID <> D.Customer_ID
  OR A.Division_ID <> D.Division_ID
  OR P.CustomerKey <> D.Customer_ID
  OR P.DivisionKey <> D.Division_ID)"},
    {"Who is on a shift is still assigned, and there is such a shift", R"(
SELECT P.ORDER_ID, P.Start_DateTime, P.ASSIGNMENT_ID
FROM ORDER_ASSIGNMENT_SCHEDULE P
LEFT JOIN ORDER_SCHEDULE S ON S.ORDER_ID = P.ORDER_ID AND S.Start_DateTime = P.Start_DateTime
LEFT JOIN OrderAssignment A ON A.Assignment_ID = P.ASSIGNMENT_ID AND A.Order_ID = P.ORDER_ID
WHERE S.ORDER_ID IS NULL OR A.Order_ID IS NULL OR P.Start_DateTime >= DATEADD(day, 1, A.End_Actual_Date))"},
    {"Who is on a shift isn't free", R"(
SELECT M.EMPLOYEE_ID, M.Start_Date, M.CurrentBitmask
FROM EMPLOYEE_MICRO_AVAILABILITY M
JOIN OrderAssignment A ON A.Employee_ID = M.EMPLOYEE_ID
JOIN ORDER_ASSIGNMENT_SCHEDULE P ON P.ASSIGNMENT_ID = A.Assignment_ID
JOIN ORDER_SCHEDULE S ON S.ORDER_ID = P.ORDER_ID AND S.Start_DateTime = P.Start_DateTime AND S.Start_Date = M.Start_Date
WHERE SUBSTRING(M.CurrentBitmask, DATEDIFF(minute, S.Start_Date, S.Start_DateTime) / 15 + 1, S.duration_minutes / 15)
  LIKE '%A%')"},
    {"Who is on none is", R"(
SELECT M.EMPLOYEE_ID, M.Start_Date, M.CurrentBitmask
FROM EMPLOYEE_MICRO_AVAILABILITY M
WHERE M.CurrentBitmask <> M.Bitmask
  AND NOT EXISTS (SELECT * FROM OrderAssignment A
    JOIN ORDER_ASSIGNMENT_SCHEDULE P ON P.ASSIGNMENT_ID = A.Assignment_ID
    WHERE A.Employee_ID = M.EMPLOYEE_ID AND DATEDIFF(day, P.Start_DateTime, M.Start_Date) IN (0, 1)))"},
    {"Skills have the status of their employee", R"(
SELECT S.EMPLOYEE_ID, S.Skill_ID
FROM EmployeeSkill S
JOIN EmployeeMaster E ON E.Employee_ID = S.EMPLOYEE_ID
WHERE S.Status <> E.Status)"},
    {"Nothing names a record that is gone", R"(
SELECT 'History', History_ID
FROM History
WHERE Employee_ID NOT IN (SELECT Employee_ID FROM EmployeeMaster)
  OR Contact_ID NOT IN (SELECT Contact_ID FROM ContactMaster)
  OR Order_ID NOT IN (SELECT Order_ID FROM OrderMaster)
  OR Assignment_ID NOT IN (SELECT Assignment_ID FROM OrderAssignment)
UNION ALL
SELECT 'Planner', PlannerKey
FROM Planner
WHERE EmployeeKey NOT IN (SELECT Employee_ID FROM EmployeeMaster)
  OR ContactKey NOT IN (SELECT Contact_ID FROM ContactMaster)
  OR OrderKey NOT IN (SELECT Order_ID FROM OrderMaster)
  OR AssignmentKey NOT IN (SELECT Assignment_ID FROM OrderAssignment)
UNION ALL
SELECT 'Match', QuillonKey
FROM QuillonDetail
WHERE Employee_ID NOT IN (SELECT Employee_ID FROM EmployeeMaster))"},
};

QStringList BrokenRules()
{
    QStringList broken;
    for (const Rule &rule : Rules)
        for (const QStringList &row : db1->GetRows(rule.Broken).mid(0, 3))
            broken << QString("%1: %2").arg(rule.Name, row.join(", "));
    return broken;
}

class Plays : public AgencyTest, public testing::WithParamInterface<unsigned>
{
protected:
    // Being refused is an answer as well.
    void Take(const Step &step, std::mt19937 &chance)
    {
        const QStringList offered = Offered(step);
        if (offered.isEmpty())
            return;
        const QString record = offered[qsizetype(chance() % unsigned(offered.size()))];
        const QDate day = QDate::currentDate().addDays(int(chance() % 14) - 4);
        const bool refused = Raises([&] {
            Transaction transaction(*db1);
            db1->ExecuteCommand(Statement(step, day, record));
            transaction.Commit();
        });
        FDone << QString("%1 on %2, %3%4").arg(step.Name, day.toString("M/d"), record, refused ? ": refused" : "");
    }

    QStringList FDone;
};

TEST_P(Plays, LeaveTheFrontOfficeRight)
{
    std::mt19937 chance(GetParam());
    ASSERT_EQ(BrokenRules().join('\n'), "");
    while (FDone.size() < std::max(150, qEnvironmentVariableIntValue("KORVEL_PLAYS"))) {
        Take(Steps[chance() % std::size(Steps)], chance);
        ASSERT_EQ(BrokenRules().join('\n'), "") << FDone.join('\n').toStdString();
    }
}
INSTANTIATE_TEST_SUITE_P(Orders, Plays, testing::Range(0U, 3U));
} // namespace

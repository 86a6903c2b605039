IF OBJECT_ID('dbo.GRID_AllTimecards', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_AllTimecards
GO
-- Timecards to expect for a period: open assignments of a customer (CM), division (DV), order (OM), timecard group (GR)
-- or branch (PC), or all. Entered: there are hours for each week with work.
CREATE PROCEDURE dbo.GRID_AllTimecards @sort nvarchar(100) = '2', @from datetime = NULL, @to datetime = NULL,
  @kind nvarchar(2) = '', @record nvarchar(50) = '', @branch nvarchar(8) = '' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @ending datetime
SET @ending = dbo.TimecardWeekEnd(@from)
CREATE TABLE #week (Ending datetime)
WHILE @ending <= @to
BEGIN
  INSERT INTO #week VALUES (@ending)
  SET @ending = DATEADD(day, 7, @ending)
END
SELECT
  CASE
    WHEN EXISTS (SELECT * FROM dbo.HoursEntered T
      WHERE T.AssignmentKey = A.Assignment_ID
        AND T.WeekEnding >= @from
        AND dbo.FirstWeekPaid(T.Period, T.WeekEnding) < DATEADD(day, 7, @to))
      AND NOT EXISTS (SELECT * FROM #week W
        WHERE W.Ending >= CONVERT(date, A.Start_DateTime)
          AND DATEADD(day, -6, W.Ending) <= ISNULL(A.End_Actual_Date, @to)
          AND dbo.HasWork(A.Assignment_ID, DATEADD(day, -6, W.Ending), W.Ending) = 1
          AND NOT EXISTS (SELECT * FROM dbo.HoursEntered T
            WHERE T.AssignmentKey = A.Assignment_ID
              AND T.WeekEnding >= DATEADD(day, -6, W.Ending) -- first: most are of long ago
              AND dbo.PaysPeriod(T.Period, T.WeekEnding, 'W', DATEADD(day, -6, W.Ending), W.Ending) = 1))
      THEN '1'
    ELSE ''
  END AS Entered,
  RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee, C.Customer_Name AS [Customer Name],
  CASE WHEN E.InternetSMTPEmail > '' THEN '0' ELSE '' END AS [Email ?],
  CASE WHEN M.Address > '' THEN '0' ELSE '' END AS [Text ?],
  ISNULL(O.Position_Title, J.Billing_Description) AS [Job Title], D.Division_Name AS Division, O.branch_id AS Branch,
  DATEADD(day, DATEDIFF(day, 0, A.Start_DateTime), 0) AS Start, A.End_Estimate_Date AS [Estimated End],
  A.Schedule_Weekly_Hours AS Hours, E.Phone, A.RateRGPay AS [Pay Rate], A.RateRGBill AS [Bill Rate],
  RTRIM(S.First_Name) + ' ' + RTRIM(S.Last_Name) AS Supervisor,
  CASE V.Customer_ID WHEN O.Customer_ID THEN S.Phone END AS [Supervisor Phone], -- not that of another company
  O.User_Owner AS Owner,
  A.AssignmentNumber AS Number, A.Employee_ID AS [Employee ID], A.Assignment_ID AS [Assignment ID],
  A.Order_ID AS [Order ID], M.Address AS [Text Address], A.Employee_ID AS [Employee Key], '' AS Mark,
  E.InternetSMTPEmail AS [Email Address]
INTO #rows
FROM dbo.OrderAssignment A
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = A.Customer_ID
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = A.Division_ID
LEFT JOIN dbo.ContactMaster S ON S.Contact_ID = O.SupervisorContactKey
LEFT JOIN dbo.DivisionMaster V ON V.Division_ID = S.Division_ID
LEFT JOIN dbo.CodeSMSCarrier K ON K.Code = E.SMSCarrier AND K.DomainName > ''
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
CROSS APPLY (SELECT CASE WHEN E.MobilePhone > '' THEN E.MobilePhone + '@' + K.DomainName END AS Address) M
WHERE A.IsBookedSoft = 0
  AND A.Start_DateTime < DATEADD(day, 1, @to)
  AND A.Assignment_ID IN (SELECT Assignment_ID -- by index: nearly all ended long ago
    FROM dbo.OrderAssignment
    WHERE End_Actual_Date IS NULL OR End_Actual_Date >= @from)
  AND dbo.HasWork(A.Assignment_ID, @from, @to) = 1
  AND (ISNULL(@branch, '') = '' OR O.branch_id = @branch)
  AND (ISNULL(@kind, '') = ''
    OR @record =
      CASE @kind
        WHEN 'CM' THEN A.Customer_ID
        WHEN 'DV' THEN A.Division_ID
        WHEN 'OM' THEN A.Order_ID
        WHEN 'GR' THEN O.UserDefined3
        WHEN 'PC' THEN O.branch_id
      END)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO

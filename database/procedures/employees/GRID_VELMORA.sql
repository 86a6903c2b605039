IF OBJECT_ID('dbo.GRID_VELMORA', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_VELMORA
GO
-- What waits for approval: employees, contacts and orders from the web portal and the resume manager, and applications
-- to published orders that are still open. One user's records, or everybody's for '*'. What belongs to somebody who
-- has left waits for all colleagues of the branch, and for everybody where there are none any more.
CREATE PROCEDURE dbo.GRID_VELMORA @sort nvarchar(100) = '1', @user nvarchar(36) = '*' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT E.ApprovalPending AS Submitted,
  CASE E.ApprovalPendingType
    WHEN 'WEBEMP' THEN 'Web-Employee Changes'
    WHEN 'WEBDD' THEN 'Web-Direct Deposit'
    WHEN 'DVKNEW' THEN 'Web-New Employee'
    WHEN 'RESUME' THEN 'Resume Mgr-New Employee'
    WHEN 'ONBOARD' THEN 'Onboarding Changes'
    ELSE 'Staff Changes'
  END AS Status,
  CONVERT(nvarchar(110), RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name)) AS Name,
  CONVERT(nvarchar(160), E.City) AS Detail, E.UserOwner AS [User], CONVERT(nvarchar(5), 'EM') AS Type,
  E.Employee_ID AS [Employee ID], CONVERT(char(8), '') AS [Contact ID], CONVERT(char(8), '') AS [Order ID],
  E.branch_id AS Branch
INTO #rows
FROM dbo.EmployeeMaster E
WHERE E.Employee_ID IN (
  SELECT Employee_ID FROM dbo.EmployeeMaster WHERE ApprovalPending IS NOT NULL OR ApprovalPendingType > '')
UNION ALL
SELECT MIN(P.ApprovalPending), 'Web-Direct Deposit', RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name), E.City,
  E.UserOwner, 'EM', E.Employee_ID, '', '', E.branch_id
FROM dbo.EMPLOYEE_PENDING_SUBMITTALS P
JOIN dbo.EmployeeMaster E ON E.Employee_ID = P.Employee_ID
WHERE P.Source = 'EC'
  AND P.Type = 'DD'
  AND P.ApprovalPending IS NOT NULL
  AND ISNULL(E.ApprovalPendingType, '') <> 'WEBDD'
GROUP BY E.Employee_ID, E.Last_Name, E.First_Name, E.City, E.UserOwner, E.branch_id
UNION ALL
SELECT C.ApprovalPending, 'Staff Changes', RTRIM(C.Last_Name) + ', ' + RTRIM(C.First_Name), M.Customer_Name,
  C.UserOwner, 'CT', '', C.Contact_ID, '', D.branch_id
FROM dbo.ContactMaster C
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = C.Division_ID
LEFT JOIN dbo.CustomerMaster M ON M.Customer_ID = D.Customer_ID
WHERE C.ApprovalPending IS NOT NULL OR C.ApprovalPendingType > ''
UNION ALL
SELECT O.ApprovalPending,
  CASE O.ApprovalPendingType WHEN 'EDIT' THEN 'Staff Changes' ELSE 'Web-New Order' END,
  ISNULL(O.Position_Title, J.Billing_Description), M.Customer_Name, O.User_Owner, 'OM', '', '', O.Order_ID,
  O.branch_id
FROM dbo.OrderMaster O
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
LEFT JOIN dbo.CustomerMaster M ON M.Customer_ID = O.Customer_ID
WHERE O.Order_ID IN (
  SELECT Order_ID FROM dbo.OrderMaster WHERE ApprovalPending IS NOT NULL OR ApprovalPendingType > '')
UNION ALL
SELECT A.ApprovalPending, 'Applied', RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name),
  ISNULL(O.Position_Title, J.Billing_Description), O.User_Owner, 'APPLY', A.Employee_ID, '', A.Order_ID,
  O.branch_id
FROM dbo.portal_jobs_applied A
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
WHERE A.ApprovalPending IS NOT NULL AND O.End_Actual_Date IS NULL
IF @user <> '*'
  DELETE R
  FROM #rows R
  LEFT JOIN dbo.CFG_UserProfile O ON O.User_ID = R.[User] AND O.Active = 1
  WHERE ISNULL(R.[User], '') <> @user
    AND (O.User_ID IS NOT NULL
      OR R.Branch <> (SELECT branch_id FROM dbo.CFG_UserProfile WHERE User_ID = @user)
        AND R.Branch IN (SELECT branch_id FROM dbo.CFG_UserProfile WHERE Active = 1 AND User_ID <> 'SA'))
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT Submitted, Status, Name, Detail, [User], Type, [Employee ID], [Contact ID], [Order ID]
  FROM #rows' + @sort)
GO

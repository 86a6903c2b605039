IF OBJECT_ID('dbo.GRID_vwQuillon', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwQuillon
GO
-- The candidates of a match. What depends on an order is empty without one. DNSB: the order's customer, or the employee,
-- does not want another assignment there.
CREATE PROCEDURE dbo.GRID_vwQuillon @sort varchar(100) = '3', @match char(8) = NULL, @order char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @customer char(8), @division char(8)
SELECT @customer = Customer_ID, @division = Division_ID FROM dbo.OrderMaster WHERE Order_ID = @order
SELECT 0 AS [Select], CASE WHEN X.IsNotWanted = 1 THEN 'DNSB' ELSE '' END AS DNSB, RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee_Name,
       CASE WHEN E.ApprovalPending IS NULL AND ISNULL(E.ApprovalPendingType, '') = '' THEN 'Yes' ELSE 'No' END AS Approved, E.Phone, E.City, CASE WHEN E.InternetSMTPEmail > '' THEN '0' ELSE '' END AS Email,
       CASE WHEN T.Address > '' THEN '0' ELSE '' END AS [Text], D.PercentMatch AS [Match %], E.Specialty, '' AS Call, R.State + ISNULL(' ' + R.Additional, '') AS State,
       CASE WHEN EXISTS (SELECT * FROM dbo.Resume M WHERE M.Employee_ID = E.Employee_ID AND M.Resume_RTF IS NOT NULL) THEN '0' ELSE '' END AS Resume, 0 AS Assign,
       A.ColumnValue AS ColData1, B.ColumnValue AS ColData2, C.ColumnValue AS ColData3, E.Employee_ID, S.Description AS Status, E.Assignment_Active_Count AS Active,
       E.Assignment_Active_SoftBooked_Count AS [Soft Booked], (SELECT COUNT(*) FROM dbo.OrderCareer K WHERE K.Employee_ID = E.Employee_ID) AS [Career Orders],
       E.Assignment_Total_Count - E.Assignment_Active_Count AS Previous, '1' AS Mark, E.InternetSMTPEmail AS [Email Address],
       CASE WHEN EXISTS (SELECT * FROM dbo.EmployeePRMaster P WHERE P.Employee_ID = E.Employee_ID) THEN '1' ELSE '0' END AS [Has Payroll],
       CASE WHEN EXISTS (SELECT * FROM dbo.EmployeePRState P WHERE P.EMPLOYEE_ID = E.Employee_ID AND P.InActive = 0) THEN '1' ELSE '0' END AS [Has State Tax],
       (SELECT MAX(H.Actual_DateTime) FROM dbo.History H WHERE H.Employee_ID = E.Employee_ID) AS [Last Contact], E.UserOwner AS Owner, '' AS [Call Detail],
       ISNULL((SELECT MIN(ISNULL(N.Description, F.Credential_ID)) + CASE WHEN COUNT(*) > 1 THEN ' and ' + CONVERT(varchar(4), COUNT(*) - 1) + ' more' ELSE '' END
               FROM dbo.EmployeeCredentials F LEFT JOIN dbo.IO_Credential N ON N.Code = F.Credential_ID WHERE F.Employee_ID = E.Employee_ID AND F.ExpirationDate < GETDATE() HAVING COUNT(*) > 0), '') AS [Expired Credentials],
       ISNULL((SELECT MIN(ISNULL(N.Description, Q.Assignment_Requirement)) + CASE WHEN COUNT(*) > 1 THEN ' and ' + CONVERT(varchar(4), COUNT(*) - 1) + ' more' ELSE '' END
               FROM dbo.OrderMasterAssignmentRequirements Q LEFT JOIN dbo.IO_AssignmentRequirements N ON N.Code = Q.Assignment_Requirement
               WHERE Q.ORDER_ID = @order AND NOT EXISTS (SELECT * FROM dbo.EmployeeAssignmentRequirements G WHERE G.employee_id = E.Employee_ID AND G.Assignment_Requirement = Q.Assignment_Requirement)
               HAVING COUNT(*) > 0), '') AS [Missing Requirements], T.Address AS [Text Number], E.alert_message AS Alert
INTO #rows
FROM dbo.QuillonDetail D
JOIN dbo.EmployeeMaster E ON E.Employee_ID = D.Employee_ID
LEFT JOIN dbo.IO_EmployeeStatus S ON S.Code = E.Status
LEFT JOIN dbo.QuillonResponse R ON R.QuillonKey = D.QuillonKey AND R.Employee_ID = D.Employee_ID
LEFT JOIN dbo.QuillonColumnData A ON A.QuillonKey = D.QuillonKey AND A.Employee_ID = D.Employee_ID AND A.Column_Number = 1
LEFT JOIN dbo.QuillonColumnData B ON B.QuillonKey = D.QuillonKey AND B.Employee_ID = D.Employee_ID AND B.Column_Number = 2
LEFT JOIN dbo.QuillonColumnData C ON C.QuillonKey = D.QuillonKey AND C.Employee_ID = D.Employee_ID AND C.Column_Number = 3
LEFT JOIN dbo.CodeSMSCarrier V ON V.Code = E.SMSCarrier AND V.DomainName > ''
CROSS APPLY (SELECT E.MobilePhone + '@' + V.DomainName AS Address) T
CROSS APPLY (SELECT CASE WHEN EXISTS (SELECT * FROM dbo.OrderAssignment O WHERE O.Employee_ID = E.Employee_ID AND (O.DNSBCode = 1 AND O.Division_ID = @division OR O.DNSBCode IN (2, 3) AND O.Customer_ID = @customer))
                         THEN 1 ELSE 0 END AS IsNotWanted) X
WHERE D.QuillonKey = @match
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO

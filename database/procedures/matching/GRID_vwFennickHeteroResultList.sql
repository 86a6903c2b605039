IF OBJECT_ID('dbo.GRID_vwFennickHeteroResultList', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwFennickHeteroResultList
GO
-- What a search has found in resumes, biographies and the history. Owner: the kind of record that a hit belongs to.
CREATE PROCEDURE dbo.GRID_vwFennickHeteroResultList @sort nvarchar(100) = '2', @search char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT '0' AS [Select],
  COALESCE(NULLIF(RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name), ', '), H.Contact_Name, H.Customer_Name,
    H.Division_Name) AS Name,
  CASE K.Owner
    WHEN 'EM' THEN 'Employee'
    WHEN 'OA' THEN 'Assignment'
    WHEN 'OM' THEN 'Order'
    WHEN 'CT' THEN 'Contact'
    WHEN 'DV' THEN 'Division'
    ELSE 'Customer'
  END AS Owner,
  CASE W.ObjectType
    WHEN 'ACTRES' THEN 'Resume'
    WHEN 'ARCRES' THEN 'Older resume'
    WHEN 'BIO' THEN 'Biography'
    WHEN 'COM' THEN 'Comment'
    ELSE 'Attachment'
  END AS [Found In],
  H.Actual_DateTime AS Date, H.Actual_User AS [User], ISNULL(H.InternetSMTPSubject, H.Event_Additional) AS Subject,
  ISNULL(E.InternetSMTPEmail, T.InternetSMTPEmail) AS [Email Address], ISNULL(E.Phone, T.Phone) AS Phone,
  V.Description AS Event, H.Customer_ID AS [Customer ID], H.Division_ID AS [Division ID], H.Contact_ID AS [Contact ID],
  O.OrderType + O.Order_ID AS [Order ID], W.ObjectType AS [Object Type], W.Employee_ID AS [Employee ID],
  H.Assignment_ID AS [Assignment ID], H.AttachType AS [File Name], H.Customer_Name AS [Customer Name],
  H.History_ID AS [History ID], W.ObjectKey, E.MobilePhone + '@' + C.DomainName AS [SMS Email Address], E.City,
  E.Status AS [Employee Status], K.Owner AS [Owner Key]
INTO #rows
FROM dbo.WORK_FennickResults W
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = W.Employee_ID
LEFT JOIN dbo.History H ON H.History_ID = W.ObjectKey AND W.ObjectType NOT IN ('ACTRES', 'BIO')
LEFT JOIN dbo.IO_HistoryEvent V ON V.Code = H.Event
LEFT JOIN dbo.ContactMaster T ON T.Contact_ID = H.Contact_ID
LEFT JOIN dbo.OrderMaster O ON O.Order_ID = H.Order_ID
LEFT JOIN dbo.CodeSMSCarrier C ON C.Code = E.SMSCarrier AND C.DomainName > ''
CROSS APPLY (SELECT
    CASE
      WHEN W.Employee_ID IS NOT NULL THEN 'EM'
      WHEN H.Assignment_ID IS NOT NULL THEN 'OA'
      WHEN H.Order_ID IS NOT NULL THEN 'OM'
      WHEN H.Contact_ID IS NOT NULL THEN 'CT'
      WHEN H.Division_ID IS NOT NULL THEN 'DV'
      ELSE 'CM'
    END AS Owner) K
WHERE W.SearchKey = @search AND (ISNULL(H.IsPayrollRelated, 0) = 0 OR dbo.MaySeePayroll() = 1)
  AND (H.History_ID IS NOT NULL OR W.ObjectType IN ('ACTRES', 'BIO')) -- else it was deleted since
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO

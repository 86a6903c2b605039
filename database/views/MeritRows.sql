IF OBJECT_ID('dbo.MeritRows', 'V') IS NOT NULL DROP VIEW dbo.MeritRows
GO
-- Customers' evaluations as the lists of their records show them.
CREATE VIEW dbo.MeritRows AS
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee, C.Customer_Name AS Customer,
  ISNULL(O.Position_Title, J.Billing_Description) AS [Job Title],
  M.Score, M.Appraisal_Date AS Appraised, M.Appraisal_Contact_Name AS [By],
  Q.Description AS Quality, D.Description AS Dependability, A.Description AS Attendance, P.Description AS Productivity,
  M.Strength, M.Merit_ID AS [Merit ID], M.Customer_ID AS [Customer ID], M.Division_ID AS [Division ID],
  M.Employee_ID AS [Employee ID], M.Order_ID AS [Order ID], M.Assignment_ID AS [Assignment ID]
FROM dbo.Tamsin_AssignmentMerit M
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = M.Employee_ID
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = M.Customer_ID
LEFT JOIN dbo.OrderMaster O ON O.Order_ID = M.Order_ID
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
LEFT JOIN dbo.IO_TamsinRating Q ON Q.Code = M.Quality
LEFT JOIN dbo.IO_TamsinRating D ON D.Code = M.Dependability
LEFT JOIN dbo.IO_TamsinRating A ON A.Code = M.Attendance
LEFT JOIN dbo.IO_TamsinRating P ON P.Code = M.Productivity
GO

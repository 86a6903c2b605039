IF OBJECT_ID('dbo.SatisfactionRows', 'V') IS NOT NULL DROP VIEW dbo.SatisfactionRows
GO
-- Employees' answers as the lists of their records show them.
CREATE VIEW dbo.SatisfactionRows AS
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee, C.Customer_Name AS Customer,
  ISNULL(O.Position_Title, J.Billing_Description) AS [Job Title],
  S.Score, S.Appraisal_Date AS Answered, V.Description AS Overall,
  W.Description AS Conditions, P.Description AS [Pay Check], CONVERT(int, S.Recommend) AS Recommends,
  S.Improve_Service AS [Improve Service], S.Satisfaction_ID AS [Satisfaction ID], S.Customer_ID AS [Customer ID],
  S.Division_ID AS [Division ID], S.Employee_ID AS [Employee ID], S.Order_ID AS [Order ID],
  S.Assignment_ID AS [Assignment ID]
FROM dbo.Tamsin_EmployeeSatisfaction S
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = S.Employee_ID
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = S.Customer_ID
LEFT JOIN dbo.OrderMaster O ON O.Order_ID = S.Order_ID
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
LEFT JOIN dbo.IO_TamsinRating V ON V.Code = S.Overall_Satisfaction
LEFT JOIN dbo.IO_TamsinRating W ON W.Code = S.Working_Conditions
LEFT JOIN dbo.IO_TamsinRating P ON P.Code = S.PayCheck
GO

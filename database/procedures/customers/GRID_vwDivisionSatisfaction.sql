IF OBJECT_ID('dbo.GRID_vwDivisionSatisfaction', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwDivisionSatisfaction
GO
-- Employees' answers about a division.
CREATE PROCEDURE dbo.GRID_vwDivisionSatisfaction @sort nvarchar(100) = '5 DESC', @record char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee, C.Customer_Name AS Customer,
  O.Position_Title AS [Job Title], S.Score, S.Appraisal_Date AS Answered, V.Description AS Overall,
  W.Description AS Conditions,
       P.Description AS [Pay Check], CONVERT(int, S.Recommend) AS Recommends, S.Improve_Service AS [Improve Service],
       S.Satisfaction_ID AS [Satisfaction ID]
INTO #rows
FROM dbo.Tamsin_EmployeeSatisfaction S
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = S.Employee_ID
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = S.Customer_ID
LEFT JOIN dbo.OrderMaster O ON O.Order_ID = S.Order_ID
LEFT JOIN dbo.IO_TamsinRating V ON V.Code = S.Overall_Satisfaction
LEFT JOIN dbo.IO_TamsinRating W ON W.Code = S.Working_Conditions
LEFT JOIN dbo.IO_TamsinRating P ON P.Code = S.PayCheck
WHERE S.Division_ID = @record
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO

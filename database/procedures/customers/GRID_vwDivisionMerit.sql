IF OBJECT_ID('dbo.GRID_vwDivisionMerit', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwDivisionMerit
GO
-- Customers' evaluations by a division.
CREATE PROCEDURE dbo.GRID_vwDivisionMerit @sort nvarchar(100) = '5 DESC', @record char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee, C.Customer_Name AS Customer,
  O.Position_Title AS [Job Title], M.Score, M.Appraisal_Date AS Appraised, M.Appraisal_Contact_Name AS [By],
       Q.Description AS Quality, D.Description AS Dependability, A.Description AS Attendance,
       P.Description AS Productivity, M.Strength, M.Merit_ID AS [Merit ID]
INTO #rows
FROM dbo.Tamsin_AssignmentMerit M
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = M.Employee_ID
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = M.Customer_ID
LEFT JOIN dbo.OrderMaster O ON O.Order_ID = M.Order_ID
LEFT JOIN dbo.IO_TamsinRating Q ON Q.Code = M.Quality
LEFT JOIN dbo.IO_TamsinRating D ON D.Code = M.Dependability
LEFT JOIN dbo.IO_TamsinRating A ON A.Code = M.Attendance
LEFT JOIN dbo.IO_TamsinRating P ON P.Code = M.Productivity
WHERE M.Division_ID = @record
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO

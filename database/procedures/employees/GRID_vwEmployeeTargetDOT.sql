IF OBJECT_ID('dbo.GRID_vwEmployeeTargetDOT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwEmployeeTargetDOT
GO
-- Divisions that often look for an occupation that the employee has.
CREATE PROCEDURE dbo.GRID_vwEmployeeTargetDOT @sort nvarchar(100) = '1', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT C.Customer_Name AS Customer, D.Division_Name AS Division, T.DOT_Code AS [DOT Code], K.DOT_Title AS Title,
  T.Comment, T.Target_DOT_ID AS [Target DOT ID]
INTO #rows
FROM dbo.DivisionTargetDOT T
JOIN dbo.DivisionMaster D ON D.Division_ID = T.Division_ID AND D.is_hidden = 0
JOIN dbo.CustomerMaster C ON C.Customer_ID = D.Customer_ID AND C.DoNotService = 0
LEFT JOIN dbo.IO_DOTCode K ON K.DOT_Code = T.DOT_Code
WHERE T.DOT_Code IN (SELECT DOT_Code FROM dbo.EmployeeDOT WHERE EMPLOYEE_ID = @employee)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO

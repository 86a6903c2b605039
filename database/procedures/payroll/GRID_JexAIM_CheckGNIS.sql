IF OBJECT_ID('dbo.GRID_JexAIM_CheckGNIS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_JexAIM_CheckGNIS
GO
-- Who keeps the tax engine from calculating: active employees (1) without a place of residence or with a tax that
-- nobody has looked at, or divisions with running assignments (0) without a work site. One branch, or all of them.
CREATE PROCEDURE dbo.GRID_JexAIM_CheckGNIS @sort nvarchar(100) = '1', @employees int = 1,
  @branch nvarchar(8) = '(ALL)' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
CREATE TABLE #rows (Name nvarchar(120) NULL, Branch nvarchar(8) NULL, Missing nvarchar(60) NULL, ID char(8) NOT NULL)
IF @employees = 1
  INSERT INTO #rows
  SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name), E.branch_id,
    CASE WHEN ISNULL(P.BaseGNIS, '') = '' THEN 'Residence' ELSE 'Taxes to check' END,
    E.Employee_ID
  FROM dbo.EmployeeMaster E
  JOIN dbo.EmployeePRMaster P ON P.Employee_ID = E.Employee_ID
  WHERE E.Status = '1'
    AND ISNULL(@branch, '(ALL)') IN ('(ALL)', E.branch_id)
    AND (ISNULL(P.BaseGNIS, '') = ''
      OR EXISTS (SELECT * FROM dbo.EmployeePRState S
        WHERE S.EMPLOYEE_ID = E.Employee_ID AND S.InActive = 0 AND S.ChangeChecked = 0)
      OR EXISTS (SELECT * FROM dbo.EmployeePRLocal L
        WHERE L.EMPLOYEE_ID = E.Employee_ID AND L.Inactive = 0 AND L.ChangeChecked = 0))
ELSE
  INSERT INTO #rows
  SELECT RTRIM(C.Customer_Name) + ISNULL(' - ' + RTRIM(D.Division_Name), ''), D.branch_id, 'Work site', D.Division_ID
  FROM dbo.DivisionMaster D JOIN dbo.CustomerMaster C ON C.Customer_ID = D.Customer_ID
  WHERE ISNULL(D.GNIS, '') = '' AND ISNULL(@branch, '(ALL)') IN ('(ALL)', D.branch_id)
    AND EXISTS (SELECT * FROM dbo.OrderMaster O JOIN dbo.OrderAssignment A ON A.Order_ID = O.Order_ID
    WHERE O.Division_ID = D.Division_ID AND A.End_Actual_Date IS NULL)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO

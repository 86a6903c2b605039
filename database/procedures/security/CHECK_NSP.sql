IF OBJECT_ID('dbo.CHECK_NSP', 'P') IS NOT NULL DROP PROCEDURE dbo.CHECK_NSP
GO
-- Whether a user may see a record: @Res is 1, or N when the record belongs to a branch that is closed to the user.
-- Records without a branch, unknown keys and code tables are open to everybody.
CREATE PROCEDURE dbo.CHECK_NSP @TableName nvarchar(50), @UserKey nvarchar(36), @RecordKey char(8),
  @Res char(1) OUTPUT AS
SET NOCOUNT ON
DECLARE @branch nvarchar(8)
SET @branch = CASE
  WHEN @TableName = 'EMPLOYEEMASTER' THEN (SELECT branch_id FROM dbo.EmployeeMaster WHERE Employee_ID = @RecordKey)
  WHEN @TableName = 'DIVISIONMASTER' THEN (SELECT Branch_ID FROM dbo.DivisionMaster WHERE Division_ID = @RecordKey)
  WHEN @TableName = 'CONTACTMASTER' THEN (SELECT D.Branch_ID FROM dbo.ContactMaster C
  JOIN dbo.DivisionMaster D ON D.Division_ID = C.Division_ID WHERE C.Contact_ID = @RecordKey)
  WHEN @TableName LIKE 'ORDERMASTER%' THEN (SELECT branch_id FROM dbo.OrderMaster WHERE Order_ID = @RecordKey)
  WHEN @TableName = 'ORDERASSIGNMENT' THEN (SELECT O.branch_id FROM dbo.OrderAssignment A
  JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID WHERE A.Assignment_ID = @RecordKey)
  WHEN @TableName = 'CUSTOMERBILLINGPROFILE' THEN (SELECT ProfitCenterKey FROM dbo.CustomerBillingProfile
  WHERE BillingProfileKey = @RecordKey)
  WHEN @TableName = 'VENDORAFFILIATED' THEN (SELECT branch_id FROM dbo.VendorAffiliated WHERE Vendor_ID = @RecordKey)
  WHEN @TableName LIKE 'EMPLOYEEPASTEMPLOYER%' THEN (SELECT E.branch_id FROM dbo.EmployeePastEmployer P
  JOIN dbo.EmployeeMaster E ON E.Employee_ID = P.employee_id WHERE P.Past_Employer_ID = @RecordKey)
  END
SET @Res = 'N'
IF ISNULL(@branch, '') = ''
  OR UPPER(@UserKey) = 'SA'
  OR EXISTS (SELECT * FROM dbo.CFG_UserProfile WHERE User_ID = @UserKey AND branch_id = @branch)
  OR EXISTS (SELECT * FROM dbo.PHYSICAL_SS_BRANCH_PRIVILEGE
    WHERE UserKey = @UserKey AND BranchKey = @branch AND IsAccessList <> 0)
  SET @Res = '1'
GO

IF OBJECT_ID('dbo.GRID_vwHistorySystem', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwHistorySystem
GO
-- When and by whom a record was entered and last changed.
CREATE PROCEDURE dbo.GRID_vwHistorySystem @sort varchar(100) = '1 DESC', @context char(2) = NULL, @record char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #record FROM (
SELECT 'EM' AS Context, Employee_ID AS Record, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser FROM dbo.EmployeeMaster WHERE @context = 'EM' AND Employee_ID = @record
UNION ALL SELECT 'CM', Customer_ID, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser FROM dbo.CustomerMaster WHERE @context = 'CM' AND Customer_ID = @record
UNION ALL SELECT 'BP', BillingProfileKey, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser FROM dbo.CustomerBillingProfile WHERE @context = 'BP' AND BillingProfileKey = @record
UNION ALL SELECT 'DV', Division_ID, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser FROM dbo.DivisionMaster WHERE @context = 'DV' AND Division_ID = @record
UNION ALL SELECT 'CT', Contact_ID, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser FROM dbo.ContactMaster WHERE @context = 'CT' AND Contact_ID = @record
UNION ALL SELECT 'OM', Order_ID, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser FROM dbo.OrderMaster WHERE @context = 'OM' AND Order_ID = @record
UNION ALL SELECT 'OA', Assignment_ID, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser FROM dbo.OrderAssignment WHERE @context = 'OA' AND Assignment_ID = @record
UNION ALL SELECT 'PR', Employee_ID, CreateDatetime, CreateUser, ModifyDatetime, ModifyUser FROM dbo.EmployeePRMaster WHERE @context = 'PR' AND Employee_ID = @record
UNION ALL SELECT 'CR', History_ID, CreateDateTime, CreateUser, ModifyDateTime, ModifyUser FROM dbo.History WHERE @context = 'CR' AND History_ID = @record) R
SELECT CreateDatetime AS Date, CreateUser AS [User], 'Entered' AS Action, Record + 'C' AS [History ID] INTO #rows FROM #record
UNION ALL SELECT ModifyDatetime, ModifyUser, 'Last changed', Record + 'M' FROM #record WHERE ModifyDatetime > CreateDatetime
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO

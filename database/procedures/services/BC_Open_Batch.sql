IF OBJECT_ID('dbo.BC_Open_Batch', 'P') IS NOT NULL DROP PROCEDURE dbo.BC_Open_Batch
GO
-- Opens a background check of an employee and answers its number.
CREATE PROCEDURE dbo.BC_Open_Batch @EmployeeKey char(8), @PartnerCode nvarchar(10) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.BC_Batch (EMPLOYEE_ID, Status, OrderReference) VALUES (@EmployeeKey, 'NOR', @PartnerCode)
SELECT CONVERT(int, SCOPE_IDENTITY()) AS batch_id
GO

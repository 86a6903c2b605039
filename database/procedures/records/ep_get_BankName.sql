IF OBJECT_ID('dbo.ep_get_BankName', 'P') IS NOT NULL DROP PROCEDURE dbo.ep_get_BankName
GO
-- The name of a bank by its routing number; no row for an unknown one.
CREATE PROCEDURE dbo.ep_get_BankName @what nvarchar(10), @routing nvarchar(9) AS
SET NOCOUNT ON
SELECT Bank_Name FROM dbo.BankMaster WHERE Bank_RTN = @routing
GO

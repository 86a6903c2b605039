IF OBJECT_ID('dbo.GRID_LOOKUP_BILLCODE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_BILLCODE
GO
-- Job titles with the pay and bill rates of a branch, for temporary or for career orders. Answers code, description and
-- the rates as three pieces of text that are shown one after the other.
CREATE PROCEDURE dbo.GRID_LOOKUP_BILLCODE @sort nvarchar(100), @branch nvarchar(8), @isCareer int = 0 AS
SET NOCOUNT ON
SELECT C.Billing_Code AS Code, C.Billing_Description AS Description, '(' AS Opening,
  'Pay ' + CONVERT(nvarchar(20), R.Pay_Rate_A) AS [Pay Rate],
  'Bill ' + CONVERT(nvarchar(20), R.Bill_Rate_A) AS [Bill Rate]
FROM dbo.JobBillCode C
JOIN dbo.JobBillRate R ON R.Billing_Code = C.Billing_Code
WHERE R.Branch_ID = @branch AND C.IsVisible = 1 AND R.IsVisible = 1 AND (@isCareer = 0 OR R.IsCareer = 1)
ORDER BY C.Billing_Code
GO

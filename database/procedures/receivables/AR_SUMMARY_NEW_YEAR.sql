IF OBJECT_ID('dbo.AR_SUMMARY_NEW_YEAR', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_SUMMARY_NEW_YEAR
GO
-- What customers have bought this year begins with nothing but the documents that were dated ahead; all else of
-- AR_SUMMARY_REFRESH is as it was.
CREATE PROCEDURE dbo.AR_SUMMARY_NEW_YEAR AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @year datetime
SET @year = DATEADD(year, YEAR(GETDATE()) - 1900, 0)
BEGIN TRANSACTION
UPDATE dbo.AR_BILLING_PROFILE_SUMMARY SET YTDHours = 0, YTDSales = 0, YTDCost = 0, DaysToPayYTD = NULL
UPDATE dbo.AR_CUSTOMER_SUMMARY SET YTDHours = 0, YTDSales = 0, YTDCost = 0, DaysToPayYTD = NULL
EXEC dbo.AR_SUMMARY_REFRESH @since = @year
COMMIT TRANSACTION
GO

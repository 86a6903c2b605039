IF OBJECT_ID('dbo.JexWKS_CLIENT_LOGON', 'P') IS NOT NULL DROP PROCEDURE dbo.JexWKS_CLIENT_LOGON
GO
-- Called at every login. Answers the product, the version of the database, and 1 when code lists or templates were
-- changed since the workstation last copied them. The first login of a day counts what customers owe, for debts grow
-- older, and the figures of the performance snapshot; that of a year also what customers have bought.
CREATE PROCEDURE dbo.JexWKS_CLIENT_LOGON @Product nvarchar(20), @Build nvarchar(20), @LastSynchronised nvarchar(50) AS
SET NOCOUNT ON
DECLARE @changed nvarchar(50), @isDue int, @today nvarchar(10), @counted nvarchar(50)
SET @today = CONVERT(nvarchar(10), GETDATE(), 101)
SELECT @counted = ValueString FROM dbo.JexSysConfig WHERE ConfigKey = 'Korvel\Brevane\ARSummaryDate'
UPDATE dbo.JexSysConfig SET ValueString = @today
WHERE ConfigKey = 'Korvel\Brevane\ARSummaryDate' AND ISNULL(ValueString, '') <> @today
IF @@ROWCOUNT = 1 -- others may log in at the same moment
BEGIN
  IF RIGHT(@counted, 4) = RIGHT(@today, 4) EXEC dbo.AR_SUMMARY_AGE ELSE EXEC dbo.AR_SUMMARY_REFRESH
  EXEC dbo.PERFORMANCE_SNAPSHOT_ALL
END
SELECT @changed = RTRIM(Admin_Last_Update) FROM dbo.CFG_Domain WHERE Domain_ID = 'DOMAIN'
SET @isDue = 1
IF ISNULL(@changed, '') = ISNULL(RTRIM(@LastSynchronised), '')
  SET @isDue = 0
ELSE IF ISNULL(@changed, '') = '' -- nothing was changed yet
  SET @isDue = 0
ELSE IF ISDATE(@changed) = 1 AND ISDATE(@LastSynchronised) = 1
  IF CONVERT(datetime, @LastSynchronised) >= CONVERT(datetime, @changed) SET @isDue = 0
SELECT @Product AS Product, BuildVersionSQL AS DatabaseVersion, @isDue AS IsSynchronisationDue
FROM dbo.CFG_CONFIGURATION
GO

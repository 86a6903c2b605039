IF OBJECT_ID('dbo.CheckbookEntryText') IS NOT NULL DROP FUNCTION dbo.CheckbookEntryText
GO
-- A checkbook entry in the audit trail: whom it paid, how much, and when.
CREATE FUNCTION dbo.CheckbookEntryText (@payee nvarchar(100), @amount money, @date datetime) RETURNS nvarchar(150) AS
BEGIN
  RETURN CONCAT(RTRIM(@payee), ', ', @amount, ', ', CONVERT(nvarchar(10), @date, 101))
END
GO

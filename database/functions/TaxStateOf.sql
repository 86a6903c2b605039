IF OBJECT_ID('dbo.TaxStateOf') IS NOT NULL DROP FUNCTION dbo.TaxStateOf
GO
-- Which state taxes the pay of people who work in one state and live in another: some have agreed on the home.
CREATE FUNCTION dbo.TaxStateOf (@work nvarchar(4), @home nvarchar(4)) RETURNS nvarchar(4) AS
BEGIN
  RETURN ISNULL((SELECT EFFECTIVE FROM dbo.PR_RECIPROCITY_STATE WHERE WORKSITE = @work AND RESIDENCE = @home), @work)
END
GO

IF OBJECT_ID('dbo.TaxStateOf') IS NOT NULL DROP FUNCTION dbo.TaxStateOf
GO
-- Which state taxes the pay of people who work in one state and live in another: some have agreed on the home. People
-- without a residence of their own live where their mail goes.
CREATE FUNCTION dbo.TaxStateOf (@work nvarchar(4), @residence nvarchar(4), @mail nvarchar(4)) RETURNS nvarchar(4) AS
BEGIN
  RETURN ISNULL((SELECT EFFECTIVE
      FROM dbo.PR_RECIPROCITY_STATE
      WHERE WORKSITE = @work AND RESIDENCE = ISNULL(NULLIF(@residence, ''), @mail)),
    @work)
END
GO

-- States that tax people at home, by date. Origin: the file of figures, or GIVEN for what PR_RECIPROCITY_STATE got
-- last.
IF OBJECT_ID('dbo.PR_TAX_FIGURE_RECIPROCITY', 'U') IS NULL
CREATE TABLE dbo.PR_TAX_FIGURE_RECIPROCITY (
    Origin    nvarchar(40) NOT NULL,
    Worksite  nvarchar(4) NOT NULL,
    Residence nvarchar(4) NOT NULL,
    Effective nvarchar(4) NULL,
    DateFrom  datetime NULL,
    DateTo    datetime NULL
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PR_TAX_FIGURE_RECIPROCITY_Worksite')
CREATE INDEX IX_PR_TAX_FIGURE_RECIPROCITY_Worksite ON dbo.PR_TAX_FIGURE_RECIPROCITY (Worksite, Residence)
GO

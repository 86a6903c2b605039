-- Social security and Medicare rates, by date. Origin: the file of figures, or GIVEN for what the companies got last.
IF OBJECT_ID('dbo.PR_TAX_FIGURE_USFEDERAL', 'U') IS NULL
CREATE TABLE dbo.PR_TAX_FIGURE_USFEDERAL (
    Origin         nvarchar(40) NOT NULL,
    MOASDIRate     decimal(9,5) NOT NULL DEFAULT 0,
    MOASDILimit    money NOT NULL DEFAULT 0,
    EOASDIRate     decimal(9,5) NOT NULL DEFAULT 0,
    EOASDILimit    money NOT NULL DEFAULT 0,
    MEDICAREMRate  decimal(9,5) NOT NULL DEFAULT 0,
    MEDICAREMLimit money NOT NULL DEFAULT 0,
    MEDICAREERate  decimal(9,5) NOT NULL DEFAULT 0,
    MEDICAREELimit money NOT NULL DEFAULT 0,
    DateFrom       datetime NULL,
    DateTo         datetime NULL
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PR_TAX_FIGURE_USFEDERAL_DateFrom')
CREATE INDEX IX_PR_TAX_FIGURE_USFEDERAL_DateFrom ON dbo.PR_TAX_FIGURE_USFEDERAL (DateFrom)
GO

-- Reports that run a query of their own.
IF OBJECT_ID('dbo.PHYSICAL_OB_REPORT', 'U') IS NULL
CREATE TABLE dbo.PHYSICAL_OB_REPORT (
    ReportKey  nvarchar(20) NOT NULL,
    Title1     nvarchar(100) NULL,
    SQLCommand nvarchar(max) NULL,
    CONSTRAINT PK_PHYSICAL_OB_REPORT PRIMARY KEY (ReportKey)
)
GO

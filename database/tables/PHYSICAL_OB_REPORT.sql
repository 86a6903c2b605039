-- Reports that run a query of their own.
IF OBJECT_ID('dbo.PHYSICAL_OB_REPORT', 'U') IS NULL
CREATE TABLE dbo.PHYSICAL_OB_REPORT (
    ReportKey  varchar(20) NOT NULL,
    Title1     varchar(100) NULL,
    SQLCommand text NULL,
    CONSTRAINT PK_PHYSICAL_OB_REPORT PRIMARY KEY (ReportKey)
)
GO

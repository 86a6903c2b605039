-- Groups of adjustment reasons on the accounting summary.
IF OBJECT_ID('dbo.CodeAccountingSummaryReportGroup', 'U') IS NULL
CREATE TABLE dbo.CodeAccountingSummaryReportGroup (
    Code        int NOT NULL,
    Description nvarchar(50) NULL,
    CONSTRAINT PK_CodeAccountingSummaryReportGroup PRIMARY KEY (Code)
)
GO

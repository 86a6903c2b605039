-- The weeks that were finalised for a client; one row a department and Friday.
IF OBJECT_ID('dbo.ACCOUNTING_SUMMARY_DATA_FINALIZATION_FUNDING', 'U') IS NULL
CREATE TABLE dbo.ACCOUNTING_SUMMARY_DATA_FINALIZATION_FUNDING (
    Department       int NOT NULL,
    FinalizationDate datetime NOT NULL,
    CONSTRAINT PK_ACCOUNTING_SUMMARY_DATA_FINALIZATION_FUNDING PRIMARY KEY (Department, FinalizationDate)
)
GO

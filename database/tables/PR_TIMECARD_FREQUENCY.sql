-- How often people are paid.
IF OBJECT_ID('dbo.PR_TIMECARD_FREQUENCY', 'U') IS NULL
CREATE TABLE dbo.PR_TIMECARD_FREQUENCY (
    Code           nvarchar(10) NOT NULL,
    Description    nvarchar(60) NULL,
    IsDefault      bit NOT NULL DEFAULT 0,
    PeriodsPerYear int NOT NULL DEFAULT 52,
    CONSTRAINT PK_PR_TIMECARD_FREQUENCY PRIMARY KEY (Code)
)
GO

-- Whether an employee must be offered health coverage.
IF OBJECT_ID('dbo.HEALTHCARE_ELIGIBILITY_STATUSES', 'U') IS NULL
CREATE TABLE dbo.HEALTHCARE_ELIGIBILITY_STATUSES (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_HEALTHCARE_ELIGIBILITY_STATUSES PRIMARY KEY (Code)
)
GO

-- How the agency offers health coverage.
IF OBJECT_ID('dbo.HEALTHCARE_STRATEGIES', 'U') IS NULL
CREATE TABLE dbo.HEALTHCARE_STRATEGIES (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_HEALTHCARE_STRATEGIES PRIMARY KEY (Code)
)
GO

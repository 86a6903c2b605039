-- Lengths of the stability period.
IF OBJECT_ID('dbo.HEALTHCARE_STABILITY_PERIODS', 'U') IS NULL
CREATE TABLE dbo.HEALTHCARE_STABILITY_PERIODS (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_HEALTHCARE_STABILITY_PERIODS PRIMARY KEY (Code)
)
GO

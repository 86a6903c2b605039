-- On which date the measurement begins.
IF OBJECT_ID('dbo.HEALTHCARE_ACA_BASELINE_DATE', 'U') IS NULL
CREATE TABLE dbo.HEALTHCARE_ACA_BASELINE_DATE (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_HEALTHCARE_ACA_BASELINE_DATE PRIMARY KEY (Code)
)
GO

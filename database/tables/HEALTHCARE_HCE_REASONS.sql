-- Reasons for being eligible for health coverage.
IF OBJECT_ID('dbo.HEALTHCARE_HCE_REASONS', 'U') IS NULL
CREATE TABLE dbo.HEALTHCARE_HCE_REASONS (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_HEALTHCARE_HCE_REASONS PRIMARY KEY (Code)
)
GO

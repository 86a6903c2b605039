-- Reasons for declining health coverage.
IF OBJECT_ID('dbo.HEALTHCARE_HCD_REASONS', 'U') IS NULL
CREATE TABLE dbo.HEALTHCARE_HCD_REASONS (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_HEALTHCARE_HCD_REASONS PRIMARY KEY (Code)
)
GO

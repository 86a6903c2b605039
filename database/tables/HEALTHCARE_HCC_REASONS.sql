-- Reasons for a change of health coverage.
IF OBJECT_ID('dbo.HEALTHCARE_HCC_REASONS', 'U') IS NULL
CREATE TABLE dbo.HEALTHCARE_HCC_REASONS (
    Code         nvarchar(10) NOT NULL,
    Description  nvarchar(50) NULL,
    IsDefault    bit NOT NULL DEFAULT 0,
    IsTerminated bit NOT NULL DEFAULT 0,
    IsJexOnly    bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_HEALTHCARE_HCC_REASONS PRIMARY KEY (Code)
)
GO

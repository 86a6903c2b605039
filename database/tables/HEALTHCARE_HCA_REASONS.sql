-- Reasons for accepting health coverage.
IF OBJECT_ID('dbo.HEALTHCARE_HCA_REASONS', 'U') IS NULL
CREATE TABLE dbo.HEALTHCARE_HCA_REASONS (
    Code                       nvarchar(10) NOT NULL,
    Description                nvarchar(50) NULL,
    IsDefault                  bit NOT NULL DEFAULT 0,
    IsMinimumEssentialCoverage bit NOT NULL DEFAULT 0,
    IsJexOnly                  bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_HEALTHCARE_HCA_REASONS PRIMARY KEY (Code)
)
GO

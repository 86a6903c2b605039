-- Offers of health coverage.
IF OBJECT_ID('dbo.HEALTHCARE_HCO_REASONS', 'U') IS NULL
CREATE TABLE dbo.HEALTHCARE_HCO_REASONS (
    Code                   nvarchar(10) NOT NULL,
    Description            nvarchar(50) NULL,
    IsDefault              bit NOT NULL DEFAULT 0,
    Offer_Code             nvarchar(2) NULL,
    employee_premium_share money NULL DEFAULT 0,
    IsJexOnly              bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_HEALTHCARE_HCO_REASONS PRIMARY KEY (Code)
)
GO

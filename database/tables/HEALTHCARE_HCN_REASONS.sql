-- Reasons for not offering health coverage.
IF OBJECT_ID('dbo.HEALTHCARE_HCN_REASONS', 'U') IS NULL
CREATE TABLE dbo.HEALTHCARE_HCN_REASONS (
    Code          nvarchar(10) NOT NULL,
    Description   nvarchar(50) NULL,
    IsDefault     bit NOT NULL DEFAULT 0,
    No_Offer_Code nvarchar(2) NULL,
    IsJexOnly     bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_HEALTHCARE_HCN_REASONS PRIMARY KEY (Code)
)
GO

-- How imported deductions are grouped into vouchers.
IF OBJECT_ID('dbo.AP_IMPORT_DEDUCTION_GROUP', 'U') IS NULL
CREATE TABLE dbo.AP_IMPORT_DEDUCTION_GROUP (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_AP_IMPORT_DEDUCTION_GROUP PRIMARY KEY (Code)
)
GO

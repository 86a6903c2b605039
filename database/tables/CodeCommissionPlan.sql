-- Commission plans.
IF OBJECT_ID('dbo.CodeCommissionPlan', 'U') IS NULL
CREATE TABLE dbo.CodeCommissionPlan (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeCommissionPlan PRIMARY KEY (Code)
)
GO

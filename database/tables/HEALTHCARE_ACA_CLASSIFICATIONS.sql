-- Classes of employees for health coverage.
IF OBJECT_ID('dbo.HEALTHCARE_ACA_CLASSIFICATIONS', 'U') IS NULL
CREATE TABLE dbo.HEALTHCARE_ACA_CLASSIFICATIONS (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_HEALTHCARE_ACA_CLASSIFICATIONS PRIMARY KEY (Code)
)
GO

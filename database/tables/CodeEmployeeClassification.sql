-- Classes of employees.
IF OBJECT_ID('dbo.CodeEmployeeClassification', 'U') IS NULL
CREATE TABLE dbo.CodeEmployeeClassification (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeEmployeeClassification PRIMARY KEY (Code)
)
GO

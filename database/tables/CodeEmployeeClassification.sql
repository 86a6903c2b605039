-- Classes of employees.
IF OBJECT_ID('dbo.CodeEmployeeClassification', 'U') IS NULL
CREATE TABLE dbo.CodeEmployeeClassification (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeEmployeeClassification PRIMARY KEY (Code)
)
GO

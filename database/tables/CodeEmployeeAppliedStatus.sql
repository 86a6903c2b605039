-- Steps of a web application.
IF OBJECT_ID('dbo.CodeEmployeeAppliedStatus', 'U') IS NULL
CREATE TABLE dbo.CodeEmployeeAppliedStatus (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeEmployeeAppliedStatus PRIMARY KEY (Code)
)
GO

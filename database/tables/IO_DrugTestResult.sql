-- Results of drug tests.
IF OBJECT_ID('dbo.IO_DrugTestResult', 'U') IS NULL
CREATE TABLE dbo.IO_DrugTestResult (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_DrugTestResult PRIMARY KEY (Code)
)
GO

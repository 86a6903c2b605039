-- Pay grades.
IF OBJECT_ID('dbo.IO_PayGrade', 'U') IS NULL
CREATE TABLE dbo.IO_PayGrade (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_PayGrade PRIMARY KEY (Code)
)
GO

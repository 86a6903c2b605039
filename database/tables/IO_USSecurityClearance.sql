-- Security clearances.
IF OBJECT_ID('dbo.IO_USSecurityClearance', 'U') IS NULL
CREATE TABLE dbo.IO_USSecurityClearance (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_USSecurityClearance PRIMARY KEY (Code)
)
GO

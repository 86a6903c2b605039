-- Security clearances.
IF OBJECT_ID('dbo.IO_USSecurityClearance', 'U') IS NULL
CREATE TABLE dbo.IO_USSecurityClearance (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_USSecurityClearance PRIMARY KEY (Code)
)
GO

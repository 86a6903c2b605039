-- Sizes of workforces.
IF OBJECT_ID('dbo.IO_WorkforceSize', 'U') IS NULL
CREATE TABLE dbo.IO_WorkforceSize (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_WorkforceSize PRIMARY KEY (Code)
)
GO

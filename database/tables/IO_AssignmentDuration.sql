-- How long employees want to work.
IF OBJECT_ID('dbo.IO_AssignmentDuration', 'U') IS NULL
CREATE TABLE dbo.IO_AssignmentDuration (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_AssignmentDuration PRIMARY KEY (Code)
)
GO

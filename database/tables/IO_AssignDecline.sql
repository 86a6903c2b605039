-- Why an employee declined an assignment.
IF OBJECT_ID('dbo.IO_AssignDecline', 'U') IS NULL
CREATE TABLE dbo.IO_AssignDecline (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_AssignDecline PRIMARY KEY (Code)
)
GO

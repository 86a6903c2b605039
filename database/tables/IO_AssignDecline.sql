-- Why an employee declined an assignment.
IF OBJECT_ID('dbo.IO_AssignDecline', 'U') IS NULL
CREATE TABLE dbo.IO_AssignDecline (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_AssignDecline PRIMARY KEY (Code)
)
GO

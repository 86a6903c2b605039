-- Shifts that employees can work.
IF OBJECT_ID('dbo.IO_ShiftAvailability', 'U') IS NULL
CREATE TABLE dbo.IO_ShiftAvailability (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_ShiftAvailability PRIMARY KEY (Code)
)
GO

-- Shifts that employees can work.
IF OBJECT_ID('dbo.IO_ShiftAvailability', 'U') IS NULL
CREATE TABLE dbo.IO_ShiftAvailability (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_ShiftAvailability PRIMARY KEY (Code)
)
GO

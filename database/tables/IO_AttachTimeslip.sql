-- Whether timecards go with the invoice.
IF OBJECT_ID('dbo.IO_AttachTimeslip', 'U') IS NULL
CREATE TABLE dbo.IO_AttachTimeslip (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_AttachTimeslip PRIMARY KEY (Code)
)
GO

-- How much notice an employee needs.
IF OBJECT_ID('dbo.IO_NoticeRequired', 'U') IS NULL
CREATE TABLE dbo.IO_NoticeRequired (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_NoticeRequired PRIMARY KEY (Code)
)
GO

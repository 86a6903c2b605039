-- Service areas: the kinds of work that the agency fills.
IF OBJECT_ID('dbo.IO_ServiceArea', 'U') IS NULL
CREATE TABLE dbo.IO_ServiceArea (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    type        nvarchar(10) NULL DEFAULT 'T',
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_ServiceArea PRIMARY KEY (Code)
)
GO

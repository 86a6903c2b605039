-- Settings files that every workstation copies, by extension.
IF OBJECT_ID('dbo.CFG_SystemFile', 'U') IS NULL
CREATE TABLE dbo.CFG_SystemFile (
    Extension    nvarchar(50) NOT NULL,
    BinaryImage  image NULL,
    FileDateTime datetime NULL,
    CONSTRAINT PK_CFG_SystemFile PRIMARY KEY (Extension)
)
GO
DENY INSERT, UPDATE, DELETE ON dbo.CFG_SystemFile TO KORVEL_USER
GO

-- Files kept for workstations: programs, scripts, templates. A name may occur more than once.
IF OBJECT_ID('dbo.JexSysWorkstationFiles', 'U') IS NULL
CREATE TABLE dbo.JexSysWorkstationFiles (
    FileKey      int IDENTITY(1,1) NOT NULL,
    OSFileName   nvarchar(255) NOT NULL,
    BinaryImage  image NULL,
    FileDateTime datetime NULL DEFAULT GETDATE(),
    MD5Checksum  nvarchar(32) NULL,
    CONSTRAINT PK_JexSysWorkstationFiles PRIMARY KEY (FileKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_JexSysWorkstationFiles_OSFileName')
CREATE INDEX IX_JexSysWorkstationFiles_OSFileName ON dbo.JexSysWorkstationFiles (OSFileName)
GO
DENY INSERT, UPDATE, DELETE ON dbo.JexSysWorkstationFiles TO KORVEL_USER
GO

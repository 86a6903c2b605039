-- Code tables that the administrators keep. IOClass L: texts without a code, T: keyed by description; IOModify D:
-- edit only, F: fixed.
IF OBJECT_ID('dbo.PHYSICAL_OB_TABLE', 'U') IS NULL
CREATE TABLE dbo.PHYSICAL_OB_TABLE (
    TableKey   nvarchar(50) NOT NULL,
    PrettyName nvarchar(50) NULL,
    IOClass    char(1) NULL,
    IOModify   char(1) NULL,
    CONSTRAINT PK_PHYSICAL_OB_TABLE PRIMARY KEY (TableKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PHYSICAL_OB_TABLE_PrettyName')
CREATE UNIQUE INDEX IX_PHYSICAL_OB_TABLE_PrettyName ON dbo.PHYSICAL_OB_TABLE (PrettyName)
GO

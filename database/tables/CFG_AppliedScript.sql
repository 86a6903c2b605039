-- The scripts that made this database. One that has changed since is applied again.
IF OBJECT_ID('dbo.CFG_AppliedScript', 'U') IS NULL
CREATE TABLE dbo.CFG_AppliedScript (
    ScriptName      nvarchar(150) NOT NULL,
    Digest          char(32) NOT NULL,
    AppliedDateTime datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_CFG_AppliedScript PRIMARY KEY (ScriptName)
)
GO

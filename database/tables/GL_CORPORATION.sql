-- Companies of the ledger.
IF OBJECT_ID('dbo.GL_CORPORATION', 'U') IS NULL
CREATE TABLE dbo.GL_CORPORATION (
    Corporation int NOT NULL,
    Description nvarchar(50) NULL,
    CONSTRAINT PK_GL_CORPORATION PRIMARY KEY (Corporation)
)
GO

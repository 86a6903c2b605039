-- How often a ledger batch is used.
IF OBJECT_ID('dbo.GL_BATCH_FREQUENCY', 'U') IS NULL
CREATE TABLE dbo.GL_BATCH_FREQUENCY (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(50) NULL,
    CONSTRAINT PK_GL_BATCH_FREQUENCY PRIMARY KEY (Code)
)
GO

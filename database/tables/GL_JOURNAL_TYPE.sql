-- Kinds of journal entries.
IF OBJECT_ID('dbo.GL_JOURNAL_TYPE', 'U') IS NULL
CREATE TABLE dbo.GL_JOURNAL_TYPE (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(50) NULL,
    CONSTRAINT PK_GL_JOURNAL_TYPE PRIMARY KEY (Code)
)
GO

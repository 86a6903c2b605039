-- Categories of accounts; the closing type tells what the year end does with them.
IF OBJECT_ID('dbo.GL_ACCOUNT_CATEGORY', 'U') IS NULL
CREATE TABLE dbo.GL_ACCOUNT_CATEGORY (
    Code            int NOT NULL,
    Description     nvarchar(50) NULL,
    gl_closing_type nvarchar(10) NULL DEFAULT 'N',
    CONSTRAINT PK_GL_ACCOUNT_CATEGORY PRIMARY KEY (Code)
)
GO

-- Categories of bank entries. "BAI " and a number is the bank's own transaction code.
IF OBJECT_ID('dbo.GL_CHECKBOOK_CATEGORY', 'U') IS NULL
CREATE TABLE dbo.GL_CHECKBOOK_CATEGORY (
    Code        int IDENTITY(1,1) NOT NULL,
    Description nvarchar(65) NULL,
    Account     int NULL,
    Subaccount  int NULL,
    CONSTRAINT PK_GL_CHECKBOOK_CATEGORY PRIMARY KEY (Code)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_GL_CHECKBOOK_CATEGORY_Description')
CREATE UNIQUE INDEX IX_GL_CHECKBOOK_CATEGORY_Description ON dbo.GL_CHECKBOOK_CATEGORY (Description)
GO

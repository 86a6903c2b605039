-- What the year end does with an account. Exactly two rows, read by position.
IF OBJECT_ID('dbo.gl_account_closing_type', 'U') IS NULL
CREATE TABLE dbo.gl_account_closing_type (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(50) NULL,
    CONSTRAINT PK_gl_account_closing_type PRIMARY KEY (Code)
)
GO

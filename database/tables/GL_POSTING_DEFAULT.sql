-- The account that each kind of posting takes.
IF OBJECT_ID('dbo.GL_POSTING_DEFAULT', 'U') IS NULL
CREATE TABLE dbo.GL_POSTING_DEFAULT (
    posting_id  nvarchar(50) NOT NULL,
    Category    nvarchar(50) NULL,
    Description nvarchar(100) NULL,
    Account     int NULL,
    Subaccount  int NULL,
    CONSTRAINT PK_GL_POSTING_DEFAULT PRIMARY KEY (posting_id)
)
GO

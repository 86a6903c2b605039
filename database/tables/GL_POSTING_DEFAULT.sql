-- The account that each kind of posting takes.
IF OBJECT_ID('dbo.GL_POSTING_DEFAULT', 'U') IS NULL
CREATE TABLE dbo.GL_POSTING_DEFAULT (
    posting_id  varchar(50) NOT NULL,
    Category    varchar(50) NULL,
    Description varchar(100) NULL,
    Account     int NULL,
    Subaccount  int NULL,
    CONSTRAINT PK_GL_POSTING_DEFAULT PRIMARY KEY (posting_id)
)
GO

-- Kinds of receivables and payables batches.
IF OBJECT_ID('dbo.BATCH_TYPE', 'U') IS NULL
CREATE TABLE dbo.BATCH_TYPE (
    Source        nvarchar(20) NOT NULL,
    Description50 nvarchar(50) NULL,
    IsCreatable   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_BATCH_TYPE PRIMARY KEY (Source)
)
GO

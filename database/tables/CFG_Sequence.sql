-- The last key given out for each table and counter.
IF OBJECT_ID('dbo.CFG_Sequence', 'U') IS NULL
CREATE TABLE dbo.CFG_Sequence (
    SequenceName nvarchar(50) NOT NULL,
    LastValue    bigint NOT NULL DEFAULT 0,
    CONSTRAINT PK_CFG_Sequence PRIMARY KEY (SequenceName)
)
GO

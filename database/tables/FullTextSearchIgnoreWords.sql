-- Words that the candidate search leaves out.
IF OBJECT_ID('dbo.FullTextSearchIgnoreWords', 'U') IS NULL
CREATE TABLE dbo.FullTextSearchIgnoreWords (
    IgnoredWord nvarchar(150) NOT NULL,
    CONSTRAINT PK_FullTextSearchIgnoreWords PRIMARY KEY (IgnoredWord)
)
GO

-- Criteria of a prospect list. Rows are inserted by position.
IF OBJECT_ID('dbo.USListCriteria', 'U') IS NULL
CREATE TABLE dbo.USListCriteria (
    USListKey       int NOT NULL,
    USCriteriaKey   int NOT NULL,
    Grouping        tinyint NOT NULL DEFAULT 0,
    Condition       nvarchar(20) NULL,
    ConditionValue  nvarchar(255) NULL,
    ConditionValue2 nvarchar(255) NULL
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_USListCriteria_USListKey')
CREATE INDEX IX_USListCriteria_USListKey ON dbo.USListCriteria (USListKey)
GO

-- The performance figures as they were last worked out; the user * is all together.
IF OBJECT_ID('dbo.PERFORMANCE_SNAPSHOT', 'U') IS NULL
CREATE TABLE dbo.PERFORMANCE_SNAPSHOT (
    UserKey        nvarchar(36) NOT NULL,
    Description512 nvarchar(512) NOT NULL,
    Value          money NOT NULL DEFAULT 0,
    RangeHigh      money NOT NULL DEFAULT 0,
    RangeMarker1   money NOT NULL DEFAULT 0,
    CONSTRAINT PK_PERFORMANCE_SNAPSHOT PRIMARY KEY NONCLUSTERED (UserKey, Description512)
)
GO

-- What a full-text search has found.
IF OBJECT_ID('dbo.WORK_FennickResults', 'U') IS NULL
CREATE TABLE dbo.WORK_FennickResults (
    SearchKey   char(8) NOT NULL,
    ObjectType  nvarchar(10) NOT NULL,
    ObjectKey   char(8) NOT NULL,
    Employee_ID char(8) NULL,
    Rank        int NULL,
    CONSTRAINT PK_WORK_FennickResults PRIMARY KEY (SearchKey, ObjectType, ObjectKey)
)
GO

-- What matches can ask for. The first three columns are read by position.
IF OBJECT_ID('dbo.QuillonColumn', 'U') IS NULL
CREATE TABLE dbo.QuillonColumn (
    ColumnKey                   int NOT NULL,
    Category                    varchar(50) NULL,
    Label                       varchar(50) NULL,
    SearchColumn                varchar(255) NULL,
    SearchTable                 varchar(255) NULL,
    SearchClause                varchar(500) NULL,
    SearchDataType              varchar(50) NULL,
    SearchIOTable               varchar(255) NULL,
    JoinClause                  varchar(500) NULL,
    Viewable                    int NOT NULL DEFAULT 0,
    IsBetweenDriven             bit NOT NULL DEFAULT 0,
    SecondCriteriaBetweenDriven bit NOT NULL DEFAULT 0,
    SortPriority                int NOT NULL DEFAULT 0,
    CONSTRAINT PK_QuillonColumn PRIMARY KEY (ColumnKey)
)
GO

-- What order searches can ask for.
IF OBJECT_ID('dbo.OSColumn', 'U') IS NULL
CREATE TABLE dbo.OSColumn (
    ColumnKey       int NOT NULL,
    Category        varchar(50) NULL,
    Label           varchar(50) NULL,
    SearchDataType  varchar(50) NULL,
    SearchColumn    varchar(255) NULL,
    SearchTable     varchar(255) NULL,
    SearchClause    varchar(500) NULL,
    JoinClause      varchar(500) NULL,
    SearchIOTable   varchar(50) NULL,
    IsBetweenDriven bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_OSColumn PRIMARY KEY (ColumnKey)
)
GO

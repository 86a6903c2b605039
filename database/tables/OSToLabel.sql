-- Which custom caption a search column takes. Read by position.
IF OBJECT_ID('dbo.OSToLabel', 'U') IS NULL
CREATE TABLE dbo.OSToLabel (
    ColumnKey  int NOT NULL,
    ScreenName nvarchar(50) NULL,
    FieldName  nvarchar(50) NULL,
    CONSTRAINT PK_OSToLabel PRIMARY KEY (ColumnKey)
)
GO

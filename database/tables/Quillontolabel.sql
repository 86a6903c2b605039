-- Which custom caption a criterion takes. Read by position.
IF OBJECT_ID('dbo.Quillontolabel', 'U') IS NULL
CREATE TABLE dbo.Quillontolabel (
    ColumnKey  int NOT NULL,
    ScreenName nvarchar(50) NULL,
    FieldName  nvarchar(50) NULL,
    CONSTRAINT PK_Quillontolabel PRIMARY KEY (ColumnKey)
)
GO

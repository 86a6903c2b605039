-- Fields of the imported line as they stood in the file. Rows are inserted by position.
IF OBJECT_ID('dbo.IMPORT_IIF_FIELDS', 'U') IS NULL
CREATE TABLE dbo.IMPORT_IIF_FIELDS (
    ImportKey   int NOT NULL,
    FieldNumber int NOT NULL,
    FieldValue  nvarchar(max) NULL,
    CONSTRAINT PK_IMPORT_IIF_FIELDS PRIMARY KEY (ImportKey, FieldNumber)
)
GO

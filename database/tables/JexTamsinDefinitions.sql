-- Texts of the evaluation forms. TamsinType: 0 merit, 1 satisfaction.
IF OBJECT_ID('dbo.JexTamsinDefinitions', 'U') IS NULL
CREATE TABLE dbo.JexTamsinDefinitions (
    TamsinType  tinyint NOT NULL,
    ComponentID nvarchar(50) NOT NULL,
    SequenceID  int NOT NULL,
    ColumnData  nvarchar(255) NULL,
    CONSTRAINT PK_JexTamsinDefinitions PRIMARY KEY (TamsinType, ComponentID, SequenceID)
)
GO

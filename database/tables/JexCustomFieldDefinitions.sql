-- User-defined fields of a screen. Screens read the columns by position.
IF OBJECT_ID('dbo.JexCustomFieldDefinitions', 'U') IS NULL
CREATE TABLE dbo.JexCustomFieldDefinitions (
    ComponentID      nvarchar(10) NOT NULL,
    ComponentType    char(1) NULL,
    Height           nvarchar(10) NULL,
    A_JexEwidth      nvarchar(10) NULL,
    A_JexLookupTable nvarchar(50) NULL,
    A_JexLookupType  nvarchar(1) NULL,
    A_JexDef         nvarchar(50) NULL,
    A_JexSColumn     char(1) NULL,
    Items            nvarchar(max) NULL,
    CONSTRAINT PK_JexCustomFieldDefinitions PRIMARY KEY (ComponentID)
)
GO

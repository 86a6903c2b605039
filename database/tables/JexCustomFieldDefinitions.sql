-- User-defined fields of a screen. Screens read the columns by position.
IF OBJECT_ID('dbo.JexCustomFieldDefinitions', 'U') IS NULL
CREATE TABLE dbo.JexCustomFieldDefinitions (
    ComponentID      varchar(10) NOT NULL,
    ComponentType    char(1) NULL,
    Height           varchar(10) NULL,
    A_JexEwidth      varchar(10) NULL,
    A_JexLookupTable varchar(50) NULL,
    A_JexLookupType  varchar(1) NULL,
    A_JexDef         varchar(50) NULL,
    A_JexSColumn     char(1) NULL,
    Items            varchar(8000) NULL,
    CONSTRAINT PK_JexCustomFieldDefinitions PRIMARY KEY (ComponentID)
)
GO

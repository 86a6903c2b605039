-- Values of user-defined fields. Rows are inserted by position.
IF OBJECT_ID('dbo.JexCustomFieldValues', 'U') IS NULL
CREATE TABLE dbo.JexCustomFieldValues (
    ComponentID  nvarchar(10) NOT NULL,
    ComponentKey nvarchar(20) NOT NULL,
    Value        nvarchar(max) NULL,
    CONSTRAINT PK_JexCustomFieldValues PRIMARY KEY (ComponentID, ComponentKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_JexCustomFieldValues_ComponentKey')
CREATE INDEX IX_JexCustomFieldValues_ComponentKey ON dbo.JexCustomFieldValues (ComponentKey)
GO

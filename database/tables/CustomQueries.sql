-- Queries that users have saved.
IF OBJECT_ID('dbo.CustomQueries', 'U') IS NULL
CREATE TABLE dbo.CustomQueries (
    Query_ID         int IDENTITY(1,1) NOT NULL,
    QueryDescription nvarchar(50) NULL,
    TheQuery         nvarchar(max) NULL,
    IsPublic         bit NOT NULL DEFAULT 0,
    UseExcel         bit NOT NULL DEFAULT 0,
    Format           nvarchar(10) NULL,
    UserOwner        nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CONSTRAINT PK_CustomQueries PRIMARY KEY (Query_ID)
)
GO

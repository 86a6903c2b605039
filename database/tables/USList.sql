-- Prospect lists.
IF OBJECT_ID('dbo.USList', 'U') IS NULL
CREATE TABLE dbo.USList (
    USListKey      int IDENTITY(1,1) NOT NULL,
    ListName       nvarchar(50) NULL,
    IsPublic       bit NOT NULL DEFAULT 0,
    IsExpanded     bit NOT NULL DEFAULT 0,
    IsMerge        bit NOT NULL DEFAULT 0,
    UserOwner      nvarchar(36) NULL,
    CreateDateTime datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_USList PRIMARY KEY (USListKey)
)
GO

-- Folders of the report list.
IF OBJECT_ID('dbo.CFG_REPORT_GROUP', 'U') IS NULL
CREATE TABLE dbo.CFG_REPORT_GROUP (
    Group_ID        int NOT NULL,
    PARENT_GROUP_ID int NULL,
    Description     nvarchar(100) NULL,
    DISPLAY_ORDER   int NULL DEFAULT 0,
    IS_EXPANDED     bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CFG_REPORT_GROUP PRIMARY KEY (Group_ID)
)
GO

-- Which report stands in which folder.
IF OBJECT_ID('dbo.CFG_Report_Group_Members', 'U') IS NULL
CREATE TABLE dbo.CFG_Report_Group_Members (
    REPORT_ID int NOT NULL,
    Group_ID  int NOT NULL,
    CONSTRAINT PK_CFG_Report_Group_Members PRIMARY KEY (REPORT_ID, Group_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_CFG_Report_Group_Members_Group_ID')
CREATE INDEX IX_CFG_Report_Group_Members_Group_ID ON dbo.CFG_Report_Group_Members (Group_ID)
GO

-- Skill groups of a service area.
IF OBJECT_ID('dbo.ChartToServiceArea', 'U') IS NULL
CREATE TABLE dbo.ChartToServiceArea (
    ServiceArea nvarchar(10) NOT NULL,
    SkillChart  nvarchar(10) NOT NULL,
    Sequence    int NOT NULL DEFAULT 1
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_ChartToServiceArea_ServiceArea')
CREATE INDEX IX_ChartToServiceArea_ServiceArea ON dbo.ChartToServiceArea (ServiceArea)
GO

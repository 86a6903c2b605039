-- Skills that an order asks for.
IF OBJECT_ID('dbo.OrderSkill', 'U') IS NULL
CREATE TABLE dbo.OrderSkill (
    ORDER_ID              char(8) NOT NULL,
    Skill_ID              nvarchar(9) NOT NULL,
    Years_Experience      decimal(9,2) NULL,
    Actual_Job_Experience bit NOT NULL DEFAULT 0,
    Confidence            nvarchar(10) NULL,
    Comment               nvarchar(254) NULL,
    CONSTRAINT PK_OrderSkill PRIMARY KEY (ORDER_ID, Skill_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderSkill_Skill_ID')
CREATE INDEX IX_OrderSkill_Skill_ID ON dbo.OrderSkill (Skill_ID)
GO

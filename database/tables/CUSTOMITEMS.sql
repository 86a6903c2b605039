-- Records that the directed-add wizard can walk through.
IF OBJECT_ID('dbo.CUSTOMITEMS', 'U') IS NULL
CREATE TABLE dbo.CUSTOMITEMS (
    Code        nvarchar(20) NOT NULL,
    Description nvarchar(50) NULL,
    CONSTRAINT PK_CUSTOMITEMS PRIMARY KEY (Code)
)
GO

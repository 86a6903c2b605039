-- Records that the directed-add wizard can walk through.
IF OBJECT_ID('dbo.CUSTOMITEMS', 'U') IS NULL
CREATE TABLE dbo.CUSTOMITEMS (
    Code        varchar(20) NOT NULL,
    Description varchar(50) NULL,
    CONSTRAINT PK_CUSTOMITEMS PRIMARY KEY (Code)
)
GO

-- Configuration keys. DataType: S text, I whole number, Y yes/no, M money.
IF OBJECT_ID('dbo.JexSysConfig', 'U') IS NULL
CREATE TABLE dbo.JexSysConfig (
    ConfigKey     nvarchar(255) NOT NULL,
    DataType      char(1) NULL,
    ValueString   nvarchar(max) NULL,
    IsJexOnly     bit NOT NULL DEFAULT 0,
    Description   nvarchar(1000) NULL,
    IsGenerateKey bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_JexSysConfig PRIMARY KEY (ConfigKey)
)
GO
DENY INSERT, UPDATE, DELETE ON dbo.JexSysConfig TO KORVEL_USER
GO

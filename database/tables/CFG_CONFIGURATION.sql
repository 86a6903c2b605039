-- The one row that describes this database. DatabaseType T marks a training database.
IF OBJECT_ID('dbo.CFG_CONFIGURATION', 'U') IS NULL
CREATE TABLE dbo.CFG_CONFIGURATION (
    ConfigurationKey       int NOT NULL DEFAULT 1,
    DatabaseType           char(1) NOT NULL DEFAULT 'P',
    BuildMarketing         nvarchar(50) NULL,
    BuildVersionSQL        nvarchar(50) NULL,
    DynamicsServerName     nvarchar(128) NULL,
    BranchSecurityPassword nvarchar(50) NULL,
    PayrollTaxVersion      nvarchar(10) NULL,
    RightsVersion          int NOT NULL DEFAULT 0,
    CONSTRAINT PK_CFG_CONFIGURATION PRIMARY KEY (ConfigurationKey)
)
GO
DENY INSERT, UPDATE, DELETE ON dbo.CFG_CONFIGURATION TO KORVEL_USER
GO

-- The one row that describes this database. DatabaseType T marks a training database.
IF OBJECT_ID('dbo.CFG_CONFIGURATION', 'U') IS NULL
CREATE TABLE dbo.CFG_CONFIGURATION (
    ConfigurationKey       int NOT NULL DEFAULT 1,
    DatabaseType           char(1) NOT NULL DEFAULT 'P',
    BuildMarketing         varchar(50) NULL,
    BuildVersionSQL        varchar(50) NULL,
    DynamicsServerName     varchar(128) NULL,
    BranchSecurityPassword varchar(50) NULL,
    PayrollTaxVersion      varchar(10) NULL,
    CONSTRAINT PK_CFG_CONFIGURATION PRIMARY KEY (ConfigurationKey)
)
GO
DENY INSERT, UPDATE, DELETE ON dbo.CFG_CONFIGURATION TO KORVEL_USER
GO

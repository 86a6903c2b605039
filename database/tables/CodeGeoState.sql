-- States.
IF OBJECT_ID('dbo.CodeGeoState', 'U') IS NULL
CREATE TABLE dbo.CodeGeoState (
    StateCode   varchar(4) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    FIPSState   varchar(2) NULL,
    CONSTRAINT PK_CodeGeoState PRIMARY KEY (StateCode)
)
GO

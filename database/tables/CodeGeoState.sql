-- States.
IF OBJECT_ID('dbo.CodeGeoState', 'U') IS NULL
CREATE TABLE dbo.CodeGeoState (
    StateCode   nvarchar(4) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    FIPSState   nvarchar(2) NULL,
    CONSTRAINT PK_CodeGeoState PRIMARY KEY (StateCode)
)
GO

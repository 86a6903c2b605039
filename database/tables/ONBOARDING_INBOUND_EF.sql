-- Data files of the onboarding service.
IF OBJECT_ID('dbo.ONBOARDING_INBOUND_EF', 'U') IS NULL
CREATE TABLE dbo.ONBOARDING_INBOUND_EF (
    inbound_filename nvarchar(255) NOT NULL,
    is_processed     bit NOT NULL DEFAULT 0,
    IsBadFile        bit NOT NULL DEFAULT 0,
    FileBody         image NULL,
    create_timestamp datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_ONBOARDING_INBOUND_EF PRIMARY KEY (inbound_filename)
)
GO

-- Documents of the onboarding service; the one byte 0 is an empty document.
IF OBJECT_ID('dbo.ONBOARDING_INBOUND_OBJECTS', 'U') IS NULL
CREATE TABLE dbo.ONBOARDING_INBOUND_OBJECTS (
    inbound_filename nvarchar(255) NOT NULL,
    is_processed     bit NOT NULL DEFAULT 0,
    IsBadFile        bit NOT NULL DEFAULT 0,
    value            varbinary(max) NULL,
    create_timestamp datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_ONBOARDING_INBOUND_OBJECTS PRIMARY KEY (inbound_filename)
)
GO
-- Social security numbers and bank accounts are among it: procedures ask who wants to know.
DENY SELECT ON dbo.ONBOARDING_INBOUND_OBJECTS (value) TO KORVEL_USER
GO

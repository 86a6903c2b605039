-- Fields of such a record.
IF OBJECT_ID('dbo.ONBOARDING_INBOUND_VALUES', 'U') IS NULL
CREATE TABLE dbo.ONBOARDING_INBOUND_VALUES (
    ValueKey              int IDENTITY(1,1) NOT NULL,
    onboarding_inbound_id int NOT NULL,
    onboarding_vendor_id  nvarchar(10) NULL,
    field_name            nvarchar(100) NOT NULL,
    value                 nvarchar(max) NULL,
    CONSTRAINT PK_ONBOARDING_INBOUND_VALUES PRIMARY KEY (ValueKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_ONBOARDING_INBOUND_VALUES_onboarding_inbound_id')
CREATE INDEX IX_ONBOARDING_INBOUND_VALUES_onboarding_inbound_id ON dbo.ONBOARDING_INBOUND_VALUES (onboarding_inbound_id)
GO
-- Social security numbers and bank accounts are among it: procedures ask who wants to know.
DENY SELECT ON dbo.ONBOARDING_INBOUND_VALUES TO KORVEL_USER
GO

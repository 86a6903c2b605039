-- States of the onboarding service.
IF OBJECT_ID('dbo.ONBOARDING_STATUS_CODES', 'U') IS NULL
CREATE TABLE dbo.ONBOARDING_STATUS_CODES (
    onboarding_status_id nvarchar(10) NOT NULL,
    name                 nvarchar(100) NULL,
    CONSTRAINT PK_ONBOARDING_STATUS_CODES PRIMARY KEY (onboarding_status_id)
)
GO

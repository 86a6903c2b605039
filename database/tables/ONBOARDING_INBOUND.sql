-- Records that were read from the data files of the onboarding service.
IF OBJECT_ID('dbo.ONBOARDING_INBOUND', 'U') IS NULL
CREATE TABLE dbo.ONBOARDING_INBOUND (
    onboarding_inbound_id int IDENTITY(1,1) NOT NULL,
    onboarding_vendor_id  nvarchar(10) NULL,
    inbound_filename      nvarchar(255) NULL,
    employee_id           char(8) NULL,
    create_timestamp      datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_ONBOARDING_INBOUND PRIMARY KEY (onboarding_inbound_id)
)
GO

-- Files for the onboarding services. The transfer, a process of its own, takes them from here.
IF OBJECT_ID('dbo.ONBOARDING_OUTBOUND', 'U') IS NULL
CREATE TABLE dbo.ONBOARDING_OUTBOUND (
    outbound_filename nvarchar(255) NOT NULL,
    FileBody          nvarchar(max) NULL,
    create_timestamp  datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_ONBOARDING_OUTBOUND PRIMARY KEY (outbound_filename)
)
GO

-- Answers to the question about military service.
IF OBJECT_ID('dbo.OFCCP_VETERAN_PRE_OFFER_CODES', 'U') IS NULL
CREATE TABLE dbo.OFCCP_VETERAN_PRE_OFFER_CODES (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(254) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_OFCCP_VETERAN_PRE_OFFER_CODES PRIMARY KEY (Code)
)
GO

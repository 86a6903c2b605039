-- Telephone companies and the domains of their text gateways.
IF OBJECT_ID('dbo.CodeSMSCarrier', 'U') IS NULL
CREATE TABLE dbo.CodeSMSCarrier (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(50) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    DomainName  nvarchar(30) NULL,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeSMSCarrier PRIMARY KEY (Code)
)
GO

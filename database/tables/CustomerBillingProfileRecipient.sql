-- Who gets a copy of the invoices of a billing profile by e-mail.
IF OBJECT_ID('dbo.CustomerBillingProfileRecipient', 'U') IS NULL
CREATE TABLE dbo.CustomerBillingProfileRecipient (
    BillingProfileKey char(8) NOT NULL,
    SequenceKey       tinyint NOT NULL,
    InternetSMTPEmail nvarchar(100) NOT NULL,
    CONSTRAINT PK_CustomerBillingProfileRecipient PRIMARY KEY (BillingProfileKey, SequenceKey)
)
GO

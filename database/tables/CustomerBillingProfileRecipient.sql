-- Further e-mail addresses that get a copy of the invoices, at most nine.
IF OBJECT_ID('dbo.CustomerBillingProfileRecipient', 'U') IS NULL
CREATE TABLE dbo.CustomerBillingProfileRecipient (
    BillingProfileKey char(8) NOT NULL,
    Position          tinyint NOT NULL,
    InternetSMTPEmail varchar(100) NOT NULL,
    CONSTRAINT PK_CustomerBillingProfileRecipient PRIMARY KEY (BillingProfileKey, Position)
)
GO

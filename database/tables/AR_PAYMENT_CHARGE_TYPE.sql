-- Kinds of credit cards.
IF OBJECT_ID('dbo.AR_PAYMENT_CHARGE_TYPE', 'U') IS NULL
CREATE TABLE dbo.AR_PAYMENT_CHARGE_TYPE (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(50) NULL,
    CONSTRAINT PK_AR_PAYMENT_CHARGE_TYPE PRIMARY KEY (Code)
)
GO

-- Totals of a customer, kept up to date as invoices and payments are posted.
IF OBJECT_ID('dbo.AR_CUSTOMER_SUMMARY', 'U') IS NULL
CREATE TABLE dbo.AR_CUSTOMER_SUMMARY (
    CustomerKey         char(8) NOT NULL,
    YTDHours            decimal(12,2) NULL,
    YTDSales            money NULL,
    YTDCost             money NULL,
    HTDHours            decimal(12,2) NULL,
    HTDSales            money NULL,
    HTDCost             money NULL,
    Balance             money NULL,
    InvoiceFirstDate    datetime NULL,
    TransactionLastDate datetime NULL,
    PaymentLastDate     datetime NULL,
    PaymentLastAmount   money NULL,
    DaysToPayHTD        int NULL,
    DaysToPayYTD        int NULL,
    AgingBin1           money NULL,
    AgingBin2           money NULL,
    AgingBin3           money NULL,
    AgingBin4           money NULL,
    CONSTRAINT PK_AR_CUSTOMER_SUMMARY PRIMARY KEY (CustomerKey)
)
GO

-- How invoices reach the customer.
IF OBJECT_ID('dbo.AR_INVOICE_DELIVERY_METHODS', 'U') IS NULL
CREATE TABLE dbo.AR_INVOICE_DELIVERY_METHODS (
    delivery_method             nvarchar(3) NOT NULL,
    delivery_method_description nvarchar(50) NULL,
    CONSTRAINT PK_AR_INVOICE_DELIVERY_METHODS PRIMARY KEY (delivery_method)
)
GO

-- Purchase orders of a customer and how much of them is used.
IF OBJECT_ID('dbo.CUSTOMER_PO_TRACKING', 'U') IS NULL
CREATE TABLE dbo.CUSTOMER_PO_TRACKING (
    CustomerKey     char(8) NOT NULL,
    PurchaseOrder   nvarchar(50) NOT NULL,
    IsVisible       bit NOT NULL DEFAULT 1,
    Description30   nvarchar(30) NULL,
    ValidDateBegin  datetime NULL,
    ValidDateEnd    datetime NULL,
    LimitAmount     money NULL DEFAULT 0,
    UsedAmount      money NULL DEFAULT 0,
    UsedPercent     decimal(9,2) NULL DEFAULT 0,
    UsedDateLast    datetime NULL,
    RemainingAmount money NULL DEFAULT 0,
    RemainingDate   datetime NULL,
    CONSTRAINT PK_CUSTOMER_PO_TRACKING PRIMARY KEY (CustomerKey, PurchaseOrder)
)
GO

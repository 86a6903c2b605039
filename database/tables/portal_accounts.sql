-- Accounts of the web portal.
IF OBJECT_ID('dbo.portal_accounts', 'U') IS NULL
CREATE TABLE dbo.portal_accounts (
    account_id                nvarchar(100) NOT NULL,
    registration_timestamp    datetime NULL,
    employee_is_enabled       bit NOT NULL DEFAULT 0,
    contact_is_enabled        bit NOT NULL DEFAULT 0,
    contact_visible_bill_rate bit NOT NULL DEFAULT 0,
    contact_order_access      nvarchar(10) NULL,
    contact_ar_access         nvarchar(10) NULL,
    CONSTRAINT PK_portal_accounts PRIMARY KEY (account_id)
)
GO

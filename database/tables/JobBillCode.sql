-- Job titles by which orders are billed.
IF OBJECT_ID('dbo.JobBillCode', 'U') IS NULL
CREATE TABLE dbo.JobBillCode (
    Billing_Code        nvarchar(10) NOT NULL,
    Billing_Description nvarchar(50) NULL,
    job_description     nvarchar(max) NULL,
    IsVisible           bit NOT NULL DEFAULT 1,
    Service_Area        nvarchar(10) NULL,
    wages_account       int NULL,
    wages_subaccount    nvarchar(30) NULL,
    sales_account       int NULL,
    sales_subaccount    nvarchar(30) NULL,
    CONSTRAINT PK_JobBillCode PRIMARY KEY (Billing_Code)
)
GO

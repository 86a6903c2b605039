-- Job titles by which orders are billed.
IF OBJECT_ID('dbo.JobBillCode', 'U') IS NULL
CREATE TABLE dbo.JobBillCode (
    Billing_Code        varchar(10) NOT NULL,
    Billing_Description varchar(50) NULL,
    job_description     varchar(4096) NULL,
    IsVisible           bit NOT NULL DEFAULT 1,
    Service_Area        varchar(10) NULL,
    wages_account       int NULL,
    wages_subaccount    varchar(30) NULL,
    sales_account       int NULL,
    sales_subaccount    varchar(30) NULL,
    CONSTRAINT PK_JobBillCode PRIMARY KEY (Billing_Code)
)
GO

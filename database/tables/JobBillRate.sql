-- Pay and bill rates of a job title in a branch.
IF OBJECT_ID('dbo.JobBillRate', 'U') IS NULL
CREATE TABLE dbo.JobBillRate (
    Billing_Code nvarchar(10) NOT NULL,
    Branch_ID    nvarchar(8) NOT NULL,
    Pay_Rate_A   money NULL DEFAULT 0,
    Pay_Rate_B   money NULL DEFAULT 0,
    Pay_Rate_C   money NULL DEFAULT 0,
    Bill_Rate_A  money NULL DEFAULT 0,
    Bill_Rate_B  money NULL DEFAULT 0,
    Bill_Rate_C  money NULL DEFAULT 0,
    WCCode       nvarchar(10) NULL,
    IsVisible    bit NOT NULL DEFAULT 1,
    IsCareer     bit NOT NULL DEFAULT 0,
    MarkupRG     money NULL DEFAULT 0,
    MarkupOT     money NULL DEFAULT 0,
    MarkupDT     money NULL DEFAULT 0,
    MarginRG     money NULL DEFAULT 0,
    MarginOT     money NULL DEFAULT 0,
    MarginDT     money NULL DEFAULT 0,
    MarginWARN   money NULL DEFAULT 0,
    CONSTRAINT PK_JobBillRate PRIMARY KEY (Billing_Code, Branch_ID)
)
GO

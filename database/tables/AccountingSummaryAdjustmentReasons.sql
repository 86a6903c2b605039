-- Why an amount was moved in the accounting summary. ClientCost: 0 profit, 1 reserve, 2 both.
IF OBJECT_ID('dbo.AccountingSummaryAdjustmentReasons', 'U') IS NULL
CREATE TABLE dbo.AccountingSummaryAdjustmentReasons (
    Reason_ID          int IDENTITY(1,1) NOT NULL,
    Reason_Code        nvarchar(20) NULL,
    Reason             nvarchar(50) NULL,
    IsReserve          bit NOT NULL DEFAULT 0,
    ClientCost         tinyint NULL DEFAULT 0,
    IsJEXOnly          bit NOT NULL DEFAULT 0,
    Account            int NULL DEFAULT 0,
    Subaccount         int NULL DEFAULT 0,
    IsClientSubaccount bit NOT NULL DEFAULT 0,
    SortOrder          int NULL DEFAULT 1,
    ReportGroup        int NULL,
    CONSTRAINT PK_AccountingSummaryAdjustmentReasons PRIMARY KEY (Reason_ID)
)
GO

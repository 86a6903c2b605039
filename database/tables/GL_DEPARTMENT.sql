-- Departments of the ledger; for a payroll service each is a client with its fees.
IF OBJECT_ID('dbo.GL_DEPARTMENT', 'U') IS NULL
CREATE TABLE dbo.GL_DEPARTMENT (
    Department                      int NOT NULL,
    Description                     nvarchar(50) NULL,
    Invoice_Date_Day                tinyint NOT NULL DEFAULT 1,
    Invoice_Date_Calculate_InPast   bit NOT NULL DEFAULT 0,
    Period_End_Date                 datetime NULL,
    Inception_Date                  datetime NULL,
    Renewal_Date                    datetime NULL,
    Contract_Agreement_Months       int NULL,
    IsMoneyOnly                     bit NOT NULL DEFAULT 0,
    IsFullService                   bit NOT NULL DEFAULT 1,
    IsServiceOnly                   bit NOT NULL DEFAULT 0,
    IsDailyPay                      bit NOT NULL DEFAULT 0,
    Invoice_Header_Comment_1        nvarchar(200) NULL,
    Invoice_Header_Comment_2        nvarchar(200) NULL,
    Invoice_Header_Comment_3        nvarchar(200) NULL,
    Invoice_Header_Comment_4        nvarchar(200) NULL,
    LockBox_Name                    nvarchar(100) NULL,
    Profit_To_Reserve               nvarchar(3) NULL,
    vendor_id                       char(8) NULL,
    IsUseReserve                    bit NOT NULL DEFAULT 1,
    IsInterestInvoice               bit NOT NULL DEFAULT 0,
    WorkerComp_Flat_Amount          money NULL,
    LateFees_Over_Days_1            int NULL,
    LateFees_Percent_1              decimal(9,3) NULL,
    LateFees_IsPerDay_1             bit NOT NULL DEFAULT 0,
    LateFees_Over_Days_2            int NULL,
    LateFees_Percent_2              decimal(9,3) NULL,
    LateFees_IsPerDay_2             bit NOT NULL DEFAULT 0,
    LateFees_Over_Days_3            int NULL,
    LateFees_Percent_3              decimal(9,3) NULL,
    LateFees_IsPerDay_3             bit NOT NULL DEFAULT 0,
    LateFees_Over_Days_4            int NULL,
    LateFees_Percent_4              decimal(9,3) NULL,
    LateFees_IsPerDay_4             bit NOT NULL DEFAULT 0,
    LateFees_Over_Days_5            int NULL,
    LateFees_Percent_5              decimal(9,3) NULL,
    LateFees_IsPerDay_5             bit NOT NULL DEFAULT 0,
    LateFees_Over_Days_6            int NULL,
    LateFees_Percent_6              decimal(9,3) NULL,
    LateFees_IsPerDay_6             bit NOT NULL DEFAULT 0,
    LateFees_Over_Days_7            int NULL,
    LateFees_Percent_7              decimal(9,3) NULL,
    LateFees_IsPerDay_7             bit NOT NULL DEFAULT 0,
    LateFees_Over_Days_8            int NULL,
    LateFees_Percent_8              decimal(9,3) NULL,
    LateFees_IsPerDay_8             bit NOT NULL DEFAULT 0,
    FastPay_Option1_Percent         decimal(9,5) NULL,
    FastPay_Option1_NumOfDays       int NULL,
    FastPay_Option2_Percent         decimal(9,5) NULL,
    FastPay_Option2_NumOfDays       int NULL,
    Bad_Debt_Flat_Amount_Fee        money NULL,
    Bad_Debt_Flat_Percent_TotalBill decimal(9,5) NULL,
    Bad_Debt_Reserve_Custom_Rate    decimal(9,5) NULL,
    CONSTRAINT PK_GL_DEPARTMENT PRIMARY KEY (Department)
)
GO
-- Older databases could only say yes or no here: a Sunday.
DECLARE @default nvarchar(200)
IF EXISTS (SELECT * FROM INFORMATION_SCHEMA.COLUMNS WHERE TABLE_NAME = 'GL_DEPARTMENT' AND COLUMN_NAME = 'Invoice_Date_Day' AND DATA_TYPE = 'bit')
BEGIN
  SELECT @default = OBJECT_NAME(default_object_id) FROM sys.columns WHERE object_id = OBJECT_ID('dbo.GL_DEPARTMENT') AND name = 'Invoice_Date_Day'
  EXEC ('ALTER TABLE dbo.GL_DEPARTMENT DROP CONSTRAINT ' + @default)
  ALTER TABLE dbo.GL_DEPARTMENT ALTER COLUMN Invoice_Date_Day tinyint NOT NULL
  ALTER TABLE dbo.GL_DEPARTMENT ADD DEFAULT 1 FOR Invoice_Date_Day
END
GO

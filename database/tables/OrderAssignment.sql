-- Who works on which order, since when and at which rates. Without End_Actual_Date the assignment is open. DNSBCode:
-- 0 may be sent back, 1 not to the division, 2 not to the customer, 3 does not want to return.
IF OBJECT_ID('dbo.OrderAssignment', 'U') IS NULL
CREATE TABLE dbo.OrderAssignment (
    Assignment_ID               char(8) NOT NULL,
    AssignmentNumber            int NULL DEFAULT 0,
    Order_ID                    char(8) NULL,
    Employee_ID                 char(8) NULL,
    Customer_ID                 char(8) NULL,
    Division_ID                 char(8) NULL,
    DNSBCode                    tinyint NOT NULL DEFAULT 0,
    Start_DateTime              datetime NULL,
    Schedule_Weekly_Hours       decimal(9,2) NULL,
    Schedule                    nvarchar(255) NULL,
    ScheduleHoursTotal          int NULL,
    End_Estimate_Date           datetime NULL,
    End_Estimate_Comment        nvarchar(255) NULL,
    End_Actual_Date             datetime NULL,
    End_Actual_Reason           nvarchar(10) NULL,
    End_Actual_Comment          nvarchar(254) NULL,
    IsBookedSoft                bit NOT NULL DEFAULT 0,
    RateRGPay                   money NULL DEFAULT 0,
    RateRGBill                  money NULL DEFAULT 0,
    RateOTPay                   money NULL DEFAULT 0,
    RateOTBill                  money NULL DEFAULT 0,
    RateDTPay                   money NULL DEFAULT 0,
    RateDTBill                  money NULL DEFAULT 0,
    VendorKey                   char(8) NULL,
    RateRGVendor                money NULL,
    RateOTVendor                money NULL,
    RateDTVendor                money NULL,
    TempToHire_Billing          money NULL,
    Career_Fee                  money NULL,
    InvoiceField01Data          nvarchar(50) NULL,
    InvoiceField02Data          nvarchar(50) NULL,
    InvoiceField03Data          nvarchar(50) NULL,
    PurchaseOrder               nvarchar(50) NULL,
    ClassCode                   nvarchar(50) NULL,
    ACAFee_Amount               money NULL DEFAULT 0,
    ACAFee_IsPercentOrAmount    nvarchar(4) NULL DEFAULT 'A',
    EmployeeTaxState            nvarchar(4) NULL,
    EmployeeTaxLocal            nvarchar(20) NULL,
    CommissionUser              nvarchar(36) NULL,
    OwnerUser                   nvarchar(36) NULL,
    CommissionPlan              nvarchar(10) NULL,
    Recruiter1                  nvarchar(36) NULL,
    Recruiter2                  nvarchar(36) NULL,
    Sales1                      nvarchar(36) NULL,
    Sales2                      nvarchar(36) NULL,
    Recruit1Branch              nvarchar(8) NULL,
    Recruit2Branch              nvarchar(8) NULL,
    Sales1Branch                nvarchar(8) NULL,
    Sales2Branch                nvarchar(8) NULL,
    Recruit1Pct                 decimal(6,3) NULL DEFAULT 0,
    Recruit2Pct                 decimal(6,3) NULL DEFAULT 0,
    Sales1Pct                   decimal(6,3) NULL DEFAULT 0,
    Sales2Pct                   decimal(6,3) NULL DEFAULT 0,
    IsCommApproved              bit NOT NULL DEFAULT 0,
    SOC_Code                    nvarchar(10) NULL,
    ZozuDudidId                 int NULL DEFAULT 0,
    UserDefined1                nvarchar(75) NULL,
    userdefined2                nvarchar(75) NULL,
    userdefined3                nvarchar(75) NULL,
    Tamsin_Merit_Printed        datetime NULL,
    Tamsin_Satisfaction_Printed datetime NULL,
    cost_pay_hourly             decimal(9,3) NULL DEFAULT 0,
    cost_pay_percent            decimal(9,3) NULL DEFAULT 0,
    CreateDatetime              datetime NOT NULL DEFAULT GETDATE(),
    CreateUser                  nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ModifyDatetime              datetime NOT NULL DEFAULT GETDATE(),
    ModifyUser                  nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CONSTRAINT PK_OrderAssignment PRIMARY KEY (Assignment_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderAssignment_Order')
CREATE INDEX IX_OrderAssignment_Order ON dbo.OrderAssignment (Order_ID, End_Actual_Date)
GO
IF EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderAssignment_Order_ID')
DROP INDEX IX_OrderAssignment_Order_ID ON dbo.OrderAssignment
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderAssignment_Employee_ID')
CREATE INDEX IX_OrderAssignment_Employee_ID ON dbo.OrderAssignment (Employee_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderAssignment_Customer_ID')
CREATE INDEX IX_OrderAssignment_Customer_ID ON dbo.OrderAssignment (Customer_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderAssignment_Division_ID')
CREATE INDEX IX_OrderAssignment_Division_ID ON dbo.OrderAssignment (Division_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderAssignment_AssignmentNumber')
CREATE INDEX IX_OrderAssignment_AssignmentNumber ON dbo.OrderAssignment (AssignmentNumber)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderAssignment_End_Actual_Date')
CREATE INDEX IX_OrderAssignment_End_Actual_Date ON dbo.OrderAssignment (End_Actual_Date)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderAssignment_Start_DateTime')
CREATE INDEX IX_OrderAssignment_Start_DateTime ON dbo.OrderAssignment (Start_DateTime)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderAssignment_UserDefined1')
CREATE INDEX IX_OrderAssignment_UserDefined1 ON dbo.OrderAssignment (UserDefined1)
GO

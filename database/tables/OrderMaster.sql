-- Job orders. OrderType T temporary, C career, which also has a row in OrderCareer. The counts of assignments are
-- kept by the trigger on OrderAssignment.
IF OBJECT_ID('dbo.OrderMaster', 'U') IS NULL
CREATE TABLE dbo.OrderMaster (
    Order_ID                           char(8) NOT NULL,
    OrderType                          nvarchar(2) NULL DEFAULT 'T',
    Status                             nvarchar(10) NULL DEFAULT '1',
    Customer_ID                        char(8) NULL,
    Division_ID                        char(8) NULL,
    branch_id                          nvarchar(8) NULL,
    BillingProfileKey                  char(8) NULL,
    Position_Title                     nvarchar(50) NULL,
    Job_Description                    nvarchar(max) NULL,
    End_Actual_Reason                  nvarchar(10) NULL,
    Supplement_ID                      char(8) NULL,
    TakenContactKey                    char(8) NULL,
    TakenComment                       nvarchar(75) NULL,
    StartContactKey                    char(8) NULL,
    StartComment                       nvarchar(75) NULL,
    SupervisorContactKey               char(8) NULL,
    SupervisorComment                  nvarchar(75) NULL,
    ScheduleHoursTotal                 int NULL DEFAULT 0,
    ZozuDudidId                        int NULL DEFAULT 0,
    Start_DateTime                     datetime NULL,
    End_Estimate_Date                  datetime NULL,
    End_Estimate_Comment               nvarchar(255) NULL,
    Schedule_Weekly_Hours              decimal(9,2) NULL,
    schedule                           nvarchar(255) NULL,
    quantity_needed                    int NULL DEFAULT 1,
    Quantity_Active_Count              int NOT NULL DEFAULT 0,
    Assignment_Active_SoftBooked_Count int NOT NULL DEFAULT 0,
    Billing_Code                       nvarchar(10) NULL,
    WCCode                             nvarchar(10) NULL,
    PurchaseOrder                      nvarchar(50) NULL,
    TaxSchedule                        nvarchar(15) NULL,
    UCState                            nvarchar(4) NULL,
    LocalTaxCode                       nvarchar(20) NULL,
    CommissionUser                     nvarchar(36) NULL,
    CommissionPlan                     nvarchar(10) NULL,
    Sales_Type                         nvarchar(10) NULL,
    InvoiceField01Data                 nvarchar(50) NULL,
    InvoiceField02Data                 nvarchar(50) NULL,
    InvoiceField03Data                 nvarchar(50) NULL,
    InvoiceField01Required             bit NULL,
    InvoiceField02Required             bit NULL,
    InvoiceField03Required             bit NULL,
    PurchaseOrderRequired              bit NULL,
    Minumum_Hours_Waived               bit NOT NULL DEFAULT 0,
    RateRGPay                          money NULL DEFAULT 0,
    RateRGBill                         money NULL DEFAULT 0,
    RateOTPay                          money NULL DEFAULT 0,
    RateOTBill                         money NULL DEFAULT 0,
    RateDTPay                          money NULL DEFAULT 0,
    RateDTBill                         money NULL DEFAULT 0,
    Processing_Comment                 nvarchar(254) NULL,
    ACAFee_Amount                      money NULL DEFAULT 0,
    ACAFee_IsPercentOrAmount           nvarchar(4) NULL DEFAULT 'A',
    SickPlan                           nvarchar(25) NULL DEFAULT 'NONE',
    VacationPlan                       nvarchar(25) NULL DEFAULT 'NONE',
    Essential_functions                nvarchar(254) NULL,
    worksite_comment                   nvarchar(254) NULL,
    UserDefined1                       nvarchar(50) NULL,
    UserDefined2                       nvarchar(50) NULL,
    UserDefined3                       nvarchar(50) NULL,
    Lower_SalaryRange                  money NULL,
    Upper_SalaryRange                  money NULL,
    TempToHire_Billing                 money NULL,
    Career_Fee                         money NULL,
    Client_Job_Title                   nvarchar(50) NULL,
    Method_Payment                     nvarchar(10) NULL,
    PlacementTemporary                 bit NOT NULL DEFAULT 0,
    PlacementTemporaryToHire           bit NOT NULL DEFAULT 0,
    PlacementCareer                    bit NOT NULL DEFAULT 0,
    PlacementContract                  bit NOT NULL DEFAULT 0,
    PlacementOther                     bit NOT NULL DEFAULT 0,
    PlacementComment                   nvarchar(75) NULL,
    Confidence                         nvarchar(10) NULL,
    Years_Experience                   decimal(9,2) NULL,
    Industry_Code                      nvarchar(10) NULL,
    DOT_Code                           nvarchar(11) NULL,
    SOC_Code                           nvarchar(10) NULL,
    Service_Area                       nvarchar(10) NULL,
    Specialty                          nvarchar(50) NULL,
    WebIsPublished                     bit NOT NULL DEFAULT 0,
    WebSMTPEmailReply                  nvarchar(100) NULL,
    WebPublishDate                     datetime NULL,
    WebPublishDescription              nvarchar(max) NULL,
    OrselIsExpenseAllowed              bit NOT NULL DEFAULT 0,
    OrselApproverSMTP                  nvarchar(100) NULL,
    OrselGroupID                       nvarchar(30) NULL,
    OrselTemplateID                    int NULL DEFAULT 0,
    End_Actual_date                    datetime NULL,
    End_actual_comment                 nvarchar(254) NULL,
    User_Taken                         nvarchar(36) NULL,
    User_Owner                         nvarchar(36) NULL,
    Taken_DateTime                     datetime NULL DEFAULT GETDATE(),
    ApprovalPending                    datetime NULL,
    ApprovalPendingType                nvarchar(10) NULL,
    EngageLetterSigned                 bit NOT NULL DEFAULT 0,
    Performance_Call_Frequency         nvarchar(10) NULL,
    Order_Reason                       nvarchar(10) NULL,
    IsJobLibrary                       bit NOT NULL DEFAULT 0,
    pipeline_stage                     nvarchar(10) NULL DEFAULT 'NEW',
    pipeline_probability               int NULL DEFAULT 10,
    BridgePathLinkage                  nvarchar(50) NULL,
    DF_JobExperience                   nvarchar(max) NULL,
    DF_JobSponsorship                  bit NOT NULL DEFAULT 0,
    DF_JobRelocate                     bit NOT NULL DEFAULT 0,
    DF_JobEmployType                   nvarchar(4) NULL,
    DF_JobCategory                     nvarchar(10) NULL,
    DF_JobSubCategory                  nvarchar(4) NULL,
    DF_JobEducation                    nvarchar(4) NULL,
    DF_JobYearsExperience              nvarchar(4) NULL,
    DF_JobTravel                       nvarchar(4) NULL,
    DF_PostToCareerBuilder             bit NOT NULL DEFAULT 0,
    DF_PostToDice                      bit NOT NULL DEFAULT 0,
    DF_PostToMonster                   bit NOT NULL DEFAULT 0,
    DF_PostToHotJobs                   bit NOT NULL DEFAULT 0,
    DF_JobPublishCreateDate            datetime NULL,
    DF_JobPublishLastUpdated           datetime NULL,
    DF_JobPublishInactivateDate        datetime NULL,
    DF_JobAutoExpireDate               datetime NULL,
    wrenlow_posting_begin_date         datetime NULL,
    wrenlow_posting_end_date           datetime NULL,
    wrenlow_posting_title              nvarchar(50) NULL,
    wrenlow_posting_rate_from          money NULL,
    wrenlow_posting_rate_to            money NULL,
    wrenlow_posting_reply_to           nvarchar(36) NULL,
    IsQuickAddList                     bit NOT NULL DEFAULT 0,
    VMS_ID                             nvarchar(50) NULL,
    WCState                            nvarchar(4) NULL,
    wrenlow_posting_status             nvarchar(3) NULL,
    CreateDatetime                     datetime NOT NULL DEFAULT GETDATE(),
    CreateUser                         nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ModifyDatetime                     datetime NOT NULL DEFAULT GETDATE(),
    ModifyUser                         nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CONSTRAINT PK_OrderMaster PRIMARY KEY (Order_ID),
    CONSTRAINT FK_OrderMaster_WorksiteSupplement FOREIGN KEY (Supplement_ID) REFERENCES dbo.WorksiteSupplement (Supplement_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderMaster_Division_ID')
CREATE INDEX IX_OrderMaster_Division_ID ON dbo.OrderMaster (Division_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderMaster_Customer_ID')
CREATE INDEX IX_OrderMaster_Customer_ID ON dbo.OrderMaster (Customer_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderMaster_branch_id')
CREATE INDEX IX_OrderMaster_branch_id ON dbo.OrderMaster (branch_id)
GO
-- What searches by criteria always ask for: they need not read the whole table, and find the orders by their numbers.
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderMaster_Criteria')
CREATE INDEX IX_OrderMaster_Criteria
ON dbo.OrderMaster (Status, Order_ID, CreateDatetime, OrderType, branch_id, Customer_ID)
GO
IF EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderMaster_Status') DROP INDEX IX_OrderMaster_Status ON dbo.OrderMaster
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderMaster_BillingProfileKey')
CREATE INDEX IX_OrderMaster_BillingProfileKey ON dbo.OrderMaster (BillingProfileKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderMaster_Taken_DateTime')
CREATE INDEX IX_OrderMaster_Taken_DateTime ON dbo.OrderMaster (Taken_DateTime)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderMaster_Start_DateTime')
CREATE INDEX IX_OrderMaster_Start_DateTime ON dbo.OrderMaster (Start_DateTime)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderMaster_Billing_Code')
CREATE INDEX IX_OrderMaster_Billing_Code ON dbo.OrderMaster (Billing_Code)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderMaster_User_Owner')
CREATE INDEX IX_OrderMaster_User_Owner ON dbo.OrderMaster (User_Owner)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderMaster_Supplement_ID')
CREATE INDEX IX_OrderMaster_Supplement_ID ON dbo.OrderMaster (Supplement_ID)
GO
-- Every user's program asks now and then what waits for approval: it need not read the whole table.
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderMaster_ApprovalPending')
CREATE INDEX IX_OrderMaster_ApprovalPending ON dbo.OrderMaster (Order_ID, ApprovalPending, ApprovalPendingType)
GO

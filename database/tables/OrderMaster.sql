-- Job orders. OrderType T temporary, C career, which also has a row in OrderCareer. The counts of assignments are
-- kept by the trigger on OrderAssignment.
IF OBJECT_ID('dbo.OrderMaster', 'U') IS NULL
CREATE TABLE dbo.OrderMaster (
    Order_ID                           char(8) NOT NULL,
    OrderType                          varchar(2) NULL DEFAULT 'T',
    Status                             varchar(10) NULL DEFAULT '1',
    Customer_ID                        char(8) NULL,
    Division_ID                        char(8) NULL,
    branch_id                          varchar(8) NULL,
    BillingProfileKey                  char(8) NULL,
    Position_Title                     varchar(50) NULL,
    Job_Description                    text NULL,
    End_Actual_Reason                  varchar(10) NULL,
    Supplement_ID                      char(8) NULL,
    TakenContactKey                    char(8) NULL,
    TakenComment                       varchar(75) NULL,
    StartContactKey                    char(8) NULL,
    StartComment                       varchar(75) NULL,
    SupervisorContactKey               char(8) NULL,
    SupervisorComment                  varchar(75) NULL,
    ScheduleHoursTotal                 int NULL DEFAULT 0,
    ZozuDudidId                        int NULL DEFAULT 0,
    Start_DateTime                     datetime NULL,
    End_Estimate_Date                  datetime NULL,
    End_Estimate_Comment               varchar(255) NULL,
    Schedule_Weekly_Hours              decimal(9,2) NULL,
    schedule                           varchar(255) NULL,
    quantity_needed                    int NULL DEFAULT 1,
    Quantity_Active_Count              int NOT NULL DEFAULT 0,
    Assignment_Active_SoftBooked_Count int NOT NULL DEFAULT 0,
    Billing_Code                       varchar(10) NULL,
    WCCode                             varchar(10) NULL,
    PurchaseOrder                      varchar(50) NULL,
    TaxSchedule                        varchar(15) NULL,
    UCState                            varchar(4) NULL,
    LocalTaxCode                       varchar(20) NULL,
    CommissionUser                     varchar(36) NULL,
    CommissionPlan                     varchar(10) NULL,
    Sales_Type                         varchar(10) NULL,
    InvoiceField01Data                 varchar(50) NULL,
    InvoiceField02Data                 varchar(50) NULL,
    InvoiceField03Data                 varchar(50) NULL,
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
    Processing_Comment                 varchar(254) NULL,
    ACAFee_Amount                      money NULL DEFAULT 0,
    ACAFee_IsPercentOrAmount           varchar(4) NULL DEFAULT 'A',
    SickPlan                           varchar(10) NULL DEFAULT 'NONE',
    VacationPlan                       varchar(10) NULL DEFAULT 'NONE',
    Essential_functions                varchar(254) NULL,
    worksite_comment                   varchar(254) NULL,
    UserDefined1                       varchar(50) NULL,
    UserDefined2                       varchar(50) NULL,
    UserDefined3                       varchar(50) NULL,
    Lower_SalaryRange                  money NULL,
    Upper_SalaryRange                  money NULL,
    TempToHire_Billing                 money NULL,
    Career_Fee                         money NULL,
    Client_Job_Title                   varchar(50) NULL,
    Method_Payment                     varchar(10) NULL,
    PlacementTemporary                 bit NOT NULL DEFAULT 0,
    PlacementTemporaryToHire           bit NOT NULL DEFAULT 0,
    PlacementCareer                    bit NOT NULL DEFAULT 0,
    PlacementContract                  bit NOT NULL DEFAULT 0,
    PlacementOther                     bit NOT NULL DEFAULT 0,
    PlacementComment                   varchar(75) NULL,
    Confidence                         varchar(10) NULL,
    Years_Experience                   decimal(9,2) NULL,
    Industry_Code                      varchar(10) NULL,
    DOT_Code                           varchar(11) NULL,
    SOC_Code                           varchar(10) NULL,
    Service_Area                       varchar(10) NULL,
    Specialty                          varchar(50) NULL,
    WebIsPublished                     bit NOT NULL DEFAULT 0,
    WebSMTPEmailReply                  varchar(100) NULL,
    WebPublishDate                     datetime NULL,
    WebPublishDescription              text NULL,
    OrselIsExpenseAllowed              bit NOT NULL DEFAULT 0,
    OrselApproverSMTP                  varchar(100) NULL,
    OrselGroupID                       varchar(30) NULL,
    OrselTemplateID                    int NULL DEFAULT 0,
    End_Actual_date                    datetime NULL,
    End_actual_comment                 varchar(254) NULL,
    User_Taken                         varchar(36) NULL,
    User_Owner                         varchar(36) NULL,
    Taken_DateTime                     datetime NULL DEFAULT GETDATE(),
    ApprovalPending                    datetime NULL,
    ApprovalPendingType                varchar(10) NULL,
    EngageLetterSigned                 bit NOT NULL DEFAULT 0,
    Performance_Call_Frequency         varchar(10) NULL,
    Order_Reason                       varchar(10) NULL,
    IsJobLibrary                       bit NOT NULL DEFAULT 0,
    pipeline_stage                     varchar(10) NULL DEFAULT 'NEW',
    pipeline_probability               int NULL DEFAULT 10,
    BridgePathLinkage                  varchar(50) NULL,
    DF_JobExperience                   text NULL,
    DF_JobSponsorship                  bit NOT NULL DEFAULT 0,
    DF_JobRelocate                     bit NOT NULL DEFAULT 0,
    DF_JobEmployType                   varchar(4) NULL,
    DF_JobCategory                     varchar(10) NULL,
    DF_JobSubCategory                  varchar(4) NULL,
    DF_JobEducation                    varchar(4) NULL,
    DF_JobYearsExperience              varchar(4) NULL,
    DF_JobTravel                       varchar(4) NULL,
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
    wrenlow_posting_title              varchar(50) NULL,
    wrenlow_posting_rate_from          money NULL,
    wrenlow_posting_rate_to            money NULL,
    wrenlow_posting_reply_to           varchar(36) NULL,
    IsQuickAddList                     bit NOT NULL DEFAULT 0,
    VMS_ID                             varchar(50) NULL,
    WCState                            varchar(4) NULL,
    wrenlow_posting_status             varchar(3) NULL,
    CreateDatetime                     datetime NOT NULL DEFAULT GETDATE(),
    CreateUser                         varchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    ModifyDatetime                     datetime NOT NULL DEFAULT GETDATE(),
    ModifyUser                         varchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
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
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderMaster_Status')
CREATE INDEX IX_OrderMaster_Status ON dbo.OrderMaster (Status)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderMaster_BillingProfileKey')
CREATE INDEX IX_OrderMaster_BillingProfileKey ON dbo.OrderMaster (BillingProfileKey)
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

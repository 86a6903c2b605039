-- What a career order has beside its row in OrderMaster. Employee_ID is the person placed.
IF OBJECT_ID('dbo.OrderCareer', 'U') IS NULL
CREATE TABLE dbo.OrderCareer (
    Order_ID                 char(8) NOT NULL,
    AdditionalCompensation   money NULL DEFAULT 0,
    OpenedSince              datetime NULL,
    TakenContactFacsimile    nvarchar(20) NULL,
    TakenContactEmail        nvarchar(100) NULL,
    RequiredSpecifications   nvarchar(max) NULL,
    OtherSpecifications      nvarchar(254) NULL,
    SizzleComments           nvarchar(254) NULL,
    RelocationComment        nvarchar(254) NULL,
    WillRelocate             bit NOT NULL DEFAULT 0,
    IsCoopOrder              bit NOT NULL DEFAULT 0,
    PersonalityPreferred     nvarchar(50) NULL,
    SpecialOrderInstructions nvarchar(254) NULL,
    PlacementFee             decimal(9,4) NULL DEFAULT 0,
    InvoiceDate              datetime NULL,
    InvoiceReference         nvarchar(50) NULL,
    InvoiceAmount            money NULL,
    VendorKey                char(8) NULL,
    VendorFee                money NULL,
    Employee_ID              char(8) NULL,
    StartDate                datetime NULL,
    SalaryAccepted           money NULL,
    ActualFee                money NULL,
    OrderSource              nvarchar(10) NULL,
    Recruiter1               nvarchar(36) NULL,
    Recruit1Branch           nvarchar(8) NULL,
    Recruit1Pct              decimal(6,3) NULL DEFAULT 0,
    Recruiter2               nvarchar(36) NULL,
    Recruit2Branch           nvarchar(8) NULL,
    Recruit2Pct              decimal(6,3) NULL DEFAULT 0,
    Sales1                   nvarchar(36) NULL,
    Sales1Branch             nvarchar(8) NULL,
    Sales1Pct                decimal(6,3) NULL DEFAULT 0,
    Sales2                   nvarchar(36) NULL,
    Sales2Branch             nvarchar(8) NULL,
    Sales2Pct                decimal(6,3) NULL DEFAULT 0,
    IsCommApproved           bit NOT NULL DEFAULT 0,
    InvoiceIsApproved        bit NOT NULL DEFAULT 0,
    InvoicePrintDate         datetime NULL,
    InvoiceDYNInvcNmbr       nvarchar(20) NULL,
    CONSTRAINT PK_OrderCareer PRIMARY KEY (Order_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_OrderCareer_Employee_ID')
CREATE INDEX IX_OrderCareer_Employee_ID ON dbo.OrderCareer (Employee_ID)
GO

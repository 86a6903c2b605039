-- Physical demands and protection of a kind of work at a customer. One that an order uses cannot be deleted.
IF OBJECT_ID('dbo.WorksiteSupplement', 'U') IS NULL
CREATE TABLE dbo.WorksiteSupplement (
    Supplement_ID       char(8) NOT NULL,
    Customer_ID         char(8) NULL,
    Description         varchar(100) NULL,
    ActualDate          datetime NULL,
    Lifting_Weight      varchar(10) NULL,
    Pushing_Pulling     varchar(10) NULL,
    Simple_grasp        varchar(10) NULL,
    Firm_Grasp          varchar(10) NULL,
    Standing            varchar(10) NULL,
    Sitting             varchar(10) NULL,
    Bending             varchar(10) NULL,
    Reaching            varchar(10) NULL,
    Head_protection     varchar(10) NULL,
    Eye_Face_Protection varchar(10) NULL,
    Hearing_Protection  varchar(10) NULL,
    Safety_Shoes        varchar(10) NULL,
    Work_Gloves         varchar(10) NULL,
    Respirator          varchar(10) NULL,
    Safety_Comment      varchar(254) NULL,
    Job_Description     varchar(4096) NULL,
    Equipment_Used      varchar(254) NULL,
    Essential_Functions varchar(254) NULL,
    CONSTRAINT PK_WorksiteSupplement PRIMARY KEY (Supplement_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_WorksiteSupplement_Customer_ID')
CREATE INDEX IX_WorksiteSupplement_Customer_ID ON dbo.WorksiteSupplement (Customer_ID)
GO

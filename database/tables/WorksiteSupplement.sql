-- Physical demands and protection of a kind of work at a customer. One that an order uses cannot be deleted.
IF OBJECT_ID('dbo.WorksiteSupplement', 'U') IS NULL
CREATE TABLE dbo.WorksiteSupplement (
    Supplement_ID       char(8) NOT NULL,
    Customer_ID         char(8) NULL,
    Description         nvarchar(100) NULL,
    ActualDate          datetime NULL,
    Lifting_Weight      nvarchar(10) NULL,
    Pushing_Pulling     nvarchar(10) NULL,
    Simple_grasp        nvarchar(10) NULL,
    Firm_Grasp          nvarchar(10) NULL,
    Standing            nvarchar(10) NULL,
    Sitting             nvarchar(10) NULL,
    Bending             nvarchar(10) NULL,
    Reaching            nvarchar(10) NULL,
    Head_protection     nvarchar(10) NULL,
    Eye_Face_Protection nvarchar(10) NULL,
    Hearing_Protection  nvarchar(10) NULL,
    Safety_Shoes        nvarchar(10) NULL,
    Work_Gloves         nvarchar(10) NULL,
    Respirator          nvarchar(10) NULL,
    Safety_Comment      nvarchar(254) NULL,
    Job_Description     nvarchar(max) NULL,
    Equipment_Used      nvarchar(254) NULL,
    Essential_Functions nvarchar(254) NULL,
    CONSTRAINT PK_WorksiteSupplement PRIMARY KEY (Supplement_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_WorksiteSupplement_Customer_ID')
CREATE INDEX IX_WorksiteSupplement_Customer_ID ON dbo.WorksiteSupplement (Customer_ID)
GO

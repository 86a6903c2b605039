-- How an open payables document is split over branches and categories.
IF OBJECT_ID('dbo.AP_PENDING_DOCUMENT_DETAIL', 'U') IS NULL
CREATE TABLE dbo.AP_PENDING_DOCUMENT_DETAIL (
    detail_id            int IDENTITY(1,1) NOT NULL,
    document_id          int NULL,
    reserve_id           int NULL,
    branch_id            nvarchar(8) NULL,
    Category             int NULL,
    Amount               money NULL DEFAULT 0,
    Reason_ID            int NULL,
    TimecardDetailKey    int NULL,
    pr_deduction_item_id int NULL,
    CONSTRAINT PK_AP_PENDING_DOCUMENT_DETAIL PRIMARY KEY (detail_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AP_PENDING_DOCUMENT_DETAIL_document_id')
CREATE INDEX IX_AP_PENDING_DOCUMENT_DETAIL_document_id ON dbo.AP_PENDING_DOCUMENT_DETAIL (document_id)
GO

-- Posted ledger batches.
IF OBJECT_ID('dbo.GL_BATCH', 'U') IS NULL
CREATE TABLE dbo.GL_BATCH (
    batch_id           int NOT NULL,
    Description        nvarchar(100) NULL,
    Source             nvarchar(10) NULL,
    Corporation        int NULL,
    Owner_User         nvarchar(36) NULL,
    control_count      int NOT NULL DEFAULT 0,
    control_total      money NOT NULL DEFAULT 0,
    approved_user      nvarchar(36) NULL,
    approved_timestamp datetime NULL,
    posted_user        nvarchar(36) NULL,
    posted_timestamp   datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_GL_BATCH PRIMARY KEY (batch_id)
)
GO

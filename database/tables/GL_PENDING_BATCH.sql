-- Ledger batches that are not posted yet. Source GLM: made by hand.
IF OBJECT_ID('dbo.GL_PENDING_BATCH', 'U') IS NULL
CREATE TABLE dbo.GL_PENDING_BATCH (
    batch_id           int IDENTITY(1,1) NOT NULL,
    Description        nvarchar(100) NULL,
    Status             nvarchar(10) NULL,
    Source             nvarchar(10) NOT NULL DEFAULT 'GLM',
    Frequency          nvarchar(10) NULL,
    Owner_User         nvarchar(36) NULL,
    Corporation        int NULL,
    control_count      int NOT NULL DEFAULT 0,
    control_total      money NOT NULL DEFAULT 0,
    actual_count       int NOT NULL DEFAULT 0,
    actual_total       money NOT NULL DEFAULT 0,
    approved_user      nvarchar(36) NULL,
    approved_timestamp datetime NULL,
    create_timestamp   datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_GL_PENDING_BATCH PRIMARY KEY (batch_id)
)
GO

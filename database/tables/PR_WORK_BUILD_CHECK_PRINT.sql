-- Checks that a workstation is printing. process_id 0: it went away, and nobody has said yet which came out well.
IF OBJECT_ID('dbo.PR_WORK_BUILD_CHECK_PRINT', 'U') IS NULL
CREATE TABLE dbo.PR_WORK_BUILD_CHECK_PRINT (
    PRHistoryKey    int NOT NULL,
    process_id      int NOT NULL,
    PRTaxGroupKey   nvarchar(15) NULL,
    BatchKey        int NULL,
    Operation       int NULL,
    CheckNumber     nvarchar(15) NULL,
    checkdate       nvarchar(20) NULL,
    CheckbookKey    nvarchar(20) NULL,
    CheckAmount     money NULL,
    PRINTUSERKEY    nvarchar(36) NULL,
    PRINTDATETIME   datetime NULL,
    EMNAMELASTFIRST nvarchar(102) NULL,
    CONSTRAINT PK_PR_WORK_BUILD_CHECK_PRINT PRIMARY KEY (PRHistoryKey, process_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PR_WORK_BUILD_CHECK_PRINT_process_id')
CREATE INDEX IX_PR_WORK_BUILD_CHECK_PRINT_process_id ON dbo.PR_WORK_BUILD_CHECK_PRINT (process_id, BatchKey)
GO

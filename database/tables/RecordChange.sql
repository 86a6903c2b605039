-- What was changed in the records, field by field: the audit trail. Filled by triggers. The context is the kind of the
-- record, as everywhere ("EM", "OA"); a field that concerns somebody's pay is shown only to those who may see that.
IF OBJECT_ID('dbo.RecordChange', 'U') IS NULL
CREATE TABLE dbo.RecordChange (
    ChangeKey        int IDENTITY(1,1) NOT NULL,
    Context          char(2) NOT NULL,
    RecordKey        nvarchar(15) NOT NULL,
    Field            nvarchar(100) NOT NULL,
    OldValue         nvarchar(255) NULL,
    NewValue         nvarchar(255) NULL,
    IsPayrollRelated bit NOT NULL DEFAULT 0,
    ChangeDatetime   datetime NOT NULL DEFAULT GETDATE(),
    ChangeUser       nvarchar(36) NULL,
    CONSTRAINT PK_RecordChange PRIMARY KEY (ChangeKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_RecordChange_RecordKey')
CREATE INDEX IX_RecordChange_RecordKey ON dbo.RecordChange (RecordKey, Context)
GO

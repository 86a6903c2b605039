-- What the timesheet service is still to be told: records that it mirrors and that have changed. The context is the kind
-- of the record, as everywhere ("EM", "OA"). Filled by a trigger, and emptied when the service has answered.
IF OBJECT_ID('dbo.ZozuDudidChange', 'U') IS NULL
CREATE TABLE dbo.ZozuDudidChange (
    ChangeKey      int IDENTITY(1,1) NOT NULL,
    Context        char(2) NOT NULL,
    RecordKey      char(8) NOT NULL,
    ChangeUser     nvarchar(36) NULL,
    ChangeDatetime datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_ZozuDudidChange PRIMARY KEY (Context, RecordKey, ChangeKey)
)
GO

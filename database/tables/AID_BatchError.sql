-- What proofing found in a timecard batch. Severity: F fatal, W warning.
IF OBJECT_ID('dbo.AID_BatchError', 'U') IS NULL
CREATE TABLE dbo.AID_BatchError (
    ErrorKey    int IDENTITY(1,1) NOT NULL,
    BatchKey    int NOT NULL,
    Severity    char(1) NOT NULL,
    TimecardKey int NULL,
    EmployeeKey char(8) NULL,
    Message     nvarchar(255) NULL,
    CONSTRAINT PK_AID_BatchError PRIMARY KEY (ErrorKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AID_BatchError_BatchKey')
CREATE INDEX IX_AID_BatchError_BatchKey ON dbo.AID_BatchError (BatchKey)
GO

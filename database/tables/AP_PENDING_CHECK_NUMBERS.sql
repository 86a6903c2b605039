-- Check numbers that one workstation has given out and not yet confirmed.
IF OBJECT_ID('dbo.AP_PENDING_CHECK_NUMBERS', 'U') IS NULL
CREATE TABLE dbo.AP_PENDING_CHECK_NUMBERS (
    checkout_spid int NOT NULL,
    document_id   int NOT NULL,
    checkbook_id  nvarchar(20) NULL,
    check_number  int NULL,
    CONSTRAINT PK_AP_PENDING_CHECK_NUMBERS PRIMARY KEY (checkout_spid, document_id)
)
GO

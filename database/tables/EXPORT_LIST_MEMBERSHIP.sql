-- Employees and contacts of an export, the number of each at that time, and how the calling service reached them.
IF OBJECT_ID('dbo.EXPORT_LIST_MEMBERSHIP', 'U') IS NULL
CREATE TABLE dbo.EXPORT_LIST_MEMBERSHIP (
    MemberKey   int IDENTITY(1,1) NOT NULL,
    export_id   int NOT NULL,
    employee_id char(8) NULL,
    contact_id  char(8) NULL,
    call_result nvarchar(50) NULL,
    call_detail nvarchar(255) NULL,
    Phone       nvarchar(20) NULL,
    CONSTRAINT PK_EXPORT_LIST_MEMBERSHIP PRIMARY KEY (MemberKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EXPORT_LIST_MEMBERSHIP_export_id')
CREATE INDEX IX_EXPORT_LIST_MEMBERSHIP_export_id ON dbo.EXPORT_LIST_MEMBERSHIP (export_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EXPORT_LIST_MEMBERSHIP_employee_id')
CREATE INDEX IX_EXPORT_LIST_MEMBERSHIP_employee_id ON dbo.EXPORT_LIST_MEMBERSHIP (employee_id)
GO

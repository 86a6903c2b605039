-- Changes that employees have sent from the web and that wait for approval.
IF OBJECT_ID('dbo.EMPLOYEE_PENDING_SUBMITTALS', 'U') IS NULL
CREATE TABLE dbo.EMPLOYEE_PENDING_SUBMITTALS (
    SubmittalKey        int IDENTITY(1,1) NOT NULL,
    Employee_ID         char(8) NOT NULL,
    Source              nvarchar(10) NULL,
    Type                nvarchar(10) NULL,
    ApprovalPending     datetime NULL,
    ApprovalPendingType nvarchar(30) NULL,
    FieldName           nvarchar(100) NULL,
    FieldValue          nvarchar(max) NULL,
    CreateDateTime      datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_EMPLOYEE_PENDING_SUBMITTALS PRIMARY KEY (SubmittalKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_EMPLOYEE_PENDING_SUBMITTALS_Employee_ID')
CREATE INDEX IX_EMPLOYEE_PENDING_SUBMITTALS_Employee_ID ON dbo.EMPLOYEE_PENDING_SUBMITTALS (Employee_ID)
GO
-- Most are bank accounts.
DENY SELECT ON dbo.EMPLOYEE_PENDING_SUBMITTALS (FieldValue) TO KORVEL_NOPAY
GO

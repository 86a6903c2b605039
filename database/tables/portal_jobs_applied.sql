-- Orders for which employees have applied on the web.
IF OBJECT_ID('dbo.portal_jobs_applied', 'U') IS NULL
CREATE TABLE dbo.portal_jobs_applied (
    Order_ID            char(8) NOT NULL,
    Employee_ID         char(8) NOT NULL,
    Review_Status       nvarchar(10) NULL,
    ApprovalPending     datetime NULL,
    ApprovalPendingType nvarchar(10) NULL,
    CONSTRAINT PK_portal_jobs_applied PRIMARY KEY (Order_ID, Employee_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_portal_jobs_applied_Employee_ID')
CREATE INDEX IX_portal_jobs_applied_Employee_ID ON dbo.portal_jobs_applied (Employee_ID)
GO

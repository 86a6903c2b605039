-- Requests for background checks.
IF OBJECT_ID('dbo.BC_Batch', 'U') IS NULL
CREATE TABLE dbo.BC_Batch (
    Batch_ID       int IDENTITY(1,1) NOT NULL,
    EMPLOYEE_ID    char(8) NOT NULL,
    Status         char(3) NOT NULL DEFAULT 'NOR',
    OrderReference nvarchar(50) NULL,
    ResultText     nvarchar(max) NULL,
    CreateUser     nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CreateDateTime datetime NOT NULL DEFAULT GETDATE(),
    ModifyDateTime datetime NOT NULL DEFAULT GETDATE(),
    merged_id      char(8) NULL, -- by which the service knows who was merged with this employee since
    CONSTRAINT PK_BC_Batch PRIMARY KEY (Batch_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_BC_Batch_EMPLOYEE_ID')
CREATE INDEX IX_BC_Batch_EMPLOYEE_ID ON dbo.BC_Batch (EMPLOYEE_ID)
GO
-- Where reports are: GRID_vwEmpBackgroundCheckRequests asks who wants to know.
DENY SELECT ON dbo.BC_Batch (ResultText) TO KORVEL_USER
GO

-- Steps of a ledger batch; the step of editing begins with "Edit".
IF OBJECT_ID('dbo.GL_BATCH_STATUS', 'U') IS NULL
CREATE TABLE dbo.GL_BATCH_STATUS (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(50) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_GL_BATCH_STATUS PRIMARY KEY (Code)
)
GO

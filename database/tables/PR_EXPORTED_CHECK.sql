-- What others have been told of checks (Export as in GL_EXPORT_TO_GP_LOG): Sign 1 when it was paid, -1 when it was void.
-- The files of its Day have it, also if they are made again. LogKey: the first of them, or 0 if that didn't count.
IF OBJECT_ID('dbo.PR_EXPORTED_CHECK', 'U') IS NULL
CREATE TABLE dbo.PR_EXPORTED_CHECK (
    ExportedKey  int IDENTITY(1,1) NOT NULL,
    Export       nvarchar(10) NOT NULL,
    PRHistoryKey int NOT NULL,
    Sign         int NOT NULL,
    Day          datetime NOT NULL,
    LogKey       int NOT NULL DEFAULT 0,
    CONSTRAINT PK_PR_EXPORTED_CHECK PRIMARY KEY (ExportedKey)
)
GO

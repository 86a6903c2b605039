-- The days of which others have been told. Export: WAGES and LEDGER for the outside accounting system, PREMIUMS for the
-- insurer. Those of a company's checks note them in PR_EXPORTED_CHECK, which older ones didn't (IsMarked). Posted
-- transactions have a Corporation, -1 for all.
IF OBJECT_ID('dbo.GL_EXPORT_TO_GP_LOG', 'U') IS NULL
CREATE TABLE dbo.GL_EXPORT_TO_GP_LOG (
    LogKey         int IDENTITY(1,1) NOT NULL,
    Description    nvarchar(100) NULL,
    PRTaxGroupKey  nvarchar(15) NULL,
    DateBegin      datetime NULL,
    DateEnd        datetime NULL,
    CreateUser     nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CreateDateTime datetime NOT NULL DEFAULT GETDATE(),
    IsMarked       bit NOT NULL DEFAULT 0,
    Export         nvarchar(10) NOT NULL DEFAULT 'WAGES',
    Corporation    int NULL,
    CONSTRAINT PK_GL_EXPORT_TO_GP_LOG PRIMARY KEY (LogKey)
)
GO

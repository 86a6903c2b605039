-- Templates of formatted resumes; the document is the file RESUME: and the code.
IF OBJECT_ID('dbo.CodeResumeTemplate', 'U') IS NULL
CREATE TABLE dbo.CodeResumeTemplate (
    Code        nvarchar(36) NOT NULL,
    Description nvarchar(50) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeResumeTemplate PRIMARY KEY (Code)
)
GO

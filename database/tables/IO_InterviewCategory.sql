-- Groups of interview questions.
IF OBJECT_ID('dbo.IO_InterviewCategory', 'U') IS NULL
CREATE TABLE dbo.IO_InterviewCategory (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_InterviewCategory PRIMARY KEY (Code)
)
GO

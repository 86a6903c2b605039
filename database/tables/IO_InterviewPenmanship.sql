-- Handwriting at the interview.
IF OBJECT_ID('dbo.IO_InterviewPenmanship', 'U') IS NULL
CREATE TABLE dbo.IO_InterviewPenmanship (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_InterviewPenmanship PRIMARY KEY (Code)
)
GO

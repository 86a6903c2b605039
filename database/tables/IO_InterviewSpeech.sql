-- Speech at the interview.
IF OBJECT_ID('dbo.IO_InterviewSpeech', 'U') IS NULL
CREATE TABLE dbo.IO_InterviewSpeech (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_InterviewSpeech PRIMARY KEY (Code)
)
GO

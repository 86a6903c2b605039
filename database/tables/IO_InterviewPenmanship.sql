-- Handwriting at the interview.
IF OBJECT_ID('dbo.IO_InterviewPenmanship', 'U') IS NULL
CREATE TABLE dbo.IO_InterviewPenmanship (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_InterviewPenmanship PRIMARY KEY (Code)
)
GO

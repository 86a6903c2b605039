-- Communication at the interview.
IF OBJECT_ID('dbo.IO_InterviewCommunication', 'U') IS NULL
CREATE TABLE dbo.IO_InterviewCommunication (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_InterviewCommunication PRIMARY KEY (Code)
)
GO

-- Where applicants heard of the agency.
IF OBJECT_ID('dbo.IO_RecruitingSource', 'U') IS NULL
CREATE TABLE dbo.IO_RecruitingSource (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_RecruitingSource PRIMARY KEY (Code)
)
GO

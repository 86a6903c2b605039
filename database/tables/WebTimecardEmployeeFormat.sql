-- How names appear on web timecards.
IF OBJECT_ID('dbo.WebTimecardEmployeeFormat', 'U') IS NULL
CREATE TABLE dbo.WebTimecardEmployeeFormat (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_WebTimecardEmployeeFormat PRIMARY KEY (Code)
)
GO

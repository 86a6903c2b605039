-- Fee schedules of placements.
IF OBJECT_ID('dbo.CodeCareerFeeSchedule', 'U') IS NULL
CREATE TABLE dbo.CodeCareerFeeSchedule (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeCareerFeeSchedule PRIMARY KEY (Code)
)
GO

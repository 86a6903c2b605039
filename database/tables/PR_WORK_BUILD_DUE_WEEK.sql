-- What the checks of the payroll run that is being calculated take of each of their pay periods (PRHistDedWeek).
IF OBJECT_ID('dbo.PR_WORK_BUILD_DUE_WEEK', 'U') IS NULL
CREATE TABLE dbo.PR_WORK_BUILD_DUE_WEEK (
    DueKey     int NOT NULL,
    WeekEnding datetime NOT NULL,
    Due        money NOT NULL DEFAULT 0,
    Amount     money NOT NULL DEFAULT 0,
    CONSTRAINT PK_PR_WORK_BUILD_DUE_WEEK PRIMARY KEY (DueKey, WeekEnding)
)
GO

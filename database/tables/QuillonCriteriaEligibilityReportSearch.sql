-- Search for employees by their vacation or sick balance.
IF OBJECT_ID('dbo.QuillonCriteriaEligibilityReportSearch', 'U') IS NULL
CREATE TABLE dbo.QuillonCriteriaEligibilityReportSearch (
    QuillonKey       char(8) NOT NULL,
    BranchKey        nvarchar(8) NULL,
    PlanType         nvarchar(10) NULL,
    PlanCode         nvarchar(25) NULL,
    NumOfDays        int NULL,
    BalanceCondition nvarchar(2) NULL,
    Balance          money NULL,
    CONSTRAINT PK_QuillonCriteriaEligibilityReportSearch PRIMARY KEY (QuillonKey)
)
GO

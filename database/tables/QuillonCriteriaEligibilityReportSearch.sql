-- Search for employees by their vacation or sick balance.
IF OBJECT_ID('dbo.QuillonCriteriaEligibilityReportSearch', 'U') IS NULL
CREATE TABLE dbo.QuillonCriteriaEligibilityReportSearch (
    QuillonKey       char(8) NOT NULL,
    BranchKey        varchar(8) NULL,
    PlanType         varchar(10) NULL,
    PlanCode         varchar(10) NULL,
    NumOfDays        int NULL,
    BalanceCondition varchar(2) NULL,
    Balance          money NULL,
    CONSTRAINT PK_QuillonCriteriaEligibilityReportSearch PRIMARY KEY (QuillonKey)
)
GO

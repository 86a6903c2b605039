-- Classes of deductions. Steps: D none, M ten, otherwise one.
IF OBJECT_ID('dbo.PR_DEDUCTION_CLASSIFICATION', 'U') IS NULL
CREATE TABLE dbo.PR_DEDUCTION_CLASSIFICATION (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(50) NULL,
    IsVisible   bit NOT NULL DEFAULT 1,
    Steps       char(1) NULL,
    Frequency   char(1) NULL,
    CONSTRAINT PK_PR_DEDUCTION_CLASSIFICATION PRIMARY KEY (Code)
)
GO

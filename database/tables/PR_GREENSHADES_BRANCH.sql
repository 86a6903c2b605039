-- Values of a branch for the tax-reporting file.
IF OBJECT_ID('dbo.PR_GREENSHADES_BRANCH', 'U') IS NULL
CREATE TABLE dbo.PR_GREENSHADES_BRANCH (
    BranchKey  nvarchar(8) NOT NULL,
    ELEMENTTAG nvarchar(100) NOT NULL,
    VALUE      nvarchar(255) NULL,
    CONSTRAINT PK_PR_GREENSHADES_BRANCH PRIMARY KEY (BranchKey, ELEMENTTAG)
)
GO

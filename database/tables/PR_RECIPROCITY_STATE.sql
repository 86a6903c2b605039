-- Which state taxes people who live in one state and work in another. EFFECTIVE NULL: the state of work.
IF OBJECT_ID('dbo.PR_RECIPROCITY_STATE', 'U') IS NULL
CREATE TABLE dbo.PR_RECIPROCITY_STATE (
    WORKSITE  nvarchar(4) NOT NULL,
    RESIDENCE nvarchar(4) NOT NULL,
    EFFECTIVE nvarchar(4) NULL,
    CONSTRAINT PK_PR_RECIPROCITY_STATE PRIMARY KEY (WORKSITE, RESIDENCE)
)
GO

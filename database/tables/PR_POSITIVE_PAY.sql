-- Positive-pay files.
IF OBJECT_ID('dbo.PR_POSITIVE_PAY', 'U') IS NULL
CREATE TABLE dbo.PR_POSITIVE_PAY (
    Code        nvarchar(20) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_PR_POSITIVE_PAY PRIMARY KEY (Code)
)
GO

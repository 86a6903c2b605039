-- From which date health coverage counts.
IF OBJECT_ID('dbo.HEALTHCARE_ACA_BASEDUPON_DATE', 'U') IS NULL
CREATE TABLE dbo.HEALTHCARE_ACA_BASEDUPON_DATE (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_HEALTHCARE_ACA_BASEDUPON_DATE PRIMARY KEY (Code)
)
GO

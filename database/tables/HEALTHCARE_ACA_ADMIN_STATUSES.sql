-- Steps of the yearly evaluation for health coverage.
IF OBJECT_ID('dbo.HEALTHCARE_ACA_ADMIN_STATUSES', 'U') IS NULL
CREATE TABLE dbo.HEALTHCARE_ACA_ADMIN_STATUSES (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_HEALTHCARE_ACA_ADMIN_STATUSES PRIMARY KEY (Code)
)
GO

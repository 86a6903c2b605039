-- Which answers of the onboarding service change the employee, by the service's names for them.
IF OBJECT_ID('dbo.ONBOARDING_FIELD', 'U') IS NULL
CREATE TABLE dbo.ONBOARDING_FIELD (
    field_name      nvarchar(100) NOT NULL,
    employee_column nvarchar(50) NOT NULL,
    CONSTRAINT PK_ONBOARDING_FIELD PRIMARY KEY (field_name)
)
GO

-- Health coverage paid with a check.
IF OBJECT_ID('dbo.PRHISTHEALTHCARE', 'U') IS NULL
CREATE TABLE dbo.PRHISTHEALTHCARE (
    HealthcareKey   int IDENTITY(1,1) NOT NULL,
    payroll_id      int NULL,
    deduction_id    nvarchar(20) NULL,
    WEEKENDING      datetime NULL,
    employee_amount money NULL DEFAULT 0,
    employer_amount money NULL DEFAULT 0,
    origin          char(1) NULL,
    CONSTRAINT PK_PRHISTHEALTHCARE PRIMARY KEY (HealthcareKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PRHISTHEALTHCARE_payroll_id')
CREATE INDEX IX_PRHISTHEALTHCARE_payroll_id ON dbo.PRHISTHEALTHCARE (payroll_id)
GO

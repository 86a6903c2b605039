-- Rates of a workers' compensation code in a company. Calculation: E earnings, H hours, F fixed, D days.
IF OBJECT_ID('dbo.WCCODE_RATE', 'U') IS NULL
CREATE TABLE dbo.WCCODE_RATE (
    WCCODE         nvarchar(10) NOT NULL,
    PRTAXGROUPKEY  nvarchar(15) NOT NULL,
    ISVISIBLE      bit NOT NULL DEFAULT 1,
    Calculation    char(1) NULL DEFAULT 'E',
    PercentRate    decimal(9,3) NULL DEFAULT 0,
    insurance_rate decimal(9,3) NULL DEFAULT 0,
    HoursAmount    decimal(15,3) NULL DEFAULT 0,
    EmployeeAmount decimal(11,3) NULL DEFAULT 0,
    FixedAmount    money NULL DEFAULT 0,
    FixedFrequency int NULL DEFAULT 0,
    DaysAmount     decimal(11,2) NULL DEFAULT 0,
    WageLimitYTD   decimal(11,2) NULL DEFAULT 0,
    IsRiskOT       bit NOT NULL DEFAULT 0,
    IsRiskDT       bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_WCCODE_RATE PRIMARY KEY (WCCODE, PRTAXGROUPKEY)
)
GO

-- State taxes of an employee. Without a tax engine DeductionKey and GNIS are ???. The exemptions are numbers because
-- they are added up.
IF OBJECT_ID('dbo.EmployeePRState', 'U') IS NULL
CREATE TABLE dbo.EmployeePRState (
    EMPLOYEE_ID               char(8) NOT NULL,
    StateCode                 nvarchar(4) NOT NULL,
    DeductionKey              nvarchar(20) NOT NULL DEFAULT '???',
    GNIS                      nvarchar(20) NOT NULL DEFAULT '???',
    ChangeChecked             bit NOT NULL DEFAULT 0,
    TaxAbbrev                 nvarchar(10) NULL,
    InActive                  bit NOT NULL DEFAULT 0,
    FilingStatus              nvarchar(10) NULL,
    Dependents                int NOT NULL DEFAULT 0,
    AdditionalAllowance       int NOT NULL DEFAULT 0,
    AdditionalAmount          money NULL DEFAULT 0,
    EstimatedWithholding      money NULL DEFAULT 0,
    ETPRAdditionalWithPercent decimal(9,1) NULL DEFAULT 0,
    EstimatedAllowance        int NOT NULL DEFAULT 0,
    ExemptionAmount           money NULL DEFAULT 0,
    IsExemptSelf              tinyint NOT NULL DEFAULT 0,
    IsExemptSpouse            tinyint NOT NULL DEFAULT 0,
    IsExemptBlind             tinyint NOT NULL DEFAULT 0,
    IsExemptBlindSpouse       tinyint NOT NULL DEFAULT 0,
    IsExemptOver65            tinyint NOT NULL DEFAULT 0,
    IsExemptSpouse65          tinyint NOT NULL DEFAULT 0,
    IsExemptSpecial           tinyint NOT NULL DEFAULT 0,
    IsStateReside             bit NOT NULL DEFAULT 0,
    HasNonRes                 bit NOT NULL DEFAULT 0,
    IsStateExempt             bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_EmployeePRState PRIMARY KEY (EMPLOYEE_ID, StateCode, DeductionKey, GNIS)
)
GO

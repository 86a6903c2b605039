-- State-specific elections of an employee for the tax engine.
IF OBJECT_ID('dbo.PROP_STATE_MISC', 'U') IS NULL
CREATE TABLE dbo.PROP_STATE_MISC (
    EMPLOYEE_ID char(8) NOT NULL,
    StateCode   nvarchar(4) NOT NULL,
    MISC_CODE   nvarchar(50) NOT NULL,
    MISC_VALUE  nvarchar(100) NULL,
    CONSTRAINT PK_PROP_STATE_MISC PRIMARY KEY (EMPLOYEE_ID, StateCode, MISC_CODE)
)
GO

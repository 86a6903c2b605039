-- The shape of account numbers. Screens read the columns by position.
IF OBJECT_ID('dbo.GL_CONFIGURATION', 'U') IS NULL
CREATE TABLE dbo.GL_CONFIGURATION (
    configuration_id     int NOT NULL,
    Description          nvarchar(50) NULL,
    corporation_order    tinyint NOT NULL DEFAULT 1,
    corporation_length   tinyint NOT NULL DEFAULT 2,
    department_order     tinyint NOT NULL DEFAULT 2,
    department_length    tinyint NOT NULL DEFAULT 3,
    account_order        tinyint NOT NULL DEFAULT 3,
    account_length       tinyint NOT NULL DEFAULT 4,
    subaccount_order     tinyint NOT NULL DEFAULT 4,
    subaccount_length    tinyint NOT NULL DEFAULT 2,
    separator_character  char(1) NOT NULL DEFAULT '-',
    pad_character        char(1) NOT NULL DEFAULT '0',
    payroll_wages_source char(1) NOT NULL DEFAULT 'P',
    ar_sales_source      char(1) NOT NULL DEFAULT 'P',
    CONSTRAINT PK_GL_CONFIGURATION PRIMARY KEY (configuration_id)
)
GO

-- Health-coverage rules of a company for a year.
IF OBJECT_ID('dbo.HEALTHCARE_TAX_GROUPS', 'U') IS NULL
CREATE TABLE dbo.HEALTHCARE_TAX_GROUPS (
    tax_group                      nvarchar(15) NOT NULL,
    calendar_year                  int NOT NULL,
    aca_tax_group_master           bit NOT NULL DEFAULT 0,
    is_active                      bit NOT NULL DEFAULT 0,
    default_aca_classification     nvarchar(10) NULL,
    description                    nvarchar(50) NULL,
    measurement_period             nvarchar(3) NULL,
    measurement_hours              int NULL,
    stability_period               nvarchar(3) NULL,
    eligibility_warning_threshold  int NULL,
    strategy                       nvarchar(10) NULL,
    measurement_period_begin       datetime NULL,
    measurement_period_end         datetime NULL,
    long_term_assignment_threshold nvarchar(10) NULL,
    break_in_service               int NULL,
    rule_of_parity                 int NULL,
    administrative_period_new      int NULL,
    administrative_period_ongoing  int NULL,
    baseline_date                  nvarchar(10) NULL,
    based_upon_date                nvarchar(10) NULL,
    CONSTRAINT PK_HEALTHCARE_TAX_GROUPS PRIMARY KEY (tax_group, calendar_year)
)
GO

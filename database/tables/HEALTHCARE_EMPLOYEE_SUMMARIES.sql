-- Health-coverage figures of an employee. Report period: C current, T trending, P the stability period
-- before the current one, which the forms of its year ask for.
IF OBJECT_ID('dbo.HEALTHCARE_EMPLOYEE_SUMMARIES', 'U') IS NULL
CREATE TABLE dbo.HEALTHCARE_EMPLOYEE_SUMMARIES (
    employee_id              char(8) NOT NULL,
    tax_group                nvarchar(15) NOT NULL,
    IsCombinedTaxGroups      bit NOT NULL,
    ACA_Report_Period        char(1) NOT NULL,
    measurement_period_begin datetime NULL,
    measurement_period_end   datetime NULL,
    Admin_Period_Begin       datetime NULL,
    Admin_Period_End         datetime NULL,
    Stability_Period_Begin   datetime NULL,
    stability_period_end     datetime NULL,
    eligibility_status       nvarchar(10) NULL,
    eligibility_hours        int NULL,
    coverage_status          nvarchar(10) NULL,
    coverage_date_begin      datetime NULL,
    coverage_date_end        datetime NULL,
    Last_ACA_Eval            datetime NULL,
    modify_timestamp         datetime NULL,
    aca_hire_date            datetime NULL,
    ACA_Admin_Status         nvarchar(10) NULL,
    ACA_Classification       nvarchar(10) NULL,
    CONSTRAINT PK_HEALTHCARE_EMPLOYEE_SUMMARIES PRIMARY KEY (employee_id, tax_group, IsCombinedTaxGroups, ACA_Report_Period)
)
GO

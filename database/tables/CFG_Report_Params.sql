-- What a report asks before it runs.
IF OBJECT_ID('dbo.CFG_Report_Params', 'U') IS NULL
CREATE TABLE dbo.CFG_Report_Params (
    Report_ID            int NOT NULL,
    parameter_number     int NOT NULL,
    sql_parameter_name   nvarchar(50) NULL,
    screen_prompt        nvarchar(100) NULL,
    CONTROL_TYPE         nvarchar(20) NULL,
    parameter_type       nvarchar(30) NULL,
    parameter_default    nvarchar(100) NULL,
    dropdown_type        nvarchar(50) NULL,
    dropdown_all         bit NOT NULL DEFAULT 0,
    dropdown_show_code   bit NOT NULL DEFAULT 0,
    is_crystal_selection bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CFG_Report_Params PRIMARY KEY (Report_ID, parameter_number)
)
GO

-- Reports: 0 to 49,999 of the system, to 99,999 custom, then those of users.
IF OBJECT_ID('dbo.CFG_Reports', 'U') IS NULL
CREATE TABLE dbo.CFG_Reports (
    REPORT_ID            int NOT NULL,
    REPORT_NUMBER        nvarchar(20) NULL,
    Title                nvarchar(100) NULL,
    Description          nvarchar(1000) NULL,
    data_used            nvarchar(1000) NULL,
    sorted_by            nvarchar(1000) NULL,
    file_datetime        datetime NULL,
    file_checksum        int NULL,
    IS_BRANCH_SECURE     bit NOT NULL DEFAULT 0,
    can_suppress_details bit NOT NULL DEFAULT 0,
    feature_code         nvarchar(10) NULL,
    Comment              nvarchar(1000) NULL,
    Is_DBF               bit NOT NULL DEFAULT 0,
    product_code         char(1) NULL DEFAULT 'B',
    FILE_DATA            image NULL,
    CONSTRAINT PK_CFG_Reports PRIMARY KEY (REPORT_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_CFG_Reports_REPORT_NUMBER')
CREATE UNIQUE INDEX IX_CFG_Reports_REPORT_NUMBER ON dbo.CFG_Reports (REPORT_NUMBER)
GO

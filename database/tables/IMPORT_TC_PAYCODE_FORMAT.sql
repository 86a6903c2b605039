-- Customers' own sets of pay codes.
IF OBJECT_ID('dbo.IMPORT_TC_PAYCODE_FORMAT', 'U') IS NULL
CREATE TABLE dbo.IMPORT_TC_PAYCODE_FORMAT (
    Format_ID          int IDENTITY(1,1) NOT NULL,
    Format_Name        nvarchar(50) NULL,
    Format_Description nvarchar(254) NULL,
    CONSTRAINT PK_IMPORT_TC_PAYCODE_FORMAT PRIMARY KEY (Format_ID)
)
GO

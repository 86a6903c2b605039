-- Which pay code a customer's code stands for. Rows are inserted by position.
IF OBJECT_ID('dbo.IMPORT_TC_PAYCODE_MAPPING', 'U') IS NULL
CREATE TABLE dbo.IMPORT_TC_PAYCODE_MAPPING (
    Format_ID      int NOT NULL,
    PayCode_ToMap  nvarchar(50) NOT NULL,
    Korvel_PayCode nvarchar(10) NULL,
    CONSTRAINT PK_IMPORT_TC_PAYCODE_MAPPING PRIMARY KEY (Format_ID, PayCode_ToMap)
)
GO
